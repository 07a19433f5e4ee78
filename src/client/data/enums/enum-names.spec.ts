import { EntityType, GatewayPermission } from '@client/data/enums/entity-enums';
import { enumNameOf, enumNames } from '@client/data/enums/enum-names';
import { LogArea, LogLevel } from '@client/data/enums/log-enums';
import { SigEnvelopeStatus } from '@client/data/enums/workflow-enums';

describe('names of enumerations', () => {
  it('lists the members in declaration order, whatever the size of their values', () => {
    expect(enumNames(LogLevel)).toEqual(['All', 'Debug', 'Info', 'Warn', 'Error', 'Off']);
    expect(enumNames(GatewayPermission)).toHaveLength(53);
    expect(enumNames(EntityType).slice(-2)).toEqual(['BatchImportConfig', 'All']);
  });

  it('finds the name of a value, and none for a union without a member', () => {
    expect(enumNameOf(SigEnvelopeStatus, 144)).toBe('CompletedPendingContent');
    expect(enumNameOf(SigEnvelopeStatus, 48)).toBeUndefined();
    expect(enumNameOf(LogArea, 2147483647)).toBe('All');
    expect(enumNameOf(LogLevel, 5)).toBeUndefined();
    expect(enumNameOf(LogLevel, 'Off')).toBeUndefined();
  });
});
