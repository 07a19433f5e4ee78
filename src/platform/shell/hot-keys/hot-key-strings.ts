/*
 * Holds the default texts for the shortcuts and their panel in one object and registers that
 * object with the localization service while the module loads. A title can then travel through the
 * hot key code as a string id and become words only where it is shown. The ids are built from the
 * property names of the same object, so texts, ids and the type of allowed keys stay in step.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts of the keyboard shortcuts and of their panel, with the place where they are stored. */
export const hotKeyStrings = {
  $id: 'ox.hotkey',
  $source: 'Quarl',
  categoryMisc: 'MISC',
  slidingTitle: 'Keyboard shortcuts',
  slidingEditTitle: 'Edit shortcuts',
  noGroupedHotKeyListHeader: 'Hotkey',
  actionToolTitle: 'Available actions',
  globalGroupTitle: 'Global',
  localGroupTitle: 'Local',
  localStorageKey: 'ox-hot-key',
  localStorageSetId: 'hotKeyList',
  search: 'Search all hotkeys items...',
  searchResults: 'Hotkey search results.',
  searchResultsNone: 'No result found.',
  searchTitle: 'Hotkeys',
  comboBoxPrefixCtrl: 'CTRL/CMD',
  comboBoxPrefixAtl: 'ALT/OPTN',
  componentBtnSave: 'Save',
  componentBtnEdit: 'Edit',
  componentBtnCancel: 'Cancel',
  saveHotkeysOnPanelErrorTitle: 'Save Error',
  addErrorBrowserShortcutHotkey: 'This shortcut is from the browser.',
  addErrorRepeatedHotkey: 'This shortcut is being used.',
  addErrorRepeatedGlobalHotkey: 'This shortcut is being used by a global hotkey.',
  addErrorReservedHotkey: 'This shortcut is reserved.',
  saveHotkeysOnPanelError: 'There are some shortcuts with conflict.',
  addHotKey: 'Please add a hotkey shortcut',
  applicationMenu: 'Application Menu',
  openApplicationMenu: 'Open [Application] Menu',
  openKeyboardShortcutspanel: 'Open Keyboard Shortcuts panel',
  showthishelpmenu: 'Show this help menu.',
  home: 'Home',
  goHome: 'Go home',
  shiftSpace: 'shift+space',
  enterpriseSearch: 'Enterprise Search',
  openEnterprisesearch: 'Open [Enterprise search]',
  recents: 'Recents',
  favorites: 'Favorites',
  openFavorites: 'Open Favorites',
  notifications: 'Notifications',
  openNotifications: 'Open Notifications',
  collaborate: 'Collaborate',
  helpSupport: 'Help & Support',
  openhelpSupport: 'Open Help & Support',
  userSettings: 'User Settings',
  openSettings: 'Open Settings',
  primaryButton: 'Primary Button',
  // Names for screen readers.
  prefix: 'First key',
  keys: 'Further keys',
  undo: 'Back to the default',
  add: 'Add a shortcut for',
};

// Runs on import, so a module that imports the function below finds the texts registered, barring
// an import cycle.
OxLocalizationService.registerStrings(hotKeyStrings);

/**
 * Leaves out the two entries that describe the set itself. A text added above becomes a valid key
 * without a change here.
 */
type TextKey = Exclude<keyof typeof hotKeyStrings, '$id' | '$source'>;

/** The string id of a text, which is looked up where it is shown. */
export function hotKeyStringId(key: TextKey): string {
  // The key 'home' gives "ox.hotkey~home". Renaming a property above therefore changes the id of
  // its text as well.
  return `${hotKeyStrings.$id}~${key}`;
}
