/*
 * Generates 10,000 predictable documents and shows them in a grid whose model depends on the query
 * parameters. A shared base model is built first, and a switch on the row source then adds data, a
 * loader or the name of a data view. Sources with a binding get their rows from a timer that
 * creates the view, while the others read the same row array directly or through the loader. The
 * buttons therefore act on the view, the model's data or both, and the grid's callbacks report
 * into one text beside them.
 */
import { ChangeDetectionStrategy, Component, TemplateRef, ViewChild, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import type { Params } from '@angular/router';
import { delay, of, throwError } from 'rxjs';
import { OxRowRuleClass } from '@platform/core/enums/data-enums';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxRowRuleFactory as rules } from '@platform/data/rules/row-rule-factory';
import { OxRowRuleStatusAction } from '@platform/data/rules/row-rule-types';
import type { OxRowRule } from '@platform/data/rules/row-rule';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataView } from '@platform/data/views/data-view';
import { OxGrid } from '@platform/grid/grid';
import type { OxGridColumn } from '@platform/grid/model/grid-column';
import type {
  OxGridCellClick,
  OxGridDetailContext,
  OxGridEventArgs,
  OxGridLoaderFunction,
  OxGridModel,
} from '@platform/grid/model/grid-model';
import { OxGridEditMode } from '@platform/grid/model/grid-editing-options';
import { OxRowNavigator } from '@platform/extras/row-navigator/row-navigator';
import type { OxRowNavigatorModel } from '@platform/extras/row-navigator/row-navigator';
import { process } from '@platform/grid/rows/data-query';

const names = ['Ana Gómez', 'Zoë Müller', 'Иван Петров', '山田太郎', 'Chloé Dubois', 'John Smith'];
const kinds = ['Invoice', 'Contract', 'Letter', 'Delivery note'];
const longTitle = ' with a long name that tells what all of it is about';

/** Documents as a search finds them, in 12 columns. */
export function createDocuments(count: number): OxDataRow[] {
  return Array.from({ length: count }, (_, place) => ({
    Id: `doc-${place}`,
    Number: place + 1,
    Title: `Document ${place + 1}${place % 9 === 4 ? longTitle : ''}`,
    Kind: kinds[place % kinds.length],
    Author: names[place % names.length],
    Created: new Date(2024, 0, 1 + (place % 700)),
    Changed: new Date(Date.UTC(2025, 0, 1 + (place % 300), 8, place % 60)).toISOString(),
    Pages: (place * 7) % 113,
    Amount: ((place * 7919) % 100_000) / 100,
    Approved: place % 3 === 0,
    Pin: `${1000 + (place % 9000)}`,
    Folder: `/Archive/${2017 + (place % 10)}/${names[place % names.length]}`,
  }));
}

/**
 * The order matters: createModel reaches columns by index, 2 for Kind, 3 for Author, 6 for Pages,
 * 7 for Amount, 8 for Approved and 11 for Id. A column inserted in front of these would shift the
 * settings onto the wrong fields. The array is new on each call, so changing its columns affects
 * one model.
 */
export function createColumns(): OxGridColumn[] {
  return [
    { field: 'Number', width: 80 },
    { field: 'Title', width: 260 },
    { field: 'Kind' },
    { field: 'Author', autoSize: true },
    { field: 'Created' },
    { field: 'Changed', editor: 'customdatetime', format: 'g', width: 150 },
    { field: 'Pages' },
    { field: 'Amount', formatMask: 'n2' },
    { field: 'Approved' },
    { field: 'Pin', masked: true },
    { field: 'Folder', autoSize: true },
    { field: 'Id' },
  ];
}

/** Rules that mark a few of the first rows. */
function createRules(): OxRowRule[] {
  const { Error, Warning } = OxRowRuleStatusAction;
  return [
    rules.rule('Number = 4', [rules.disableRowAction()]),
    rules.rule('Number = 5', [rules.disableRowAction(['Kind'])]),
    rules.rule('Number = 6', [rules.stateRowAction(OxRowRuleClass.Success)]),
    rules.rule('Pages = 0', [rules.controlAction(Error, ['Title'], true)]),
    rules.rule('Pages = 7', [rules.controlAction(Warning, ['Number', 'Kind'])]),
  ];
}

