/** The titles and buttons of dialogs. */
export const dialogStrings = {
  $id: 'ox.dialog',
  $source: 'Quarl',
  yes: 'Yes',
  no: 'No',
  ok: 'Ok',
  cancel: 'Cancel',
  alert: 'Alert',
  error: 'Error',
  info: 'Info',
  warning: 'Warning',
  confirm: 'Confirm',
  save: 'Save',
  wait: 'Please Wait',
  close: 'Close',
  showDetails: 'Show details',
  hideDetails: 'Hide details',
};
