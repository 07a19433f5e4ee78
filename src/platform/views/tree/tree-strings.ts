/*
 * Holds the default texts of trees and registers them with the localization service as soon as the
 * module is loaded.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts of trees. */
export const treeStrings = {
  $id: 'ox.treeview',
  $source: 'Quarl',
  collapseAll: 'Collapse All',
  expandAll: 'Expand All',
  expandAllWarning: 'There are many entries to expand, which may take a while. Expand them all?',
  warning: 'Warning',
  loadMore: 'Load more',
};

OxLocalizationService.registerStrings(treeStrings);
