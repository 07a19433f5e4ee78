import { OxCriteriaValueType } from '@platform/core/enums/data-enums';
import { isArray, isDate, isDateString, isString } from '@platform/core/utils/types';
import { OxCriteria } from '@platform/data/criteria/criteria';
import { OxCriteriaGroup, OxCriteriaItem } from '@platform/data/criteria/criteria-items';
import type { OxCriteriaElement } from '@platform/data/criteria/criteria-items';
import { OxDataFilter } from '@platform/data/criteria/data-filter';
import type { OxDataRow } from '@platform/data/tables/data-row';

export const placeholder = /\?\{([\w.]+)\}/g;
const quotedOrPlaceholder = /'(?:[^']|'')*'|\?\{([\w.]+)\}/g;

/** The value of a column, its name taken in any case; the empty text when the row has none. */
export function getColumnValue(row: OxDataRow, name: string): unknown {
  const key = name in row ? name : findKey(row, name);
  return (key === undefined ? undefined : row[key]) ?? '';
}

function findKey(row: OxDataRow, name: string): string | undefined {
  const wanted = name.toLowerCase();
  return Object.keys(row).find((key) => key.toLowerCase() === wanted);
}

/** The condition with the row's values in place of its placeholders "?{Name}". */
export function buildFilter(row?: OxDataRow, text?: string): string | undefined {
  return row && text
    ? text.replace(placeholder, (_, name: string) =>
        String(getColumnValue(row, name)).replaceAll("'", '%_sq_%'),
      )
    : undefined;
}

/**
 * Takes the values of a row for the placeholders of a condition that is being parsed. Values never
 * become part of the text, so none of them can change what the condition says.
 */
export function placeholderValuesOf(row: OxDataRow | undefined) {
  return (name: string) => (row ? getColumnValue(row, name) : `?{${name}}`);
}

/** Rows that can be looked up by the value of a column. */
export class OxIndexedRows {
  private readonly indexes = new Map<string, Map<unknown, OxDataRow[]>>();

  constructor(readonly rows: readonly OxDataRow[]) {}

  /** The rows that may have the value, which are all of them where it can't be looked up. */
  candidates(column: string, value: unknown): readonly OxDataRow[] {
    // Dates are equal in many forms.
    if (isDate(value) || isDateString(value)) {
      return this.rows;
    }
    let index = this.indexes.get(column);
    if (!index) {
      index = new Map();
      this.indexes.set(column, index);
      for (const row of this.rows) {
        const key = foldCase(row[column]);
        const group = index.get(key);
        if (group) {
          group.push(row);
        } else {
          index.set(key, [row]);
        }
      }
    }
    return index.get(foldCase(value)) ?? [];
  }
}

function foldCase(value: unknown): unknown {
  return isString(value) ? value.toLowerCase() : value;
}

/** A part of a condition that depends on the values of a row. */
interface Slot {
  item: OxCriteriaItem;
  value: unknown;
}

// Stand for placeholders while the condition is parsed; the second for one outside of quotes, whose
// value keeps its type.
const [textMark, valueMark, endMark] = ['\uE000', '\uE001', '\uE002'];
const marks = /[\uE000\uE001]([^\uE002]*)\uE002/g;

/** A condition that is parsed once and then takes the values of one row after another. */
export class OxTreeCondition {
  private readonly filter = new OxDataFilter();
  private readonly slots: Slot[] = [];
  /** A comparison that every row must pass and that can be looked up. */
  private readonly lookup?: OxCriteriaItem;
  private readonly isValid: boolean;

  constructor(text: string) {
    const criteria = new OxCriteria();
    const marked = text.replace(quotedOrPlaceholder, (part, name?: string) =>
      name ? `?{${valueMark}${name}}` : part,
    );
    criteria.set(marked, {
      skipRegexReplaceAllDates: true,
      placeholderValue: (name) =>
        (name.startsWith(valueMark) ? name : `${textMark}${name}`) + endMark,
    });
    this.isValid = !criteria.getLastParseErrors().length;
    criteria.iterateCriteriaElements((element) => {
      if (element instanceof OxCriteriaItem && hasMark(element.criteria.value)) {
        this.slots.push({ item: element, value: element.criteria.value });
      }
    });
    this.lookup = findLookup(criteria.get());
    this.filter.set(criteria);
  }

  /** The rows that satisfy the condition, whose placeholders take the values of another row. */
  select(rows: OxIndexedRows, values?: OxDataRow): readonly OxDataRow[] {
    // A condition that can't be read selects nothing: all rows below each row would never end.
    if (!this.isValid) {
      return [];
    }
    this.fill(values);
    const candidates = this.lookup
      ? rows.candidates(this.lookup.criteria.column, this.lookup.criteria.value)
      : rows.rows;
    return candidates.length ? this.filter.execute(candidates as OxDataRow[]) : candidates;
  }

  matches(row: OxDataRow, values?: OxDataRow): boolean {
    this.fill(values);
    return this.isValid && this.filter.execute([row]).length > 0;
  }

  private fill(row: OxDataRow | undefined): void {
    const valueOf = placeholderValuesOf(row);
    const resolve = (value: unknown): unknown => {
      if (isArray(value)) {
        return value.map(resolve);
      }
      if (!isString(value) || !hasMark(value)) {
        return value;
      }
      return value.startsWith(valueMark)
        ? valueOf(value.slice(1, -1))
        : value.replace(marks, (_, name: string) => String(valueOf(name)));
    };
    for (const { item, value } of this.slots) {
      const resolved = resolve(value);
      item.criteria.value = resolved;
      // A text from a row is never a reference, whatever it looks like.
      item.criteria.valueType = isString(resolved) ? OxCriteriaValueType.string : undefined;
    }
  }
}

function hasMark(value: unknown): boolean {
  return isArray(value)
    ? value.some(hasMark)
    : isString(value) && (value.includes(textMark) || value.includes(valueMark));
}

function findLookup(elements: readonly OxCriteriaElement[]): OxCriteriaItem | undefined {
  for (const element of elements) {
    if (element.negate) {
      continue;
    }
    if (element instanceof OxCriteriaGroup) {
      const { operator, criteria } = element.group;
      const found = operator === 'and' ? findLookup(criteria) : undefined;
      if (found) {
        return found;
      }
    } else {
      const { operator, column, columnOxBound, valueType } = element.criteria;
      const isPlain = !columnOxBound && !column.startsWith('{');
      if (operator === 'eq' && isPlain && valueType === OxCriteriaValueType.string) {
        return element;
      }
    }
  }
  return undefined;
}
