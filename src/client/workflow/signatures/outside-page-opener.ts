import { Injectable, inject } from '@angular/core';
import { OxShellService } from '@platform/shell/shell-service';
import { Notices } from '@client/data/notices';
import { askToConfirm } from '@client/shell/dialogs/confirm-dialog';
import { appStrings } from '@client/strings/app-strings';

/** Opens pages of the e-signature service in the browser, on a device outside the application. */
@Injectable({ providedIn: 'root' })
export class OutsidePageOpener {
  private readonly notices = inject(Notices);
  private readonly shell = inject(OxShellService);

  open(address: string): void {
    // Browsers silently block a window that opens long after the user's press. Opening one uses it up.
    const isBlocked = navigator.userActivation?.isActive === false;
    try {
      if (!/^https?:$/.test(new URL(address).protocol)) {
        throw new Error('This is no page of the web.');
      }
      openWindow(address);
    } catch {
      this.notices.fail(appStrings.docuSignPageError);
      return;
    }
    if (isBlocked) {
      const { openDocuSign, openDocuSignPage } = appStrings;
      askToConfirm(this.shell, {
        title: openDocuSign,
        message: openDocuSignPage,
        okText: openDocuSign,
        run: () => openWindow(address),
      });
    }
  }
}

/** The page doesn't learn where it was opened. */
function openWindow(address: string): void {
  window.open(address, '_system', 'noreferrer');
}
