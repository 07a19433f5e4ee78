import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts of the popups in which a time is chosen. */
export const timePickerStrings = {
  $id: 'ox.timepicker',
  $source: 'Quarl',
  set: 'Set',
  now: 'Now',
  cancel: 'Cancel',
  date: 'Date',
  time: 'Time',
  selectTime: 'Select a time',
  selectDateTime: 'Select a date and time',
};

OxLocalizationService.registerStrings(timePickerStrings);
