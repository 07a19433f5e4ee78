/*
 * Compares what displayValue shows for a cell with what copyRows makes of the same cell. Each case
 * gives column settings, a raw value and both expected results; the test builds a row with one
 * value from them. A separate test covers rows that can be chosen.
 */
import { TestBed } from '@angular/core/testing';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { copyRows } from '../copy/copy-text';
import type { OxGridColumn } from '../model/grid-column';
import { displayValue } from './cell-text';

const day = new Date(2024, 2, 1, 15, 30);
const coded = { data: [{ id: 1, name: 'One' }], valueField: 'id', textField: 'name' };
/**
 * The second badge has no text, so displayValue drops it, while the copied text still has an entry
 * for both.
 */
const badges = [{ badgeText: 'new' }, {}];

describe('the text of a cell', () => {
  const intl = () => TestBed.inject(OxInternationalizationService);

  // The unreadable 'soon' is shown as it is for a date but as an empty text for a customdatetime,
  // because formatValue hands formatDate another fallback for each.
  it.each<[string, Partial<OxGridColumn>, unknown, unknown, string]>([
    ['a plain text', {}, 'a\r\nb\tc', 'a\r\nb\tc', 'a b c'],
    ['nothing', {}, null, '', ''],
    [
      'a number by its format',
      { editor: 'numeric', formatMask: 'n2' },
      1234.5,
      '1,234.50',
      '1,234.5',
    ],
    ['a date that a text holds', { filter: 'date' }, '2024-03-01', '3/1/2024', '3/1/2024'],
    [
      'a date with its time',
      { editor: 'customdatetime', format: 'g' },
      day,
      '3/1/2024 3:30\u202fPM',
      '3/1/2024',
    ],
    ['several dates', { filter: 'date' }, [day, day], '3/1/2024,3/1/2024', '3/1/2024,3/1/2024'],
    ['a text like a date', { editor: 'text' }, '2024-03-01', '2024-03-01', '2024-03-01'],
    ['an unreadable date', { editor: 'date' }, 'soon', 'soon', 'soon'],
    ['no unreadable date with a time', { editor: 'customdatetime' }, 'soon', '', 'soon'],
    ['a coded value', { dropDown: coded }, 1, 'One', '1'],
    ['a value without a code', { dropDown: coded }, 7, '7', '7'],
    ['a masked number', { masked: true, editor: 'numeric' }, 1234, '****', '****'],
    ['a tick, which is drawn', { editor: 'boolean' }, true, '', 'true'],
    ['badges with a text', { badge: true }, badges, [badges[0]], '[object Object],[object Object]'],
  ])('shows and copies %s', (_, column, value, shown, copied) => {
    // The dotted field matches the nested row below, so each case also depends on readField
    // following a path.
    const full = { field: 'a.b', ...column };
    const row = { a: { b: value } };
    // Badges come back as a new array from a filter, so toEqual is needed here where toBe would
    // fail.
    expect(displayValue(full, row, intl())).toEqual(shown);
    expect(copyRows({ rows: [row], columns: [full] }, intl())).toBe(copied);
  });

  it('copies whether a row is chosen where rows have check boxes', () => {
    const rows = [{ a: 1 }, { a: 2 }];
    const source = {
      rows,
      columns: [{ field: 'a' }],
      // Compares by identity, so only the second row counts as chosen and its line starts with
      // true.
      isSelected: (row: object) => row === rows[1],
    };
    expect(copyRows(source, intl())).toBe('false\t1\ntrue\t2');
  });
});
