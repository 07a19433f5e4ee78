import type { Type } from '@angular/core';
import type { OxToastType } from '@platform/core/enums/dialog-enums';
import type { OxModel } from '@platform/core/objects/model-object';

/** How a toast looks and when it goes. Times are in milliseconds. */
export interface OxToastOptions {
  /** Whether the toast stays until it is closed. */
  disableTimeOut?: boolean;
  timeOut?: number;
  /** How long the toast stays after the pointer has rested on it. */
  extendedTimeOut?: number;
  closeButton?: boolean;
  /** Whether a bar shows the time that is left. */
  progressBar?: boolean;
  progressAnimation?: 'increasing' | 'decreasing';
  /** Whether the message is markup; whoever inserts a value escapes it. */
  enableHtml?: boolean;
  toastClass?: string;
  /** The corner, as a CSS class such as "toast-top-right". */
  positionClass?: string;
  titleClass?: string;
  messageClass?: string;
  easing?: string;
  easeTime?: number;
  tapToDismiss?: boolean;
  /** Draws the toast; it is given it as the input `toast`. */
  toastComponent?: Type<unknown>;
}

/** The rules for all toasts together, with the options of those that say nothing else. */
export interface OxToastConfig extends OxToastOptions {
  /** The most toasts that are open at once; 0 for any number. */
  maxOpened?: number;
  /** Whether the oldest toast makes room for one too many; otherwise that one waits. */
  autoDismiss?: boolean;
  newestOnTop?: boolean;
  /** Whether a message that is already shown is not shown again. */
  preventDuplicates?: boolean;
  /** Whether the toast that shows it already then stays for its full time again. */
  resetTimeoutOnDuplicate?: boolean;
  /** The CSS class of each kind of toast. */
  iconClasses?: Record<OxToastType, string>;
}

export interface OxToastModel extends OxToastConfig, OxModel {
  /** For owners that ask for it; the page is always drawn when a toast appears. */
  onActivateTick?: boolean;
}
