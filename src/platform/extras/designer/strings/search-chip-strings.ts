/** The texts of the properties of search chips. */
export const OxSearchChipPropertyStrings = {
  pluralLabelText: 'Plural Label Text',
  singularLabelText: 'Singular Label Text',
  emptyLabelText: 'Empty Label Text',
  errorMessage: 'Error Message Text',
  multiFieldBindings: 'MultiField Bindings',
  displayValue: 'Display Value',
  pluralLabelTextTooltip: 'Sets the label text message when multiple chips are selected.',
  singularLabelTextTooltip: 'Sets the label text message when a single chip is selected.',
  emptyLabelTextTooltip: 'Sets the label text message when no chip is selected.',
  errorMessageTooltip: 'Sets the chip validation error message.',
  displayValueTooltip: 'Sets the above oxBinding as chip label',
};
