/*
 * Turns short calls for messages, questions, waits and custom content into one path that builds a
 * dialog ref, stacks it and tells the host. A method such as confirm() brings its own defaults,
 * showWith() lays them under the caller's options, and show() fills the remaining gaps and works
 * out title, buttons and size. Each ref gets forget() as its callback, which takes it off the
 * stack and tells the host again. The constructor must have run before the static methods work,
 * and initialize() before any dialog opens.
 */
import { Injectable, TemplateRef } from '@angular/core';
import { OxDialogButtons, OxDialogKind, OxDialogSize, OxDialogStatus } from '../enums/dialog-enums';
import { copyProperties } from '../objects/copy-properties';
import { OxServiceBase } from '../objects/service-base';
import { OxSharedService } from '../objects/shared-service';
import { dialogStrings } from '../strings/dialog-strings';
import type {
  OxDialogAction,
  OxDialogButtonModel,
  OxDialogHost,
  OxDialogModel,
  OxDialogOptions,
} from './dialog-model';
import { OxDialogRef } from './dialog-ref';

/** Wider and higher than any screen, which then limits it. */
const fullScreenSize = 5000;

/**
 * Opens modal dialogs and knows which are open; the dialog host draws them. The class itself offers
 * the same operations, for code that has no injector at hand. Before the host stands on the page
 * they open nothing and return nothing.
 */
@Injectable({ providedIn: 'root' })
export class OxDialogService extends OxServiceBase<OxDialogModel> {
  /**
   * Set by the constructor, so a later instance replaces an earlier one. The static methods read
   * it through `this` and must be called on the class, not as detached functions.
   */
  private static current?: OxDialogService;

  static info(options: string | OxDialogOptions): OxDialogRef | undefined {
    return this.current?.info(options);
  }

  static warning(options: string | OxDialogOptions): OxDialogRef | undefined {
    return this.current?.warning(options);
  }

  static error(options: string | OxDialogOptions): OxDialogRef | undefined {
    return this.current?.error(options);
  }

  static alert(options: string | OxDialogOptions): OxDialogRef | undefined {
    return this.current?.alert(options);
  }

  static exception(options: string | OxDialogOptions, error?: Error): OxDialogRef | undefined {
    return this.current?.exception(options, error);
  }

  static confirm(options: OxDialogOptions): OxDialogRef | undefined {
    return this.current?.confirm(options);
  }

  static custom(options: OxDialogOptions): OxDialogRef | undefined {
    return this.current?.custom(options);
  }

  static wait(options: OxDialogOptions): OxDialogRef | undefined {
    return this.current?.wait(options);
  }

  static progress(options: OxDialogOptions): OxDialogRef | undefined {
    return this.current?.progress(options);
  }

  static timer(options: OxDialogOptions): OxDialogRef | undefined {
    return this.current?.timer(options);
  }

  static show(options: OxDialogOptions): OxDialogRef | undefined {
    return this.current?.show(options);
  }

  static close(dialog?: OxDialogRef): void {
    // An omitted dialog is passed on as undefined, which lets the default parameter of the
    // instance method pick the top one.
    this.current?.close(dialog);
  }

  static closeAll(): void {
    this.current?.closeAll();
  }

  static previous(): OxDialogRef | undefined {
    return this.current?.previous();
  }

  /** The open dialogs, the top one last. */
  readonly dialogStack: OxDialogRef[] = [];
  private host?: OxDialogHost;

  constructor(sharedService: OxSharedService) {
    super(sharedService);
    OxDialogService.current = this;
  }

  override getDefaultModel(): OxDialogModel {
    return {
      objectName: 'OxDialogService',
      configKey: 'ox.dialog',
      minWidth: 250,
      smallWidth: 400,
      mediumWidth: 600,
      largeWidth: 750,
      defaultErrorTitle: '',
      defaultInfoTitle: '',
      defaultWarningTitle: '',
    };
  }

  /** Binds the service to the host that draws the dialogs. */
  initialize(host: OxDialogHost): void {
    this.host = host;
  }

  info(options: string | OxDialogOptions): OxDialogRef | undefined {
    return this.showMessage(options, OxDialogStatus.Info);
  }

  warning(options: string | OxDialogOptions): OxDialogRef | undefined {
    return this.showMessage(options, OxDialogStatus.Warning);
  }

  error(options: string | OxDialogOptions): OxDialogRef | undefined {
    return this.showMessage(options, OxDialogStatus.Error);
  }

  alert(options: string | OxDialogOptions): OxDialogRef | undefined {
    return this.showWith(
      { buttons: OxDialogButtons.Ok, size: OxDialogSize.Small },
      this.verifyOptions(options, dialogStrings.alert),
    );
  }

  /** Tells of a script error; the options may say it in other words. */
  exception(options: string | OxDialogOptions, error?: Error): OxDialogRef | undefined {
    // The error supplies message and stack only as defaults. With exception('Saving failed',
    // error) that text becomes the message, and the stack still goes into the details.
    return this.showWith(
      {
        status: OxDialogStatus.Error,
        size: OxDialogSize.Small,
        message: error?.message,
        details: error?.stack,
      },
      this.verifyOptions(options, dialogStrings.error),
    );
  }

