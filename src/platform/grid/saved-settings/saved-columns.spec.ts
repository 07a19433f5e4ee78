/*
 * Checks that stored copies of columns hold only plain data, and that restoring them brings back
 * order and user settings while the screen keeps its titles and templates.
 */
import type { OxGridColumn } from '../model/grid-column';
import { copyColumns, restoreColumns } from './saved-columns';

const fieldsOf = (columns: OxGridColumn[]) => columns.map(({ field }) => field).join('');

describe('saved columns', () => {
  it('hold nothing that belongs to the page', () => {
    // Dropped for its constructor, which is not Object, Array or Date; the name `control` alone
    // would pass.
    class Control {}
    const column = {
      field: 'a',
      width: 80,
      cellTemplate: {},
      myInternalNote: 1,
      dropDown: { data: [] },
      control: new Control(),
      groupOptions: { gridAggregate: ['sum'], template: {}, onFormatDisplayValue: () => '' },
    } as unknown as OxGridColumn;
    // `groupOptions` is cleaned by the same rules one level down, so its template and function go
    // too.
    expect(copyColumns([column])).toEqual([
      { field: 'a', width: 80, groupOptions: { gridAggregate: ['sum'] }, orderIndex: 0 },
    ]);
  });

  // In the second case the saved order gives c, b, a; x is at index 2 of 'abxc' and is put back
  // there: 'cbxa'.
  it.each([
    ['another order', 'abc', 'cab', 'cab'],
    ['a column that is new since', 'abxc', 'cba', 'cbxa'],
    ['a column that is gone since', 'ac', 'cba', 'ca'],
    ['only new columns', 'xy', 'ab', 'xy'],
  ])('are matched by field: %s', (_case, present, saved, result) => {
    const columnsOf = (fields: string) => Array.from(fields, (field) => ({ field }));
    expect(fieldsOf(restoreColumns(columnsOf(present), copyColumns(columnsOf(saved))))).toBe(
      result,
    );
  });

  it('give columns back what users change, and leave them the rest', () => {
    const cellTemplate = {} as OxGridColumn['cellTemplate'];
    const columns = [{ field: 'a', title: 'Título', width: 80, cellTemplate }, { field: 'b' }];
    const saved = [
      { field: 'b', hidden: true },
      { field: 'a', title: 'Title', width: 120 },
    ];
    // Restoring also sets fields that neither side has to undefined, which `toEqual` overlooks.
    expect(restoreColumns(columns, copyColumns(saved))).toEqual([
      { field: 'b', hidden: true, orderIndex: 0 },
      { field: 'a', title: 'Título', width: 120, cellTemplate, orderIndex: 1 },
    ]);
  });
});