/**
 * Shows a grid over 10,000 rows. The address says where they come from, as in "test/grid?rows=view":
 * the screen, a data view, a loader, or the screen again but page by page, in groups or in an order that
 * users change. Those of a view are edited at "rows=edit", cell by cell with "mode=cell" or in a dialog
 * with "mode=form". Columns are filtered at "rows=filters", in their menus with "mode=menu". A document
 * of pages has the size of "paper".
 */
@Component({
  selector: 'app-test-grid-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxGrid, OxRowNavigator],
  template: `
    <p class="test-tools">
      <button type="button" (click)="addRow()">Add row</button>
      <button type="button" (click)="moveToNextRow()">Next row</button>
      <button type="button" (click)="clear()">Clear</button>
      <button type="button" (click)="load()">Load</button>
      <button type="button" (click)="isLoaderBroken = true">Break loader</button>
      <output>{{ told }}</output>
    </p>
    @if (documents.oxBinding) {
      <p class="test-tools test-navigators">
        <ox-row-navigator labelText="Document" oxbinding="Documents" />
        <ox-row-navigator [model]="byTitle" />
      </p>
    }
    <div class="test-grid"><ox-grid [model]="documents" /></div>
    <ng-template #details let-document>
      <strong>{{ document.Title }}</strong>
      <p>{{ document.Pages }} pages in {{ document.Folder }}</p>
    </ng-template>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
      padding: 8px 16px 16px;
    }

    .test-tools {
      margin: 0 0 8px;
    }

    .test-navigators {
      display: flex;
      flex-wrap: wrap;
      gap: 8px 24px;
    }

    .test-grid {
      flex: 1;
      min-height: 0;
    }
  `,
})
export class TestGridPage {
  protected told = '';
  protected isLoaderBroken = false;
  protected readonly byTitle: OxRowNavigatorModel = {
    oxBinding: 'Documents',
    comboBoxLabel: 'By title',
    columns: ['Title', 'Kind'],
    showCountText: false,
  };
  /**
   * A static query is resolved before the first change detection but after the field initializers,
   * so the model exists here and has its detail template before the grid is first given it. Only
   * the sources "groups" and "filters" are groupable and get one.
   */
  @ViewChild('details', { static: true })
  protected set details(template: TemplateRef<OxGridDetailContext>) {
    if (this.documents.groupable) {
      this.documents.detailTemplate = template;
    }
  }

  /**
   * Must be initialized before the model below, which hands out this very array.
   */
  private readonly rows = createDocuments(10_000);
  private view?: OxDataView;
  /**
   * The flag is read at each call, so breaking the loader affects the loads that follow, and
   * nothing on the page mends it again. A good answer comes after 300 ms, the error without that
   * delay.
   */
  private readonly loader: OxGridLoaderFunction = (_grid, state) =>
    this.isLoaderBroken
      ? throwError(() => new Error('The loader is broken.'))
      : of(process(this.rows, state)).pipe(delay(300));
  /**
   * Comes after rows and loader because createModel reads both at once; placed above them it would
   * pick up undefined.
   */
  protected readonly documents = this.createModel(inject(ActivatedRoute).snapshot.queryParams);

  constructor() {
    // The view comes later than the grid, as when a screen loads its data.
    if (this.documents.oxBinding) {
      // Injected outside the timer, since inject no longer works once the constructor has
      // returned.
      const models = inject(OxDataViewModelService);
      setTimeout(() => {
        this.view = models.add('Documents', this.rows);
        this.view.rules.set(...createRules());
      });
    }
  }

  protected addRow(): void {
    // The copy keeps the values of the first document, Number 1 among them; the Id is replaced, as
    // selection goes by that field.
    const row = { ...createDocuments(1)[0], Id: `new-${Date.now()}`, Title: 'New document' };
    if (this.view) {
      this.view.addRow(row, false, 0);
    } else {
      // Data is mostly the shared array itself, so the new row also lands in rows and comes back
      // with Load after a Clear. With the loader, or with a binding whose view is not there yet,
      // data starts out undefined and nothing is added.
      this.documents.data?.unshift(row);
    }
  }

  protected moveToNextRow(): void {
    // Moves on by 100 rows, not by one. It needs the view, so it works for the bound sources once
    // their timer has run.
    this.view!.row += 100;
  }

