import {
  ChangeDetectionStrategy,
  Component,
  Input,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import type { OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  Subject,
  asyncScheduler,
  map,
  merge,
  observeOn,
  shareReplay,
  switchMap,
  takeUntil,
  timer,
} from 'rxjs';
import type { Observable } from 'rxjs';
import { OxGrid } from '@platform/grid/grid';
import type { OxGridModel } from '@platform/grid/model/grid-model';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import type { DatabaseField } from '@client/data/records/custom-field-records';
import type { ResultRow } from '@client/data/results/result-row';
import { ServerQuestion } from '@client/data/server/server-requests';
import { DataStoreService } from '@client/data/store/data-store-service';
import { ResultNamesService } from '../values/result-names';
import { AppGridCount } from './app-grid-count';
import { DisplayRows } from './display-rows';
import { ResultsPagingLoader } from './results-paging-loader';

/** How long rows wait for names that the server still has to tell, in milliseconds. */
const nameDelay = 100;

/** The client's form of the platform grid, for result rows and records like them. */
@Component({
  selector: 'app-grid',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [AppGridCount, OxGrid],
  template: `
    <ox-grid [model]="model" />
    @if (showCount() && totalCount !== undefined) {
      <app-grid-count [totalCount]="totalCount" [total]="total()" />
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
    }

    ox-grid {
      flex: 1;
      min-height: 0;
    }

    /* The column is no wider than its icons. */
    ox-grid ::ng-deep .app-type-caption .ox-grid-sort {
      padding-inline: var(--ox-space-half);
    }
  `,
})
export class AppGrid implements OnInit {
  /** The caller's settings. From the start on, the whole model of the grid. */
  @Input({ required: true }) model!: OxGridModel;
  readonly showCount = input(true);
  /** How many rows the server has, if that may be more than were loaded. */
  readonly total = input(0);
  /** Emits when the rows of a load are there. */
  readonly dataChanged = output<void>();

  readonly grid = viewChild.required(OxGrid);

  /** Missing until it is known. */
  protected totalCount?: number;
  protected isLoading = false;
  private loader?: ResultsPagingLoader;
  private readonly dataStore = inject(DataStoreService);
  private readonly lateNames = new ServerQuestion();
  private readonly loads = new Subject<readonly ResultRow[]>();
  private readonly resultNames = inject(ResultNamesService);

  constructor() {
    this.loads
      .pipe(
        // Never while the page is being drawn.
        observeOn(asyncScheduler),
        switchMap((rows) => this.prepare(rows)),
        takeUntilDestroyed(),
      )
      .subscribe((takeOver) => takeOver());
  }

  ngOnInit(): void {
    const { loadingIndicator } = this.model;
    this.model = {
      resizable: true,
      reorderable: true,
      groupable: false,
      filterable: false,
      sortable: true,
      pageable: true,
      selectable: { checkboxOnly: false, mode: 'multiple' },
      data: [],
      scrollable: 'virtual',
      columns: [],
      selectionOptions: {
        showCheckBox: true,
        showSelectAll: true,
        checkBoxWidth: 50,
        selectByField: 'Id',
        selectedKeys: [],
      },
      ...this.model,
      loadingIndicator: (grid) =>
        this.isLoading ||
        (typeof loadingIndicator === 'function' ? loadingIndicator(grid) : !!loadingIndicator),
    };
  }

  /** Shows other rows. Without any, the grid only says that it is loading. */
  load(rows?: readonly ResultRow[]): void {
    this.isLoading = true;
    this.totalCount ||= undefined;
    if (rows) {
      this.loads.next(rows);
    }
  }

  /** What is to be done once the rows can be shown, and again for names that come later. */
  private prepare(rows: readonly ResultRow[]): Observable<() => void> {
    const fields = (this.model.columns ?? []).map(({ field }) => field);
    const databaseFields = this.dataStore.peek<DatabaseField[]>(DataStoreKeys.DatabaseFields);
    const names = this.resultNames.read();
    const displayRows = new DisplayRows(names, fields, databaseFields ?? []);
    const namesAreThere = this.resultNames
      .addMissing(this.lateNames, names, rows, fields)
      .pipe(shareReplay({ bufferSize: 1, refCount: true }));
    return merge(timer(nameDelay).pipe(takeUntil(namesAreThere)), namesAreThere).pipe(
      map((_value, index) =>
        index ? () => this.fillIn(displayRows) : () => this.show(rows, displayRows),
      ),
    );
  }

  private show(rows: readonly ResultRow[], displayRows: DisplayRows): void {
    const { model } = this;
    model.data = rows.map((row) => displayRows.create(row));
    this.loader = new ResultsPagingLoader(model.data, displayRows.sortValueOf);
    this.loader.arrange(model.sort);
    model.loader = this.loader;
    this.totalCount = rows.length;
    this.isLoading = false;
    this.dataChanged.emit();
  }

  /** Shows names that have come late, for which the rows may be in another order. */
  private fillIn(displayRows: DisplayRows): void {
    this.model.data?.forEach((row) => displayRows.fillIn(row));
    this.loader?.forgetOrder();
    this.grid().loading.refresh();
  }
}
