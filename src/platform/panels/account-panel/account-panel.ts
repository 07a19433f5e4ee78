/*
 * Builds the account panel of the side bar from the accountPanelModel that its owner supplies.
 * Lists and buttons are tables: each entry names the model field that governs it, and a button's
 * click goes to a handler of the model or to a method of the panel. The settings button opens the
 * second area of the base panel, with the model's settings as its content. Where the identity
 * button has no handler, the panel itself opens a page at the identity provider, chosen by the
 * user's role.
 */
import { ChangeDetectionStrategy, Component, ViewEncapsulation, inject } from '@angular/core';
import { take } from 'rxjs';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import type { OxValueModel } from '@platform/components/base/value-component';
import { OxButton } from '@platform/components/button/button';
import { OxCard } from '@platform/components/card/card';
import { OxCheckBox } from '@platform/components/check-box/check-box';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import { OxSwitch } from '@platform/components/switch/switch';
import { OxButtonSize, OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxUtilsService } from '@platform/core/utils-service';
import { OxIdPAuthService } from '@platform/session/identity-provider/idp-auth-service';
import { OxSessionService } from '@platform/session/session-service';
import { OxTokenService } from '@platform/session/token/token-service';
import { OxShellPanelContent } from '@platform/shell/side-bar/shell-panel-content';
import { OxShellPanelFooter } from '@platform/shell/side-bar/shell-panel-footer';
import { OxShellPanelHeader } from '@platform/shell/side-bar/shell-panel-header';
import { OxExtensiblePanel } from '../extensible-panel';
import type {
  OxAccountPanelModel,
  OxSettingsItem,
  OxShellAccountPanelModel,
} from './account-panel-model';
import { accountPanelStrings } from './account-panel-strings';

/**
 * Limits a button's text to keys that exist, so a renamed text fails at compile time.
 */
type Strings = typeof accountPanelStrings;

/** A button of the panel, and the field of the model that shows it. */
interface AccountButton {
  id: string;
  text: keyof Strings;
  icon?: string;
  shownBy: keyof OxAccountPanelModel;
  onClick: (args: OxComponentEventArgs) => void;
}

/** The lists of the panel, by their fields in the model. */
const lists = [
  { id: 'ox-company', text: 'company', field: 'companyNameList' },
  { id: 'ox-site', text: 'site', field: 'siteNameList' },
  { id: 'ox-workstation', text: 'workstation', field: 'wsNameList' },
  { id: 'ox-country', text: 'country', field: 'countryNameList' },
  { id: 'ox-language', text: 'language', field: 'languageNameList' },
  { id: 'ox-user', text: 'user', field: 'userNameList' },
] as const;

/**
 * Shows who is signed in, and what they can change about it. It only shows what it is given: whatever
 * the user does goes to the handlers of its model.
 */
@Component({
  selector: 'ox-shell-account-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    OxButton,
    OxCard,
    OxCheckBox,
    OxDropdown,
    OxShellPanelContent,
    OxShellPanelFooter,
    OxShellPanelHeader,
    OxSwitch,
  ],
  templateUrl: './account-panel.html',
  styleUrls: ['../extensible-panel.scss', './account-panel.scss'],
})
export class OxShellAccountPanel extends OxExtensiblePanel<OxShellAccountPanelModel> {
  protected readonly lists = lists;
  protected readonly strings = accountPanelStrings;
  protected readonly OxButtonSize = OxButtonSize;
  protected readonly OxButtonStyle = OxButtonStyle;
  /**
   * The arrow functions look the handlers up at the click, so handlers set or replaced later are
   * used, and the services injected below this field are ready by then.
   */
  protected readonly buttons: AccountButton[] = [
    {
      id: 'oxOxbrelIdentitySettings',
      text: 'oxbrelIdentity',
      shownBy: 'enableOxbrelIdentitySettings',
      onClick: (args) => this.onOxbrelIdentitySettings(args),
    },
    {
      id: 'oxAccountHotKeys',
      text: 'hotkeysPanel',
      icon: 'mdi mdi-keyboard',
      shownBy: 'enableHotkeysPanel',
      onClick: (args) => this.account.oxOnOpenHotkeysPanel?.(args),
    },
    {
      id: 'openInBrowser',
      text: 'openBrowser',
      shownBy: 'enableOpenInBrowser',
      onClick: (args) => this.account.oxOnOpenInBrowser?.(args),
    },
    {
      id: 'oxAccountChangePassword',
      text: 'changePassword',
      icon: 'mdi mdi-lock-outline',
      shownBy: 'enableChangePassword',
      onClick: (args) => this.account.oxOnChangePassword?.(args),
    },
    {
      id: 'oxSettomgs',
      text: 'settings',
      shownBy: 'showSettings',
      // Opens the area in this panel, while the next button, with the same text, just calls its
      // handler.
      onClick: (args) => this.onSettingsClick(args),
    },
    {
      id: 'oxAccountMoreSettings',
      text: 'settings',
      shownBy: 'enableMoreSettings',
      onClick: (args) => this.account.oxOnMoreSettings?.(args),
    },
  ];
  private readonly identityProvider = inject(OxIdPAuthService);
  private readonly session = inject(OxSessionService);
  private readonly tokenService = inject(OxTokenService);
  private readonly utils = inject(OxUtilsService);

