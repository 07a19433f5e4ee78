import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts of the date controls and their calendar. */
export const datePickerStrings = {
  $id: 'ox.datepicker',
  $source: 'Quarl',
  today: 'Today',
  changeCalendar: 'Open the calendar',
  selectDate: 'Select a date',
  previous: 'Previous',
  next: 'Next',
  week: 'Week',
};

OxLocalizationService.registerStrings(datePickerStrings);
