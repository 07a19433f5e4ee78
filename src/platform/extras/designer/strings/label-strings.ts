/** The texts of the properties of labels. */
export const OxLabelPropertyStrings = {
  for: 'For',
  forTooltip: 'Set the id of the control that the label belongs to',
};
