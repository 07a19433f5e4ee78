import { ChangeDetectionStrategy, Component, inject, input, viewChild } from '@angular/core';
import type { OnDestroy, OnInit } from '@angular/core';
import { Subscription, fromEvent, of } from 'rxjs';
import { OxSplitter } from '@platform/components/splitter/splitter';
import { OxSplitterPane } from '@platform/components/splitter/splitter-pane';
import type { OxGridCellTemplate } from '@platform/grid/model/grid-column';
import type {
  OxGridCellClick,
  OxGridColumnReorder,
  OxGridColumnResize,
  OxGridEventArgs,
  OxGridModel,
} from '@platform/grid/model/grid-model';
import type { OxGridKey } from '@platform/grid/model/grid-selection-options';
import { userPreferences } from '@client/data/constants/user-preferences';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import type { ResultRow } from '@client/data/results/result-row';
import { SearchGridResultService } from '@client/data/results/search-grid-result-service';
import { ColumnChooserViewModel } from '../column-chooser/column-chooser-view-model';
import { AppGrid } from './grid/app-grid';
import { MissingRows } from './missing-rows';
import { DocumentPreview } from './preview/document-preview';
import { nameOf, selectsFirstRow } from './results-model';
import type { ResultsModel } from './results-model';
import { TypeIcon } from './type-icon';
import { approvalsField } from './values/approvals-display';
import { typeField } from './values/dynamic-field-resolver';

/** The longest time between the two clicks that open a document, in milliseconds. */
const doubleClickTime = 500;

/** Keys that lead to another row. */
const rowKeys = new Set(['ArrowDown', 'ArrowUp', 'PageDown', 'PageUp']);

/** Places in the grid, as it counts them: the check boxes stand before the first column. */
const captions = -1;
const firstColumn = 2;

/**
 * The results of a list on the desktop, with a picture of the selected document. One click selects a
 * row, a second one opens the selection.
 */
@Component({
  selector: 'app-search-results-grid',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppGrid, DocumentPreview, MissingRows, OxSplitter, OxSplitterPane, TypeIcon],
  templateUrl: './search-results-grid.html',
  styleUrl: './search-results-grid.scss',
})
export class SearchResultsGrid implements OnInit, OnDestroy {
  readonly resGridModel = input.required<ResultsModel>();

  protected gridModel!: OxGridModel;
  /** How many the server has of the rows shown. */
  protected total = 0;
  /** The row whose pages are shown. */
  protected previewedRow?: ResultRow;
  private readonly wideScreen = window.matchMedia('(min-width: 992px)');
  protected hasPreview = this.wideScreen.matches;
  private readonly columnChooser = inject(ColumnChooserViewModel);
  private readonly preferences = inject(UserPreferenceService);
  private readonly results = inject(SearchGridResultService);
  private readonly subscription = new Subscription();
  /** Where the focus waits for rows: in the menu that has led here, or in a grid without any. */
  private waitingPlace?: string = 'nav';
  /** The last click that selected a row. */
  private lastClick: { key?: OxGridKey; time: number } = { time: -Infinity };

  private readonly appGrid = viewChild.required(AppGrid);
  private readonly typeCell = viewChild.required<OxGridCellTemplate>('typeCell');
  private readonly approvalsCell = viewChild.required<OxGridCellTemplate>('approvalsCell');

