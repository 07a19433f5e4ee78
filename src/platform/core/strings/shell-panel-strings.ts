/**
 * Holds the texts of four shell panels, one record per panel under its own $id. The search and add
 * panels use the same keys for different texts, so their records can't be merged.
 */
export const shellSearchPanelStrings = {
  $id: 'ox.shellsearchpanel',
  $source: 'Quarl',
  searchTitle: 'Search anything',
  searchPlaceholder: 'Search or type a command...',
};

export const shellAddPanelStrings = {
  $id: 'ox.shelladdpanel',
  $source: 'Quarl',
  searchTitle: 'Add or create',
  searchPlaceholder: 'Search all available items...',
};

export const shellNotificationPanelStrings = {
  $id: 'ox.shellnotificationpanel',
  $source: 'Quarl',
  notificationTitle: 'Notifications',
  clearAll: 'Clear all notifications',
};

export const shellHistoryPanelStrings = {
  $id: 'ox.shellhistorypanel',
  $source: 'Quarl',
  historyTitle: 'History',
};
