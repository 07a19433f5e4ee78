import {
  addDays,
  addMonths,
  addYears,
  endOfWeek,
  getWeek,
  startOfDay,
  startOfDecade,
  startOfMonth,
  startOfWeek,
  startOfYear,
} from 'date-fns';
import type { Day } from 'date-fns';

/** What one page of a calendar shows: the days of a month, the months of a year and so on. */
export type OxCalendarView = 'month' | 'year' | 'decade' | 'century';

/** From the closest view to the widest. */
export const calendarViews: readonly OxCalendarView[] = ['month', 'year', 'decade', 'century'];

export interface OxDateRange {
  min?: Date;
  max?: Date;
}

/** The days that are chosen as a range, both ends included; it begins without an end. */
export interface OxSelectionRange {
  start?: Date | null;
  end?: Date | null;
}

/** How a view divides time into cells and pages; both start with their first instant. */
interface ViewRules {
  cellStart(date: Date): Date;
  pageStart(date: Date): Date;
  addCells(date: Date, count: number): Date;
  addPages(date: Date, count: number): Date;
  columns: number;
}

const startOfCentury = (date: Date) => addYears(startOfYear(date), -(date.getFullYear() % 100));

const rules: Record<OxCalendarView, ViewRules> = {
  month: {
    cellStart: startOfDay,
    pageStart: startOfMonth,
    addCells: addDays,
    addPages: addMonths,
    columns: 7,
  },
  year: {
    cellStart: startOfMonth,
    pageStart: startOfYear,
    addCells: addMonths,
    addPages: addYears,
    columns: 3,
  },
  decade: {
    cellStart: startOfYear,
    pageStart: startOfDecade,
    addCells: addYears,
    addPages: (date, count) => addYears(date, 10 * count),
    columns: 3,
  },
  century: {
    cellStart: startOfDecade,
    pageStart: startOfCentury,
    addCells: (date, count) => addYears(date, 10 * count),
    addPages: (date, count) => addYears(date, 100 * count),
    columns: 3,
  },
};

/** The next wider view, or nothing above the widest. */
export function viewAbove(view: OxCalendarView): OxCalendarView | undefined {
  return calendarViews[calendarViews.indexOf(view) + 1];
}

export function isSameCell(view: OxCalendarView, first: Date, second: Date): boolean {
  const { cellStart } = rules[view];
  return cellStart(first).getTime() === cellStart(second).getTime();
}

export function isSamePage(view: OxCalendarView, first: Date, second: Date): boolean {
  const { pageStart } = rules[view];
  return pageStart(first).getTime() === pageStart(second).getTime();
}

export function addPages(view: OxCalendarView, date: Date, count: number): Date {
  return rules[view].addPages(date, count);
}

/** The first of several pages, which stay in place as long as the date is on one of them. */
export function firstPageWith(
  view: OxCalendarView,
  date: Date,
  first: Date,
  pageCount: number,
): Date {
  const { pageStart, addPages: turnPages } = rules[view];
  const start = pageStart(first);
  const page = pageStart(date);
  return page >= start && page < turnPages(start, pageCount) ? start : page;
}

/** The page's cells in rows; a cell without a date belongs to the month before or after. */
export function calendarRows(
  view: OxCalendarView,
  shown: Date,
  firstDay: number,
): (Date | undefined)[][] {
  const { columns } = rules[view];
  const cells: (Date | undefined)[] = calendarCells(view, shown);
  if (view === 'month') {
    cells.unshift(...Array<undefined>((cells[0]!.getDay() - firstDay + 7) % 7));
  }
  cells.push(...Array<undefined>((columns - (cells.length % columns)) % columns));
  return Array.from({ length: cells.length / columns }, (_, row) =>
    cells.slice(row * columns, (row + 1) * columns),
  );
}

/** The dates of the page's cells. */
export function calendarCells(view: OxCalendarView, shown: Date): Date[] {
  const { pageStart, addCells, addPages: turnPages } = rules[view];
  const start = pageStart(shown);
  const end = turnPages(start, 1);
  const cells: Date[] = [];
  for (let cell = start; cell < end; cell = addCells(start, cells.length)) {
    cells.push(cell);
  }
  return cells;
}

/** Whether some part of the cell lies in the range. */
export function isCellInRange(
  view: OxCalendarView,
  date: Date,
  { min, max }: OxDateRange,
): boolean {
  const start = rules[view].cellStart(date);
  const next = rules[view].addCells(start, 1);
  return (!min || next > min) && (!max || start <= max);
}

/** Whether some part of the cell is chosen; a range without an end is one day long. */
export function isCellChosen(
  view: OxCalendarView,
  date: Date,
  { start, end }: OxSelectionRange,
): boolean {
  const { cellStart } = rules[view];
  const first = start ?? end;
  const last = end ?? start;
  const cell = cellStart(date);
  return !!first && !!last && cell >= cellStart(first) && cell <= cellStart(last);
}

/** The range after another day was chosen: that day ends it, or begins a new one. */
export function extendRange({ start, end }: OxSelectionRange, day: Date): OxSelectionRange {
  return start && !end && day >= startOfDay(start) ? { start, end: day } : { start: day };
}

/** The date itself, or the end of the range that it lies beyond. */
export function keepInRange(date: Date, { min, max }: OxDateRange): Date {
  if (max && date > max) {
    return max;
  }
  return min && date < min ? min : date;
}

/** Where a key leads from a date; nothing when it is no key of a calendar. */
export function dateByKey(
  { key, shiftKey }: Pick<KeyboardEvent, 'key' | 'shiftKey'>,
  view: OxCalendarView,
  date: Date,
  firstDay: number,
): Date | undefined {
  const { addCells, columns, pageStart, addPages: turnPages } = rules[view];
  const weekStartsOn = firstDay as Day;
  switch (key) {
    case 'ArrowLeft':
      return addCells(date, -1);
    case 'ArrowRight':
      return addCells(date, 1);
    case 'ArrowUp':
      return addCells(date, -columns);
    case 'ArrowDown':
      return addCells(date, columns);
    case 'PageUp':
      return shiftKey ? addYears(date, -1) : turnPages(date, -1);
    case 'PageDown':
      return shiftKey ? addYears(date, 1) : turnPages(date, 1);
    case 'Home':
      return view === 'month' ? startOfWeek(date, { weekStartsOn }) : pageStart(date);
    case 'End':
      return view === 'month'
        ? endOfWeek(date, { weekStartsOn })
        : calendarCells(view, date).at(-1);
    default:
      return undefined;
  }
}

/** The week's number as the locale's first day has it: where Monday leads, week 1 holds 4 January. */
export function weekNumberOf(date: Date, firstDay: number): number {
  return getWeek(date, {
    weekStartsOn: firstDay as Day,
    firstWeekContainsDate: firstDay === 1 ? 4 : 1,
  });
}

/**
 * The name of a cell: years by their number, months by their name; a list of months running through
 * the years shows the year in place of each January.
 */
export function calendarItemText(
  date: Date,
  view: string,
  monthNames: readonly string[],
): string | number {
  return date.getMonth() === 0 && view !== 'year'
    ? date.getFullYear()
    : monthNames[date.getMonth()];
}
