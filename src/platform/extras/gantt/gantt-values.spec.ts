/*
 * Checks how a cell's value becomes text by its column's type, and how two tasks are ordered by a
 * column, read directly or from an entry of their extended properties.
 */
import { TestBed } from '@angular/core/testing';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { OxGanttDataType } from './gantt-model';
import { compareTasks, formatTaskValue } from './gantt-values';

const { number, boolean, date } = OxGanttDataType;

describe('values of tasks', () => {
  it.each([
    ['TRUE', boolean, 'Yes'],
    [0, boolean, 'No'],
    ['1234.5', number, '1,234.5'],
    ['2027-01-04', date, '1/4/2027'],
    [undefined, date, ''],
    ['as it is', undefined, 'as it is'],
  ])('shows %s of the type %s as "%s"', (value, datatype, text) => {
    const intl = TestBed.inject(OxInternationalizationService);
    expect(formatTaskValue(value, datatype, intl)).toBe(text);
  });

  it('orders numbers by size, and texts as such', () => {
    const [nine, ten] = ['9', '10'].map((hours) => ({ id: hours, hours }));
    const entryOf = ({ hours }: { hours: string }) => ({
      id: 1,
      extendedProps: { day: { hours } },
    });
    const column = { name: 'hours', datatype: number };
    expect(compareTasks(column, nine, ten)).toBe(-1);
    // Without a datatype the strings are compared as text, where '9' comes after '10'.
    expect(compareTasks({ name: 'hours' }, nine, ten)).toBe(1);
    expect(compareTasks(column, entryOf(nine), entryOf(ten), 'day')).toBe(-1);
    // The plain task lacks the 'day' entry, so there is nothing to compare and the result is 0.
    expect(compareTasks(column, nine, entryOf(ten), 'day')).toBe(0);
  });
});
