import { ChangeDetectionStrategy, Component } from '@angular/core';
import { OxPanelCardGrid } from '@platform/extras/card-grid/panel-card-grid';
import type { OxPanelCardGridModel } from '@platform/extras/card-grid/panel-card-grid-model';
import { OxView } from '@platform/views/view/view';
import { createColumns, createDocuments } from './grid-page';

/** A grid in a card, whose actions stand in the card's header. */
@Component({
  selector: 'app-test-card-grid-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxPanelCardGrid, OxView],
  template: `
    <ox-view [model]="{ title: 'Test page' }"><ox-panel-card-grid [model]="card" /></ox-view>
  `,
})
export class TestCardGridPage {
  protected readonly card: OxPanelCardGridModel = {
    title: 'Documents',
    expanded: true,
    autoFillContainer: true,
    gridModel: {
      objectId: 'card-grid',
      labelText: 'Documents',
      scrollable: 'virtual',
      sortable: true,
      resizable: true,
      reorderable: true,
      selectable: { mode: 'multiple' },
      selectionOptions: { showCheckBox: true, showSelectAll: true, selectByField: 'Id' },
      columns: createColumns().map((column) => ({ ...column, hidden: column.field === 'Id' })),
      data: createDocuments(1000),
    },
  };
}