  confirm(options: OxDialogOptions): OxDialogRef | undefined {
    return this.showWith(
      {
        kind: OxDialogKind.Confirm,
        buttons: OxDialogButtons.YesNo,
        size: OxDialogSize.Small,
        title: dialogStrings.confirm,
      },
      options,
    );
  }

  custom(options: OxDialogOptions): OxDialogRef | undefined {
    return this.showWith(
      {
        kind: OxDialogKind.Custom,
        buttons: OxDialogButtons.None,
        size: OxDialogSize.Medium,
        stackable: true,
      },
      options,
    );
  }

  wait(options: OxDialogOptions): OxDialogRef | undefined {
    return this.showWith(
      {
        kind: OxDialogKind.Wait,
        buttons: OxDialogButtons.None,
        size: OxDialogSize.Small,
        title: dialogStrings.wait,
        icon: 'mdi mdi-loading mdi-spin',
      },
      options,
    );
  }

  progress(options: OxDialogOptions): OxDialogRef | undefined {
    return this.showBare(OxDialogKind.Progress, options);
  }

  /** Opens a dialog that closes itself; "{timer}" in its texts shows the seconds left. */
  timer(options: OxDialogOptions): OxDialogRef | undefined {
    return this.showBare(OxDialogKind.Timer, options);
  }

  /** Closes the given dialog, else the top one. */
  close(dialog = this.previous()): void {
    dialog?.close();
  }

  closeAll(): void {
    // Relies on close() taking the dialog off the stack before it returns; a dialog that stayed
    // there would keep the loop running.
    while (this.previous()) {
      this.close();
    }
  }

  /** Closes the dialogs of the screen that is left. */
  closeForNextScreen(): void {
    // filter() yields a new array, so reversing it leaves the stack in order, and removals during
    // closing cannot make the loop skip a dialog. Upper dialogs close first: of [A, B, C] with B
    // surviving, C goes before A.
    this.dialogStack
      .filter(({ options }) => !options.survives)
      .reverse()
      .forEach((dialog) => dialog.close());
  }

  /** The top dialog. */
  previous(): OxDialogRef | undefined {
    return this.dialogStack.at(-1);
  }

  /** Makes options of a bare text, which becomes the message. */
  verifyOptions(options: string | OxDialogOptions, title: string): OxDialogOptions {
    // The title counts for a bare text alone. An options object is handed back as it is, and
    // show() finds a title for it if it has none.
    return typeof options === 'string' ? { message: options, title } : options;
  }

  /**
   * Opens a dialog. It takes the place of the top one, unless that is stackable or still waits for
   * the user's answer.
   */
  show(callerOptions: OxDialogOptions): OxDialogRef | undefined {
    if (!this.host) {
      return undefined;
    }
    // Fills what neither the caller nor the opening method has set. confirm({ message }) arrives
    // with kind, buttons, size and title, and gets status Info and stackable false here.
    const options = withDefaults(
      {
        kind: OxDialogKind.Alert,
        status: OxDialogStatus.Info,
        buttons: OxDialogButtons.Ok,
        size: OxDialogSize.Default,
        stackable: callerOptions.kind === OxDialogKind.Custom,
      },
      callerOptions,
    );
    const top = this.previous();
    // Has to come before the position is read below, so that the closed dialog no longer counts.
    // With a question and an alert open, a new dialog closes the alert and takes position 1 above
    // the question.
    if (top && !staysBeneath(top)) {
      top.close();
    }
    const label = options.title ?? this.titleOf(options.status!);
    const { buttons } = options;
    // The label carries the title even when hideTitle is set. A width or height from the caller
    // beats the one of the size; without one, only full screen gets a height.
    const dialog = new OxDialogRef(
      options,
      {
        title: options.hideTitle ? '' : label,
        label,
        actions: actionsOf(buttons!),
        actionsTemplate: buttons instanceof TemplateRef ? buttons : undefined,
        width: options.width ?? this.widthOf(options.size!),
        height:
          options.height ?? (options.size === OxDialogSize.FullScreen ? fullScreenSize : undefined),
        minWidth: this.model.minWidth,
        classNames: classNamesOf(options),
        position: this.dialogStack.length,
      },
      (closed) => this.forget(closed),
    );
    // Pushed before the host is told, so that a host that reads the stack at once finds the new
    // dialog.
    this.dialogStack.push(dialog);
    this.host.onDialogsChanged();
    return dialog;
  }

  private showMessage(
    options: string | OxDialogOptions,
    status: OxDialogStatus,
  ): OxDialogRef | undefined {
    return this.showWith(
      { status, size: OxDialogSize.Small },
      this.verifyOptions(options, this.titleOf(status)),
    );
  }

  private showBare(kind: OxDialogKind, options: OxDialogOptions): OxDialogRef | undefined {
    return this.showWith(
      { kind, buttons: OxDialogButtons.None, size: OxDialogSize.Small, hideTitle: true, icon: '' },
      options,
    );
  }

