/*
 * Draws the card with real child components and checks what a screen would notice: the actions
 * offered, its own callbacks, calls of its loader and the order of columns. Most checks go through
 * one helper that shows a model and waits until the delayed actions are there. The card writes
 * into the model it is given, so the tests read their results from that same object. The counting
 * of filters is tested directly, without a card.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { of } from 'rxjs';
import type { OxGridModel } from '@platform/grid/model/grid-model';
import type { OxGridFilter } from '@platform/grid/model/grid-state';
import { countFilters } from './filter-count';
import { OxPanelCardGrid } from './panel-card-grid';
import type { OxPanelCardGridModel } from './panel-card-grid-model';

/**
 * In the order in which the card adds them, since the lists are compared as text.
 */
const copies = 'copyAll copyAllwithLabels copySelected copySelectedwithLabels';

describe('OxPanelCardGrid', () => {
  let fixture: ComponentFixture<OxPanelCardGrid>;

  beforeEach(() => TestBed.configureTestingModule({ providers: [provideHttpClient()] }));

  // The wait lets the card's own timer fire, which adds the actions that need the grid; the second
  // check then draws them.
  async function show(model: OxPanelCardGridModel): Promise<OxPanelCardGridModel> {
    fixture = TestBed.createComponent(OxPanelCardGrid);
    fixture.componentRef.setInput('model', model);
    fixture.detectChanges();
    await new Promise((resolve) => setTimeout(resolve));
    fixture.detectChanges();
    return model;
  }

  // Capitals stand for hidden columns: `aBcD` gives `a` and `c` in sight, `B` and `D` hidden.
  const columnsOf = (fields: string) =>
    Array.from(fields, (field) => ({ field, hidden: field === field.toUpperCase() }));

  it.each<[string, Partial<OxPanelCardGridModel>]>([
    [`exportToExcel exportSelectedRowsToExcel personalizeColumns ${copies} selectionOptions`, {}],
    [`personalizeColumns ${copies} selectionOptions`, { exportToExcelDisabled: true }],
    [
      'exportToExcel personalizeColumns selectionOptions',
      { hideExportSelected: true, copyOptionsDisabled: true },
    ],
    [
      'personalizeColumns own exportToExcel exportSelectedRowsToExcel selectionOptions',
      { actionData: [{ id: 'personalizeColumns' }, { id: 'own' }] },
    ],
  ])('offers %s', async (ids, settings) => {
    const { actionData } = await show({ gridModel: { data: [] }, ...settings });
    expect(actionData!.map(({ id }) => id).join(' ')).toBe(ids);
  });

  it('works again when its model is shown once more, as does what the screen gave it', async () => {
    const done: string[] = [];
    const note = (text: string) => () => void done.push(text);
    const gridModel: OxGridModel = { columns: columnsOf('a'), data: [{ a: 1 }] };
    const model: OxPanelCardGridModel = {
      gridModel: Object.assign(gridModel, { onRowClick: note('row') }),
      actionData: [
        { id: 'own', onAction: note('own'), showInSecondaryToolBar: true },
        { id: 'exportToExcel', onAction: note('export') },
      ],
    };
    // Looks the action up at each run, because the card puts other objects in the list and takes
    // them out again.
    const run = (id: string) => {
      const action = model.actionData!.find((item) => item.id === id)!;
      action.onAction!({}, action);
    };
    const ids: string[][] = [];
    // The letters don't matter; they just make two rounds with the same model.
    for (const _ of 'ab') {
      await show(model);
      vi.spyOn(fixture.componentInstance.grid!, 'copyAll').mockImplementation(note('copy'));
      vi.spyOn(fixture.componentInstance.grid!, 'exportExcel').mockImplementation(note('file'));
      ids.push(model.actionData!.map(({ id }) => id));
      ['own', 'copyAll', 'exportToExcel'].forEach(run);
      fixture.nativeElement.querySelector('tbody td').click();
      fixture.destroy();
    }
    // Additions left behind by the first card would show up here as a difference.
    expect(ids[1]).toEqual(ids[0]);
    // With the card gone, the screen's export handler is back and notes `export`, where the card
    // had made it `file`.
    ['own', 'exportToExcel'].forEach(run);
    const each = ['own', 'copy', 'file', 'row'];
    expect(done).toEqual([...each, ...each, 'own', 'export']);
  });

  it('asks the loader of its grid for the present first page', async () => {
    const skips: unknown[] = [];
    await show({
      gridModel: {
        columns: columnsOf('a'),
        pageable: true,
        pageSize: 2,
        // Notes the offset of each request, and returns rows whose values show which page they
        // belong to.
        loader: (_grid, { skip = 0 }) => {
          skips.push(skip);
          return of({ data: [{ a: skip }, { a: skip + 1 }], total: 10 });
        },
      },
    });
    const { componentInstance: card, nativeElement } = fixture;
    const draw = async () => {
      fixture.detectChanges();
      await new Promise((resolve) => setTimeout(resolve));
      fixture.detectChanges();
    };
    // Pages count from 0, so this is the third one and starts at row 4 with two rows a page.
    card.grid!.paging.turnTo(2);
    await draw();
    // The second round starts on the first page already and must still ask the loader.
    for (const _ of 'ab') {
      card.refresh();
      await draw();
    }
    expect(nativeElement.querySelector('tbody td').textContent.trim()).toBe('0');
    expect(skips).toEqual([0, 4, 0, 0]);
  });

  it('leaves hidden columns in their places when the user moves others', async () => {
    const told: unknown[] = [];
    const model = await show({
      gridModel: {
        columns: columnsOf('aBcD'),
        reorderable: true,
        data: [{ a: 1, c: 2 }],
        // Reads the order from the model during the callback, so it also proves that the card has
        // updated the model by then.
        oxOnColumnReorder: () =>
          told.push(model.gridModel!.columns!.map(({ field }) => field).join('')),
      },
    });
    // A copy holds the card's own callbacks, which must not call themselves.
    model.gridModel = { ...model.gridModel };
    fixture.detectChanges();
    // Swaps the two columns in sight. They share places 0 and 2, while `B` and `D` keep 1 and 3.
    fixture.componentInstance.grid!.columns.move(0, 1);
    expect(told).toEqual(['cBaD']);
  });

  // In the second case the empty `gte` makes the whole field `b` wait, so its filled `lte` doesn't
  // count either. In the third the operator needs no value, so `null` doesn't make it wait.
  it.each<[number, OxGridFilter['filters']]>([
    [
      1,
      [
        { field: 'a', operator: 'eq', value: 1 },
        { field: 'b', operator: 'eq', value: undefined },
      ],
    ],
    [
      0,
      [
        { field: 'b', operator: 'gte', value: null },
        { field: 'b', operator: 'lte', value: 2 },
      ],
    ],
    [1, [{ field: 'a', operator: 'isnull', value: null }]],
  ])('counts %i conditions that hide rows', (count, filters) => {
    expect(countFilters({ logic: 'and', filters })).toBe(count);
  });
});
