/*
 * Draws whole grids and checks them through their rows, their model and the views or loaders
 * behind them. Many tests change the model or the data in place and draw again, since the grid has
 * to notice such changes without being handed a new object. Loaders that record their questions
 * show when the grid asks, for which rows, and when it must not ask again.
 */
import { provideHttpClient } from '@angular/common/http';
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { EMPTY, Subject, of, throwError } from 'rxjs';
import { OxRowRuleClass } from '@platform/core/enums/data-enums';
import { OX_SHELL_PORT } from '@platform/core/ports/shell-port';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxRowRuleFactory } from '@platform/data/rules/row-rule-factory';
import { OxRowRuleStatusAction } from '@platform/data/rules/row-rule-types';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { OxGrid } from './grid';
import type { OxGridEventArgs, OxGridModel } from './model/grid-model';
import type { OxGridDataState, OxGridPage } from './model/grid-state';
import { process } from './rows/data-query';
import { OxGridDataLoader } from './rows/grid-data-loader';

/**
 * Sizes are a shuffled order without repeats as long as the count is no multiple of 7: 4 rows get
 * 0, 3, 2, 1. Ids sort as text, so `r9` comes after `r10`.
 */
const createRows = (count: number): OxDataRow[] =>
  Array.from({ length: count }, (_, index) => ({ id: `r${index}`, size: (index * 7) % count }));

