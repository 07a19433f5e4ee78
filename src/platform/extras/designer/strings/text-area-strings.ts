/** The texts of the properties of text areas. */
export const OxTextAreaPropertyStrings = {
  defaultRowsToDisplay: 'Default Rows to Display',
  cols: 'Width',
  maxLength: 'Max Length',
  noFloatingLabel: 'No Floating Label',
  spellCheck: 'Spell Check',
  defaultRowsToDisplayTooltip: 'Default number of rows to be displayed in text area',
  defaultWidthToDisplayTooltip: 'Default width of the text area control',
  maxLengthTooltip: 'Maximum number of characters allowed in a text area',
  noFloathingLabelTooltip: 'Hide the floating label',
  spellCheckTooltip: 'Enables spell and grammar check',
};
