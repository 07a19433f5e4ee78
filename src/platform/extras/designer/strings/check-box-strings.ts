/** The texts of the properties of check boxes. */
export const OxCheckBoxPropertyStrings = {
  highLightSelected: 'Highlight Selected',
  threeState: 'Three State',
  highlightSelectedTooltip: 'Set label text to bold when the check box is checked',
  threeStateTooltip: 'Let the check box also show that no value is set',
};
