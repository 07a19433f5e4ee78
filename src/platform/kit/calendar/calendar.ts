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
import type { AfterViewChecked, OnChanges, OnInit, SimpleChanges } from '@angular/core';
import { addDays } from 'date-fns';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import {
  addPages,
  calendarCells,
  calendarItemText,
  calendarRows,
  calendarViews,
  dateByKey,
  firstPageWith,
  isCellChosen,
  isCellInRange,
  isSameCell,
  isSamePage,
  keepInRange,
  viewAbove,
  weekNumberOf,
} from './calendar-pages';
import type { OxCalendarView, OxSelectionRange } from './calendar-pages';
import { datePickerStrings } from './calendar-strings';

interface CalendarCell {
  date: Date;
  text: string | number;
  label: string | null;
  isSelected: boolean;
  /** Whether the cell lies within the chosen range, and not at its ends. */
  isBetween: boolean;
  /** Whether the cell holds the present day. */
  isNow: boolean;
  /** Whether the cell takes the focus. */
  isActive: boolean;
  isDisabled: boolean;
}

interface CalendarPage {
  title: string;
  rows: { week?: number; cells: (CalendarCell | undefined)[] }[];
}

/** A calendar in which dates are chosen, by mouse, touch or keys. */
@Component({
  selector: 'ox-calendar',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  templateUrl: './calendar.html',
  styleUrl: './calendar.scss',
  // Some browsers don't focus a pressed button; the focus then stays within the calendar.
  host: { class: 'ox-calendar', tabindex: '-1', '[class.ox-calendar-wide]': 'pages.length > 1' },
})
export class OxCalendar implements OnChanges, OnInit, AfterViewChecked {
  @Input() value?: Date | null;
  /** The days that are marked in place of the value. */
  @Input() range?: OxSelectionRange | null;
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
  /** How many pages stand side by side. */
  @Input() pageCount = 1;
  /** The place in the tab order. */
  @Input() tabIndex = 0;
  @Input() isDateDisabled?: (date: Date) => boolean;

  /** The first instant of the chosen day, or of the month or year when these are chosen. */
  @Output() readonly chosen = new EventEmitter<Date>();
  /** The view that the user went to. */
  @Output() readonly viewChange = new EventEmitter<OxCalendarView>();
  /** The date of the cell that the pointer came to. */
  @Output() readonly cellEnter = new EventEmitter<Date>();
  @Output() readonly cellLeave = new EventEmitter<Date>();

  protected readonly strings = datePickerStrings;
  protected view: OxCalendarView = 'month';
  protected title = '';
  protected days: { name: string; text: string }[] = [];
  protected pages: CalendarPage[] = [];
  protected navigationCells: CalendarCell[] = [];
  private readonly intl = inject(OxInternationalizationService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** The date whose cell takes the focus. */
  private active = new Date();
  /** A date of the first page that is shown. */
  private first = this.active;
  private isFocusWanted = false;

  ngOnChanges({ activeView, value, focusedDate }: SimpleChanges): void {
    if (activeView) {
      this.view = this.activeView;
    }
    // Any other change leaves the user on the page to which he has turned.
    const wanted = value || focusedDate ? (this.value ?? this.focusedDate) : undefined;
    this.moveTo(wanted ?? this.active);
  }

  ngOnInit(): void {
    // Most calendars don't tell, and need no check of the page for each cell on the pointer's way.
    for (const [type, output] of [
      ['mouseover', this.cellEnter],
      ['mouseout', this.cellLeave],
    ] as const) {
      if (output.observed) {
        this.element.addEventListener(type, ({ target }) => this.reportCell(output, target));
      }
    }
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
    return this.element.querySelector('.ox-calendar-active');
  }

  protected get hasViewAbove(): boolean {
    return viewAbove(this.view) !== undefined;
  }

  /** Shows the view that many steps wider or, below zero, closer. */
  protected showView(from: OxCalendarView, steps: number): void {
    this.openView(calendarViews[calendarViews.indexOf(from) + steps], this.active);
  }

  protected showToday(): void {
    this.openView(this.bottomView, new Date());
  }

  private openView(view: OxCalendarView, date: Date): void {
    const isOther = view !== this.view;
    this.view = view;
    this.isFocusWanted = true;
    this.moveTo(date);
    if (isOther) {
      this.viewChange.emit(view);
    }
  }

  protected canTurn(count: number): boolean {
    const page = addPages(this.view, this.first, count < 0 ? count : this.pageCount);
    return isSamePage(this.view, page, keepInRange(page, this));
  }

  protected turn(count: number): void {
    this.first = addPages(this.view, this.first, count);
    this.moveTo(addPages(this.view, this.active, count));
  }

  protected moveTo(date: Date): void {
    this.active = keepInRange(date, this);
    this.first = firstPageWith(this.view, this.active, this.first, this.pageCount);
    this.draw();
  }

  protected choose(cell: CalendarCell): void {
    if (cell.isDisabled) {
      return;
    }
    this.moveTo(cell.date);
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
    this.pages = Array.from({ length: this.pageCount }, (_, index) => {
      const page = addPages(view, this.first, index);
      return { title: this.titleOf(view, page), rows: this.rowsOf(view, page, firstDay) };
    });
    this.title = this.pages.length > 1 ? this.titleOfAll() : this.pages[0].title;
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

  private rowsOf(view: OxCalendarView, page: Date, firstDay: number): CalendarPage['rows'] {
    return calendarRows(view, page, firstDay).map((dates) => ({
      week:
        this.weekNumber && view === 'month'
          ? weekNumberOf(
              dates.find((date) => date)!,
              firstDay,
            )
          : undefined,
      cells: dates.map((date) => date && this.cellOf(view, date)),
    }));
  }

  private cellOf(view: OxCalendarView, date: Date): CalendarCell {
    const { active } = this;
    const range: OxSelectionRange = this.range ?? { start: this.value };
    const isEnd = [range.start, range.end].some((end) => end && isSameCell(view, date, end));
    return {
      date,
      text: view === 'month' ? date.getDate() : this.textOf(view, date),
      label: view === 'month' ? this.intl.formatDate(date, 'fullDate') : null,
      isSelected: isEnd,
      isBetween: !isEnd && isCellChosen(view, date, range),
      isNow: isSameCell(view, date, new Date()),
      isActive: isSameCell(view, date, active),
      isDisabled:
        !isCellInRange(view, date, this) || (view === 'month' && !!this.isDateDisabled?.(date)),
    };
  }

  private textOf(view: OxCalendarView, date: Date): string | number {
    return view === 'century' ? this.titleOf('decade', date) : this.itemText(date, view);
  }

  /** From where to where the pages reach. */
  private titleOfAll(): string {
    const { first, intl, pageCount, view } = this;
    const last = addDays(addPages(view, first, pageCount), -1);
    if (view !== 'month') {
      return `${first.getFullYear()} – ${last.getFullYear()}`;
    }
    const isOneYear = isSamePage('year', first, last);
    return `${intl.formatDate(first, isOneYear ? 'LLL' : 'LLL y')} – ${intl.formatDate(last, 'LLL y')}`;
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

  private reportCell(output: EventEmitter<Date>, target: EventTarget | null): void {
    const elements = Array.from<EventTarget>(this.element.querySelectorAll('.ox-calendar-cell'));
    const cells = this.pages.flatMap(({ rows }) => rows.flatMap((row) => row.cells));
    const cell = target && cells.filter((cell) => cell)[elements.indexOf(target)];
    if (cell) {
      output.emit(cell.date);
    }
  }
}