  protected clear(): void {
    // Puts a new empty array in place instead of emptying the old one, which would also wipe the
    // shared rows that Load needs.
    this.documents.data = [];
    this.view?.clear();
  }

  protected load(): void {
    // Sets the data of the model and leaves a data view as it is.
    this.documents.data = this.rows;
  }

  /**
   * Object.assign extends and returns the same model object. That identity matters: the callbacks
   * close over this object and read its componentInstance, which a spread copy would not share.
   */
  private createModel({ rows: source, mode, paper: paperSize }: Params): OxGridModel {
    const model: OxGridModel = {
      objectId: `grid-${source ?? 'screen'}`,
      labelText: 'Documents',
      scrollable: 'virtual',
      sortable: true,
      resizable: true,
      reorderable: true,
      selectable: { mode: 'multiple' },
      selectionOptions: { showCheckBox: true, showSelectAll: true, selectByField: 'Id' },
      columns: createColumns(),
      oxOnCellClick: ({ event }: OxGridEventArgs<OxGridCellClick>) => {
        // A column without a field is told as "box", as in "box of Document 3".
        this.told = `${event.column.field ?? 'box'} of ${event.dataItem['Title']}`;
      },
      oxOnSelectedKeysChange: () => {
        const { selectAll, selectedKeys } = model.componentInstance!.settings;
        this.told = `${selectedKeys.length} ${selectAll.state}`;
      },
    };
    switch (source) {
      case 'view':
        return Object.assign(model, { oxBinding: 'Documents' });
      case 'loader':
        return Object.assign(model, {
          loader: this.loader,
          pageSize: 100,
          exportExcel: { allPages: true, builtInExportButton: true },
        });
      case 'groups':
        return Object.assign(model, {
          data: this.rows,
          groupable: true,
          group: [{ field: 'Kind' }],
          exportExcel: { builtInExportButton: true, builtInExportSelectedRowsButton: true },
          toolbarButtonGroup: {
            data: [{ labelText: 'First row' }],
            oxOnClick: () => model.componentInstance!.scrolling.reveal(0),
          },
        });
      // This source takes the base model's multiple selection away and makes the Approved column
      // the selector instead. The selection options are replaced as a whole, which drops
      // showCheckBox.
      case 'selector':
        model.columns![8] = {
          field: 'Approved',
          selector: true,
          headerOptions: { checkBox: true, trackState: true },
        };
        delete model.selectable;
        model.selectionOptions = { showSelectAll: true, selectByField: 'Id' };
        return Object.assign(model, { oxBinding: 'Documents' });
      case 'edit':
        model.columns![2].dropDown = { data: kinds };
        model.columns![3].editOptions = { required: true };
        model.columns![11].editable = false;
        // Without a mode in the address, editMode is undefined and the choice is left to the grid.
        return Object.assign(model, {
          oxBinding: 'Documents',
          editable: true,
          editOptions: { editMode: mode },
        });
      case 'filters':
        model.columns![2].filterOptions = {
          customList: true,
          valueCustomListIsPrimitive: true,
          columnCustomData: () => kinds,
        };
        model.columns![3].comboFilter = true;
        model.columns![7].groupOptions = { gridAggregate: ['sum', 'count'] };
        model.columns![6].groupOptions = { aggregate: ['max'] };
        // Filtering is on with plain true unless the address names a mode, which is then passed on
        // as it stands.
        return Object.assign(model, {
          data: this.rows,
          filterable: mode ?? true,
          editable: true,
          editOptions: { editMode: OxGridEditMode.cell },
          groupable: true,
          columnMenu: { lock: true },
        });
      // Number starts at 1 and rises by one per row, so the order column agrees with the row order
      // at the beginning.
      case 'order':
        return Object.assign(model, {
          data: this.rows,
          rowReorder: { enabled: true, orderColumn: 'Number' },
        });
      // Replaces the virtual scrolling of the base model. At 50 rows a page, the 10,000 rows make
      // 200 pages.
      case 'pages':
        return Object.assign(model, {
          data: this.rows,
          title: 'Page by page',
          scrollable: 'scrollable',
          pageable: true,
          pageSize: 50,
          exportPdf: {
            builtInExportButton: true,
            landscape: true,
            fileName: 'Documents.pdf',
            paperSize,
          },
        });
      default:
        return Object.assign(model, { data: this.rows });
    }
  }
}
