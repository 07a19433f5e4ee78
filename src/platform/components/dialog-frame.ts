/*
 * Draws one dialog and decides where the focus goes within it. On init it builds an injector
 * through which the content finds this very dialog, and gives the dialog its panel element. The
 * host calls takeFocus after rendering; that method falls back on the element that rememberFocus
 * stored from an earlier focus event.
 */
import { NgComponentOutlet, NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Injector,
  inject,
  input,
  viewChild,
} from '@angular/core';
import type { OnInit } from '@angular/core';
import { OxDialogRef } from '@platform/core/dialogs/dialog-ref';
import { OxDialogKind } from '@platform/core/enums/dialog-enums';
import { dialogStrings } from '@platform/core/strings/dialog-strings';
import { OxFocusTrap } from '@platform/kit/focus-trap';
import { OxDialogContentComponent } from './dialog-content';

/**
 * Disabled fields are left out because they can't take the focus.
 */
const firstField = '.ox-dg-body :is(input, select, textarea):enabled';
const mainButton = '.ox-dg-actions .ox-dg-primary';
/**
 * Shared by all frames, so that each gets ids of its own for title and body.
 */
let dialogNumber = 0;

/** One dialog: its backdrop, title bar, content and buttons. */
@Component({
  selector: 'ox-dialog-frame',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [NgComponentOutlet, NgTemplateOutlet, OxFocusTrap],
  templateUrl: './dialog-frame.html',
  styleUrl: './dialog-frame.scss',
  host: { '[style.--ox-dialog-position]': 'dialog().look.position' },
})
export class OxDialogFrameComponent implements OnInit {
  readonly dialog = input.required<OxDialogRef>();
  protected readonly titleId = `ox-dialog-title-${dialogNumber++}`;
  protected readonly bodyId = `${this.titleId}-body`;
  protected readonly strings = dialogStrings;
  protected readonly defaultContent = OxDialogContentComponent;
  protected contentInjector?: Injector;
  private readonly parentInjector = inject(Injector);
  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');
  private lastFocused?: HTMLElement;

  ngOnInit(): void {
    // Made here and not in a field initializer, because a required input can't be read before it
    // is set.
    this.contentInjector = Injector.create({
      parent: this.parentInjector,
      providers: [{ provide: OxDialogRef, useValue: this.dialog() }],
    });
    this.dialog().element = this.panel().nativeElement;
  }

  /** Whether the dialog tells or asks something, rather than holding controls of its own. */
  protected get isQuestion(): boolean {
    const { kind } = this.dialog().options;
    return (
      kind === OxDialogKind.Alert || kind === OxDialogKind.Confirm || kind === OxDialogKind.Timer
    );
  }

  /** Focuses what had the focus in the dialog before, else its first field or its main button. */
  takeFocus(): void {
    const panel = this.panel().nativeElement;
    // A focus that is already inside stays, so a repeated call doesn't pull the user out of a
    // field.
    if (panel.contains(document.activeElement)) {
      return;
    }
    // The remembered element may have left the page since, and focusing it would then do nothing.
    const target = this.lastFocused?.isConnected
      ? this.lastFocused
      : (panel.querySelector<HTMLElement>(firstField) ??
        panel.querySelector<HTMLElement>(mainButton));
    // With no field and no main button the panel itself is the target.
    (target ?? panel).focus();
  }

  protected rememberFocus(event: FocusEvent): void {
    this.lastFocused = event.target as HTMLElement;
  }
}
