/*
 * Draws the open toasts from the array that OxToastPresenter owns, in one block for each distinct
 * `positionClass` among them. Each toast is drawn by the component its own options name, or by
 * OxToast, and is handed over through its `inputs`.
 */
import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';
import type { OxActiveToast } from './active-toast';
import { OxToast } from './toast';

/** Lays the open toasts out, each at its corner of the window. */
@Component({
  selector: 'ox-toast-container',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgComponentOutlet],
  template: `
    @for (position of positions; track position) {
      <div class="toast-container" [class]="position">
        @for (toast of toasts; track toast) {
          @if (toast.options.positionClass === position) {
            <ng-container
              [ngComponentOutlet]="toast.options.toastComponent ?? standardToast"
              [ngComponentOutletInputs]="toast.inputs"
            />
          }
        }
      </div>
    }
  `,
  styleUrl: './toast-container.scss',
})
export class OxToastContainer {
  /**
   * The presenter sets this once and then changes the same array in place, so a copy made here
   * would miss later toasts.
   */
  @Input() toasts: OxActiveToast[] = [];

  protected readonly standardToast = OxToast;

  protected get positions(): (string | undefined)[] {
    // Two toasts at "toast-top-right" and one at "toast-top-left" give two blocks; an empty list
    // gives none.
    return [...new Set(this.toasts.map(({ options }) => options.positionClass))];
  }
}
