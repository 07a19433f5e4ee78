import { NgZone, inject } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';
import type { OxGridModel } from '../model/grid-model';
import type { OxGridDataState, OxGridPage, OxGridSort } from '../model/grid-state';
import { OxGridDataLoader } from './grid-data-loader';

/** How many rows are asked for at least while a user scrolls. */
const leastPart = 200;

/** The rows that a loader delivered last, and what stands before and behind them. */
export interface OxGridPart {
  rows: readonly OxDataRow[];
  offset: number;
  total: number;
  /** What was asked for. */
  state?: OxGridDataState;
}

const nothing: OxGridPart = { rows: [], offset: 0, total: 0 };

/** Has the model's loader deliver the rows in sight. */
export class OxGridLoading {
  /** Whether a loader delivers the rows. */
  isCustomLoading = false;
  part = nothing;
  /** The part that was asked for last. */
  dataState: OxGridDataState = {};
  private loader = new OxGridDataLoader();
  private answers?: Subscription;
  private isPending = false;
  /** The order and the page for which rows were asked last. */
  private asked = '';
  private hasFailed = false;
  /** Whether the next answer begins anew, for which the grid scrolls back to its start. */
  private isFreshStart = false;
  private readonly zone = inject(NgZone);

  constructor(private readonly grid: OxGrid) {}

  setLoader(loader: OxGridModel['loader']): void {
    this.stop();
    this.isCustomLoading = !!loader && !this.grid.isDesignMode;
    this.part = nothing;
    this.loader = typeof loader === 'object' ? loader : new OxGridDataLoader();
    if (this.isCustomLoading) {
      this.answers = this.loader.subscribe((page) => page && this.takePage(page));
    }
  }

  /** Asks anew when the screen has changed the order or the page in place. */
  update(): void {
    if (this.isCustomLoading && this.asked !== this.wanted) {
      this.rebind();
    }
  }

  /** Asks for the first rows, or for those of the page, once the present turn is over. */
  rebind(): void {
    this.asked = this.wanted;
    this.isFreshStart = true;
    const { skip = 0, pageSize } = this.grid.settings;
    this.askSoon(this.grid.paging.isPaged ? skip : 0, pageSize);
  }

  /** Asks for the same places once more, where other rows may stand by now. */
  refresh(): void {
    const { skip = 0, take = this.grid.settings.pageSize } = this.dataState;
    this.askSoon(skip, take);
  }

  /** Asks for the rows of some places when they are not there. */
  require(first: number, end: number): void {
    const { rows, offset, total } = this.part;
    const isThere = first >= offset && end <= offset + rows.length;
    if (!this.isCustomLoading || this.isPending || !total || isThere || this.grid.paging.isPaged) {
      return;
    }
    // Whole pages, with as many rows before those in sight as behind them.
    const { pageSize } = this.grid.settings;
    const size = Math.ceil(Math.max(leastPart, end - first) / pageSize) * pageSize;
    const start = Math.max(0, (first + end - size) / 2);
    const skip = Math.floor(start / pageSize) * pageSize;
    const take = Math.min(skip + size + pageSize, total) - skip;
    const { dataState } = this;
    // A question that has no answer is not asked again.
    if (skip !== dataState.skip || take !== dataState.take) {
      this.askSoon(skip, take);
    }
  }

  /** Lets rows be asked for again that didn't come. To be called when the user scrolls. */
  forgetFailure(): void {
    if (this.hasFailed) {
      this.hasFailed = false;
      this.dataState = {};
    }
  }

  /** The first rows, for somebody else than the page. */
  retrieve(take: number): Observable<OxGridPage> {
    return this.loader.retrieve(this.grid, { ...this.arrangement, skip: 0, take });
  }

  /** The first rows for a file, which shows them whatever the filter. */
  retrieveForExport(take: number): Observable<OxGridPage> {
    const { sort, group } = this.arrangement;
    return this.loader.retrieve(this.grid, { skip: 0, take, sort, group, export: take });
  }

  stop(): void {
    this.answers?.unsubscribe();
    this.loader.cancel();
  }

  /** Loaders write into models, which must not happen while the page is being drawn. */
  private askSoon(skip: number, take: number): void {
    this.dataState = { skip, take };
    if (this.isPending) {
      return;
    }
    this.isPending = true;
    this.zone.run(() =>
      queueMicrotask(() => {
        this.isPending = false;
        if (this.isCustomLoading && !this.grid.ngDestroyCompleted) {
          this.dataState = { ...this.arrangement, ...this.dataState };
          this.loader.query(this.grid, this.dataState);
        }
      }),
    );
  }

  private get wanted(): string {
    const { paging, settings } = this.grid;
    const { sort = [], group = [], filter } = this.arrangement;
    // Without conditions a filter is none.
    const conditions = filter?.filters.length ? filter : undefined;
    return JSON.stringify([sort, group, conditions, paging.start, settings.pageSize]);
  }

  private get arrangement(): OxGridDataState {
    const { model, settings } = this.grid;
    return { sort: copySort(model.sort), group: model.group, filter: settings.filter };
  }

  /** Goes back to the order and the page of the rows that are there, when others can't be had. */
  restore(): void {
    this.isFreshStart = false;
    this.hasFailed = true;
    const { model, paging, settings } = this.grid;
    const { state } = this.part;
    if (state) {
      Object.assign(model, { sort: copySort(state.sort), group: state.group });
      Object.assign(settings, { filter: state.filter, skip: state.skip });
      if (paging.isPaged) {
        model.pageSize = settings.pageSize = state.take!;
      }
      this.asked = this.wanted;
    }
  }

  private takePage({ data, total }: OxGridPage): void {
    const state = this.dataState;
    this.part = { rows: data, offset: state.skip ?? 0, total, state };
    this.grid.model.totalRows = total;
    if (this.isFreshStart) {
      this.isFreshStart = false;
      this.grid.sight.scrollTo({ top: 0 });
    }
  }
}

/** An order to go back to when the screen has changed its own in place. */
function copySort(sort: readonly OxGridSort[] | undefined): OxGridSort[] | undefined {
  return sort?.map((entry) => ({ ...entry }));
}
