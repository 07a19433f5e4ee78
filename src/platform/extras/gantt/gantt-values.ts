import { textOfMarkup } from '@platform/core/escape-html';
import type { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { convertToBoolean, convertToDate, convertToNum } from '@platform/core/utils/conversions';
import { OxGanttDataType } from './gantt-model';
import type { OxGanttColumn, OxGanttTask } from './gantt-model';
import { ganttStrings } from './gantt-strings';

/** A value as it is shown in a column of that type. */
export function formatTaskValue(
  value: unknown,
  datatype: OxGanttDataType | undefined,
  intl: OxInternationalizationService,
): unknown {
  if (value === undefined || value === null) {
    return '';
  }
  switch (datatype) {
    case OxGanttDataType.boolean:
      return convertToBoolean(value) ? ganttStrings.yes : ganttStrings.no;
    case OxGanttDataType.date:
      return intl.formatDate(convertToDate(value), 'd');
    case OxGanttDataType.number:
      return intl.formatNumber(convertToNum(value), 'n');
    default:
      return value;
  }
}

/** What a column shows of a task, sorts and filters by. */
export function valueOfTask({ name, template }: OxGanttColumn, task: OxGanttTask): unknown {
  return typeof template === 'function' ? template(task) : task[name];
}

/** Compares two tasks by a column; with an entry, by what their extended properties hold there. */
export function compareTasks(
  column: OxGanttColumn,
  first: OxGanttTask,
  second: OxGanttTask,
  entry?: string,
): number {
  if (!entry) {
    return compareValues(valueOfTask(column, first), valueOfTask(column, second), column.datatype);
  }
  const [one, other] = [first.extendedProps?.[entry], second.extendedProps?.[entry]];
  return one && other ? compareValues(one[column.name], other[column.name], column.datatype) : 0;
}

/** Values that can't be ordered count as equal. */
function compareValues(first: unknown, second: unknown, datatype?: OxGanttDataType): number {
  const read = (value: unknown) =>
    (datatype === OxGanttDataType.number ? convertToNum(value) : value) as number;
  const [one, other] = [read(first), read(second)];
  return one < other ? -1 : one > other ? 1 : 0;
}

/** The text of a value; one that begins with a character reference is read as markup. */
export function plainTextOf(value: unknown): string {
  const text = String(value ?? '');
  return text.startsWith('&#') ? textOfMarkup(text) : text;
}
