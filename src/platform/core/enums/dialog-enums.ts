/** The kind of a dialog; part of its CSS class. */
export enum OxDialogKind {
  Alert = 'alert',
  Confirm = 'confirm',
  Custom = 'custom',
  Progress = 'progress',
  Timer = 'timer',
  Wait = 'wait',
}

/** The status of a dialog; chooses its icon and is part of its CSS class. */
export enum OxDialogStatus {
  None = 'none',
  Info = 'info',
  Warning = 'warning',
  Error = 'error',
}

/** The button set of a dialog. */
export enum OxDialogButtons {
  Ok = 0,
  Cancel = 1,
  YesNo = 2,
  YesNoCancel = 3,
  OkCancel = 4,
  SaveCancel = 5,
  SaveNoCancel = 6,
  None = 7,
}

/** The size of a dialog; part of its CSS class. */
export enum OxDialogSize {
  Default = 'default',
  Small = 'small',
  Medium = 'medium',
  Large = 'large',
  FullScreen = 'fullscreen',
  ExtraSmall = 'extrasmall',
}

/** The status of a message panel and of the message handler's messages. */
export enum OxMessageStatus {
  Success = 'success',
  Info = 'info',
  Warning = 'warning',
  Error = 'error',
  Question = 'question',
}

export enum OxToastType {
  Success = 'success',
  Info = 'info',
  Warning = 'warning',
  Error = 'error',
}
