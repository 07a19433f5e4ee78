import { DestroyRef, Directive, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { defer, finalize } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxViewService } from '@platform/shell/view/view-service';
import { ServerChange } from '@client/data/server/server-requests';
import { AuthenticationService } from '@client/data/session/authentication-service';
import { appStrings } from '@client/strings/app-strings';

/** What the steps of the sign-in have in common: the shared model, and one piece of work at a time. */
@Directive()
export abstract class SignInStep {
  protected readonly strings = appStrings;
  protected readonly authentication = inject(AuthenticationService);
  protected readonly loginModel = this.authentication.model;
  private readonly destroyRef = inject(DestroyRef);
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
}
