import type { OxToastConfig } from '@platform/shell/toasts/toast-options';

/** How the toasts of views and trees look. */
export const viewToastConfig: Readonly<OxToastConfig> = {
  progressBar: true,
  progressAnimation: 'decreasing',
  timeOut: 3000,
  extendedTimeOut: 3000,
  positionClass: 'toast-top-right',
  closeButton: true,
  enableHtml: true,
  preventDuplicates: true,
};
