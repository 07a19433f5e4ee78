/*
 * Renders the list from a model in each test, acts on it by clicks, by direct calls or through the
 * activity service, and checks the value, the rendered rows and the names of the raised events.
 * The same three items serve throughout, so expected arrays read as ids in list order. Tests with
 * a bound column also let 300 ms of the fake clock pass before they read it.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { IOxSelectionListMode, OxOrientation } from '@platform/core/enums/control-enums';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxSelectionList } from './selection-list';
import { OxSelectionListSort, OxSelectionListUiMode } from './selection-list-model';
import type { OxSelectionListItem, OxSelectionListModel } from './selection-list-model';

describe('OxSelectionList', () => {
  let fixture: ComponentFixture<OxSelectionList>;
  let model: OxSelectionListModel;
  // Emptied in place before each test, but not by show: the events of two lists shown in one test
  // add up.
  const events: string[] = [];

  beforeEach(() => {
    vi.useFakeTimers();
    events.length = 0;
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
  });

  afterEach(() => vi.useRealTimers());

  /** Shows a list of the items "b", "c" and "a", whose ids are 1, 2 and 3. */
  function show(settings: OxSelectionListModel, selected: number[] = []): OxSelectionListItem[] {
    const items = ['b', 'c', 'a'].map((text, index) => ({
      id: index + 1,
      text,
      selected: selected.includes(index + 1),
    }));
    model = {
      items,
      oxOnComponentEvent: ({ eventId }) => events.push(eventId),
      ...settings,
    };
    fixture = TestBed.createComponent(OxSelectionList);
    fixture.componentRef.setInput('model', model);
    fixture.detectChanges();
    return items;
  }

  function click(selector: string, index = 0): void {
    fixture.nativeElement.querySelectorAll(selector)[index].click();
    fixture.detectChanges();
  }

  const valueIds = () => model.value?.map((item) => (item as OxSelectionListItem).id);
  const shownTexts = () =>
    Array.from<HTMLElement>(fixture.nativeElement.querySelectorAll('.ox-list-box')).map((row) =>
      row.textContent.trim(),
    );

  // Drops within one list: the same container object stands on both sides, which is how the
  // component tells a move from an entry. The current index counts after the dragged item was
  // taken out.
  function drop(previousIndex: number, currentIndex: number): void {
    const container = { data: model.items!, orientation: 'vertical' };
    const event = { previousIndex, currentIndex, container, previousContainer: container };
    fixture.componentInstance.drop(event);
  }

  // Item 1 is selected at first, and both clicks go to item 2. A plain list adds and removes it,
  // SingleSelect refuses to give up its only choice, NoneOrSingleSelect ends empty, and a
  // read-only list stays as it is.
  it.each([
    [{}, [1, 2], [1]],
    [{ uiMode: OxSelectionListUiMode.Switch }, [1, 2], [1]],
    [{ mode: IOxSelectionListMode.SingleSelect }, [2], [2]],
    [{ mode: IOxSelectionListMode.NoneOrSingleSelect }, [2], []],
    [{ readonly: true }, [1], [1]],
  ])('selects by clicks on rows: %o', (settings, afterFirst, afterSecond) => {
    show(settings, [1]);
    click('.item-tool-tip', 1);
    expect(valueIds()).toEqual(afterFirst);
    click('.item-tool-tip', 1);
    expect(valueIds()).toEqual(afterSecond);
  });

  it('takes a click on a switch once, and leaves required items alone', () => {
    const items = show({ uiMode: OxSelectionListUiMode.Switch, checkSelectOnly: true });
    click('input', 1);
    expect(valueIds()).toEqual([2]);
    click('.item-tool-tip', 1);
    expect(valueIds()).toEqual([2]);
    // The owner's own change reaches the value through ngDoCheck, which raises no event; the two
    // events below come from the switch and from clearAll.
    items[0].required = true;
    fixture.detectChanges();
    expect(valueIds()).toEqual([1, 2]);
    fixture.componentInstance.clearAll();
    expect(valueIds()).toEqual([1]);
    expect(events).toEqual(['oxOnSelectionChange', 'oxOnSelectionChange']);
  });

  it('moves items only as far as their order allows', () => {
    const items = show({}, [1, 3]);
    // Item 1 leaves [1, 2, 3] and goes in at index 2 of the remaining [2, 3]. The value follows
    // the order of the list, so it turns from [1, 3] to [3, 1].
    drop(0, 2);
    expect(items.map(({ id }) => id)).toEqual([2, 3, 1]);
    expect(valueIds()).toEqual([3, 1]);

    const sorted = show({ singleListSort: OxSelectionListSort.Selected }, [2, 3]);
    expect(sorted.map(({ id }) => id)).toEqual([2, 3, 1]);
    // Index 2 holds item 1, which is not selected, so the move is refused without an event. Index
    // 1 holds the selected item 3, so the next drop succeeds.
    drop(0, 2);
    expect(sorted.map(({ id }) => id)).toEqual([2, 3, 1]);
    drop(0, 1);
    expect(sorted.map(({ id }) => id)).toEqual([3, 2, 1]);
    expect(events).toEqual(['oxOnSortChange', 'oxOnSortChange']);
  });

  it('moves items between strips', () => {
    const line = show({ listOrientation: OxOrientation.Horizontal }, [1, 2, 3]);
    const other = [{ id: 4 }];
    fixture.componentInstance.drop({
      previousIndex: 0,
      currentIndex: 1,
      previousContainer: { data: other, orientation: 'vertical' },
      container: { data: line, orientation: 'horizontal' },
    });
    expect(line.map(({ id }) => id)).toEqual([1, 4, 2, 3]);
    expect(other).toEqual([]);
  });

  it('shows two lists in alphabetical order', () => {
    show({ mode: IOxSelectionListMode.Dual }, [1]);
    expect(shownTexts()).toEqual(['a', 'c', 'b']);
    // This input belongs to "a", which joins the selected items and is sorted before "b" there.
    click('input', 1);
    expect(shownTexts()).toEqual(['c', 'a', 'b']);
    expect(valueIds()).toEqual([3, 1]);
  });

  it('shows a panel with a limit, and deletes', async () => {
    const items = show({
      mode: IOxSelectionListMode.Panel,
      header: 'h',
      limit: 2,
      enableEdit: true,
    });
    expect(shownTexts()).toEqual(['b', 'c']);
    click('.ox-selection-link');
    expect(shownTexts()).toEqual(['b', 'c', 'a']);
    click('.mdi-pencil-outline');
    click('.mdi-trash-can-outline');
    expect(items.map(({ id }) => id)).toEqual([2, 3]);
    expect(fixture.nativeElement.querySelector('.ox-selection-link')).toBeNull();

    const activities = TestBed.inject(OxGenericActivityService);
    const requestDeletion = () =>
      activities.performActivity(
        { item: items[0] },
        OxActivityPhase.onActivity,
        'DeleteSelectionListItem',
      );
    requestDeletion();
    expect(items.map(({ id }) => id)).toEqual([3]);
    // Destroying the list unregisters its handler; otherwise the next request would take out item
    // 3 too.
    fixture.destroy();
    requestDeletion();
    expect(items.map(({ id }) => id)).toEqual([3]);
    expect(events).toEqual(['oxOnEditClick', 'oxOnDeleteItem', 'oxOnDeleteItem']);
  });

  it('keeps the ids of its items in the bound column', async () => {
    const view = TestBed.inject(OxDataViewModelService).add('task', [{ areas: '3~1' }]);
    show({ oxBinding: 'task.areas', delimited: true, valuePrimitive: true });
    // The column names 3 first, but a plain list gives its value in the order of its items.
    expect(model.value).toEqual([1, 3]);
    click('.item-tool-tip', 1);
    await vi.advanceTimersByTimeAsync(300);
    expect(view.get('areas')).toBe('1~2~3');
    // The column now refuses changes, so the click on item 2 is undone and the value returns to
    // what is stored.
    view.table.onColumnChanging(() => false);
    click('.item-tool-tip', 1);
    await vi.advanceTimersByTimeAsync(300);
    expect(model.value).toEqual([1, 2, 3]);
  });

  it('keeps ids in the bound column that it does not offer, but none that was taken out', async () => {
    const view = TestBed.inject(OxDataViewModelService).add('task', [{ areas: '1~7~2' }]);
    const items = show({ oxBinding: 'task.areas', delimited: true });
    // Item 3 moves up to index 1, where the click selects it. The id 2 was offered at first, so it
    // is dropped from the column, while 7 was never offered and is kept at the end.
    items.splice(1, 1);
    click('.item-tool-tip', 1);
    await vi.advanceTimersByTimeAsync(300);
    expect(view.get('areas')).toBe('1~3~7');
  });

  it('shows a single selection as it is stored, also when that is none', async () => {
    const view = TestBed.inject(OxDataViewModelService).add('task', [{ area: null }]);
    const mode = IOxSelectionListMode.SingleSelect;
    show({ oxBinding: 'task.area', delimited: true, mode });
    // With a column, SingleSelect does not choose its first item by itself.
    expect(valueIds()).toEqual([]);
    for (const index of [0, 1]) {
      click('.item-tool-tip', index);
      await vi.advanceTimersByTimeAsync(300);
      // The second click replaces "1" by "2": a single selection is stored without the column's
      // earlier ids.
      expect(view.get('area')).toBe(String(index + 1));
    }
  });
});
