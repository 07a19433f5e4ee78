/*
 * Checks how column records are completed in place: kinds guessed from row values, header classes,
 * facts from a view, and hiding by the model. Most settings that a column already has win over
 * what is found.
 */
import { OxPropertyEditorType } from '@platform/core/enums/control-enums';
import type { OxGridColumn } from '../model/grid-column';
import { completeFromView, hideColumns, setDefaultColumnProps } from './column-setup';

describe('the setup of columns', () => {
  // The first row whose field isn't undefined decides the kind. With undefined and then 7 that is
  // 7, hence numeric; with null and then 7 it is null, which has no kind, so the search ends
  // without one.
  it.each<[string, unknown[], Partial<OxGridColumn>, string | undefined, string | undefined]>([
    ['a number', [undefined, 7], {}, 'numeric', 'numeric'],
    ['a truth value', [false], {}, 'boolean', 'boolean'],
    ['an ISO day', ['2024-01-05'], {}, 'date', 'date'],
    ['a day as records write it', ['5/1/2024'], {}, 'date', 'date'],
    [
      'a date of a known editor',
      [new Date()],
      { editor: 'customdatetime' },
      'customdatetime',
      'customdatetime',
    ],
    ['a text of figures', ['12'], {}, undefined, undefined],
    ['a blank before numbers', [null, 7], {}, undefined, undefined],
    ['a kind that was given', [7], { editor: 'text', filter: 'text' }, 'text', 'text'],
  ])('finds the kind of %s', (_, values, given, editor, filter) => {
    const column: OxGridColumn = { field: 'a', ...given };
    // An undefined value leaves the field out of its row altogether, whereas null stays in as a
    // value.
    const rows = values.map((value) => (value === undefined ? {} : { a: value }));
    setDefaultColumnProps([column], rows);
    expect([column.editor, column.filter]).toEqual([editor, filter]);
  });

  it('adds the classes of a header once', () => {
    const column: OxGridColumn = { field: 'a', headerClass: 'own' };
    setDefaultColumnProps([column], [{ a: 1 }]);
    setDefaultColumnProps([column], [{ a: 1 }]);
    // Each class is put in front of the earlier ones, so the header class, added last, comes
    // first. The second call finds both names and adds nothing.
    expect(column.headerClass).toBe('ox-grid-header ox-grid-edit-numeric own');
  });

  it('completes columns by what their view knows, the constraints in any case', () => {
    const { number } = OxPropertyEditorType;
    const meta = {
      id: { hidden: true },
      size: { caption: 'Size', updatable: true, editor: number, maxLength: 5 },
    };
    expect(completeFromView(undefined, meta).map(({ field, hidden }) => [field, hidden])).toEqual([
      ['id', true],
      ['size', false],
    ]);
    // The own title stays, but the edit options are replaced as a whole once the column is
    // editable: `updatable` makes it so, and 9 becomes 5.
    const own = { field: 'size', title: 'Own', editOptions: { maxLength: 9 } };
    expect(completeFromView([own], meta)).toEqual([
      {
        field: 'size',
        title: 'Own',
        hidden: false,
        editable: true,
        editor: 'numeric',
        editOptions: { maxLength: 5 },
      },
    ]);
  });

  it('hides what the model hides, but for the exceptions', () => {
    const columns: OxGridColumn[] = [{ field: 'A' }, { field: 'B' }, { field: 'C' }];
    hideColumns(columns, {
      columnsHidden: [{ field: 'A' }, { field: 'B' }],
      columnsHiddenOverride: [{ field: 'B' }],
    });
    // Columns that aren't hidden keep an undefined flag, hence the conversion. B is in both lists,
    // and the exception wins.
    expect(columns.map(({ hidden }) => !!hidden)).toEqual([true, false, false]);
  });
});
