/*
 * Holds the texts of the address format under one id and registers them with the localization
 * service when the module first loads. The component reads this same object, but copies `newLine`
 * into its link when it is created, so a later change of that text doesn't reach a link that
 * exists.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts of address formats, for users and for designers. */
export const addressFormatStrings = {
  $id: 'ox.address.format',
  $source: 'Quarl',
  newLine: 'New Line',
  emptyLineText: 'Drag from the list',

  highlightSelected: 'Highlight Selected',
  maxItemsHorizontal: 'Max Horizontal Items',
  availableActions: 'Available Actions',
  isDelimited: 'Is Delimited',
  id: 'id',
  text: 'Text',
  newLineTooltip: 'New Line',
  emptyLineTextTooltip: 'Drag from the list',
  highlightSelectedTooltip: 'Obsolete: Setting this will not effect anything',
  maxItemsHorizontalTooltip: 'Sets maximum items allowed in one line',
  availableActionsTooltip: 'Available Actions',
  isDelimitedTooltip:
    'Setting this splits the value with delimiter while setting from binding (row-update)',
  idTooltip: 'id of the item. This will be set as the value when selected',
  textTooltip: 'Text of the item to be displayed in the component',
};

OxLocalizationService.registerStrings(addressFormatStrings);
