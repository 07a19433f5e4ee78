/*
 * Exercises a data table of three rows, a, b and c, through its public operations: writing
 * columns, adding, deleting and replacing rows, committing, rolling back, and merging rows by key.
 * The table is set up afresh before a test, and its change announcements are collected in a shared
 * list, so a test can compare the rows, the record of changes and what listeners were told.
 * Handlers that answer through subjects let some tests hold a write open while the table changes
 * under it.
 */
import { Subject } from 'rxjs';
import { OxDataTableChangeKind } from '@platform/core/enums/data-enums';
import type { OxDataRow } from './data-row';
import { OxDataTable } from './data-table';
import type { OxColumnChange, OxTableChange } from './table-change';

describe('OxDataTable', () => {
  let table: OxDataTable;
  let changes: OxTableChange[];
  const kinds = () => changes.map(({ action }) => OxDataTableChangeKind[action]);
  // Joins the names in row order, so one text shows both which rows are there and where they
  // stand.
  const names = () => table.data.map((row) => row['name']).join('');

  beforeEach(() => {
    table = new OxDataTable();
    table.initialize(
      'Orders',
      ['a', 'b', 'c'].map((name) => ({ name })),
      { rowMod: true },
    );
    // Listening starts only after the rows are in, so the list holds nothing but what the test
    // itself causes.
    changes = [];
    table.onTableChanges().subscribe((change) => changes.push(change));
  });

  it('remembers what a column was, and forgets it once it is so again', () => {
    table.set('name', 'x');
    table.set('name', 'y');
    expect(table.getColumnChange('name', 0)).toMatchObject({
      origValue: 'a',
      oldValue: 'x',
      value: 'y',
    });
    expect(table.dataRow(0)?.['RowMod']).toBe('U');
    table.set('name', 'a');
    expect(table.isRowModified(0)).toBe(false);
    expect(table.dataRow(0)?.['RowMod']).toBe('');
    // Any write makes the table dirty, and writing the old value back does not undo that; the
    // row's own record of changes is gone, though.
    expect(table.isDirty).toBe(true);
    expect(table.hasChanges).toBe(false);
  });

  it('keeps its record of changes right while rows come and go', () => {
    ['x', 'y', 'z'].forEach((name, index) => table.set('name', name, index));
    // The rows are now x and z, and the insertion at 0 moves them to 1 and 2. The deleted row
    // keeps index 1 and is handed out with its saved value 'b', not the unsaved 'y'.
    table.deleteRow(1);
    table.addRow({ name: 'new' }, false, 0);
    expect(table.getModifiedRowIndexes()).toEqual([1, 2]);
    expect(table.getAddedRowIndexes()).toEqual([0]);
    expect(table.getDeletedRowIndexes()).toEqual([1]);
    expect(table.deletedRows()).toEqual([{ name: 'b', RowMod: 'D' }]);
    expect(table.getModifiedClonedRows(true, true)).toEqual([
      { name: 'a', RowMod: '' },
      { name: 'c', RowMod: '' },
      { name: 'x', RowMod: 'U' },
      { name: 'z', RowMod: 'U' },
    ]);
    table.rollback();
    expect(names()).toBe('abc');
    expect(table.state).toEqual({
      isDirty: false,
      hasModified: false,
      hasAdded: false,
      hasDeleted: false,
    });
  });

  it('leaves no trace of a deleted row that was never saved', () => {
    // The row existed only as an addition, so deleting it cancels the addition instead of
    // recording a deletion.
    table.deleteRow(table.addRow({ name: 'new' })!);
    expect(table.hasChanges).toBe(false);
  });

  it('brings a deleted row back to its place and names the record that is there', () => {
    const row = table.dataRow(1)!;
    table.deleteRow(row);
    // The 0 picks the first deleted row, not row 0 of the table, which has no change to reject.
    const index = table.rejectDataRowChanges(0, true);
    expect(names()).toBe('abc');
    expect(changes.at(-1)).toMatchObject({ changedIndexes: [index] });
    expect(changes.at(-1)?.changedData[0]).toBe(table.data[1]);
    expect(table.hasDeleted).toBe(false);
  });

  it('commits one kind of changes, or all of them, and says so', () => {
    table.set('name', 'x');
    table.addRow({ name: 'new' });
    table.commit('modified');
    // Committing the modified rows makes 'x' the original value but leaves the added row pending,
    // so the table stays changed until the next commit.
    expect(table.getOriginalRow(0)).toEqual({ name: 'x', RowMod: '' });
    expect(table.hasAdded).toBe(true);
    table.commit('added');
    expect(table.isDirty).toBe(false);
    table.deleteRow(0);
    table.commit();
    table.rollback();
    expect(names()).toBe('bcnew');
    expect(kinds().filter((kind) => kind === 'commit')).toHaveLength(3);
  });

  it('writes at once, unless a handler refuses', () => {
    const outcome = vi.fn();
    table.onColumnChanging((change: OxColumnChange) => change.value !== 'no', 'guard');
    table.setAsync('name', 'no', outcome);
    expect(outcome).toHaveBeenLastCalledWith(expect.objectContaining({ cancelled: true }));
    expect(changes).toEqual([]);
    // The handler writes straight into the row. The value is read again after the handlers have
    // run, so callback and listeners get 'altered' rather than 'yes'.
    table.onColumnChanged(() => (table.dataRow()!['name'] = 'altered'));
    table.setAsync('name', 'yes', outcome);
    expect(outcome).toHaveBeenLastCalledWith(
      expect.objectContaining({ cancelled: false, value: 'altered' }),
    );
    // The row already holds this value: the callback still runs, but no further change is
    // announced.
    table.setAsync('name', 'altered', outcome);
    expect(outcome).toHaveBeenCalledTimes(3);
    expect(kinds()).toEqual(['modify']);
  });

  it('writes a late value into the record that was meant, wherever that is by then', () => {
    const answers = [new Subject<boolean>(), new Subject<boolean>(), new Subject<boolean>()];
    let asked = 0;
    table.onColumnChanging(() => answers[asked++]);
    const outcomes: boolean[] = [];
    const note = ({ cancelled }: OxColumnChange) => outcomes.push(cancelled);
    table.setAsync('name', 'moved', note, 0);
    table.setAsync('name', 'replaced', note, 1);
    table.setAsync('name', 'gone', note, 2);
    // While the three writes wait, the rows become first, a, b, c; then b is replaced and c is
    // deleted. The first write follows its row to index 1, the second goes into the replacement,
    // and the third has no row left and ends as cancelled.
    table.addRow({ name: 'first' }, false, 0);
    table.replaceRow(2, { name: 'again', id: 7 });
    table.deleteRow(3);
    answers.forEach((answer) => answer.next(true));
    expect(outcomes).toEqual([false, false, true]);
    expect(table.data.map((row) => row['name'])).toEqual(['first', 'moved', 'replaced']);
  });

  it('ends at the value that was written last, and tells of each, however late the answers', () => {
    const answers: Subject<boolean>[] = [];
    table.onColumnChanging(() => (answers[answers.length] = new Subject()));
    // Only 'x' is asked about at once; the other three queue behind it. The queue matters for the
    // first 'a': the row still holds 'a' at that moment, so judged right away the write would pass
    // for no change and 'x' would win.
    ['x', 'a', 'y', 'a'].forEach((name) => table.set('name', name));
    for (const isAccepted of [true, true, false]) {
      // An answer settles one write and starts the next, which adds a new subject; hence the last
      // one is looked up anew each round. After 'y' is refused the row already holds 'a', so the
      // final write needs no question.
      answers.at(-1)!.next(isAccepted);
    }
    expect(answers).toHaveLength(3);
    expect(changes.map(({ columnChange }) => columnChange?.value)).toEqual(['x', 'a']);
    expect([names(), table.isRowModified(0)]).toEqual(['abc', false]);
  });

  it('forgets its changes but not what rows were', () => {
    table.set('name', 'x');
    table.deleteRow(1);
    const added = table.dataRow(table.addRow({ name: 'new' }))!;
    table.resetState(false);
    expect([...table.addModRows, ...table.deletedRows()]).toEqual([]);
    expect(table.getOriginalRow(0)?.['name']).toBe('a');
    // With the state reset the row no longer counts as added, so a write to it now shows up as a
    // modification.
    table.set('name', 'other', added);
    expect(table.modifiedRows).toEqual([added]);
  });

  it('replaces a row that shows an unsaved edit, and counts changes from the saved state', () => {
    table.set('name', 'edited');
    // The replacement is compared with the saved 'a', not with the edit on display, so an equal
    // row leaves no change behind.
    table.replaceRow(0, { name: 'a' });
    expect(table.dataRow(0)).toEqual({ name: 'a' });
    expect(table.isRowModified(0)).toBe(false);
    table.set('name', 'edited');
    table.replaceRow(0, { name: 'other' });
    expect(table.getColumnChange('name', 0)).toMatchObject({ origValue: 'a', value: 'other' });
  });

  it('announces rows that are appended', () => {
    table.append([{ name: 'd' }]);
    table.append([{ name: 'e' }, { name: 'f' }], 'added');
    // Rows appended as deleted are announced but never stand among the table's rows, so g and h
    // are missing from the names.
    table.append([{ name: 'g' }, { name: 'h' }], 'deleted');
    expect(kinds()).toEqual(['load', 'add', 'delete']);
    expect(changes[0].context?.keepCurrentRow).toBe(true);
    expect(names()).toBe('abcdef');
    expect(table.addedRows.map((row) => row['RowMod'])).toEqual(['A', 'A']);
    table.load([{ name: 'z' }], true);
    expect(kinds().at(-1)).toBe('load');
  });

  it('puts a second copy of a record that it already holds', () => {
    const row = table.dataRow(0)!;
    expect(table.addRow(row)).toBe(3);
    // Rows are told apart by identity, so the same object twice could not be tracked as two
    // records; a copy goes in.
    expect(table.data[3]).not.toBe(row);
  });

  describe('loading rows by their keys', () => {
    const keySets = [['Id'], ['Code']];
    const rowsOf = (count: number): OxDataRow[] =>
      Array.from({ length: count }, (_, index) => ({ Id: `k${index}`, value: index }));

    // Field names and texts match regardless of case, and the number 2 matches the text '2'. The
    // second key set is tried when Id finds nothing, as with 9 and 'X'. Null and missing keys
    // match no row, not even one whose key is null too.
    it.each<[OxDataRow, number]>([
      [{ ID: 2 }, 1],
      [{ Id: 9, Code: 'X' }, 0],
      [{ Id: 9 }, -1],
      [{ Id: null, Code: undefined }, -1],
    ])('finds the row of %j', (row, expected) => {
      table.load([{ Id: 1, Code: 'x' }, { Id: '2', Code: null }, { Id: null }]);
      expect(table.matchRowByKeys(row, keySets)).toBe(expected);
    });

    it('finds rows by its own map of the texts in a column', () => {
      table.load([{ Id: 'K1' }, { Id: 2 }]);
      const indexes = table.buildIndexes('Id');
      expect([...indexes.keys()]).toEqual(['K1', '2']);
      const options = { indexes, indexField: 'Id' };
      expect(table.matchRowByKeys({ Id: 'K1' }, keySets, options)).toBe(0);
    });

    it('merges a row as saved, as changed, or both', () => {
      table.load([{ Id: 1, name: 'a' }]);
      // An upsert on a matching row counts as an unsaved change, while loadAccept takes the new
      // values as the saved state. For unmatched rows, upsert adds one as new and overwrite adds
      // one as already saved.
      table.loadDataRow({ Id: 1, name: 'b' }, 'upsert', keySets);
      expect(table.isRowModified(0)).toBe(true);
      table.loadDataRow({ Id: 1, name: 'c' }, 'loadAccept', keySets);
      expect(table.hasChanges).toBe(false);
      table.loadDataRow({ Id: 2, name: 'd' }, 'upsert', keySets);
      expect(table.isRowAdded(1)).toBe(true);
      table.loadDataRow({ Id: 3, name: 'e' }, 'overwrite', keySets);
      expect(table.isRowAdded(2)).toBe(false);
      expect(table.loadDataRow({ Id: 4 }, undefined, keySets)).toBe(-1);
    });

    it.each([3, 30])('merges a batch of %i rows alike', (count) => {
      table.load(rowsOf(count));
      table.deleteRow(1);
      // The keys differ from the loaded ones in the case of field and text, 'K0' against 'k0', and
      // still have to match.
      const batch = rowsOf(count).map((row) => ({ id: row['Id'].toUpperCase(), value: -1 }));
      const complete = vi.fn();
      table.loadBatchDataRows(batch, [['Id']], {
        onDataRow: () => ({ loadOption: 'overwrite', silent: true }),
        onBatchLoadComplete: complete,
      });
      expect(table.data.map((row) => row['value'])).toEqual(Array(count).fill(-1));
      // The batch also brings back the row deleted above, at its old place and as the very object
      // from the batch.
      expect(table.data[1]).toBe(batch[1]);
      expect(table.hasChanges).toBe(false);
      expect(kinds().filter((kind) => kind === 'replace')).toEqual([]);
      expect(complete.mock.lastCall![0].changedData).toEqual([batch[count - 1]]);
    });
  });
});
