import { Injectable, inject } from '@angular/core';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { ToastDefaults } from '@platform/shell/toasts/toast-defaults';

/** Says why an action does nothing. The texts are markup. */
@Injectable({ providedIn: 'root' })
export class ActionWarnings {
  private readonly toasts = inject(OX_TOAST_PORT);

  show(text: string): void {
    this.showToast(text, OxToastType.Warning);
  }

  /** For what the user has entered and must mend. */
  showError(text: string): void {
    this.showToast(text, OxToastType.Error);
  }

  private showToast(text: string, toastType: OxToastType): void {
    const end = text.endsWith('.') ? '' : '.';
    this.toasts.show({
      message: `<p>${text}${end}</p>`,
      toastType,
      toastConfig: new ToastDefaults({ timeOut: 2500 }),
    });
  }
}
