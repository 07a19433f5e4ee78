import type { OxToastConfig } from './toast-options';

/**
 * How long the toasts of platform and client stay, and how they look. Whoever shows one names only
 * the options that differ: `new ToastDefaults({ timeOut: 3500 })`. Times are in milliseconds.
 */
export class ToastDefaults implements OxToastConfig {
  timeOut = 3000;
  extendedTimeOut = 3000;
  disableTimeOut = false;
  progressBar = true;
  closeButton = true;
  tapToDismiss = true;
  enableHtml = true;
  positionClass = 'toast-top-right';
  toastClass = 'toast';
  easeTime = 30;
  newestOnTop = true;
  maxOpened = 0;
  autoDismiss = false;
  preventDuplicates = false;
  resetTimeoutOnDuplicate = false;

  constructor(options: OxToastConfig = {}) {
    Object.assign(this, options);
  }
}
