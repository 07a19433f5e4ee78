/*
 * Drives pastes through a real grid bound to a view of three records, with the clipboard and the
 * message panel replaced by stubs. `show` has to run first in each test, since it configures the
 * injector and sets the view, grid, model and message list that the tests share. Pastes then
 * either take the whole way from the clipboard through the grid, or hand a single line or cell
 * straight to the paste service. Results are read from the view's data and the collected messages.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { OxContextMenuItem } from '@platform/components/menu/context-menu-popup';
import { OX_MESSAGE_PANEL_PORT } from '@platform/core/ports/message-panel-port';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataView } from '@platform/data/views/data-view';
import { OxGrid } from '../grid';
import type { OxGridModel } from '../model/grid-model';
import type { OxGridPasteMode } from './paste-row';
import { OxGridPasteService } from './paste-service';

/**
 * Has a time of day, so that a pasted date without one can be seen to leave it alone.
 */
const time = new Date(2024, 0, 2, 8, 30);

describe('OxGridPaste', () => {
  let view: OxDataView;
  let grid: OxGrid;
  let model: OxGridModel;
  let messages: string[];

  async function show(settings: Partial<OxGridModel> = {}): Promise<void> {
    messages = [];
    // Returns a function because the service keeps what `open` gives as the way to close the
    // panel.
    const open = ({ message }: { message: string }) => {
      messages.push(message);
      return () => undefined;
    };
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), { provide: OX_MESSAGE_PANEL_PORT, useValue: { open } }],
    });
    view = TestBed.inject(OxDataViewModelService).add('Pasted', [
      { id: 1, name: 'one', size: 1, pin: '1234', seen: time },
      { id: 2, name: 'two', size: 2, pin: '5678', seen: time },
      { id: 3, name: 'three', size: 3, pin: '9012', seen: time },
    ]);
    const fixture = TestBed.createComponent(OxGrid);
    grid = fixture.componentInstance;
    // The descending sort shows the ids as 3, 2, 1, the reverse of the view, so a mix-up of screen
    // and view positions would write into the wrong rows. Tests change this same object after
    // `show`; key fields are looked up only when a paste runs.
    model = {
      oxBinding: 'Pasted',
      editable: true,
      sort: [{ field: 'id', dir: 'desc' }],
      columns: [
        { field: 'id' },
        { field: 'name' },
        { field: 'size' },
        { field: 'pin', masked: true },
        { field: 'seen', editor: 'customdatetime' },
      ],
      ...settings,
    };
    fixture.componentRef.setInput('model', model);
    fixture.detectChanges();
  }

  afterEach(() => vi.unstubAllGlobals());

  function copy(text: string): void {
    vi.stubGlobal('navigator', { clipboard: { readText: () => Promise.resolve(text) } });
  }

  async function paste(action: 'pasteNew' | 'pasteUpdate', text: string): Promise<void> {
    copy(text);
    // Waits for completion, not for a value: a paste whose clipboard can't be read completes
    // without one.
    await new Promise<void>((complete) => grid[action]().subscribe({ complete }));
  }

  const namesOf = (rows: readonly OxDataRow[]) => rows.map(({ name }) => name);

  it('writes lines into the current row and those below it on the screen', async () => {
    await show();
    // Index 2 in the view is id 3, the top row on the screen, so the second line goes to id 2
    // below it.
    view.row = 2;
    await paste('pasteUpdate', '3\tCCC\t1,234.5\t****\t1/2/2024\r\n2\tBBB\tmany\t1111\t1/3/2024\n');
    expect(view.data.slice(1)).toEqual([
      { id: 2, name: 'BBB', size: 2, pin: '1111', seen: '2024-01-03T00:00:00' },
      // Neither the mask nor a date without its time takes anything away.
      { id: 3, name: 'CCC', size: 1234.5, pin: '9012', seen: time },
    ]);
    // "many" is no number, so size keeps its 2. The column has no title and is named by its field.
    expect(messages).toEqual(['Error converting datatype: size']);
  });

  it('begins at the row on which its menu was opened', async () => {
    await show();
    copy('2\tBBB\n1\tAAA');
    // This is the second data row on the screen, id 2. The lines go to ids 2 and 1, and id 3 stays
    // as it was.
    const cell = document.querySelector('[aria-rowindex="3"] td')!;
    cell.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true }));
    const items = model.contextMenuModel!.items as OxContextMenuItem[];
    items.find(({ id }) => id === 'pasteUpdate')!.onAction!(undefined, undefined);
    // The menu's action subscribes by itself and returns nothing to wait for, hence the polling.
    await vi.waitFor(() => expect(namesOf(view.data)).toEqual(['AAA', 'BBB', 'three']));
  });

  it('finds rows by their keys, and reports lines without a row', async () => {
    await show();
    // With a shown key column each line looks for its own row, and the current row no longer
    // matters.
    model.columns![0].isKeyField = true;
    await paste('pasteUpdate', '1\tAAA\n9\tnobody');
    expect(namesOf(view.data)).toEqual(['AAA', 'two', 'three']);
    expect(messages).toEqual(['There is no row for a line of the clipboard']);
  });

  it('adds a row for each line, and takes the choice of copied rows over', async () => {
    await show({ selectionOptions: { showCheckBox: true, selectByField: 'id' }, selectable: true });
    const proposed: unknown[] = [];
    view.onRowChanging(({ row }) => {
      proposed.push(row);
      return true;
    });
    // A leading true or false, in either case, is taken off before the cells are matched to
    // columns. The third line has none, so its 9 is still the id.
    await paste('pasteNew', 'true\t7\tseven\nFALSE\t8\teight\n9\tnine');
    // Only the last of the three new rows asks to become the current one, so a single change to
    // index 5 is proposed.
    expect([view.row, proposed]).toEqual([5, [5]]);
    expect(namesOf(view.data).slice(3)).toEqual(['seven', 'eight', 'nine']);
    // Columns beyond the line's two cells get the default of their kind.
    expect(view.data[5]).toMatchObject({ id: 9, size: 0, pin: '' });
    expect(model.selectionOptions!.selectedKeys).toEqual([7]);
  });

  it.each<[OxGridPasteMode, string, string[], string?]>([
    ['replace', '5\tnew', ['one', 'new', 'three']],
    ['update', '3\tnew', ['one', 'two', 'new']],
    ['update', '5\tnew', ['one', 'two', 'three'], 'There is no row for a line of the clipboard'],
    ['new', '5\tnew\t1\tx\t1/1/2024', ['one', 'two', 'three', 'new']],
    ['new', '3\tnew\t1\tx\t1/1/2024', ['one', 'two', 'three'], 'Cannot insert duplicate record'],
    [
      'new',
      '5\tnew',
      ['one', 'two', 'three'],
      'Content from clipboard does not match the grid format',
    ],
  ])('writes a whole record by the mode %s from %j', async (mode, row, names, description) => {
    await show();
    model.columns![0].isKeyField = true;
    // Index 1 means id 2. Only "replace" goes by it here: "update" looks for the line's key, and
    // "new" adds a row.
    const options = { row, mode, dataview: view, currentRowIndex: 1 };
    TestBed.inject(OxGridPasteService)
      .insertUpdate(model, options)
      .subscribe(({ result, errors }) => {
        expect(result).toBe(!description);
        expect(errors.map((error) => error.description)).toEqual(description ? [description] : []);
      });
    // These modes answer synchronously, so the expectations inside the subscription have already
    // run.
    expect(namesOf(view.data)).toEqual(names);
    // "replace" keeps the key of its target and the fields that the line lacks: id stays 2
    // although the line says 5.
    expect(view.data[1]).toMatchObject({ id: 2, size: 2 });
  });

  it('adds a row with its values at once, and accounts in their stored form', async () => {
    await show();
    Object.assign(model.columns![1], { erpEditor: 'gl' });
    model.columns![0].isKeyField = true;
    const row = '7\t10-20/30';
    const options = { row, dataview: view, currentRowIndex: -1, editor: 'erpEditor' };
    const service = TestBed.inject(OxGridPasteService);
    // Hides the outer helper of this name; the line goes to the service without the clipboard.
    const paste = (settings: object) => {
      const mode = 'pasteInsertEachColumn' as const;
      service.insertUpdate(model, { ...options, mode, ...settings }).subscribe();
    };
    paste({ skipInsert: true });
    expect(view.data).toHaveLength(3);
    paste({ insertSkipFocus: true });
    // Both "-" and "/" become "|" because the column's `erpEditor` is "gl". The key is there
    // although it isn't written again, since the row is added with its values.
    expect(view.data[3]).toMatchObject({ id: 7, name: '10|20|30' });
  });

  it.each<[string, string, unknown]>([
    ['numeric', ' 1,234,567.8 ', 1234567.8],
    ['numeric', '', 0],
    ['numeric', '12a', undefined],
    ['boolean', ' TRUE ', true],
    ['boolean', '', null],
    ['boolean', 'yes', undefined],
    ['date', '12/24/2025', '2025-12-24T00:00:00'],
    ['date', '2025-12-24T10:30:00', '2025-12-24T00:00:00'],
    ['date', 'soon', undefined],
    ['customdatetime', '12/24/2025 10:30 AM', '2025-12-24T10:30:00'],
    ['text', ' a b ', 'a b'],
    ['code', ' a b ', ' a b '],
  ])('reads a cell of the kind %s from %j', async (kind, text, expected) => {
    await show();
    const { result, error } = TestBed.inject(OxGridPasteService).convert(text, kind);
    // An undefined expectation stands for an error, whatever the result holds: NaN for "12a", the
    // text itself for "soon".
    expect(error ? undefined : result).toEqual(expected);
  });
});
