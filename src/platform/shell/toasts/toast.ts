/*
 * Draws one toast and passes pointer, focus and clicks on to it as calls that hold it, restart its
 * time or close it. The timer belongs to the OxActiveToast, so this component keeps no time of its
 * own.
 */
import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';
import { menuStrings } from '@platform/components/menu/menu-strings';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import type { OxActiveToast } from './active-toast';

const icons: Record<OxToastType, string> = {
  [OxToastType.Success]: 'mdi mdi-check-circle',
  [OxToastType.Info]: 'mdi mdi-information',
  [OxToastType.Warning]: 'mdi mdi-alert',
  [OxToastType.Error]: 'mdi mdi-alert-circle',
};

/** Draws one toast. Its time stops while the pointer or the focus is on it. */
@Component({
  selector: 'ox-toast',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  templateUrl: './toast.html',
  styleUrl: './toast.scss',
  host: {
    '(pointerenter)': 'toast.hold()',
    '(pointerleave)': 'leave($event)',
    '(focusin)': 'toast.hold()',
    '(focusout)': 'toast.closeAfter(toast.options.extendedTimeOut)',
    '(click)': 'toast.options.tapToDismiss && toast.close()',
  },
})
export class OxToast {
  @Input({ required: true }) toast!: OxActiveToast;

  protected readonly strings = menuStrings;

  protected get icon(): string {
    return icons[this.toast.kind];
  }

  protected get isUrgent(): boolean {
    return this.toast.kind === OxToastType.Error || this.toast.kind === OxToastType.Warning;
  }

  protected leave(event: Event): void {
    // While the focus is still inside the toast, leaving with the pointer must not start the time;
    // `focusout` does that later.
    if (!(event.target as Element).contains(document.activeElement)) {
      // An `extendedTimeOut` of 0 starts no timer, so the toast stays; an undefined one falls back
      // to `timeOut`.
      this.toast.closeAfter(this.toast.options.extendedTimeOut);
    }
  }
}
