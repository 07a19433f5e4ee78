import { addDays, subDays } from 'date-fns';
import { millisecondsInDay } from 'date-fns/constants';
import { convertToDate, convertToNum, primitiveToBoolean } from '@platform/core/utils/conversions';
import { newGuid } from '@platform/core/utils/guid';
import { OxBindingService } from '@platform/data/binding/binding-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { timesBetween } from '@platform/extras/kit/timetable/repetition';
import { moveByClock } from '@platform/extras/kit/timetable/time-zone';
import type { OxSchedulerColumns, OxSchedulerEvent } from './scheduler-model';

/** A time at which an event takes place. */
export interface OxSchedulerTime {
  event: OxSchedulerEvent;
  start: Date;
  end: Date;
}

/** Fields that a record may have besides those with columns. */
const furtherFields = [
  'startTimezone',
  'endTimezone',
  'recurrenceRule',
  'recurrenceId',
  'roomId',
  'attendees',
];

/** Makes an event of a row; the further fields are those of resources. */
export function readEvent(
  row: OxDataRow,
  columns: OxSchedulerColumns = {},
  resourceFields: readonly string[] = [],
): OxSchedulerEvent {
  const further = [...furtherFields, ...resourceFields].filter((field) => field in row);
  return {
    ...Object.fromEntries(further.map((field) => [field, row[field]])),
    id: readColumn(row, columns.idColumn, 'id'),
    start: readTime(readColumn(row, columns.startColumn, 'start')),
    end: readTime(readColumn(row, columns.endColumn, 'end')),
    isAllDay: primitiveToBoolean(readColumn(row, columns.isAllDayColumn, 'isAllDay')),
    title: readColumn(row, columns.titleColumn, 'title'),
    description: readColumn(row, columns.descriptionColumn, 'description'),
  };
}

/** The place of an event's row, or -1. */
export function findRow(
  rows: readonly OxDataRow[],
  { id }: OxSchedulerEvent,
  columns: OxSchedulerColumns = {},
): number {
  const column = columnOf(columns.idColumn, 'id');
  return rows.findIndex((row) => row[column] === id);
}

/** The date that a value of a row stands for. */
export function readTime(value: unknown): Date | undefined {
  return convertToDate(typeof value === 'number' ? new Date(value) : value);
}

function readColumn(row: OxDataRow, column: string | undefined, field: string) {
  return row[columnOf(column, field)];
}

function columnOf(column: string | undefined, field: string): string {
  return (column && OxBindingService.parseBindingColumn(column)) || field;
}

/** An id that no event has: the next number, or a random text where ids are no numbers. */
export function getNextId(events: readonly OxSchedulerEvent[]): string | number {
  const numbers = events.map(({ id }) => convertToNum(id || undefined)).filter(Number.isInteger);
  return events.length && !numbers.length
    ? newGuid()
    : numbers.reduce<number>((highest, id) => Math.max(highest, id!), 0) + 1;
}

/** When the events take place between two dates. Those without valid times never do. */
export function timesOfEvents(
  events: readonly OxSchedulerEvent[],
  from: Date,
  to: Date,
): OxSchedulerTime[] {
  return events.flatMap((event) => {
    // An event may end where it starts, and the last day of whole ones counts.
    const extraTime = event.isAllDay ? millisecondsInDay : 0;
    return timesOf(event, from, to).filter(
      ({ start, end }) => start < to && (start >= from || +end + extraTime > +from),
    );
  });
}

/** When an event takes place; one that repeats, also in the day before and the day after. */
function timesOf(event: OxSchedulerEvent, from: Date, to: Date): OxSchedulerTime[] {
  const { start, end, recurrenceRule } = event;
  if (!start || !end) {
    return [];
  }
  if (!recurrenceRule) {
    return [{ event, start, end }];
  }
  const zone = zoneOf(event);
  const earliest = subDays(+from - Math.max(+end - +start, 0), 1);
  return timesBetween(recurrenceRule, start, earliest, addDays(to, 1), zone).map((time) => ({
    event,
    start: time,
    end: moveByClock(time, start, end, zone),
  }));
}

/** The zone by whose clocks an event repeats. Whole days are those of the user everywhere. */
export function zoneOf({ isAllDay, startTimezone }: OxSchedulerEvent): string | undefined {
  return isAllDay ? undefined : startTimezone;
}