  ngOnInit(): void {
    const { columns, columnsKey, list } = this.resGridModel();
    for (const column of columns) {
      if (column.field === typeField) {
        column.cellTemplate = this.typeCell();
      } else if (column.field === approvalsField) {
        column.cellTemplate = this.approvalsCell();
      }
    }
    this.gridModel = {
      labelText: nameOf(this.resGridModel()),
      columns,
      pageSize: this.preferences.read(userPreferences.gridPageSize),
      sort: list.view?.sort,
      totalRowsLoader: () => of(list.total),
      loadingIndicator: () => list.isBusy,
      selectionOptions: {
        showCheckBox: true,
        showSelectAll: true,
        checkBoxWidth: 30,
        selectByField: 'Id',
        selectedKeys: [],
      },
      oxOnCellClick: (args: OxGridEventArgs<OxGridCellClick>) => this.takeClick(args.event),
      oxOnColumnReorder: ({ event }: OxGridEventArgs<OxGridColumnReorder>) =>
        this.columnChooser.updateGridColOrderUserPreferences(event, columns, columnsKey),
      oxOnColumnResize: ({ event: [change] }: OxGridEventArgs<OxGridColumnResize[]>) =>
        this.columnChooser.updateGridColWidthUserPreferences(change, columns, columnsKey),
      oxOnSelectedKeysChange: () => this.followSelection(),
    };
    this.subscription.add(
      fromEvent(this.wideScreen, 'change').subscribe(
        () => (this.hasPreview = this.wideScreen.matches),
      ),
    );
    this.subscription.add(
      list.replaced.subscribe(() => {
        // What another search has found begins at its top.
        if (list.view) {
          this.keepView();
        }
        this.appGrid().load(list.rows);
      }),
    );
    if (list.request) {
      this.appGrid().load(list.rows);
    }
  }

  ngOnDestroy(): void {
    this.subscription.unsubscribe();
    this.keepView();
  }

  private keepView(): void {
    const { activeCell, model, sight } = this.appGrid().grid();
    this.resGridModel().list.view = {
      scrollTop: sight.top,
      sort: model.sort,
      activeRow: activeCell.keptSlot,
    };
  }

  protected takeRows(): void {
    const rows = this.appGrid().model.data as ResultRow[];
    const keys = this.selectedKeys;
    this.total = this.resGridModel().list.total;
    this.results.setModel(rows);
    if (selectsFirstRow(this.preferences, this.resGridModel())) {
      if (rows.length && !this.results.gridHasSelectedRows(keys)) {
        keys.push(rows[0].Id);
      }
      this.lastClick = { key: keys.at(-1), time: Date.now() };
    }
    this.followSelection();
    // The rows must be drawn first.
    setTimeout(() => this.showSight());
  }

  /** Goes on where the user was, and with the keys unless they have gone elsewhere meanwhile. */
  private showSight(): void {
    const { activeCell, sight } = this.appGrid().grid();
    const { list } = this.resGridModel();
    const { activeElement } = document;
    const isWaiting = !!this.waitingPlace && !!activeElement?.closest(this.waitingPlace);
    sight.scrollTo({ top: list.view?.scrollTop ?? 0 });
    if (activeElement === document.body || isWaiting) {
      activeCell.focus(list.rows.length ? (list.view?.activeRow ?? 0) : captions, firstColumn);
    }
    this.waitingPlace = list.rows.length ? undefined : 'app-grid';
    this.keepView();
  }

  /** Selects the row that the arrow keys have come to, as a click there would. Enter opens it. */
  protected followKeys({ key, defaultPrevented }: KeyboardEvent): void {
    const { activeCell, selection } = this.appGrid().grid();
    const row = defaultPrevented && !activeCell.isAtCheckBox ? activeCell.dataItem : undefined;
    if (row && key === 'Enter') {
      this.results.showSelectedItems();
      // Who has ticked several rows, or is about to, keeps them.
    } else if (row && rowKeys.has(key) && this.selectedKeys.length < 2 && !selection.has(row)) {
      selection.press(row, {});
    }
  }

  private followSelection(): void {
    const keys = this.selectedKeys;
    const { mergedId } = this.resGridModel().list;
    this.results.flagSelectedRow(keys);
    const key = mergedId && keys.includes(mergedId) ? mergedId : keys.at(-1);
    this.previewedRow = key === undefined ? undefined : this.results.getSelectedRow([key])?.[0];
  }

  private get selectedKeys(): OxGridKey[] {
    return this.appGrid().model.selectionOptions!.selectedKeys!;
  }

  private takeClick({ column, dataItem }: OxGridCellClick): void {
    // Ticking several rows quickly opens nothing.
    if (!column.field) {
      return;
    }
    const time = Date.now();
    const { lastClick } = this;
    // Who goes quickly from row to row wants to see their pages.
    if (lastClick.key === dataItem['Id'] && time - lastClick.time < doubleClickTime) {
      this.results.showSelectedItems();
    } else {
      this.lastClick = { key: dataItem['Id'] as OxGridKey, time };
    }
  }
}
