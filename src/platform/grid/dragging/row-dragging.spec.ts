/*
 * Tests the reordering of rows by drops, on a real grid component with four rows. A drop is
 * imitated by calling `getDragData` and `onDropItem` directly, so `begin` and its check for open
 * editors take no part. The outcome is read from the rendered rows, from the view, or from the
 * `allowDrop` values gathered in `told`.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import type { OxDragEvent } from '@platform/components/drag-drop/drag-event';
import { OxDragItemType } from '@platform/components/drag-drop/drag-item';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxGrid } from '../grid';
import type { OxGridModel } from '../model/grid-model';

const createRows = () => [10, 20, 30, 40].map((place, index) => ({ id: 'abcd'[index], place }));

describe('OxGridRowDragging', () => {
  let fixture: ComponentFixture<OxGrid>;
  let told: (boolean | undefined)[];

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    told = [];
  });

  // Settings are spread last and so win over the defaults. The returned model is the object given
  // to the grid, which lets a test change `rowReorder` between two drops.
  function show(settings: OxGridModel): OxGridModel {
    const model: OxGridModel = {
      columns: [{ field: 'id' }, { field: 'place' }],
      rowReorder: { enabled: true, orderColumn: 'place' },
      oxOnDropItem: ({ event }) => told.push(event.allowDrop),
      ...settings,
    };
    fixture = TestBed.createComponent(OxGrid);
    fixture.componentRef.setInput('model', model);
    fixture.detectChanges();
    return model;
  }

  /** Drops the row of one place on that of another. */
  function drop(from: number, to: number, changeItem: (item: object) => object = (item) => item) {
    const { dragging } = fixture.componentInstance;
    const eventAt = (place: number) => ({ target: rows()[place] }) as unknown as OxDragEvent;
    const event = eventAt(to);
    // The drop event first carries the bare dragged item; `onDropItem` then wraps it as `source`,
    // beside the target row.
    event.dragData = changeItem(dragging.getDragData(eventAt(from))!);
    dragging.onDropItem({ eventId: 'oxOnDropItem', model: {}, event });
    fixture.detectChanges();
  }

  // Queried anew at each call, since a drop may change the rendered rows.
  const rows = () => Array.from<HTMLElement>(fixture.nativeElement.querySelectorAll('tbody tr'));
  const shown = () => rows().map((row) => row.textContent.replace(/\s/g, ''));

  it('moves a row, and leaves the values of the order column where they are', () => {
    const model = show({
      data: createRows(),
      sortable: true,
      sort: [{ field: 'id', dir: 'desc' }],
    });
    // Row a goes from index 0 to 2, and b, c, a, d then take 10, 20, 30, 40 by place.
    drop(0, 2);
    expect(shown()).toEqual(['b10', 'c20', 'a30', 'd40']);
    drop(3, 1);
    expect(shown()).toEqual(['b10', 'd20', 'c30', 'a40']);
    // Without an order column the values travel with their rows, so d keeps 20 and now stands
    // before b with 10.
    model.rowReorder = { enabled: true };
    drop(0, 1);
    expect(shown()).toEqual(['d20', 'b10', 'c30', 'a40']);
  });

  it('has the view move the row of a bound grid', () => {
    const view = TestBed.inject(OxDataViewModelService).add('Ordered', createRows());
    view.sort.set('place');
    const model = show({ oxBinding: 'Ordered' });
    drop(0, 2);
    expect(view.data.map(({ id }) => id)).toEqual(['b', 'c', 'a', 'd']);
    // In a bound grid only `updateSequence` moves rows, and it needs an order column, so this drop
    // leaves the view as it was.
    model.rowReorder = { enabled: true };
    drop(0, 2);
    expect(view.data.map(({ id }) => id)).toEqual(['b', 'c', 'a', 'd']);
  });

  it('moves nothing but its own rows, and tells of every drop', () => {
    show({ data: createRows() });
    // Models are compared by identity: an item with another `sourceModel` is refused, as is the
    // next one for its type.
    drop(0, 2, (item) => ({ ...item, sourceModel: {} }));
    drop(0, 2, (item) => ({ ...item, itemType: OxDragItemType.TreeNode }));
    expect(shown()).toEqual(['a10', 'b20', 'c30', 'd40']);
    drop(0, 1);
    expect(told).toEqual([false, false, true]);
  });
});
