/*
 * Holds the texts for reordering tabs and registers them with the localization service as soon as
 * the module loads; the strip reads its captions straight from this object.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

export const OxTabStripStrings = {
  $id: 'OxTabStripStrings',
  $source: 'Quarl',
  warningTabReOrderMessage:
    'Are you sure you want to reset the tab configuration to its previous state?',
  tabReOrderInfoMessage: 'Please choose the element before dragging and dropping it.',
  disableTabReordering: 'Disable Tab Reordering',
  enableTabReordering: 'Enable Tab Reordering',
  undoTabReorder: 'Undo Tab Reorder',
};

OxLocalizationService.registerStrings(OxTabStripStrings);
