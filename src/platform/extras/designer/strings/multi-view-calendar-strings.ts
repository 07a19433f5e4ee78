/** The texts of the properties of multi view calendars. */
export const OxMultiViewCalendarPropertyStrings = {
  rangeSelection: 'Range Selection',
  rangeValidation: 'Range Validation',
  weekNumber: 'Week Number',
  views: 'Views',
  rangeStartOxBinding: 'Range Start OxBinding',
  rangeEndOxBinding: 'Range End OxBinding',
  range: 'Range',
  rangeStart: 'Range Start',
  rangeEnd: 'Range End',
  enableRangeSelectionTooltip: 'Let users select a range of dates',
  rangeValidationTooltip: 'Report dates that are earlier or later than allowed',
  weekNumberTooltip: 'Show the numbers of the weeks',
  viewsTooltip: 'Set how many months are shown side by side',
  oxBindingRangeStartTooltip:
    'Set data binding for the start of the range using format View.Column',
  oxBindingRangeEndTooltip: 'Set data binding for the end of the range using format View.Column',
  selectionRangeTooltip: 'Set the selected range',
  startTooltip: 'Set the first date of the range',
  endTooltip: 'Set the last date of the range',
};
