/*
 * Asks the server for its version when the panel starts, and offers three ways on: the support
 * chat in a window of its own, the diagnostics screen and the e-mail form. The chat needs an
 * answer from the server first, because the data about the user travel in the address of the chat
 * page. The e-mail form opens as a slide-out whose buttons are defined here, while their behaviour
 * lies in the form itself.
 */
import { HttpParams } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { Router } from '@angular/router';
import { OxApplicationService } from '@platform/app/application-service';
import { OxButton } from '@platform/components/button/button';
import { OxButtonSize, OxButtonStyle } from '@platform/core/enums/control-enums';
import { menuBarStrings } from '@platform/core/strings/menu-bar-strings';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxBasePanelModel } from '@platform/shell/side-bar/base-panel';
import { OxShellPanelContent } from '@platform/shell/side-bar/shell-panel-content';
import { OxShellPanelFooter } from '@platform/shell/side-bar/shell-panel-footer';
import { OxShellPanelHeader } from '@platform/shell/side-bar/shell-panel-header';
import { deploymentSettings } from '@client/data/constants/deployment-settings';
import { Notices } from '@client/data/notices';
import { CompanyService } from '@client/data/proxies/company-service';
import { SystemMaintenanceService } from '@client/data/proxies/system-maintenance-service';
import { ServerQuestion } from '@client/data/server/server-requests';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { appStrings } from '@client/strings/app-strings';
import { EmailSupport } from './email-support';

/** How a browser shows the chat; a device opens its own browser. */
const chatWindow =
  'toolbar=no,status=no,menubar=no,titlebar=no,location=no,scrollbars=no,resizable=no,height=500,width=400';

/** Leads to the support team and to the log, and tells the versions that support asks for. */
@Component({
  selector: 'app-help',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton, OxShellPanelContent, OxShellPanelFooter, OxShellPanelHeader],
  templateUrl: './help-panel.html',
  styleUrl: './help-panel.scss',
})
export class HelpPanel extends OxBasePanel implements OnInit {
  protected readonly menuBarStrings = menuBarStrings;
  protected readonly strings = appStrings;
  protected readonly OxButtonSize = OxButtonSize;
  protected readonly OxButtonStyle = OxButtonStyle;
  protected readonly appVersion = inject(OxApplicationService).version;
  /**
   * Empty until the server has answered, and also afterwards if the answer has no entry or its
   * first entry has no version.
   */
  protected serverVersion = '';
  /**
   * Open to the template, unlike the question for the version, which stays private.
   */
  protected readonly chatQuestion = new ServerQuestion();
  private readonly companyService = inject(CompanyService);
  private readonly notices = inject(Notices);
  private readonly router = inject(Router);
  private readonly shell = inject(OxShellService);
  private readonly systemMaintenance = inject(SystemMaintenanceService);
  private readonly versionQuestion = new ServerQuestion();

  override getDefaultModel(): OxBasePanelModel {
    // The panel's own names come after the inherited defaults, so they win where both have a
    // value.
    return { ...super.getDefaultModel(), objectName: 'HelpPanel', configKey: 'app-help' };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // Asked once for each panel that is made. The first resource counts; an empty list gives ''
    // instead of an error.
    this.versionQuestion
      .ask(this.systemMaintenance.GetResourceInfo())
      .subscribe((resources) => (this.serverVersion = resources[0]?.PrimaryResourceVersion ?? ''));
  }

  /** Opens the page with the chat, and tells it who asks. */
  protected openChat(): void {
    this.chatQuestion.ask(this.companyService.getChatData()).subscribe((answer) => {
      // The spread comes first so that the two entries below replace the server's values. An empty
      // channel falls back to the deployment's one as well, since || also skips ''. With IsGuest
      // true and the name 'Ann' the chat gets 'Guest as Ann'; without a name and not as a guest it
      // gets ''.
      const chat = {
        ...answer,
        Channel: answer['Channel'] || deploymentSettings.chatChannelId,
        UserName: `${answer['IsGuest'] ? 'Guest as ' : ''}${answer['UserName'] ?? ''}`,
      };
      const title = this.strings.productTitlePellmark;
      // The chat data go as one JSON text in a single parameter. HttpParams encodes it, so an '&'
      // in a user's name can't cut the query short.
      const query = new HttpParams({ fromObject: { data: JSON.stringify(chat), title } });
      const address = `assets/live-chat/live-chat.html?${query}`;
      // Browsers open windows only for a few seconds after a press.
      if (window.open(address, '_system', chatWindow) === null) {
        // A null from window.open means that no window came up, so the user is told instead of
        // waiting for one.
        this.notices.fail(this.strings.chatBlocked);
      }
    });
  }

  protected openDiagnostics(): void {
    // Nobody waits for the end of the navigation; void marks the promise as dropped on purpose.
    void this.router.navigateByUrl('/diagnostics');
  }

  protected writeEmail(): void {
    const { cancel, requestHelp, send } = this.strings;
    // The id 'send' is a contract with EmailSupport: it names the command there, and the button
    // that is disabled during a sending is found by it. Renaming it here alone would break both.
    const model = new SlidePanelModel({
      title: requestHelp,
      buttons: [
        { id: 'send', labelText: send, style: OxButtonStyle.Primary },
        { id: 'cancel', labelText: cancel, style: OxButtonStyle.Secondary },
      ],
    });
    // The side bar that holds this panel is folded away before the form slides in.
    this.shell.oxMenuBarService.collapseSidebar();
    this.shell.pushSlidePanel(EmailSupport, model);
  }
}
