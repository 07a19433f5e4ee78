/** How a message reaches the user, or the log. */
export enum OxMessageType {
  Alert = 'alert',
  Dialog = 'dialog',
  Toast = 'toast',
  Log = 'log',
  Slideout = 'slideout',
}

export enum OxMessageLevel {
  info = 'info',
  warning = 'warning',
  error = 'error',
  question = 'question',
}

export enum OxMessageButtons {
  ok = 'ok',
  okCancel = 'okCancel',
  yesNo = 'yesNo',
  yesNoCancel = 'yesNoCancel',
}

/** The button that ended a slide-out message. */
export enum OxMessageButtonResult {
  Ok = 'Ok',
  Cancel = 'Cancel',
  Yes = 'Yes',
  No = 'No',
}

/** A message for the user or the log. */
export interface OxMessage {
  type?: OxMessageType;
  level?: OxMessageLevel;
  /** A text, a server exception, a component event, a cancel object or any other value. */
  message?: unknown;
  title?: string;
  buttons?: OxMessageButtons;
  /** The record of the caller; messages of a grid's editor come a little later. */
  context?: { data?: { isEmbeddedOnGrid?: boolean } };
  detailsMessage?: string;
  detailsTabTitle?: string;
  summaryTabTitle?: string;
}

/** A message as it was shown. */
export interface OxMessageModel extends OxMessage {
  type: OxMessageType;
  level: OxMessageLevel;
  /** The pressed button of a slide-out message. */
  result?: OxMessageButtonResult;
}
