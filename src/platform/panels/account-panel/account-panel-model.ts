import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import type { OxCardModel } from '@platform/components/card/card';
import type { OxDropdownModel } from '@platform/components/dropdown/dropdown';
import type { OxBasePanelModel } from '@platform/shell/side-bar/base-panel';

/** Who is signed in, and where. */
export interface OxUserProfile extends OxCardModel {
  /** The address of a picture. */
  profileImage?: string;
  userName?: string;
  companyName?: string;
  siteName?: string;
  wsName?: string;
}

/** An entry of the settings beside the panel. */
export interface OxSettingsItem {
  type: 'button' | 'checkbox' | 'label';
  id?: string;
  text?: string;
  /** Whether a check box is checked. */
  value?: boolean;
  onEventHandler?: (args: OxComponentEventArgs) => void;
}

/** What the panel shows. A list that is missing isn't shown, an empty one is. */
export interface OxAccountPanelModel {
  userProfile: OxUserProfile;
  companyNameList?: OxDropdownModel;
  siteNameList?: OxDropdownModel;
  wsNameList?: OxDropdownModel;
  countryNameList?: OxDropdownModel;
  languageNameList?: OxDropdownModel;
  userNameList?: OxDropdownModel;
  logoUrl?: string;
  enableDarkMode?: boolean;
  enableTouchMode?: boolean;
  enableMoreSettings?: boolean;
  enableOpenInBrowser?: boolean;
  enableHotkeysPanel?: boolean;
  enableLogOut?: boolean;
  enableChangePassword?: boolean;
  enableOxbrelIdentitySettings?: boolean;
  /** Whether there is a button for the settings beside the panel. */
  showSettings?: boolean;
  settingsPanelModel?: OxSettingsItem[];
  darkMode?: boolean;
  touchMode?: boolean;
  oxOnDarkMode?: OxComponentEventHandler;
  oxOnTouchMode?: OxComponentEventHandler;
  oxOnMoreSettings?: OxComponentEventHandler;
  oxOnOpenInBrowser?: OxComponentEventHandler;
  oxOnOpenHotkeysPanel?: OxComponentEventHandler;
  oxOnLogOut?: OxComponentEventHandler;
  oxOnChangePassword?: OxComponentEventHandler;
  oxOnOxbrelIdentitySettings?: OxComponentEventHandler;
  oxOnSettings?: OxComponentEventHandler;
}

export interface OxShellAccountPanelModel extends OxBasePanelModel {
  accountPanelModel: OxAccountPanelModel;
}
