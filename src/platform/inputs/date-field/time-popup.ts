/*
 * Lets the user put together a time, or a date and time, and hands it over only when the popup is
 * closed with it. The pending time is kept apart from the value that came in, and each change to
 * it goes through one method that works out the limits anew and fits the time into them. The
 * format decides at the start whether there is a calendar, and with it which tab shows and how the
 * limits are compared.
 */
import {
  ChangeDetectionStrategy,
  Component,
  Input,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewInit, OnInit } from '@angular/core';
import { OxButton } from '@platform/components/button/button';
import { OxButtonSize, OxButtonStyle } from '@platform/core/enums/control-enums';
import type { OxDatePart } from '@platform/core/intl/date-format';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxCalendar } from '@platform/kit/calendar/calendar';
import { keepInRange } from '@platform/kit/calendar/calendar-pages';
import type { OxDateRange } from '@platform/kit/calendar/calendar-pages';
import { OxTimeColumns } from '@platform/kit/calendar/time-columns';
import { OxFocusTrap } from '@platform/kit/focus-trap';
import { OxPopupRef } from '@platform/kit/popup/popup-ref';
import type { OxCalendarSettings } from './date-popup';
import { timePickerStrings } from './time-picker-strings';
import { hasDateParts, withTimeOf } from './typed-date';
import type { OxDateSteps } from './typed-date';

type Tab = 'date' | 'time';

/**
 * The popup in which a time is chosen, with a calendar besides when the format has a date. It closes
 * with the date once that is set.
 */
@Component({
  selector: 'ox-time-popup',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxButton, OxCalendar, OxTimeColumns],
  templateUrl: './time-popup.html',
  styleUrl: './time-popup.scss',
  hostDirectives: [OxFocusTrap],
  // Enter sets the time here and must not press a button of the panel beneath.
  host: {
    role: 'dialog',
    class: 'ox-time-popup',
    '[class.ox-time-popup-dated]': 'hasCalendar',
    '[attr.aria-label]': 'title',
    '(keydown)': '$event.stopPropagation()',
  },
})
export class OxTimePopup implements OnInit, AfterViewInit {
  /**
   * Null while the field is empty; the pending time then starts from the present.
   */
  @Input() value: Date | null = null;
  @Input() title = '';
  @Input() format = 't';
  @Input() settings: OxCalendarSettings = {};
  @Input() steps?: OxDateSteps;
  @Input() nowButton = false;
  @Input() cancelButton = true;
  @Input() defaultTab: Tab = 'date';

  @ViewChild(OxCalendar) private calendar?: OxCalendar;
  @ViewChild(OxTimeColumns) private columns?: OxTimeColumns;

  protected readonly OxButtonStyle = OxButtonStyle;
  protected readonly OxButtonSize = OxButtonSize;
  protected readonly strings = timePickerStrings;
  protected readonly popup = inject(OxPopupRef);
  protected readonly tabs: readonly Tab[] = ['date', 'time'];
  protected parts: OxDatePart[] = [];
  protected hasCalendar = false;
  protected shownTab: Tab = 'time';
  /** What "Set" takes over. */
  protected time = new Date();
  /**
   * Belongs to the current `time`: without a calendar the limits carry its day, so both are set
   * together in `take`.
   */
  protected range: OxDateRange = {};
  private readonly intl = inject(OxInternationalizationService);

  ngOnInit(): void {
    // Must come first: `hasCalendar` and `now()` read the parts, and `take` reads `hasCalendar`.
    this.parts = this.intl.splitDateFormat(this.format);
    this.hasCalendar = hasDateParts(this.parts);
    this.shownTab = this.hasCalendar ? this.defaultTab : 'time';
    this.take(this.value ?? this.now());
  }

  ngAfterViewInit(): void {
    (this.calendar ?? this.columns)?.focus();
  }

  /**
   * Without a calendar, a `min` of 1 January 08:00 and a time of 5 March 07:30 give a lower limit
   * of 5 March 08:00. Comparing the full dates would let 07:30 pass. A missing limit stays
   * undefined.
   */
  protected take(time: Date): void {
    const { min, max } = this.settings;
    // Without a calendar only the time of day of the limits counts.
    this.range = this.hasCalendar
      ? { min, max }
      : { min: min && withTimeOf(time, min), max: max && withTimeOf(time, max) };
    this.time = keepInRange(time, this.range);
  }

  protected takeNow(): void {
    const now = this.now();
    // A format without a date can't show a change of day, so an existing value keeps its day and
    // gets only the present time of day.
    this.take(this.hasCalendar || !this.value ? now : withTimeOf(this.value, now));
    this.columns?.reveal();
  }

  protected chooseDay(day: Date): void {
    this.take(withTimeOf(day, this.time));
    // Runs after `take`, so an empty value receives the time already fitted into the range; an
    // existing one stays.
    this.value ??= this.time;
    this.show('time');
  }

  protected show(tab: Tab): void {
    this.shownTab = tab;
    // The queries are read when the timer fires, once the view has had a chance to follow
    // `shownTab`.
    setTimeout(() => (tab === 'date' ? this.calendar : this.columns)?.focus());
  }

  protected accept(): void {
    // The date field takes any Date that the popup closes with as the user's choice.
    this.popup.close(this.time);
  }

  protected textOf(tab: Tab): string {
    return this.intl.formatDate(this.time, tab === 'date' ? 'd' : 't');
  }

  /** The present time as far as the format and the steps have it. */
  private now(): Date {
    // Rounds down to the steps: with minute steps of 15 and no seconds in the format, 10:37:42
    // becomes 10:30:00.
    const now = new Date();
    const { minute = 1, second = 1 } = this.steps ?? {};
    const hasSeconds = this.parts.some(({ type }) => type === 'second');
    now.setMinutes(
      now.getMinutes() - (now.getMinutes() % minute),
      hasSeconds ? now.getSeconds() - (now.getSeconds() % second) : 0,
      0,
    );
    return now;
  }
}
