/*
 * Shows why the server refused a request and lets the user send it again with the objection
 * overridden. On success the answer goes to whoever still waits for it; if nobody does, the panel
 * itself broadcasts the events and shows the notice that fit the operation. If the panel goes away
 * without a success, the waiting side is released with no answer. While the request is on its way,
 * the buttons are disabled and closing does nothing.
 */
import { HttpResponse } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { DoCheck, OnDestroy, OnInit } from '@angular/core';
import { filter, tap } from 'rxjs';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxMessageStatus } from '@platform/core/enums/dialog-enums';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type {
  OxSlidingPanelButton,
  OxSlidingPanelModel,
} from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';
import { RetrieveEvents, ViewerEvents } from '@client/data/client-events';
import { tryParse } from '@client/data/conversions/json';
import { MenuActionServicePath, RestPathMarker } from '@client/data/enums/request-enums';
import { VyrEventService } from '@client/data/event-service';
import { GenericDialogViewModel } from '@client/data/generic-dialog-view-model';
import { Notices } from '@client/data/notices';
import { isRefused } from '@client/data/server/answers';
import type { OverridableException } from '@client/data/server/overridable-exception';
import { ServerChange } from '@client/data/server/server-requests';
import { appStrings } from '@client/strings/app-strings';

/** What updates of documents answer: nothing in it when others have changed them meanwhile. */
interface UpdateAnswer {
  /**
   * An empty list means that nothing was saved; a missing one says nothing about it and counts as
   * success.
   */
  ResultByVerId?: unknown[];
}

/** Operations that change nothing. */
const readingOperation = /\/(CheckPIN|ExecuteQuery|Export|Get|LogIn|PrepForSend|Search)[^/]*$/;

