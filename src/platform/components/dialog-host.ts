import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  Injector,
  afterNextRender,
  inject,
  viewChildren,
} from '@angular/core';
import type { OxDialogHost } from '@platform/core/dialogs/dialog-model';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxDialogFrameComponent } from './dialog-frame';

/** The place of all dialogs on the page. The root component holds the only one. */
@Component({
  selector: 'ox-dialog-host',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxDialogFrameComponent],
  template: `@for (dialog of dialogs; track dialog) {
    <ox-dialog-frame [dialog]="dialog" />
  }`,
  styles: `
    /* The second of two quick presses must not reach what the last dialog had covered. */
    :host {
      position: fixed;
      inset: 0;
      z-index: var(--ox-layer-dialog);
      visibility: hidden;
      transition: visibility 0s var(--ox-double-press);
    }

    :host(:has(ox-dialog-frame)) {
      visibility: visible;
      transition: none;
    }
  `,
  host: { '(document:keydown.escape)': 'dismissTop($event)' },
})
export class OxDialogHostComponent implements OxDialogHost {
  private readonly dialogService = inject(OxDialogService);
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly injector = inject(Injector);
  protected readonly dialogs = this.dialogService.dialogStack;
  private readonly frames = viewChildren(OxDialogFrameComponent);
  /** What had the focus before the first dialog opened. */
  private formerFocus?: Element | null;

  constructor() {
    this.dialogService.initialize(this);
  }

  onDialogsChanged(): void {
    if (this.dialogs.length) {
      this.formerFocus ??= document.activeElement;
    }
    this.changeDetector.markForCheck();
    // Not while the page is drawn: controls show whether they have the focus.
    afterNextRender(() => this.moveFocus(), { injector: this.injector });
  }

  private moveFocus(): void {
    const top = this.frames().at(-1);
    if (top) {
      top.takeFocus();
      return;
    }
    // Whoever waited for the dialog may have moved the focus on already.
    if (document.activeElement === document.body && this.formerFocus instanceof HTMLElement) {
      this.formerFocus.focus();
    }
    this.formerFocus = undefined;
  }

  protected dismissTop(event: Event): void {
    const top = this.dialogService.previous();
    if (top && !top.isOverlapped && !event.defaultPrevented) {
      event.preventDefault();
      // What lies beneath must not take the same key for itself.
      event.stopImmediatePropagation();
      top.escape();
    }
  }
}
