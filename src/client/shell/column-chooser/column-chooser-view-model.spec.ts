/*
 * Checks what is stored when the columns of a list change, and how a choice of columns is edited
 * before it is stored. The view model runs against two mocks, one for the local preferences and
 * one for the user service. After a change, readSent takes the text last sent to the service,
 * checks that the local preferences got the same key and text, and returns the parsed columns.
 * ColumnChoice needs no injection and is built directly from columns and database fields.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import type { OxGridColumn } from '@platform/grid/model/grid-column';
import type { OxGridShownColumn } from '@platform/grid/model/grid-model';
import type { KeyValueEntry } from '@client/data/key-value-list';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { UserService } from '@client/data/proxies/user-service';
import { DatabaseField } from '@client/data/records/custom-field-records';
import { ColumnChoice } from './column-choice';
import { ColumnChooserViewModel } from './column-chooser-view-model';

/**
 * The same digits as the id of the Supplier field in the ColumnChoice test, with an underscore in
 * front and no hyphens.
 */
const customField = '_0123456789abcdef0123456789abcdef';

/**
 * Builds new objects on each call, because a move reorders the array and writes orderIndex into
 * its columns.
 */
function createColumns(): OxGridColumn[] {
  return [
    { field: 'Id', title: 'Id', hidden: true, autoSize: true },
    { field: 'title', title: 'Title', orderIndex: 1 },
    { field: 'created', title: 'Created', orderIndex: 2 },
    { field: customField, title: 'Supplier', orderIndex: 3 },
  ];
}

describe('ColumnChooserViewModel', () => {
  const setUserPreferenceLocal = vi.fn();
  // Has to return an observable, since the view model subscribes to the result.
  const setPreferences = vi.fn((_entries: KeyValueEntry[], _updateStore: boolean) => of(true));
  let viewModel: ColumnChooserViewModel;

  beforeEach(() => {
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        { provide: UserPreferenceService, useValue: { isLoaded: true, setUserPreferenceLocal } },
        { provide: UserService, useValue: { setPreferences } },
      ],
    });
    viewModel = TestBed.inject(ColumnChooserViewModel);
  });

  function readSent(): OxGridColumn[] {
    const [[{ Key, Value }]] = setPreferences.mock.lastCall!;
    expect(setUserPreferenceLocal).toHaveBeenLastCalledWith(Key, Value);
    return JSON.parse(Value as string);
  }

  it('sorts by number, and leaves columns without one where they are', () => {
    const columns = [{ field: 'Id' }, { field: 'b', orderIndex: 2 }, { field: 'a', orderIndex: 1 }];
    viewModel.updateColUserPreferences('search', columns);
    // Id has no number and stays first; then a with 1 passes b with 2 and stops behind Id.
    expect(readSent()).toEqual([{ field: 'Id', hidden: true }, columns[2], columns[1]]);
    viewModel.updateColUserPreferences('search', columns, false);
    expect(setPreferences).toHaveBeenCalledTimes(1);
  });

  it('stores what the user does to the columns of a grid', () => {
    const columns = createColumns();
    const column = { field: 'title', oxGridColumn: columns[1] } as OxGridShownColumn;
    const move = { column, oldIndex: 0, newIndex: 2 };
    // newIndex counts shown columns only: without the hidden Id, 2 is the custom field, which is
    // at 3 in the full list. So title at 1 and the custom field at 3 change places.
    viewModel.updateGridColOrderUserPreferences(move, columns, 'search');
    const order = ['Id', customField, 'created', 'title'];
    expect(readSent().map(({ field }) => field)).toEqual(order);
    expect(columns.map(({ field }) => field)).toEqual(order);

    const resize = { column, oldWidth: 80, newWidth: 200 };
    viewModel.updateGridColWidthUserPreferences(resize, columns, 'search');
    // The copy for storage leaves out autoSize and hidden; hidden is set again because Id comes
    // first, and 0 is its number from the move.
    expect(readSent()[0]).toEqual({ field: 'Id', title: 'Id', hidden: true, orderIndex: 0 });
    expect(readSent()[3]).toMatchObject({ field: 'title', width: 200, minResizableWidth: 50 });
  });
});

describe('ColumnChoice', () => {
  it('knows custom fields by their ids, and returns to the stored order when a column goes', () => {
    const choice = new ColumnChoice(createColumns(), [
      new DatabaseField({ Id: 'title', DisplayName: 'Title' }),
      new DatabaseField({ Id: 'created', DisplayName: 'Created' }),
      new DatabaseField({ Id: 'modified', DisplayName: 'Modified', Type: 'DateTime' }),
      new DatabaseField({ Id: 'notes', DisplayName: 'Notes', NonIndexed: true }),
      new DatabaseField({ Id: '01234567-89ab-cdef-0123-456789abcdef', DisplayName: 'Supplier' }),
    ]);
    const names = () => choice.getCurrent().map(({ name }) => name);
    const [title, created, supplier] = choice.getCurrent();
    const [modified] = choice.getAvailable();
    // The field marked NonIndexed is not offered, nor are those that are columns already.
    expect(choice.getAvailable()).toEqual([modified]);

    choice.add(modified);
    expect(choice.columns.at(-1)).toMatchObject({ field: 'modified', filter: 'date', width: 80 });
    choice.exchange(title, supplier);
    expect(names()).toEqual(['Supplier', 'Created', 'Title', 'Modified']);
    // Removing Created also undoes the exchange, so Title is ahead of Supplier again.
    choice.remove(created);
    expect(names()).toEqual(['Title', 'Supplier', 'Modified']);
    // Four numbers for three names, as the hidden Id counts too.
    expect(choice.columns.map(({ orderIndex }) => orderIndex)).toEqual([0, 1, 2, 3]);
  });
});
