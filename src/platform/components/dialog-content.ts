/*
 * Fills a dialog with icon, texts, progress and count-down, as the options of the injected dialog
 * reference ask. Icon and ring are settled when the component is created. On init it subscribes to
 * the caller's progress and starts the count-down. Either one closes the dialog through the same
 * reference when it reaches its end, and both subscriptions end with the component.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { OnInit } from '@angular/core';
import { interval, takeWhile } from 'rxjs';
import { OxDialogRef } from '@platform/core/dialogs/dialog-ref';
import { OxDialogKind, OxDialogStatus } from '@platform/core/enums/dialog-enums';
import { dialogStrings } from '@platform/core/strings/dialog-strings';

/** The time between two steps of a count-down. */
const countdownStep = 1000;

const statusLooks: Record<OxDialogStatus, { icon: string; className: string }> = {
  [OxDialogStatus.Error]: { icon: 'mdi mdi-alert-circle', className: 'ox-dg-error' },
  [OxDialogStatus.Info]: { icon: 'mdi mdi-information', className: 'ox-dg-info' },
  [OxDialogStatus.Warning]: { icon: 'mdi mdi-alert-outline', className: 'ox-dg-warning' },
  [OxDialogStatus.None]: { icon: '', className: '' },
};

/** The usual content of a dialog: icon, texts, progress, count-down and the caller's template. */
@Component({
  selector: 'ox-dialog-content',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [NgTemplateOutlet],
  templateUrl: './dialog-content.html',
  styleUrl: './dialog-content.scss',
})
export class OxDialogContentComponent implements OnInit {
  /**
   * Must stand before the fields below, which are computed from its options in the order they are
   * written.
   */
  private readonly dialog = inject(OxDialogRef);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly strings = dialogStrings;
  protected readonly options = this.dialog.options;
  protected readonly isTimer = this.options.kind === OxDialogKind.Timer;
  protected readonly showsRing = this.isTimer && this.options.showTimer !== false;
  /**
   * The options need a status by now, since the lookup has no fallback.
   */
  protected readonly statusClass = statusLooks[this.options.status!].className;
  /**
   * The ring displaces even an icon that the caller gave. Without a ring the caller's icon goes
   * before that of the status, and an empty string counts as given.
   */
  protected readonly icon = this.showsRing
    ? ''
    : (this.options.icon ?? statusLooks[this.options.status!].icon);
  /** The percentage reached; nothing while the caller tells none. */
  protected progress?: number;
  /** The seconds left of a count-down. */
  protected timerValue?: number;
  protected timerTextClass = '';
  protected isShowingDetails = false;

  ngOnInit(): void {
    this.followProgress();
    this.startCountdown();
  }

  /** The text, with the seconds left in place of "{timer}" in a timer dialog. */
  protected withTimer(text: string | undefined): string {
    // The first "{timer}" alone is replaced: with 3 seconds left, "Closes in {timer} s" becomes
    // "Closes in 3 s". When no count-down runs, nothing stands in its place.
    return this.isTimer
      ? (text ?? '').replace('{timer}', String(this.timerValue ?? ''))
      : (text ?? '');
  }

  protected get showsProgress(): boolean {
    return (
      this.options.kind === OxDialogKind.Progress && !this.options.fnHideProgress?.(this.options)
    );
  }

  private followProgress(): void {
    const { fnProgress } = this.options;
    if (!fnProgress) {
      return;
    }
    this.progress = 0;
    fnProgress()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((percentage) => {
        this.progress = percentage;
        if (percentage >= 100) {
          this.dialog.close();
        }
      });
  }

  private startCountdown(): void {
    const seconds = this.options.autoClose ?? 0;
    if (seconds <= 0) {
      return;
    }
    // Chosen once from the starting value, so the size doesn't jump when a count from 120 falls
    // below 100.
    this.timerTextClass = seconds < 100 ? 'ox-timer-large-font' : 'ox-timer-small-font';
    this.timerValue = seconds;
    // The first tick comes after a full step. A start of 3 thus shows 3, 2 and 1 for a second
    // each, and the third tick closes the dialog.
    interval(countdownStep)
      .pipe(
        takeWhile(() => this.timerValue !== undefined),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => {
        this.timerValue!--;
        if (this.timerValue! < 1) {
          // Cleared before closing, so that 0 is not shown and takeWhile ends the interval at the
          // next tick if the component still exists.
          this.timerValue = undefined;
          this.dialog.close();
        }
      });
  }
}