  private showWith(defaults: OxDialogOptions, options: OxDialogOptions): OxDialogRef | undefined {
    return this.show(withDefaults(defaults, options));
  }

  private forget(dialog: OxDialogRef): void {
    const index = this.dialogStack.indexOf(dialog);
    // indexOf() gives -1 for a dialog that is not on the stack, and splice(-1, 1) would then
    // remove the top dialog instead.
    if (index >= 0) {
      this.dialogStack.splice(index, 1);
    }
    this.host?.onDialogsChanged();
  }

  private titleOf(status: OxDialogStatus): string {
    const { defaultErrorTitle, defaultInfoTitle, defaultWarningTitle } = this.model;
    // The cases use `||` and not `??`, so that a title configured as empty text also falls back to
    // the built-in string. OxDialogStatus.None ends in the default case.
    switch (status) {
      case OxDialogStatus.Error:
        return defaultErrorTitle || dialogStrings.error;
      case OxDialogStatus.Info:
        return defaultInfoTitle || dialogStrings.info;
      case OxDialogStatus.Warning:
        return defaultWarningTitle || dialogStrings.warning;
      default:
        return dialogStrings.alert;
    }
  }

  private widthOf(size: OxDialogSize): number {
    // Default, Small and ExtraSmall share the small width, 400 in the default model.
    switch (size) {
      case OxDialogSize.FullScreen:
        return fullScreenSize;
      case OxDialogSize.Large:
        return this.model.largeWidth;
      case OxDialogSize.Medium:
        return this.model.mediumWidth;
      default:
        return this.model.smallWidth;
    }
  }
}

/** The options, with the defaults where they say nothing. */
function withDefaults(defaults: OxDialogOptions, options: OxDialogOptions): OxDialogOptions {
  // The defaults go into a copy, so the caller's own object can serve for another call. The copy
  // is shallow: nested values such as a button array are still shared with the caller.
  return copyProperties(defaults, { ...options }, { overwrite: false, deep: false });
}

/** A question closed unasked would count as a no. */
function staysBeneath({ options }: OxDialogRef): boolean {
  // An alert, wait or progress dialog left at its defaults meets none of these conditions and is
  // closed when the next dialog opens.
  return (
    options.stackable ||
    options.kind === OxDialogKind.Confirm ||
    options.kind === OxDialogKind.Timer
  );
}

/**
 * The filter drops the blanks left by unmet conditions and by outer spaces in cssClass: ' a  b'
 * splits into '', 'a' and 'b', of which a and b remain. An unset closeButton adds no class, since
 * only false does.
 */
function classNamesOf(options: OxDialogOptions): string[] {
  return [
    `ox-dg-status-${options.status}`,
    `ox-dg-size-${options.size}`,
    `ox-dg-kind-${options.kind}`,
    options.closeButton === false ? 'ox-dg-hide-close-btn' : '',
    options.overlappable ? 'ox-dg-overlappable' : '',
    ...(options.cssClass?.split(/\s+/) ?? []),
  ].filter(Boolean);
}

function actionsOf(buttons: NonNullable<OxDialogOptions['buttons']>): OxDialogAction[] {
  if (Array.isArray(buttons)) {
    return buttons.map(actionOf);
  }
  return buttons instanceof TemplateRef ? [] : buttonSet(buttons);
}

function actionOf({ labelText, style, id, icon, primary }: OxDialogButtonModel): OxDialogAction {
  return { text: labelText, style, id, icon, primary, themeColor: primary ? 'primary' : '' };
}

/**
 * Puts the refusing buttons first and the primary one last. The switch handles each member of
 * OxDialogButtons, so a new member needs a case here as well.
 */
function buttonSet(buttons: OxDialogButtons): OxDialogAction[] {
  const { yes, no, ok, cancel, save } = dialogStrings;
  const primary = (text: string, id = 'default'): OxDialogAction => ({
    text,
    id,
    themeColor: 'primary',
  });
  const refuse: OxDialogAction = { text: no, id: 'no' };
  const leave: OxDialogAction = { text: cancel, id: 'cancel' };
  switch (buttons) {
    case OxDialogButtons.Ok:
      return [primary(ok)];
    case OxDialogButtons.Cancel:
      return [primary(cancel, 'cancel')];
    case OxDialogButtons.YesNo:
      // No carries the id 'cancel' here, while the sets with a separate Cancel button give it
      // 'no'. Code that tells answers apart by id has to allow for both.
      return [{ text: no, id: 'cancel' }, primary(yes)];
    case OxDialogButtons.YesNoCancel:
      return [leave, refuse, primary(yes)];
    case OxDialogButtons.OkCancel:
      return [leave, primary(ok)];
    case OxDialogButtons.SaveCancel:
      return [leave, primary(save)];
    case OxDialogButtons.SaveNoCancel:
      return [leave, refuse, primary(save)];
    case OxDialogButtons.None:
      return [];
  }
}
