import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { Notices } from '@client/data/notices';
import { addressInSight, isSignInAddress } from '@client/data/session/sign-in-navigation';

/** Tells users why an action has failed, in the server's own words. */
@Injectable({ providedIn: 'root' })
export class ActionFailures {
  private readonly globalErrorHandler = inject(GlobalErrorHandler);
  private readonly location = inject(Location);
  private readonly notices = inject(Notices);
  private readonly router = inject(Router);

  tell(failure: unknown, toastType = OxToastType.Error): void {
    const message = this.globalErrorHandler.extractMessage(failure);
    // The sign-in tells why a session has ended. Once it is left, nobody else tells of a late failure.
    if (!isSignInAddress(addressInSight(this.router, this.location))) {
      this.notices.show(message, toastType);
    }
  }
}
