/*
 * Holds the English texts of the account panel under one id and registers them as the module
 * loads.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

export const accountPanelStrings = {
  $id: 'ox.shellaccountpanel',
  $source: 'Quarl',
  settings: 'Settings',
  company: 'Company',
  site: 'Site',
  workstation: 'Workstation',
  country: 'Country',
  language: 'Language',
  user: 'User',
  customizations: 'Manage your customizations',
  darkMode: 'Dark Mode',
  touchMode: 'Touch Mode',
  moreSettings: 'More Settings',
  hotkeysPanel: 'Keyboard Shortcuts',
  changePassword: 'Change Password',
  logOut: 'Log Out',
  openBrowser: 'Open Halvenor in Browser',
  oxbrelIdentity: 'Oxbrel Identity',
  globalSettings: 'Global Settings',
};

// The panel imports this same object, so the registration has run before the panel's own code
// does.
OxLocalizationService.registerStrings(accountPanelStrings);
