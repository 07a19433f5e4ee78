/*
 * Hands its texts to the localization service as soon as it is first imported, so the calendar,
 * which imports them, finds them registered before it runs.
 */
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
  unreadable: 'Write it like {0}',
  refused: 'This date is not possible',
  tooEarly: 'Not before {0}',
  tooLate: 'Not after {0}',
};

OxLocalizationService.registerStrings(datePickerStrings);