describe('OxGrid', () => {
  let fixture: ComponentFixture<OxGrid>;
  let model: OxGridModel;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
  });

  /** Draws until nothing is left that waits for the end of a turn. */
  async function draw(): Promise<void> {
    fixture.detectChanges();
    // Lets the microtasks queued by the first pass run, so that the second pass draws what they
    // changed.
    await Promise.resolve();
    fixture.detectChanges();
  }

  async function show(settings: OxGridModel): Promise<void> {
    // The settings come last and win over the defaults, even when undefined: `columns: undefined`
    // leaves the grid without columns. The object is kept in `model` so that a test can change it
    // in place.
    model = { selectable: true, columns: [{ field: 'id' }, { field: 'size' }], ...settings };
    fixture = TestBed.createComponent(OxGrid);
    fixture.componentRef.setInput('model', model);
    await draw();
  }

  // Reads the first cell that isn't a leading one, whichever column that is. A row without such a
  // cell gives undefined.
  const ids = () =>
    Array.from(fixture.nativeElement.querySelectorAll('tbody tr'), (row) =>
      (row as HTMLElement).querySelector('td:not(.ox-grid-leading)')?.textContent.trim(),
    );
  // Finds the first cell whose whole text is the id. The click has to bubble to reach listeners on
  // the elements around the cell.
  const press = async (id: string, init: MouseEventInit = {}) => {
    const cells = Array.from<HTMLElement>(fixture.nativeElement.querySelectorAll('td'));
    const cell = cells.find((candidate) => candidate.textContent.trim() === id)!;
    cell.dispatchEvent(new MouseEvent('click', { bubbles: true, ...init }));
    await draw();
  };

  it('shows what its screen changes in place', async () => {
    const data = createRows(3);
    await show({ data });
    data.push({ id: 'new', size: 1 });
    data[0]['id'] = 'other';
    await draw();
    expect(ids()).toEqual(['other', 'r1', 'r2', 'new']);
    model.columns![0].hidden = true;
    await draw();
    // With the ids hidden, the first cell of a row is its size.
    expect(ids()).toEqual(['0', '1', '2', '1']);
  });

  it('keeps the chosen rows when their positions change', async () => {
    const data = createRows(4);
    await show({ data, sortable: true });
    await press('r1');
    await press('r3', { ctrlKey: true });
    // Without a field to select by, the keys are positions in the data, not in the sorted view.
    expect(model.selectionOptions!.selectedKeys).toEqual([1, 3]);
    fixture.componentInstance.sortBy([{ field: 'id', dir: 'desc' }]);
    await draw();
    expect(ids()).toEqual(['r3', 'r2', 'r1', 'r0']);
    data.unshift({ id: 'r9', size: 0 });
    await draw();
    // The new first row moves r1 from 1 to 2 and r3 from 3 to 4, and the keys move along.
    expect(model.selectionOptions!.selectedKeys).toEqual([2, 4]);
    expect(fixture.componentInstance.getSelectedDataRows()).toEqual([data[2], data[4]]);
  });

  it('makes the pressed record current in its view, whatever the order, unless refused', async () => {
    const view = TestBed.inject(OxDataViewModelService).add('Rows', createRows(4));
    let isAllowed = true;
    const told: unknown[] = [];
    await show({
      oxBinding: 'Rows',
      sort: [{ field: 'id', dir: 'desc' }],
      // Pushes into the same list as `onRowChange` below, so the order of the two callbacks is
      // checked as well.
      oxOnCellClick: ({ event }: OxGridEventArgs<{ rowIndex: number; dataRowIndex: number }>) =>
        told.push([event.rowIndex, event.dataRowIndex]),
      onRowChanging: () => isAllowed,
      onRowChange: (rowIndex, row) => told.push([rowIndex, row['id']]),
    });
    await press('r1');
    expect(view.row).toBe(1);
    isAllowed = false;
    await press('r3');
    expect(view.row).toBe(1);
    // Sorted downwards, r1 is drawn third but is record 1, hence [2, 1]. The press on r3 is still
    // told as a click, but the refusal keeps `onRowChange` from following it.
    expect(told).toEqual([
      [2, 1],
      [2, 'r1'],
      [0, 3],
    ]);
    view.row = 0;
    // Works the other way round too: record 0 is drawn last, at index 3, and this holds before the
    // next draw.
    expect(fixture.componentInstance.settings.currentRowIndex).toBe(3);
    view.deleteRow(3);
    await draw();
    expect(ids()).toEqual(['r2', 'r1', 'r0']);
  });

  it('shows only what passes the filter of the application, with a row of it as the current one', async () => {
    const view = TestBed.inject(OxDataViewModelService).add('Filtered', createRows(4));
    await show({ oxBinding: 'Filtered' });
    const { dataFilter, settings } = fixture.componentInstance;
    dataFilter.set("id > 'r1'");
    await draw();
    expect(ids()).toEqual(['r2', 'r3']);
    // Record 0 no longer passes, so the first one that does becomes current.
    expect(view.row).toBe(2);
    // Changes the id of record 3 from r3 to r0, which drops it from the rows that pass.
    view.set('id', 'r0', 3);
    await draw();
    expect(ids()).toEqual(['r2']);
    dataFilter.set("id = 'none'");
    await draw();
    expect(settings).toMatchObject({ currentRowIndex: -1, currentDataItem: null });
  });

  it('cuts groups into pages, and keeps them closed on all of these', async () => {
    const data = createRows(6).map((row, index) => ({ ...row, size: index % 2 }));
    await show({ data, pageable: true, pageSize: 2, group: [{ field: 'size' }] });
    const { groups, paging } = fixture.componentInstance;
    const texts = () =>
      Array.from(fixture.nativeElement.querySelectorAll('tbody tr'), (row) =>
        (row as HTMLElement).textContent.trim().replace(/\s+/g, ' '),
      );
    // Group headers don't count towards the page size: this page has two records and one header.
    expect(texts()).toEqual(['size: 0', 'r0 0', 'r2 0']);
    // Pages count from 0, so this is the second one. The group of size 0 goes on with its third
    // record, and its header is repeated.
    paging.turnTo(1);
    await draw();
    expect(texts()).toEqual(['size: 0', 'r4 0', 'size: 1', 'r1 1']);
    fixture.nativeElement.querySelector('.ox-grid-toggle').click();
    await draw();
    expect(texts()).toEqual(['size: 0', 'size: 1', 'r1 1']);
    // The model lists the groups that are open, so the closed one is known by its absence.
    expect(model.expandedGroupRowsKey).toEqual([{ field: 'size', value: 1, parentGroupKeys: [] }]);
    groups.change([]);
    await draw();
    // Without groups the second page holds records 2 and 3 in the order of the data. The page
    // itself is kept.
    expect(texts()).toEqual(['r2 0', 'r3 1']);
    expect(model.navigable).toBe(true);
  });

  it('offers help about the columns of a view, and shows a popover', async () => {
    const showHelp = vi.fn();
    // Must come before the first `inject`, which creates the test module; after that a provider
    // can't be overridden.
    TestBed.overrideProvider(OX_SHELL_PORT, {
      useValue: { model: { inHelpMode: true }, showHelp },
    });
    TestBed.inject(OxDataViewModelService).add('Helped', createRows(1));
    await show({ oxBinding: 'Helped', showPopover: true, popoverModel: { popupClass: 'told' } });
    fixture.nativeElement.querySelectorAll('th .ox-help-icon')[1].click();
    expect(showHelp).toHaveBeenCalledWith('[Helped].[size]');
    // Looked up in the whole document, so it is found even if it is drawn outside the grid's
    // element.
    expect(document.querySelector('.told')).not.toBeNull();
  });

  it('marks rows and cells as the rules of the view and the screen say', async () => {
    const { rule, disableRowAction, stateRowAction, controlAction, hideAction } = OxRowRuleFactory;
    const view = TestBed.inject(OxDataViewModelService).add('Ruled', createRows(5));
    // The sizes are 0, 2, 4, 1, 3, so `size = 1` meets r3. The columns given to `disableRowAction`
    // are those that stay enabled, and `SIZE` finds the column `size` despite its case.
    view.rules.set(
      rule("id = 'r1'", [disableRowAction(['SIZE'])]),
      rule("id = 'r2'", [stateRowAction(OxRowRuleClass.Warning)]),
      rule('size = 1', [controlAction(OxRowRuleStatusAction.Error, ['size'], true)]),
      rule("id = 'r0'", [hideAction(['id'])]),
    );
    // Keeps just the class names these checks are about, sorted, so that neither other classes nor
    // their order matter.
    const classesOf = (selector: string) =>
      Array.from(fixture.nativeElement.querySelectorAll(selector), (element) =>
        [...(element as HTMLElement).classList]
          .filter((name) => /rule|able|own/.test(name))
          .sort()
          .join(' '),
      );
    await show({
      oxBinding: 'Ruled',
      selectionOptions: { showCheckBox: true, selectByField: 'id' },
      // Tries the forms a class may take: a text, a list and an object. From the fourth row on,
      // the index runs past the list and gives undefined, which adds no class.
      onRowChangeClass: ({ index }) => ['', ['own', 'own-2'], { own: true }][index],
    });
    const row2 = 'own ox-grid-row-rule-action ox-row-rule-warning';
    expect(classesOf('tr.ox-grid-row')).toEqual([
      '',
      'own own-2 ox-grid-row-disabled',
      row2,
      '',
      '',
    ]);
    const sizes = 'td:last-child';
    const error = 'ox-grid-row-rule-icon ox-row-rule-error';
    expect(classesOf(sizes)).toEqual(['', 'ox-grid-column-enabled', '', error, '']);
    // With the check boxes in front, the second cell is the id. None of the rules may mark it.
    expect(classesOf('td:nth-child(2)').join('')).toBe('');
    const grid = fixture.componentInstance;
    expect(grid.disabledByRowRules()).toBe(false);

    view.set('size', 1, 0);
    // Added to the earlier rules, not put in their place: r1 and r3 keep their marks. Row r0 now
    // has size 1 and so gets the error as well.
    view.rules.add(rule("id = 'r4'", [disableRowAction(['Template'])]));
    await draw();
    expect(classesOf(sizes)).toEqual([error, 'ox-grid-column-enabled', '', error, '']);
    expect(grid.disabledByRowRules()).toBe(true);
  });

  it('lets nobody choose a row whose column for it a rule disables', async () => {
    const { rule, disableRowAction, controlAction } = OxRowRuleFactory;
    const rows = createRows(4).map((row) => ({ ...row, chosen: false }));
    const view = TestBed.inject(OxDataViewModelService).add('Chosen', rows);
    // Row r1 is disabled except for `size`, so its box is disabled. Row r3 is disabled except for
    // `chosen`, so its box stays usable, and r2 loses just this one cell.
    view.rules.set(
      rule("id = 'r1'", [disableRowAction(['size'])]),
      rule("id = 'r2'", [controlAction(OxRowRuleStatusAction.Disabled, ['chosen'])]),
      rule("id = 'r3'", [disableRowAction(['chosen'])]),
    );
    const chosen = { field: 'chosen', selector: true };
    await show({ oxBinding: 'Chosen', columns: [{ field: 'id' }, chosen] });
    const boxes: HTMLInputElement[] = [
      ...fixture.nativeElement.querySelectorAll('tbody .ox-check-input'),
    ];
    expect(boxes.map(({ disabled }) => disabled)).toEqual([false, true, true, false]);
    // The header's box must respect the same rules, so it ticks r0 and r3 and leaves the other
    // two.
    fixture.componentInstance.headerChecks.change({ ...chosen, headerOptions: {} }, true);
    expect(rows.map((row) => row.chosen)).toEqual([true, false, false, true]);
  });

  it('takes the columns of a view that comes later', async () => {
    const dataModel = TestBed.inject(OxDataViewModelService);
    // The view doesn't exist yet, and no columns are given, so both have to come from the view
    // added below.
    await show({ oxBinding: 'Later', columns: undefined });
    const columns = {
      id: { caption: 'Name', updatable: false },
      size: { updatable: true, hidden: true },
    };
    const tableOptions = { metaTable: { columns } };
    dataModel.add('Later', createRows(2), { tableOptions });
    await draw();
    expect(ids()).toEqual(['r0', 'r1']);
    // A caption becomes the title and `updatable` becomes `editable`. The grid writes the columns
    // it made into the model of its screen.
    const told = model.columns!.map(({ title, editable, hidden }) => [title, editable, hidden]);
    expect(told).toEqual([
      ['Name', false, false],
      [undefined, true, true],
    ]);
  });

  it('asks a loader for whole pages within the total, and shows the newest answer', async () => {
    const rows = createRows(1000);
    const asked: { state: OxGridDataState; answer: Subject<OxGridPage> }[] = [];
    // Answers a question with the rows for the state it was asked with, so a late answer carries
    // the rows of the former order.
    const answer = async (index: number) => {
      asked[index].answer.next(process(rows, asked[index].state));
      await draw();
    };
    await show({
      scrollable: 'virtual',
      pageSize: 100,
      loader: (_grid, state) => {
        // Each question gets a subject of its own, which lets the test choose when and in which
        // order the answers come.
        asked.push({ state, answer: new Subject() });
        return asked.at(-1)!.answer;
      },
    });
    await answer(0);
    const { loading } = fixture.componentInstance;
    // Rows 980 to 1000 are wanted, and the question covers 800 to 1000: whole pages of 100 that
    // end at the total.
    loading.require(980, 1000);
    await draw();
    fixture.componentInstance.sortBy([{ field: 'id', dir: 'desc' }]);
    await draw();
    // The rows of the former question are no longer wanted.
    await answer(1);
    // This answers the question asked after sorting, and it alone may fill the rows. As text,
    // `r999` is the highest id.
    await answer(2);
    expect(ids()[0]).toBe('r999');
    expect(asked.map(({ state: { skip, take } }) => [skip, take])).toEqual([
      [0, 100],
      [800, 200],
      [0, 100],
    ]);
    expect(fixture.componentInstance.isLoading).toBe(false);
  });

  it('asks a loader anew for what its screen changes in place, but not for what failed', async () => {
    const rows = createRows(50);
    const asked: unknown[] = [];
    let isBroken = false;
    await show({
      pageable: true,
      pageSize: 10,
      sort: [{ field: 'id', dir: 'asc' }],
      loader: (_grid, state) => {
        // Records the direction as a text at the time of asking, since the test changes the sort
        // in place later.
        asked.push([state.skip, state.sort![0].dir]);
        return isBroken ? throwError(() => new Error('broken')) : of(process(rows, state));
      },
    });
    // The failures below are intended, so what reaches the error handler is dropped.
    TestBed.inject(ErrorHandler).handleError = () => undefined;
    const { settings, paging } = fixture.componentInstance;
    paging.turnTo(3);
    await draw();
    settings.skip = 0;
    await draw();
    model.sort![0].dir = 'desc';
    await draw();
    // An empty list of groups asks for the same rows as none, so this must not lead to another
    // question.
    model.group = [];
    await draw();
    expect(ids()[0]).toBe('r9');
    isBroken = true;
    // The second round makes the same changes again: a failure must not keep the user from trying
    // once more.
    for (let trial = 0; trial < 2; trial++) {
      model.sort![0].dir = 'asc';
      await draw();
      await draw();
      expect(ids()[0]).toBe('r9');
      // A failed question takes the change back, so that the model tells how the rows in sight are
      // really sorted.
      expect(model.sort![0].dir).toBe('desc');
      model.pageSize = 20;
      await draw();
      await draw();
      expect(ids()).toHaveLength(10);
      // The 50 rows still make 5 pages of 10, as the page size of 20 was taken back as well.
      expect(paging.pageCount).toBe(5);
    }
    const failed = [
      [0, 'asc'],
      [0, 'desc'],
    ];
    // Four questions that succeed, then two for each round. The second draw after each change adds
    // none, so a failure isn't repeated by itself.
    expect(asked).toEqual([[0, 'asc'], [30, 'asc'], [0, 'asc'], [0, 'desc'], ...failed, ...failed]);
  });

  it('chooses real keys when a loader has more rows than the grid holds', async () => {
    const rows = createRows(1000);
    await show({
      scrollable: 'virtual',
      pageSize: 10,
      preloadMaxCount: 15,
      selectionOptions: { showCheckBox: true, showSelectAll: true, selectByField: 'id' },
      loader: (_grid, state) => of(process(rows, state)),
    });
    fixture.componentInstance.selection.choose(['r3']);
    await draw();
    const box: HTMLInputElement = fixture.nativeElement.querySelector('.selectAllCheckbox');
    box.click();
    const { selectedKeys } = model.selectionOptions!;
    // Choosing everything loads no more than `preloadMaxCount` rows, so 15 of the 1000 are taken.
    // The key r3 is among them and doesn't appear twice.
    expect(selectedKeys).toEqual(rows.slice(0, 15).map(({ id }) => id));
    await draw();
    // 15 of 1000 rows are chosen, so the box shows a part and not the whole.
    expect(box.indeterminate).toBe(true);
    // Pushed into the model's own list, and for a row beyond those 15: selection goes by the key,
    // whether or not the row was loaded.
    selectedKeys!.push('r30');
    await draw();
    expect(fixture.componentInstance.selection.has(rows[30])).toBe(true);
  });

  it('takes a part of the rows at the first press, and gives it back at the next', async () => {
    const rows = createRows(40);
    const selectionOptions = { selectByField: 'id', selectAllPagesToLoad: 2 };
    await show({
      scrollable: 'virtual',
      pageSize: 10,
      selectionOptions,
      loader: (_grid, state) => of(process(rows, state)),
    });
    const { selectAll, settings } = fixture.componentInstance;
    selectAll.change(true);
    // Two pages of 10 are taken out of 40 rows.
    expect(settings.selectedKeys).toHaveLength(20);
    // Asks for true again, yet gives the rows back, because what can be taken at a press is
    // already chosen.
    selectAll.change(true);
    expect(settings.selectedKeys).toHaveLength(0);
    // With a total of 20, the same two pages are the whole, so the state is `checked`.
    model.totalRowsLoader = () => of(20);
    selectAll.change(true);
    expect(settings.selectAll.state).toBe('checked');
  });

  it('asks again for rows that failed to come once the user scrolls, but not before', async () => {
    const rows = createRows(1000);
    let isBroken = false;
    const asked: unknown[] = [];
    await show({
      scrollable: 'virtual',
      pageSize: 100,
      loader: (_grid, state) => {
        asked.push(state.skip);
        return isBroken ? throwError(() => new Error('broken')) : of(process(rows, state));
      },
    });
    TestBed.inject(ErrorHandler).handleError = () => undefined;
    const { loading } = fixture.componentInstance;
    // Set after the first page has come, so that just the later questions fail.
    isBroken = true;
    // The first round asks and fails, the second must stay silent, and the third asks again
    // because the failure was forgotten. That makes two questions from 800.
    for (const hasScrolled of [false, false, true]) {
      if (hasScrolled) {
        loading.forgetFailure();
      }
      loading.require(980, 1000);
      await draw();
    }
    expect(asked).toEqual([0, 800, 800]);
  });

  it('takes a loader that serves parts of the rows in hand, and sorts them in place', async () => {
    const rows = createRows(600);
    class PartLoader extends OxGridDataLoader {
      /**
       * Serves a part of the rows the model already holds. Sorting changes that array itself, so
       * the screen's own list is in the new order afterwards.
       */
      override fetch(grid: OxGrid, { skip = 0, take = 0, sort }: OxGridDataState) {
        const data = grid.model.data!;
        if (sort?.[0]) {
          data.sort((one, other) => other['size'] - one['size']);
        }
        const end = skip + take;
        if (end < 24 || end > rows.length) {
          // Completes without a page, so the grid must also cope with a question that gets no
          // answer.
          return EMPTY;
        }
        // Changes the model while the grid is asking; this must not count as a change that calls
        // for another question.
        grid.model.loadingIndicator = true;
        const page = { data: data.slice(skip, end), total: data.length };
        grid.model.loadingIndicator = false;
        return of(page);
      }
    }
    await show({
      scrollable: 'virtual',
      pageable: true,
      pageSize: 25,
      data: [],
      selectionOptions: { showCheckBox: true, showSelectAll: true, selectByField: 'id' },
    });
    // Rows and loader are put into a model that is already drawn with an empty list.
    model.data = rows;
    model.loader = new PartLoader();
    await draw();
    await draw();
    expect(model.totalRows).toBe(600);
    // The part for a page in sight is asked for as well.
    expect(ids().length).toBeGreaterThan(25);
    // An undefined would be a row drawn without a cell of its own, such as one whose part hasn't
    // come.
    expect(ids()).not.toContain(undefined);
    fixture.componentInstance.sortBy([{ field: 'size', dir: 'desc' }]);
    await draw();
    await draw();
    expect(ids()[0]).toBe(rows[0]['id']);
    // The 600 sizes run from 0 to 599 without repeats, so the highest is 599. It is found in
    // `rows` because the loader sorted that very array.
    expect(rows[0]['size']).toBe(599);
    fixture.componentInstance.selectAll.change(true);
    expect(model.selectionOptions!.selectedKeys).toHaveLength(600);
    expect(model.selectionOptions!.selectAllStatus).toBe('checked');
    // The loader reads the rows from the model at each call, so a new list is served without a new
    // loader.
    model.data = createRows(10);
    await draw();
    await draw();
    expect(ids()).toHaveLength(10);
  });
});
