import { Injectable, inject } from '@angular/core';
import type { OxToastType } from '@platform/core/enums/dialog-enums';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { ToastDefaults } from '@platform/shell/toasts/toast-defaults';

/** Shows markup as toasts, all with the same options. For plain texts there are the `Notices`. */
@Injectable({ providedIn: 'root' })
export class ToastMessageService {
  readonly toastConfig = new ToastDefaults({ timeOut: 3500 });
  private readonly toasts = inject(OX_TOAST_PORT);

  /** Shows a message as a toast. It is markup: whoever inserts a value escapes it. */
  showToastMessage(
    message: string,
    toastType: OxToastType,
    toastConfig: ToastDefaults = this.toastConfig,
  ): void {
    this.toasts.show({ message, toastConfig, toastType });
  }
}
