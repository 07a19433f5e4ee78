/** What is wrong with the id of a data view. */
export const bindingStrings = {
  $id: 'OxBindingStrings',
  dataViewIdFormatError: 'Special Characters are not allowed in Dataview ID \n Except for "_"',
  dataViewIdNumericError: 'Dataview ID cannot start with Numeric Character',
};
