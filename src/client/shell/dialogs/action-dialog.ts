import { Directive, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { defer, finalize } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { ServerChange } from '@client/data/server/server-requests';
import { askToDrop } from './ask-to-drop';

/**
 * Base of the dialogs that do something, such as those of action menus. The model brings the buttons
 * of the footer; the dialog says what they do:
 *
 *     protected override readonly commands = {
 *       Save: () => this.run(this.securityService.save(this.entry)),
 *     };
 */
@Directive()
export abstract class ActionDialog extends OxBasePanel<OxSlidingPanelModel> implements OnInit {
  /** What the buttons do, by their ids. The others cancel, as Escape does. */
  protected abstract readonly commands: Readonly<Partial<Record<string, () => void>>>;
  /** Whether a field takes the first focus. On phones, it would open the keyboard. */
  protected readonly focusesField = !inject(OxFeatureDetectionService).browserIsMobile();
  private readonly change = new ServerChange();
  private readonly dialogs = inject(OxDialogService);
  private readonly shell = inject(OxShellService);
  /** This dialog and the menu that it was opened from, the top one first. */
  private panels: readonly OxSlidingPanelModel[] = [];
  private isClosed = false;

  override ngOnInit(): void {
    super.ngOnInit();
    this.panels = this.shell.passingPanels.toReversed();
    const cancel = () => {
      this.dropInput();
      if (this.keepsMenu) {
        this.goBack();
      } else {
        this.close();
      }
    };
    this.model.onCancelHandler = cancel;
    for (const button of this.model.buttons ?? []) {
      const command = this.commands[button.id!] ?? cancel;
      // A panel that slides away still takes presses.
      button.oxOnClick = () => this.isClosed || command();
      // The key that opened the dialog must not press one, too.
      button.preventAutoFocus = true;
    }
  }

  /** Runs when the user gives the dialog up, for who keeps what is entered. */
  protected dropInput(): void {}

  /** Whether cancelling leads back to the menu. */
  protected get keepsMenu(): boolean {
    return false;
  }

  /** Whether the server is doing what a button is for. */
  protected get isRunning(): boolean {
    return this.change.isBusy;
  }

  /** Asks before a tap beside the dialog, a swipe or the way back drops what only the dialog has. */
  protected askBeforeCollapsing(question: string, hasInput: () => boolean): void {
    this.model.collapseOnOutsideClick = () => {
      if (this.isRunning || !hasInput()) {
        return true;
      }
      askToDrop(this.dialogs, question).subscribe(
        (isDropped) => isDropped && this.model.onCancelHandler?.(),
      );
      return false;
    };
  }

  /**
   * Does what a button is for, and closes the dialog once the server has done it. Until then the buttons
   * are off. A failure leaves the dialog open, for another try.
   */
  protected run(change: Observable<unknown>): void {
    const buttons = this.model.buttons?.filter(({ disabled }) => !disabled) ?? [];
    const turnOff = (disabled: boolean) =>
      buttons.forEach((button) => (button.disabled = disabled));
    const running = defer(() => {
      turnOff(true);
      return change.pipe(finalize(() => turnOff(false)));
    });
    this.change.run(running).subscribe(() => this.close());
  }

  /** Closes the dialog, and lets who has opened it do the rest. */
  protected confirm(): void {
    this.close();
    this.model.onOkHandler?.();
  }

  /** Closes the dialog at once, and does what a button is for while the user goes on. */
  protected closeAndRun(change: Observable<unknown>): void {
    this.close();
    this.change.run(change).subscribe();
  }

  /** Closes the dialog and the menu beneath, but nothing that the user has opened since. */
  protected close(): void {
    this.isClosed = true;
    this.panels.forEach((panel) => this.shell.popSlidePanel(panel));
  }

  private goBack(): void {
    this.isClosed = true;
    this.shell.popSlidePanel(this.model);
  }
}
