/*
 * Holds the texts of the panel card and registers them once, when the module is loaded;
 * footerButton builds its label keys from $id and a property name, such as ox.panel.card~showMore,
 * so neither may be renamed alone.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts of the panel card; the first two are settings paths. */
export const panelCardStrings = {
  $id: 'ox.panel.card',
  $source: 'Quarl',
  attachmentPanelTitle: 'ErpAttachmentComponentTitle',
  attachmentPanelBinding: 'ErpAttachmentComponentBinding',
  showMore: 'Show More',
  showLess: 'Show Less',
  fullScreen: 'Full Screen',
  back: 'Back',
  expandToolCaption: 'Expand To View',
  expandToolDesc: 'Expand panel card to the size of the view',
  collapseToolCaption: 'Restore',
  collapseToolDesc: 'Restore panel card to the default size',
  new: 'New',
  untitled: 'Card',
};

OxLocalizationService.registerStrings(panelCardStrings);
