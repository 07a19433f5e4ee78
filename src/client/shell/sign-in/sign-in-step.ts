import { DestroyRef, Directive, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { defer, filter, finalize, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxSessionService } from '@platform/session/session-service';
import { OxViewService } from '@platform/shell/view/view-service';
import { ServerChange } from '@client/data/server/server-requests';
import { AuthenticationService } from '@client/data/session/authentication-service';
import type { WebServerData } from '@client/data/session/server-info';
import { appStrings } from '@client/strings/app-strings';
import { askToDrop } from '../dialogs/ask-to-drop';
import { UnsentWork } from '../unsent-work';

/** What the steps of the sign-in have in common: the shared model, and one piece of work at a time. */
@Directive()
export abstract class SignInStep {
  protected readonly strings = appStrings;
  protected readonly authentication = inject(AuthenticationService);
  protected readonly loginModel = this.authentication.model;
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogs = inject(OxDialogService);
  private readonly oxSession = inject(OxSessionService);
  private readonly unsentWork = inject(UnsentWork);
  private readonly viewService = inject(OxViewService);
  private readonly change = new ServerChange((message) => (this.loginModel.statusText = message));

  /** Whether work is going on; the step's buttons are off meanwhile. */
  protected get isBusy(): boolean {
    return this.change.isBusy;
  }

  /**
   * Does the work unless some is going on, and shows its failure. Leaving the step ends it: its
   * answer would lead the user away from where they went.
   */
  protected run(work: Observable<unknown>): void {
    const workWithProgressBar = defer(() => {
      this.viewService.showProgressBar();
      return work.pipe(finalize(() => this.viewService.showProgressBar(false)));
    });
    this.change.run(workWithProgressBar).pipe(takeUntilDestroyed(this.destroyRef)).subscribe();
  }

  /**
   * Opens the step that fits the user. What an ended session has left unsent is for its own user alone, and
   * a name or zone is soon mistaken: asks before another one drops it.
   */
  protected connect(server: WebServerData): Observable<unknown> {
    const { oxSession, unsentWork } = this;
    const connection = { serverUrl: server.ServerUrl, username: this.loginModel.username };
    const question = this.strings.dropUnsentWork.replace('{0}', () => oxSession.userId);
    const answer =
      unsentWork.isThere && oxSession.isOtherSession(connection)
        ? askToDrop(this.dialogs, question)
        : of(true);
    return answer.pipe(
      filter(Boolean),
      switchMap(() => this.authentication.proceedWithLogin(server)),
    );
  }
}
