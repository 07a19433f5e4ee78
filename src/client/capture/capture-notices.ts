import { Injectable, inject } from '@angular/core';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { escapeHtml } from '@platform/core/escape-html';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { ToastDefaults } from '@platform/shell/toasts/toast-defaults';

/** Shows the short notices of the capture steps. */
@Injectable({ providedIn: 'root' })
export class CaptureNotices {
  private readonly toasts = inject(OX_TOAST_PORT);

  /** Shows a plain text, which ends with a point whether it has one or not; the time in milliseconds. */
  show(text: string, toastType: OxToastType, timeOut = 2500): void {
    const message = `<p>${escapeHtml(text).replace(/\.?$/, '.')}</p>`;
    this.toasts.show({ message, toastConfig: new ToastDefaults({ timeOut }), toastType });
  }
}
