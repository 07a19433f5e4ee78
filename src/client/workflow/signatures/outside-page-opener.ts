import { Injectable, inject } from '@angular/core';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OxShellService } from '@platform/shell/shell-service';
import { GenericDialogViewModel } from '@client/data/generic-dialog-view-model';
import { ToastMessageService } from '@client/data/toast-message-service';
import type { PromptDialogBody } from '@client/shell/prompt-panel/prompt-dialog-body';
import { PromptPanel } from '@client/shell/prompt-panel/prompt-panel';
import { appStrings } from '@client/strings/app-strings';
import { openConfirmPanel } from '../confirm-panel';

/** Opens pages of the e-signature service in the browser, on a device outside the application. */
@Injectable({ providedIn: 'root' })
export class OutsidePageOpener {
  private readonly shell = inject(OxShellService);
  private readonly toasts = inject(ToastMessageService);

  open(address: string): void {
    // Browsers silently block a window that opens long after the user's press. Opening one uses it up.
    const isBlocked = navigator.userActivation?.isActive === false;
    try {
      if (!/^https?:$/.test(new URL(address).protocol)) {
        throw new Error('This is no page of the web.');
      }
      openWindow(address);
    } catch {
      this.toasts.showToastMessage(appStrings.docuSignPageError, OxToastType.Error);
      return;
    }
    if (isBlocked) {
      const { openDocuSign, openDocuSignPage } = appStrings;
      const prompt = new GenericDialogViewModel<PromptDialogBody>({
        title: openDocuSign,
        dialogBody: { message: [openDocuSignPage] },
      });
      openConfirmPanel(this.shell, PromptPanel, prompt, openDocuSign, () => openWindow(address));
    }
  }
}

/** The page doesn't learn where it was opened. */
function openWindow(address: string): void {
  window.open(address, '_system', 'noreferrer');
}
