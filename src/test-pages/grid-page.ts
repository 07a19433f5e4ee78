import { ChangeDetectionStrategy, Component } from '@angular/core';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { OxGrid } from '@platform/grid/grid';
import type { OxGridModel } from '@platform/grid/model/grid-model';

const names = ['Ana Gómez', 'Zoë Müller', 'Иван Петров', '山田太郎', 'Chloé Dubois', 'John Smith'];
const kinds = ['Invoice', 'Contract', 'Letter', 'Delivery note'];

/** Documents as a search finds them, in 12 columns. */
function createDocuments(count: number): OxDataRow[] {
  return Array.from({ length: count }, (_, place) => ({
    Id: `doc-${place}`,
    Number: place + 1,
    Title: `Document ${place + 1}${place % 9 === 4 ? ' with a long name that tells what all of it is about' : ''}`,
    Kind: kinds[place % kinds.length],
    Author: names[place % names.length],
    Created: new Date(Date.UTC(2024, 0, 1 + (place % 700), 12)),
    Changed: new Date(Date.UTC(2025, 0, 1 + (place % 300), 8, place % 60)).toISOString(),
    Pages: (place * 7) % 113,
    Amount: ((place * 7919) % 100_000) / 100,
    Approved: place % 3 === 0,
    Pin: `${1000 + (place % 9000)}`,
    Folder: `/Archive/${2017 + (place % 10)}/${names[place % names.length]}`,
  }));
}

/** Shows grids over rows of its own. */
@Component({
  selector: 'app-test-grid-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxGrid],
  template: `<div class="test-grid"><ox-grid [model]="documents" /></div>`,
  styles: `
    .test-grid {
      height: 100%;
      padding: 16px;
    }
  `,
})
export class TestGridPage {
  protected readonly documents: OxGridModel = {
    labelText: 'Documents',
    scrollable: 'virtual',
    sortable: true,
    resizable: true,
    reorderable: true,
    selectable: { mode: 'multiple' },
    selectionOptions: { showCheckBox: true, showSelectAll: true, selectByField: 'Id' },
    columns: [
      { field: 'Number', width: 80 },
      { field: 'Title', width: 260 },
      { field: 'Kind' },
      { field: 'Author' },
      { field: 'Created' },
      { field: 'Changed', editor: 'customdatetime', format: 'g' },
      { field: 'Pages' },
      { field: 'Amount', formatMask: 'n2' },
      { field: 'Approved' },
      { field: 'Pin', masked: true },
      { field: 'Folder', width: 220 },
      { field: 'Id' },
    ],
    data: createDocuments(10_000),
  };
}
