/*
 * Ties each control that designers can place to what is needed to show, create and describe it. An
 * entry is a tuple that joins the component's class with a descriptor class, an image and the keys
 * of two texts, and some entries end with settings for their behavior. The table holds classes and
 * no instances, so whoever reads it must construct the descriptor, which takes no arguments.
 * Because the classes are used as values, importing the table also loads every listed component
 * and descriptor. To add a control, import both classes and place its entry where the palette
 * should show it.
 */
import type { Type } from '@angular/core';
import { OxAddressFormat } from '@platform/extras/address-format/address-format';
import { OxButton } from '@platform/components/button/button';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxNavLink } from '@platform/components/nav-link/nav-link';
import { OxSelectionList } from '@platform/components/selection-list/selection-list';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxRowNavigator } from '@platform/extras/row-navigator/row-navigator';
import { OxColorPicker } from '@platform/extras/color-picker/color-picker';
import { OxComboBox } from '@platform/inputs/combo-box/combo-box';
import { OxDatePicker } from '@platform/inputs/date-picker/date-picker';
import { OxLabel } from '@platform/inputs/label/label';
import { OxMultiViewCalendar } from '@platform/extras/multi-view-calendar/multi-view-calendar';
import { OxNumericBox } from '@platform/inputs/numeric-box/numeric-box';
import { OxRadioButton } from '@platform/inputs/radio-button/radio-button';
import { OxTextArea } from '@platform/inputs/text-area/text-area';
import { OxTimePicker } from '@platform/inputs/time-picker/time-picker';
import { OxMultiLevelMenu } from '@platform/panels/multi-level-menu/multi-level-menu';
import { OxSearchChipSelection } from '@platform/extras/search-chips/search-chip-selection';
import { OxScheduler } from '@platform/extras/scheduler/scheduler';
import { OxAddressFormatProperties } from './descriptors/address-format-properties';
import { OxButtonProperties } from './descriptors/button-properties';
import { OxCheckBoxProperties } from './descriptors/check-box-properties';
import { OxColorPickerProperties } from './descriptors/color-picker-properties';
import { OxComboBoxProperties } from './descriptors/combo-box-properties';
import { OxDatePickerProperties } from './descriptors/date-picker-properties';
import { OxLabelProperties } from './descriptors/label-properties';
import { OxMultiLevelMenuProperties } from './descriptors/multi-level-menu-properties';
import { OxMultiViewCalendarProperties } from './descriptors/multi-view-calendar-properties';
import { OxNavLinkProperties } from './descriptors/nav-link-properties';
import { OxNumericBoxProperties } from './descriptors/numeric-box-properties';
import { OxRadioButtonProperties } from './descriptors/radio-button-properties';
import { OxRowNavigatorProperties } from './descriptors/row-navigator-properties';
import { OxSchedulerProperties } from './descriptors/scheduler-properties';
import { OxSearchChipSelectionProperties } from './descriptors/search-chip-properties';
import { OxSelectionListProperties } from './descriptors/selection-list-properties';
import { OxTextAreaProperties } from './descriptors/text-area-properties';
import { OxTextBoxProperties } from './descriptors/text-box-properties';
import { OxTimePickerProperties } from './descriptors/time-picker-properties';
import type { OxComponentBehavior } from './plugin-component';
import type { OxComponentDescriptor } from './property-descriptor';
import type { OxComponentRegistryStrings } from './strings/component-registry-strings';

/**
 * Limits the name and description of an entry to keys of the string table, so an unknown key fails
 * to compile. The keys follow no single pattern ("oxButtonDescription" but "oxDatePickerDesc"), so
 * look them up and don't derive them. The compiler can't notice a name and a description that have
 * changed places, as both have this type, and it doesn't check the component's key or the image
 * path, which are plain strings. Images don't identify an entry either: "SelectionList.svg" serves
 * three of them. Only the type of the table is imported, so the texts themselves aren't loaded
 * from here.
 */
type TextKey = keyof typeof OxComponentRegistryStrings;

/** A component that designers place: its key and class, and how the palette shows it. */
export type OxCatalogueEntry = [
  key: string,
  component: Type<unknown>,
  name: TextKey,
  imagePath: string,
  description: TextKey,
  descriptor: new () => OxComponentDescriptor,
  behavior?: OxComponentBehavior,
];

