/** The options of the client's toasts; times are in milliseconds. */
export class ToastDefaults {
  newestOnTop = true;
  progressBar = true;
  progressAnimation?: 'increasing' | 'decreasing';
  timeOut = 3000;
  /** How long the toast stays after the pointer has rested on it. */
  extendedTimeOut = 3000;
  positionClass = 'toast-top-right';
  closeButton = true;
  enableHtml = true;
  tapToDismiss = true;
  preventDuplicates = false;
  /** A refused duplicate restarts the time of the toast that is shown. */
  resetTimeoutOnDuplicate = false;
  disableTimeOut = false;
  /** 0 for any number. */
  maxOpened = 0;
  autoDismiss = false;
  easeTime = 30;
  toastClass = 'toast';

  constructor(options: Partial<ToastDefaults> = {}) {
    Object.assign(this, options);
  }
}
