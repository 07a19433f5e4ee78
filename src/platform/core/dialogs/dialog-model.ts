import type { TemplateRef, Type } from '@angular/core';
import type { Observable } from 'rxjs';
import type {
  OxDialogButtons,
  OxDialogKind,
  OxDialogSize,
  OxDialogStatus,
} from '../enums/dialog-enums';
import type { OxModel } from '../objects/model-object';
import type { OxPromise } from '../utils/streams';

/** A button of a dialog, told apart by its id: "default" is the one that agrees. */
export interface OxDialogAction {
  text: string;
  id: string;
  themeColor?: 'primary' | '';
  icon?: string;
  style?: string;
  primary?: boolean;
}

export interface OxDialogButtonModel {
  labelText: string;
  id: string;
  icon?: string;
  style?: string;
  primary?: boolean;
}

/** How a dialog ended. */
export interface OxDialogResult {
  /** The pressed action, or one with the id "$close". */
  action: OxDialogAction;
  /** Whether the dialog ended without one of its buttons. */
  closeAction: boolean;
}

export interface OxDialogOptions {
  kind?: OxDialogKind;
  status?: OxDialogStatus;
  size?: OxDialogSize;
  /** In pixels, in place of the size's width. */
  width?: number;
  height?: number;
  title?: string;
  hideTitle?: boolean;
  /** The first, emphasised line. */
  message?: string;
  /** The text under the message, shown with its line breaks. */
  description?: string;
  /** A long text that the user can unfold. */
  details?: string;
  /** The class names of the icon; an empty text for none. */
  icon?: string;
  buttons?: OxDialogButtons | OxDialogButtonModel[] | TemplateRef<unknown>;
  /** Shown in place of the usual content; it receives the dialog by injecting `OxDialogRef`. */
  component?: Type<unknown>;
  /** Shown within the usual content, with `options` and `data` as its context. */
  template?: TemplateRef<unknown>;
  /** Makes the template the whole content. */
  applyContentTemplate?: boolean;
  data?: unknown;
  /** Whether the dialog stays open beneath a new one. */
  stackable?: boolean;
  /** Whether the dialog stays when another screen opens. */
  survives?: boolean;
  /** Whether the title bar can close the dialog. */
  closeButton?: boolean;
  /** Whether slide-out panels that open later lie above the dialog. */
  overlappable?: boolean;
  cssClass?: string;
  /** While true, only the buttons can end the dialog. */
  preventClose?: boolean;
  /** Whether Escape and the way back, which are pressed by mistake, leave the dialog open for now. */
  ignoresEscape?: () => boolean;
  /** Called before the user closes the dialog, where `preventClose` is set to either value. */
  fnOnBeforeClose?: (options: OxDialogOptions) => void;
  /** Judges a pressed button; the dialog stays open when the answer is no. */
  fnValidateAction?: (action: OxDialogAction) => OxPromise<unknown>;
  /** Delivers percentages; the dialog closes at 100. */
  fnProgress?: () => Observable<number>;
  fnHideProgress?: (options: OxDialogOptions) => boolean;
  /** Whether a timer dialog shows the seconds left in a ring. */
  showTimer?: boolean;
  /** The seconds after which the dialog closes itself. */
  autoClose?: number;
}

export interface OxDialogModel extends OxModel {
  /** The smallest width of every dialog, in pixels. */
  minWidth: number;
  smallWidth: number;
  mediumWidth: number;
  largeWidth: number;
  defaultErrorTitle: string;
  defaultInfoTitle: string;
  defaultWarningTitle: string;
}

/** Draws the open dialogs. */
export interface OxDialogHost {
  /** Called after a dialog was opened or closed. */
  onDialogsChanged(): void;
}
