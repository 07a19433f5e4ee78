import { Injectable, inject } from '@angular/core';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { ToastDefaults } from '@platform/shell/toasts/toast-defaults';

/** Says why an action does nothing. */
@Injectable({ providedIn: 'root' })
export class ActionWarnings {
  private readonly toasts = inject(OX_TOAST_PORT);

  /** The text is markup. */
  show(text: string): void {
    const end = text.endsWith('.') ? '' : '.';
    this.toasts.show({
      message: `<p>${text}${end}</p>`,
      toastType: OxToastType.Warning,
      toastConfig: new ToastDefaults({ timeOut: 2500 }),
    });
  }
}
