/*
 * Fills a side panel with the signed-in user's name, companies and biometric state, and starts
 * what the user can do from there. On init, four lookups run independently and each writes its own
 * field when it answers, so a field keeps its starting value until then. The actions hand over to
 * others: the shell gets a slide panel, the router a path. Logging out goes in order: first the
 * question whether the user may leave, then the request to the server, then the end of the
 * client's session.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { Router } from '@angular/router';
import { filter, finalize } from 'rxjs';
import { OxButton } from '@platform/components/button/button';
import { OxButtonSize, OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxRoutingActivity } from '@platform/session/routing-activity';
import { OxSessionService } from '@platform/session/session-service';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxBasePanelModel } from '@platform/shell/side-bar/base-panel';
import { OxShellPanelContent } from '@platform/shell/side-bar/shell-panel-content';
import { OxShellPanelHeader } from '@platform/shell/side-bar/shell-panel-header';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { CompanyInstanceService } from '@client/data/lookups/company-instance-service';
import { Notices } from '@client/data/notices';
import { UserService } from '@client/data/proxies/user-service';
import { CompanyInstance } from '@client/data/records/session-records';
import { resultOf } from '@client/data/server/answers';
import { ServerChange, ServerQuestion } from '@client/data/server/server-requests';
import { ClientSession } from '@client/data/session/client-session';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { appStrings } from '@client/strings/app-strings';
import { mayLeave } from '../ask-before-leaving';
import { BiometricService } from '../biometrics/biometric-service';
import { AppComboBox } from '../controls/combo-box';
import { LanguageSelection } from '../controls/language-selection';
import { ResetPassword } from './reset-password';

/** Shows who is signed in, and what they can change about it. */
@Component({
  selector: 'app-user-account-menu',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppComboBox, LanguageSelection, OxButton, OxShellPanelContent, OxShellPanelHeader],
  templateUrl: './account-panel.html',
  styleUrl: './account-panel.scss',
})
export class AccountPanel extends OxBasePanel implements OnInit {
  protected readonly strings = appStrings;
  /**
   * A template reaches only members of its class, so the enums are repeated as fields.
   */
  protected readonly OxButtonSize = OxButtonSize;
  protected readonly OxButtonStyle = OxButtonStyle;
  /** The name that was signed in with stands until the server has told the user's. */
  protected userName = inject(OxSessionService).userId;
  protected companies: CompanyInstance[] = [];
  protected currentCompany?: CompanyInstance;
  protected hasBiometrics = false;
  /** Who wants to go has gone, also if the server couldn't be told. */
  protected readonly leaving = new ServerChange(() => this.session.logOut());

  /** Whether the user is being asked about what a log-out would drop. */
  private isAsked = false;
  private readonly biometricService = inject(BiometricService);
  private readonly companyInstanceService = inject(CompanyInstanceService);
  private readonly notices = inject(Notices);
  private readonly router = inject(Router);
  private readonly routing = inject(OxRoutingActivity);
  private readonly session = inject(ClientSession);
  private readonly settings = inject(OxLocalStorageService);
  private readonly shell = inject(OxShellService);
  private readonly userQuestion = new ServerQuestion();
  private readonly userService = inject(UserService);

  /**
   * The inherited defaults are spread first, so the two names given here win over them.
   */
  override getDefaultModel(): OxBasePanelModel {
    return {
      ...super.getDefaultModel(),
      objectName: 'AccountPanel',
      configKey: 'app-user-account-menu',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // A null answer becomes an empty list, so the list can be iterated at any time. The sink ties
    // the subscription to the panel's own subscriptions.
    this.subs.sink = this.companyInstanceService
      .getCompanies()
      .subscribe((companies) => (this.companies = companies ?? []));
    this.subs.sink = this.companyInstanceService
      .getCurrentCompany()
      .subscribe((company) => (this.currentCompany = company ?? undefined));
    // An answer without a name, or with an empty one, leaves the name as it was: with a Username
    // of '' the session's user id stays on show.
    this.userQuestion
      .ask(this.userService.getCurrentUser())
      .subscribe((user) => (this.userName = resultOf(user)?.Username || this.userName));
    // A rejected status counts as true here. openBiometrics then asks again, and a second
    // rejection brings the notice that explains it; with false the user would not learn the
    // reason.
    this.biometricService.getStatus().then(
      (hasSensor) => (this.hasBiometrics = hasSensor),
      () => (this.hasBiometrics = true),
    );
  }

  /** Another company can't be switched to from here: the box says so by showing this one again. */
  protected showCurrentCompany(): void {
    // Makes a new object from the current company, because a binding compares by reference and
    // would see no change in the same object. While no company is known, the field stays
    // undefined.
    this.currentCompany = this.currentCompany && new CompanyInstance(this.currentCompany);
  }

  protected resetPassword(): void {
    const { cancel, save } = this.strings;
    // The id 'save' matches the key in the commands of ResetPassword, so the two must be renamed
    // together.
    const model = new SlidePanelModel({
      buttons: [
        {
          id: 'save',
          title: save.toLocaleUpperCase(),
          labelText: save,
          style: OxButtonStyle.Primary,
        },
        { id: 'cancel', title: cancel, labelText: cancel, style: OxButtonStyle.Secondary },
      ],
    });
    this.shell.oxMenuBarService.collapseSidebar();
    this.shell.pushSlidePanel(ResetPassword, model);
  }

  protected openPreferences(): void {
    void this.router.navigateByUrl('/user-preferences');
  }

  protected async openBiometrics(): Promise<void> {
    try {
      // Asks for the status afresh instead of using hasBiometrics, which is also true after a
      // rejection. A plain false does nothing; only a rejection leads to the notice below.
      if (await this.biometricService.getStatus()) {
        await this.router.navigateByUrl('/biometric-login');
      }
    } catch {
      this.notices.fail(this.strings.biometricNotEnrolled);
    }
  }

  /** Ends the session, whether or not the server hears of it, unless the user would rather stay. */
  protected logOut(): void {
    if (this.isAsked) {
      return;
    }
    // Must be set before subscribing: if the answer comes at once, finalize has already reset the
    // flag, and setting it afterwards would block every later log-out. finalize also runs on a
    // refusal or an error, so the user can try again.
    this.isAsked = true;
    mayLeave(this.routing, { isLogOut: true })
      .pipe(
        finalize(() => (this.isAsked = false)),
        filter(Boolean),
      )
      .subscribe(() => {
        // Runs only after the user has agreed to leave, and before the request, so the stored
        // viewer data goes whatever the server answers.
        this.settings.clear(StorageKeys.VIEWER_DATA);
        this.leaving.run(this.userService.logout()).subscribe(() => this.session.logOut());
      });
  }
}
