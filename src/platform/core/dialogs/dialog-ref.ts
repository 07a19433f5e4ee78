import { ElementRef } from '@angular/core';
import type { TemplateRef } from '@angular/core';
import { finalize } from 'rxjs';
import { firstAnswer } from '../utils/streams';
import { isCancelObject } from '../utils/types';
import type { OxDialogAction, OxDialogOptions, OxDialogResult } from './dialog-model';

/** How a dialog is drawn. */
export interface OxDialogLook {
  /** Empty for a dialog without a title bar. */
  title: string;
  /** Names the dialog to screen readers when it shows no title. */
  label: string;
  actions: OxDialogAction[];
  actionsTemplate?: TemplateRef<unknown>;
  width: number;
  height?: number;
  minWidth: number;
  classNames: string[];
  /** The number of dialogs beneath this one. */
  position: number;
}

const closeAction: OxDialogAction = { text: '$close', id: '$close' };

/** An open dialog. */
export class OxDialogRef {
  /** Resolves when the dialog has closed; never fails. */
  readonly promise: Promise<OxDialogResult>;
  isClosed = false;
  /** Whether an answer to a pressed button is awaited. */
  isValidating = false;
  /** Whether a slide-out panel lies above the dialog, and has the keys. */
  isOverlapped = false;
  /** The dialog's element in the page, once it is drawn. */
  element?: HTMLElement;
  private resolve!: (result: OxDialogResult) => void;

  constructor(
    readonly options: OxDialogOptions,
    readonly look: OxDialogLook,
    private readonly onClosed: (dialog: OxDialogRef) => void,
  ) {
    this.promise = new Promise((resolve) => (this.resolve = resolve));
  }

  /** In pixels; without it the content decides. */
  get height(): number | undefined {
    return this.look.height;
  }

  set height(height: number | undefined) {
    this.look.height = height;
  }

  getDialogElementRef(): ElementRef<HTMLElement> | undefined {
    return this.element && new ElementRef(this.element);
  }

  /** Closes the dialog, whatever its options say about closing. */
  close(): void {
    this.end({ action: { ...closeAction }, closeAction: true });
  }

  /** Closes the dialog at the user's wish, unless its options refuse that. */
  dismiss(): void {
    this.announceClosing();
    if (!this.options.preventClose) {
      this.close();
    }
  }

  /** Does the same for the Escape key, or the way back. */
  escape(): void {
    if (!this.options.ignoresEscape?.()) {
      this.dismiss();
    }
  }

  /** Ends the dialog with a button, once the caller's check has let it through. */
  press(action: OxDialogAction): void {
    if (this.isClosed || this.isValidating) {
      return;
    }
    const { fnValidateAction } = this.options;
    if (!fnValidateAction) {
      this.endWith(action);
      return;
    }
    const answer = firstAnswer(fnValidateAction(action));
    this.isValidating = true;
    // A check may also fail or end without an answer; the user then decides anew.
    answer.pipe(finalize(() => (this.isValidating = false))).subscribe((isValid) => {
      if (isValid && !isCancelObject(isValid)) {
        this.endWith(action);
      }
    });
  }

  private endWith(action: OxDialogAction): void {
    this.announceClosing();
    this.end({ action, closeAction: false });
  }

  private announceClosing(): void {
    if (this.options.preventClose !== undefined) {
      this.options.fnOnBeforeClose?.(this.options);
    }
  }

  private end(result: OxDialogResult): void {
    if (!this.isClosed) {
      this.isClosed = true;
      this.onClosed(this);
      this.resolve(result);
    }
  }
}
