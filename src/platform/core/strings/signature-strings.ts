/** The texts of the signature pad. */
export const signatureStrings = {
  $id: 'ox.signature',
  $source: 'Quarl',
  accept: 'Accept',
  cancel: 'Cancel',
  clear: 'Clear',
  saveJpg: 'Save as JPG',
  savePng: 'Save as PNG',
};
