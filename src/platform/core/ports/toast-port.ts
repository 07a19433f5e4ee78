import { InjectionToken } from '@angular/core';
import type { OxToastType } from '../enums/dialog-enums';

export interface OxToastRequest {
  /** Markup when the options allow it; whoever inserts a value escapes it. */
  message: string;
  title?: string;
  toastType: OxToastType;
  /** The shell's `ToastDefaults`, made with what differs. */
  toastConfig?: object;
}

export interface OxToastPort {
  show(request: OxToastRequest): unknown;
}

/** The shell's toast service. */
export const OX_TOAST_PORT = new InjectionToken<OxToastPort>('OxToastPort');
