import { OxPropertyEditorType } from '@platform/core/enums/control-enums';
import type { OxComponentDescriptor } from '../property-descriptor';
import { OxAddressFormatProperties } from './address-format-properties';
import { OxButtonProperties } from './button-properties';
import { OxCheckBoxProperties } from './check-box-properties';
import { OxColorPickerProperties } from './color-picker-properties';
import { OxComboBoxProperties } from './combo-box-properties';
import { OxDatePickerProperties } from './date-picker-properties';
import { OxLabelProperties } from './label-properties';
import { OxMultiViewCalendarProperties } from './multi-view-calendar-properties';
import { OxMultiLevelMenuProperties } from './multi-level-menu-properties';
import { OxNavLinkProperties } from './nav-link-properties';
import { OxNumericBoxProperties } from './numeric-box-properties';
import { OxPanelCardGanttProperties } from './panel-card-gantt-properties';
import { OxPanelCardGridProperties } from './panel-card-grid-properties';
import { OxPanelCardProperties } from './panel-card-properties';
import { OxRadioButtonProperties } from './radio-button-properties';
import { OxRowNavigatorProperties } from './row-navigator-properties';
import { OxSchedulerProperties } from './scheduler-properties';
import { OxSearchChipSelectionProperties } from './search-chip-properties';
import { OxSelectionListProperties } from './selection-list-properties';
import { OxTextAreaProperties } from './text-area-properties';
import { OxTextBoxProperties } from './text-box-properties';
import { OxTimePickerProperties } from './time-picker-properties';

const descriptors: OxComponentDescriptor[] = [
  new OxAddressFormatProperties(),
  new OxButtonProperties(),
  new OxCheckBoxProperties(),
  new OxColorPickerProperties(),
  new OxComboBoxProperties(),
  new OxDatePickerProperties(),
  new OxLabelProperties(),
  new OxMultiViewCalendarProperties(),
  new OxMultiLevelMenuProperties(),
  new OxNavLinkProperties(),
  new OxNumericBoxProperties(),
  new OxPanelCardGanttProperties(),
  new OxPanelCardGridProperties(),
  new OxPanelCardProperties(),
  new OxRadioButtonProperties(),
  new OxRowNavigatorProperties(),
  new OxSchedulerProperties(),
  new OxSearchChipSelectionProperties(),
  new OxSelectionListProperties(),
  new OxTextAreaProperties(),
  new OxTextBoxProperties(),
  new OxTimePickerProperties(),
];
const withoutLabel = ['comments'];
const withoutTooltip = [
  'OxSearchChipSelectionProperties.multiFieldBindings',
  'OxRadioButtonProperties.data',
  'OxPanelCardGridProperties.gridModel',
];

/** What is missing in a sheet and in those nested in it. */
function findGaps(descriptor: OxComponentDescriptor): string[] {
  const owner = descriptor.constructor.name;
  return Object.entries(descriptor.propertyModel).flatMap(([name, property]) => {
    const { editorType, labelText, tooltip, data, enum: values, fillCombo } = property;
    const [nested] = [editorType].flat();
    const gaps = [
      !labelText && !withoutLabel.includes(name) && 'label',
      !tooltip && !withoutTooltip.includes(`${owner}.${name}`) && 'tooltip',
      editorType === OxPropertyEditorType.auto &&
        !Object.keys(data ?? values ?? {}).length &&
        !fillCombo &&
        'values',
    ];
    return [
      ...gaps.filter(Boolean).map((gap) => `${owner}.${name}: no ${gap}`),
      ...(typeof nested === 'object' ? findGaps(nested) : []),
    ];
  });
}

function namesOf(descriptor: OxComponentDescriptor): string {
  return Object.keys(descriptor.propertyModel).join(' ');
}

describe('component descriptors', () => {
  it('have all texts and values', () => {
    expect(descriptors.flatMap(findGaps)).toEqual([]);
  });

  it('repeat and leave out what their level has', () => {
    const radioButton = new OxRadioButtonProperties();
    expect(namesOf(radioButton)).toMatch(/^id personalizable customizable isKeyField comments hi/);
    expect(radioButton.propertyModel['width'].tooltip).toBe('Set the control width');
    expect(namesOf(new OxAddressFormatProperties())).toBe(
      'labelText hidden oxBinding alignment disabled readonly ' +
        'highlightSelected availableActions maxItemsHorizontal isDelimited',
    );
    const { propertyModel } = new OxTimePickerProperties();
    expect(propertyModel['autoFocus']).toBeUndefined();
    expect(propertyModel['width'].tooltip).toBe('Set a specific width for the control');
    expect(namesOf(propertyModel['steps'].editorType as OxComponentDescriptor)).toBe(
      'hour minute second',
    );
  });
});
