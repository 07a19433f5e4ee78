/** The texts of the properties of date pickers. */
export const ErpDatePickerPropertyStrings = {
  $id: 'ErpDatePickerPropertyStrings',
  formatPlaceholder: 'Format Placeholder',
  placeHolder: 'Place Holder',
  min: 'Min Allowed Date',
  max: 'Max Allowed Date',
  rangeValidation: 'Range Validation',
  weekNumber: 'Week Number',
  navigation: 'Navigation',
  formatPlaceholderTooltip: 'Sets the way the format sections of the input field are rendered',
  placeHolderTooltip: 'Sets the hint the DatePicker displays when its value is null',
  minTooltip: 'Specifies the minimum valid date',
  maxTooltip: 'Specifies the maximum valid date',
  rangeValidationTooltip:
    'Determines whether the built-in min or max validators are enforced when validating a form.',
  weekNumberTooltip:
    'Determines whether to display a week number column in the month view of the Calendar',
  navigationTooltip: 'Determines whether to display the navigation side-bar on calendar',
};
