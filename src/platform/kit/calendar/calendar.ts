import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewChecked, OnChanges } from '@angular/core';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import {
  addPages,
  calendarCells,
  calendarItemText,
  calendarRows,
  calendarViews,
  dateByKey,
  isCellInRange,
  isSameCell,
  isSamePage,
  keepInRange,
  viewAbove,
  weekNumberOf,
} from './calendar-pages';
import type { OxCalendarView } from './calendar-pages';
import { datePickerStrings } from './calendar-strings';

interface CalendarCell {
  date: Date;
  text: string | number;
  label: string | null;
  isSelected: boolean;
  /** Whether the cell holds the present day. */
  isNow: boolean;
  /** Whether the cell takes the focus. */
  isActive: boolean;
  isDisabled: boolean;
}

/** A calendar in which one date is chosen, by mouse, touch or keys. */
@Component({
  selector: 'ox-calendar',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  templateUrl: './calendar.html',
  styleUrl: './calendar.scss',
  // Some browsers don't focus a pressed button; the focus then stays within the calendar.
  host: { class: 'ox-calendar', tabindex: '-1' },
})
export class OxCalendar implements OnChanges, AfterViewChecked {
  @Input() value?: Date | null;
  @Input() min?: Date;
  @Input() max?: Date;
  /** The date that is shown first when there is no value. */
  @Input() focusedDate?: Date;
  /** The view that is shown first. */
  @Input() activeView: OxCalendarView = 'month';
  /** The view whose cells are chosen; a cell of a wider one leads to it. */
  @Input() bottomView: OxCalendarView = 'month';
  @Input() topView: OxCalendarView = 'century';
  /** Whether the neighbours of the shown page are listed at the side. */
  @Input() navigation = false;
  @Input() weekNumber = false;
  @Input() isDateDisabled?: (date: Date) => boolean;

  /** The first instant of the chosen day, or of the month or year when these are chosen. */
  @Output() readonly chosen = new EventEmitter<Date>();

  protected readonly strings = datePickerStrings;
  protected view: OxCalendarView = 'month';
  protected title = '';
  protected days: { name: string; text: string }[] = [];
  protected rows: { week?: number; cells: (CalendarCell | undefined)[] }[] = [];
  protected navigationCells: CalendarCell[] = [];
  private readonly intl = inject(OxInternationalizationService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** The date whose cell takes the focus, and whose page is shown. */
  private active = new Date();
  private isFocusWanted = false;

  ngOnChanges(): void {
    this.view = this.activeView;
    this.moveTo(this.value ?? this.focusedDate ?? new Date());
  }

  ngAfterViewChecked(): void {
    if (this.isFocusWanted) {
      this.isFocusWanted = false;
      this.activeCell?.focus();
    }
  }

  /** Focuses the day that the keys move from. */
  focus(): void {
    // The popup around the calendar may not be in its place yet.
    this.activeCell?.focus({ preventScroll: true });
  }

  private get activeCell(): HTMLElement | null {
    return this.element.querySelector('.ox-calendar-cell[tabindex="0"]');
  }

  protected get hasViewAbove(): boolean {
    return viewAbove(this.view) !== undefined;
  }

  /** Shows the view that many steps wider or, below zero, closer. */
  protected showView(from: OxCalendarView, steps: number): void {
    this.view = calendarViews[calendarViews.indexOf(from) + steps];
    this.isFocusWanted = true;
    this.draw();
  }

  protected showToday(): void {
    this.view = this.bottomView;
    this.isFocusWanted = true;
    this.moveTo(new Date());
  }

  protected canTurn(count: number): boolean {
    return !isSamePage(
      this.view,
      this.active,
      keepInRange(addPages(this.view, this.active, count), this),
    );
  }

  protected turn(count: number): void {
    this.moveTo(addPages(this.view, this.active, count));
  }

  protected moveTo(date: Date): void {
    this.active = keepInRange(date, this);
    this.draw();
  }

  protected choose(cell: CalendarCell): void {
    if (cell.isDisabled) {
      return;
    }
    this.active = keepInRange(cell.date, this);
    if (calendarViews.indexOf(this.view) > calendarViews.indexOf(this.bottomView)) {
      this.showView(this.view, -1);
    } else {
      this.chosen.emit(cell.date);
    }
  }

  protected onKeyDown(event: KeyboardEvent): void {
    const date = dateByKey(event, this.view, this.active, this.intl.firstDay());
    if (date) {
      event.preventDefault();
      this.isFocusWanted = true;
      this.moveTo(date);
    }
  }

  private draw(): void {
    const { intl, view, active } = this;
    const firstDay = intl.firstDay();
    this.title = this.titleOf(view, active);
    this.rows = calendarRows(view, active, firstDay).map((dates) => ({
      week:
        this.weekNumber && view === 'month'
          ? weekNumberOf(
              dates.find((date) => date)!,
              firstDay,
            )
          : undefined,
      cells: dates.map((date) => date && this.cellOf(view, date)),
    }));
    if (view === 'month') {
      const names = intl.dateFormatNames({ type: 'days' });
      const texts = intl.dateFormatNames({ type: 'days', nameType: 'short' });
      this.days = names.map((_, index) => {
        const day = (index + firstDay) % 7;
        return { name: names[day], text: texts[day] };
      });
    }
    const wider = viewAbove(view);
    this.navigationCells =
      this.navigation && wider
        ? calendarCells(wider, active).map((date) => ({
            ...this.cellOf(wider, date),
            text: wider === 'year' ? this.itemText(date, view) : this.titleOf(view, date),
            isSelected: isSameCell(wider, date, active),
          }))
        : [];
  }

  private cellOf(view: OxCalendarView, date: Date): CalendarCell {
    const { value, active } = this;
    return {
      date,
      text: view === 'month' ? date.getDate() : this.textOf(view, date),
      label: view === 'month' ? this.intl.formatDate(date, 'fullDate') : null,
      isSelected: !!value && isSameCell(view, date, value),
      isNow: isSameCell(view, date, new Date()),
      isActive: isSameCell(view, date, active),
      isDisabled:
        !isCellInRange(view, date, this) || (view === 'month' && !!this.isDateDisabled?.(date)),
    };
  }

  private textOf(view: OxCalendarView, date: Date): string | number {
    return view === 'century' ? this.titleOf('decade', date) : this.itemText(date, view);
  }

  private titleOf(view: OxCalendarView, date: Date): string {
    const year = date.getFullYear();
    switch (view) {
      case 'month':
        return this.intl.formatDate(date, 'LLLL y');
      case 'year':
        return String(year);
      case 'decade':
        return `${year - (year % 10)}–${year - (year % 10) + 9}`;
      case 'century':
        return `${year - (year % 100)}–${year - (year % 100) + 99}`;
    }
  }

  private itemText(date: Date, view: OxCalendarView): string | number {
    return calendarItemText(date, view, this.intl.dateFormatNames({ type: 'months' }));
  }
}