/** The controls of the platform in the order of the palette. */
export const componentCatalogue: OxCatalogueEntry[] = [
  [
    'ox-button',
    OxButton,
    'oxButton',
    'Button.svg',
    'oxButtonDescription',
    OxButtonProperties,
    { excludeFromSearch: true },
  ],
  [
    'ox-check-box',
    OxCheckBox,
    'oxCheckBox',
    'Checkbox.svg',
    'oxCheckBoxDescription',
    OxCheckBoxProperties,
  ],
  [
    'ox-date-picker',
    OxDatePicker,
    'oxDatePicker',
    'DatePicker.svg',
    'oxDatePickerDesc',
    OxDatePickerProperties,
  ],
  [
    'ox-text-box',
    OxTextBox,
    'oxTextBox',
    'TextBox.svg',
    'oxTextBoxDescription',
    OxTextBoxProperties,
  ],
  [
    'ox-text-area',
    OxTextArea,
    'oxTextArea',
    'TextArea.svg',
    'oxTextAreaDescription',
    OxTextAreaProperties,
  ],
  ['ox-label', OxLabel, 'oxLabel', 'Label.svg', 'oxLabelDescription', OxLabelProperties],
  [
    'ox-radio-button',
    OxRadioButton,
    'oxRadioButton',
    'RadioButton.svg',
    'oxRadioButtonDesc',
    OxRadioButtonProperties,
  ],
  [
    'ox-search-chip-selection',
    OxSearchChipSelection,
    'oxSearchChip',
    'SelectionList.svg',
    'oxChipLookupDescription',
    OxSearchChipSelectionProperties,
    { ignoreCapWidth: true },
  ],
  [
    'ox-selection-list',
    OxSelectionList,
    'oxSelectionList',
    'SelectionList.svg',
    'oxSelectionListDescription',
    OxSelectionListProperties,
  ],
  [
    'ox-numeric-box',
    OxNumericBox,
    'oxNumericBox',
    'NumericBox.svg',
    'oxNumericBoxDescription',
    OxNumericBoxProperties,
  ],
  [
    'ox-address-format',
    OxAddressFormat,
    'oxAddressFormat',
    'SelectionList.svg',
    'oxAddressFormatDescription',
    OxAddressFormatProperties,
    { ignoreCapWidth: true, excludeFromSearch: true },
  ],
  [
    'ox-row-navigator',
    OxRowNavigator,
    'oxRowNavigator',
    'FileSelect.svg',
    'oxRowNavigatorDescription',
    OxRowNavigatorProperties,
  ],
  [
    'ox-time-picker',
    OxTimePicker,
    'oxTimePicker',
    'PanelCard.svg',
    'oxTimePickerDesc',
    OxTimePickerProperties,
  ],
  [
    'ox-nav-link',
    OxNavLink,
    'oxNavLink',
    'NavLink.svg',
    'oxNavLinkDescription',
    OxNavLinkProperties,
    { newComponentTitleField: ['text'] },
  ],
  [
    'ox-combo-box',
    OxComboBox,
    'oxComboBox',
    'ComboBox.svg',
    'oxComboBoxDescription',
    OxComboBoxProperties,
  ],
  [
    'ox-color-picker',
    OxColorPicker,
    'oxColorPicker',
    'ComboBox.svg',
    'oxColorPickerDescription',
    OxColorPickerProperties,
  ],
  [
    'ox-scheduler',
    OxScheduler,
    'oxScheduler',
    'DatePicker.svg',
    'oxSchedulerDescription',
    OxSchedulerProperties,
    { canvasContainer: true, ignoreCapWidth: true },
  ],
  [
    'ox-multi-view-calendar',
    OxMultiViewCalendar,
    'oxMultiViewCalendar',
    'DatePicker.svg',
    'oxMultiViewClendarDescription',
    OxMultiViewCalendarProperties,
  ],
  [
    'ox-multi-level-menu',
    OxMultiLevelMenu,
    'oxMultiLevelMenu',
    'Menu.svg',
    'oxMultiLevelMenuDescription',
    OxMultiLevelMenuProperties,
  ],
];