/** Shows the server's objection and sends the request again if the user insists. */
@Component({
  selector: 'app-overridable-exception',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent],
  template: `
    <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel">
      <ox-base-sliding-panel [model]="genericDialogVM">
        @for (line of genericDialogVM.dialogBody?.message; track $index) {
          <p role="alert">{{ line }}</p>
        }
      </ox-base-sliding-panel>
    </div>
  `,
  styles: `
    p {
      margin: 0;
      padding: var(--ox-space-2);
      white-space: pre-line;
      overflow-wrap: anywhere;
    }
  `,
})
export class OverridableExceptionPanel
  extends OxBasePanel<OxSlidingPanelModel>
  implements DoCheck, OnDestroy, OnInit
{
  /**
   * A placeholder for the time before ngOnInit, since the model with title and data is an input
   * and not there yet when the fields are set.
   */
  protected genericDialogVM = new GenericDialogViewModel<{ message: string[] }>();
  private readonly events = inject(VyrEventService);
  private readonly notices = inject(Notices);
  private readonly shell = inject(OxShellService);
  /**
   * A message from the resending takes the place of the server's objection, in the same panel.
   */
  private readonly resending = new ServerChange(
    (message) => (this.genericDialogVM.dialogBody = { message: [message] }),
  );
  /**
   * Tells ngOnDestroy whether the waiting side still has to be released.
   */
  private isOverridden = false;
  /**
   * These same objects go into the dialog's model, so changing their disabled flag later is enough
   * to change the buttons shown.
   */
  private readonly buttons: OxSlidingPanelButton[] = [
    {
      id: 'ok',
      labelText: appStrings.ok,
      title: appStrings.ok,
      style: OxButtonStyle.Primary,
      oxOnClick: () => this.resend(),
    },
    {
      id: 'cancel',
      labelText: appStrings.cancel,
      title: appStrings.cancel,
      style: OxButtonStyle.Secondary,
      oxOnClick: () => this.close(),
    },
  ];

  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OverridableExceptionPanel',
      configKey: 'app-overridable-exception',
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { hideClose, title } = this.model;
    const close = () => this.close();
    // Every way to cancel gets the same handler, here and in the dialog's model, so none of them
    // gets round the check for a running request.
    this.model.onCancelHandler = close;
    this.genericDialogVM = new GenericDialogViewModel({
      hideClose,
      title,
      // Names the panel that has no title of its own.
      status: OxMessageStatus.Warning,
      buttons: this.buttons,
      dialogBody: { message: [this.exception.message] },
      onCancelHandler: close,
      onNoHandler: close,
    });
  }

  override ngDoCheck(): void {
    super.ngDoCheck();
    // Both buttons follow the request: a second press on OK would send it twice, and a cancel
    // would hide how it ends.
    this.buttons.forEach((button) => (button.disabled = this.resending.isBusy));
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    // Completing without a value lets the waiting side go on without an answer. After a success
    // this is skipped, because resend has already delivered the answer or found nobody waiting.
    if (!this.isOverridden) {
      this.exception.answer.complete();
    }
  }

  private get exception(): OverridableException {
    // Relies on the opener, which puts the exception into the model as its data.
    return this.model.data as OverridableException;
  }

  /**
   * Sends the request again and passes on its final answer. Other HTTP events, such as progress,
   * are filtered out, as they have no answer to look at.
   */
  private resend(): void {
    const answer = this.exception.overrideException().pipe(
      filter((event) => event instanceof HttpResponse),
      tap(({ body }) => {
        // A refusal can also arrive as an ordinary response. Thrown as an error it never reaches
        // the subscriber below, so the panel isn't taken for done.
        if (isRefused(body)) {
          throw new Error(appStrings.errorHasOccurred);
        }
      }),
    );
    this.resending.run(answer).subscribe(({ body }) => {
      // Has to be set before the panel closes: otherwise ngOnDestroy could complete the answer
      // first, and the body sent after that would be lost.
      this.isOverridden = true;
      const { answer } = this.exception;
      // Observed means that the sender of the request still listens and will deal with the result,
      // so no event or notice comes from here.
      if (answer.observed) {
        // Who waits for it has panels of its own, and closes them.
        this.close();
        answer.next(body);
        answer.complete();
      } else {
        this.shell.collapseSlidingPanel();
        this.close();
        this.announce(body as UpdateAnswer | null);
      }
    });
  }

  /** Does what who first sent the request would have done, if that one takes it for a failure. */
  private announce(answer: UpdateAnswer | null): void {
    const { body } = this.exception.request;
    // Brings both forms of the path to one, so that the comparison below needn't know which of
    // them the request used.
    const url = this.exception.request.url.replace(RestPathMarker.RestSsl, RestPathMarker.Rest);
    // The slash makes the whole last part of the address count: a path 'Delete' would fit
    // '/Delete' but not '/UnDelete'.
    const name = Object.values(MenuActionServicePath).find((path) => url.endsWith(`/${path}`));
    if (name) {
      // Listeners get what the request had asked for, parsed from its body, and not the server's
      // answer.
      this.events.broadcast(name, tryParse(body as string));
      if (name === MenuActionServicePath.MenuActionDelete) {
        this.notices.succeed(appStrings.deletedSuccess);
      }
    } else if (!readingOperation.test(url)) {
      // Reached by operations that aren't menu actions and whose last part of the address doesn't
      // begin like a reading one. '/UpdateManySlim' gets here and refreshes viewer and grid;
      // '/ExportSelectedToCSV' begins with Export, so it causes neither event nor notice.
      this.events.broadcast(ViewerEvents.RefreshMetaViewer);
      this.events.broadcast(RetrieveEvents.RefreshGridResult);
      // Compares with 0 strictly: a null answer or one without the list gives undefined and goes
      // on to the notice of success.
      if (answer?.ResultByVerId?.length === 0) {
        this.notices.fail(appStrings.changesRefused);
      } else {
        this.notices.succeed(appStrings.completed);
      }
    }
  }

  /** Not while the request is on its way: the user must hear of its end, and not begin it again. */
  private close(): void {
    if (!this.resending.isBusy) {
      this.shell.popSlidePanel(this.model);
    }
  }
}
