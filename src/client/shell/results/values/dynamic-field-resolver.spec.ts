/*
 * Checks which value the resolver gives for a column and how approvals are put into words. One set
 * of names serves all cases, and small rows are built for each of them. The cases concentrate on
 * fallbacks: ids without a name, empty ids, invalid dates and codes that no enum knows.
 */
import { EntityType } from '@client/data/enums/entity-enums';
import { DataType } from '@client/data/enums/search-enums';
import type { ResultRow } from '@client/data/results/result-row';
import { createApprovalsDisplay } from './approvals-display';
import { DynamicFieldResolver } from './dynamic-field-resolver';
import type { ResultNames } from './result-names';

/**
 * Has the 8-4-4-4-12 form that the pattern for user tokens in approval texts requires.
 */
const userId = '11111111-1111-1111-1111-111111111111';
const fieldId = '22222222-2222-2222-2222-222222222222';
/**
 * The same id as `fieldId`, written as a column holds it: an underscore and 32 digits without
 * dashes.
 */
const fieldKey = `_${'2'.repeat(32)}`;
const emptyId = '00000000-0000-0000-0000-000000000000';
/**
 * Months count from zero, so this is 5 March 2024.
 */
const created = new Date(2024, 2, 5);

/**
 * The gaps matter: there is no list of security classes, so their ids are shown as they are, and
 * the package type `box` has an empty name, which counts as deleted.
 */
const names: ResultNames = {
  customFields: new Map([[fieldId, { name: 'Net Amount', type: DataType.Decimal }]]),
  contentTypes: new Map([['type', 'Invoice']]),
  packageTypes: new Map([['box', '']]),
  roles: new Map([['role', 'Buyers']]),
  users: new Map([[userId, 'anna']]),
  approvers: new Map([[userId, 'Anna']]),
  folders: new Map([['folder', '/Archive']]),
  inboxes: new Map(),
};

/**
 * Turns a plain object into the key and value pairs of a row; `members` come last and can replace
 * the defaults.
 */
function rowWith(fields: Record<string, unknown[]>, members: Partial<ResultRow> = {}): ResultRow {
  const DynamicFields = Object.entries(fields).map(([Key, Value]) => ({ Key, Value }));
  return { Id: '1', DynamicFields, ...members };
}

describe('DynamicFieldResolver', () => {
  const resolver = new DynamicFieldResolver(names);

  // Each case holds the column, the expected value and the row.
  it.each<[string, unknown, ResultRow]>([
    ['modified', created, rowWith({}, { Created: created, Modified: new Date(NaN) })],
    ['contenttypeid', 'Invoice', rowWith({}, { ContentTypeId: 'type' })],
    ['contenttypeid', '(hidden)', rowWith({}, { ContentTypeId: 'secret' })],
    ['securityclassid', 'no list', rowWith({}, { SecurityClassId: 'no list' })],
    ['DFPriority', 'High', rowWith({ DFPriority: ['2'] })],
    ['DFPriority', '7', rowWith({ DFPriority: ['7'] })],
    ['DFCurrentState', 'Published', rowWith({ DFCurrentState: ['128'] })],
    [
      'DFWfAssigneeId',
      ['', '(deleted)', 'Buyers', 'anna'],
      rowWith({ DFWfAssigneeId: [emptyId, 'gone', 'role', userId] }),
    ],
    ['DFFolderId', '/Archive', rowWith({ DFFolderId: ['folder'] })],
    ['DFFolderId', 'Loading...', rowWith({ DFFolderId: ['new'] })],
    ['DFPackageTypeId', undefined, rowWith({ DFPackageTypeId: ['box'] })],
    [
      'DFPackageTypeId',
      '(deleted)',
      rowWith({ DFPackageTypeId: ['box'] }, { Type: EntityType.Package }),
    ],
    ['anything', 5, rowWith({ anything: [5] })],
    [fieldKey, 7.5, rowWith({ 'Net Amount': [7.5] })],
    [
      fieldKey,
      '7,50 €',
      rowWith(
        { 'Net Amount': [7.5] },
        { DynamicFieldDisplayValues: [{ Key: 'Net Amount', Value: ['7,50 €'] }] },
      ),
    ],
    [`_${'3'.repeat(32)}`, undefined, rowWith({})],
  ])('shows %s as %o', (field, expected, row) => {
    expect(resolver.getValuesByField(row, field)).toEqual(expected);
  });

  it('tells how far approvals have come, and who is asked', () => {
    const row = rowWith({
      appDisplay: ['approved,1 of 2'],
      DFApprovalss: [`user_${userId}: Approved\\nFine`, 'Sent'],
      DFApprovalRequests: ['role', 'gone'],
    });
    // `toEqual` ignores the class, so a plain object can stand for the display. The backslash and
    // n in the first text become a line break, the user token becomes "Anna", and the unknown id
    // "gone" becomes "Not Found".
    expect(createApprovalsDisplay(row, names)).toEqual({
      appState: 'approved',
      approvalCountData: '1 of 2',
      title: 'Anna: Approved\nFine\nSent\n Approval Requests For: Buyers,\nNot Found',
      reqResult: 'Buyers, Not Found',
      hasAppRequests: true,
    });
    expect(resolver.getValuesByField(row, 'appDisplay')).toBe('1 of 2 Buyers, Not Found');
  });
});
