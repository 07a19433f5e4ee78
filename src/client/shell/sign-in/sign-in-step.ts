import { DestroyRef, Directive, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { finalize } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxViewService } from '@platform/shell/view/view-service';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { AuthenticationService } from '@client/data/session/authentication-service';
import { appStrings } from '@client/strings/app-strings';

/** What the steps of the sign-in have in common: the shared model, and one piece of work at a time. */
@Directive()
export abstract class SignInStep {
  protected readonly strings = appStrings;
  protected readonly authentication = inject(AuthenticationService);
  protected readonly loginModel = this.authentication.model;
  /** Whether the server is being asked; the step's buttons are off meanwhile. */
  protected isBusy = false;
  private readonly globalErrorHandler = inject(GlobalErrorHandler);
  private readonly destroyRef = inject(DestroyRef);
  private readonly viewService = inject(OxViewService);

  /** Does the work unless some is going on, and shows its failure. Leaving the step ends it. */
  protected run(work: Observable<unknown>): void {
    if (this.isBusy) {
      return;
    }
    this.showBusy(true);
    work
      .pipe(
        takeUntilDestroyed(this.destroyRef),
        finalize(() => this.showBusy(false)),
      )
      .subscribe({
        error: (failure: unknown) => {
          this.loginModel.statusText = this.globalErrorHandler.extractMessage(failure);
        },
      });
  }

  private showBusy(isBusy: boolean): void {
    this.isBusy = isBusy;
    this.viewService.showProgressBar(isBusy);
  }
}