  /**
   * Builds new lists and settings on each call, so panels don't share them. An empty list such as
   * companyNameList still counts as present.
   */
  override getDefaultModel(): Partial<OxShellAccountPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxShellAccountPanel',
      configKey: 'ox-shell-account-panel',
      accountPanelModel: {
        userProfile: { profileImage: './assets/img/baseline-account_circle-24px.svg' },
        userNameList: { data: ['USER 01'] },
        companyNameList: {},
        siteNameList: {},
        wsNameList: {},
        countryNameList: {},
        languageNameList: {},
        logoUrl: '',
        enableDarkMode: true,
        enableTouchMode: true,
        enableMoreSettings: true,
        enableOpenInBrowser: false,
        enableHotkeysPanel: true,
        enableLogOut: true,
        enableChangePassword: false,
        enableOxbrelIdentitySettings: false,
        showSettings: true,
        settingsPanelModel: [],
      },
    };
  }

  protected get account(): OxAccountPanelModel {
    return this.model.accountPanelModel;
  }

  // Settings

  protected onSettingsClick(click: OxComponentEventArgs): void {
    // The second click of a double click would close the area that the first one has opened.
    if (!this.isRepeated(click)) {
      // Comes before the toggle, so a handler can still change settingsPanelModel before it is
      // read for display.
      this.account.oxOnSettings?.(click);
      this.toggleExtension();
    }
  }

  protected override showExtension(): void {
    // Read at each opening, so a replaced list is picked up. The extensionModel must exist by now,
    // either from the owner or from the base's shareExtension.
    this.model.extensionModel!.extensionContext = this.account.settingsPanelModel;
    super.showExtension();
  }

  protected changeSetting(item: OxSettingsItem, change: OxComponentEventArgs<OxValueModel>): void {
    // Stored before the handler runs, so a handler that looks at the item finds the new state. A
    // missing value counts as unchecked.
    item.value = !!change.model.value;
    item.onEventHandler?.(change);
  }

  // Identity

  /** Opens the user's page at the identity provider, or the administration. */
  protected onOxbrelIdentitySettings(click: OxComponentEventArgs): void {
    const { oxOnOxbrelIdentitySettings } = this.account;
    const endpoint = this.identityProvider.getIdpEndpointUrl();
    // A handler replaces the built-in way entirely; with neither a handler nor an endpoint the
    // press does nothing.
    if (oxOnOxbrelIdentitySettings) {
      oxOnOxbrelIdentitySettings(click);
    } else if (endpoint) {
      const page = this.isAdministrator ? 'admin' : 'account';
      // Just the origin of the endpoint is kept: a path such as /a/b gives way to /admin or
      // /account. After the first value take(1) ends the subscription.
      this.identityProvider
        .redirectLinkUsingOTAC(`${new URL(endpoint).origin}/${page}`)
        .pipe(take(1))
        .subscribe();
    }
  }

  private get isAdministrator(): boolean {
    const { token } = this.tokenService;
    // Without a token there is nothing to parse, and role stays empty.
    const role = token && this.utils.parseJwt(token)['role'];
    // Either source is enough. With hasIdpAdminRole false and a token without a role, hasAdminRole
    // isn't called and the page is account.
    return !!this.session.hasIdpAdminRole || (!!role && this.identityProvider.hasAdminRole(role));
  }
}
