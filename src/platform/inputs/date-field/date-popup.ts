/*
 * Shows a calendar in a dialog and closes the popup with the picked day as its result. The date
 * field hands over its current value when it opens the popup, and takes the result over only if
 * that is a Date. Nothing is written back before then, so closing without a choice leaves the
 * field's value alone.
 */
import { ChangeDetectionStrategy, Component, Input, ViewChild, inject } from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import { OxCalendar } from '@platform/kit/calendar/calendar';
import type { OxCalendarView } from '@platform/kit/calendar/calendar-pages';
import { OxFocusTrap } from '@platform/kit/focus-trap';
import { OxPopupRef } from '@platform/kit/popup/popup-ref';
import { withTimeOf } from './typed-date';

/**
 * Also used by the time popup, which bounds its time by `min` and `max`. Views left out here
 * become month, month and century in the template below.
 */
export interface OxCalendarSettings {
  min?: Date;
  max?: Date;
  focusedDate?: Date;
  activeView?: OxCalendarView;
  bottomView?: OxCalendarView;
  topView?: OxCalendarView;
  navigation?: boolean;
  weekNumber?: boolean;
  isDateDisabled?: (date: Date) => boolean;
}

/** A calendar in a popup, which closes with the chosen day at the former time of day. */
@Component({
  selector: 'ox-date-popup',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxCalendar, OxFocusTrap],
  template: `
    <ox-calendar
      oxFocusTrap
      [value]="value"
      [min]="settings.min"
      [max]="settings.max"
      [focusedDate]="settings.focusedDate"
      [activeView]="settings.activeView ?? 'month'"
      [bottomView]="settings.bottomView ?? 'month'"
      [topView]="settings.topView ?? 'century'"
      [navigation]="!!settings.navigation"
      [weekNumber]="!!settings.weekNumber"
      [isDateDisabled]="settings.isDateDisabled"
      (chosen)="choose($event)"
    />
  `,
  // Enter chooses a day here and must not press a button of the panel beneath.
  host: {
    role: 'dialog',
    '[attr.aria-label]': 'title',
    '(keydown)': '$event.stopPropagation()',
  },
})
export class OxDatePopup implements AfterViewInit {
  @Input() value: Date | null = null;
  @Input() title = '';
  @Input() settings: OxCalendarSettings = {};

  @ViewChild(OxCalendar, { static: true }) private calendar!: OxCalendar;
  private readonly popup = inject(OxPopupRef);

  ngAfterViewInit(): void {
    this.calendar.focus();
  }

  protected choose(day: Date): void {
    // With a value of 3 May 14:30, picking 9 May closes with 9 May 14:30.
    this.popup.close(withTimeOf(day, this.value));
  }
}
