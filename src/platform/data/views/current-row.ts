import { Observable, Subject } from 'rxjs';
import { whenDecided } from '../data-layer';
import { OxCancellableHandler } from '../queue/cancellable-handler';
import type { OxDataRow } from '../tables/data-row';
import type { OxDataView } from './data-view';

/** A change of a view's current row, proposed or done. */
export interface OxRowChange {
  row: number;
  oldRow: number;
  dataView: OxDataView;
}

export interface OxRowChangeResult {
  cancelled: boolean;
  proposedChange: OxRowChange;
}

/** How a new current row is told; `silent` leaves out the listeners of `changes`. */
export interface OxRowTelling {
  silent?: boolean;
  /** Tell of the row also when it is known. */
  force?: boolean;
}

/**
 * The current row of a data view, with those who may refuse a new one or want to hear of it. The
 * index is right at any time; while rows move it may be ahead of what was told.
 */
export class OxCurrentRow {
  /** The index among the rows that the view shows, -1 for none. */
  index = -1;
  areEventsDisabled = false;
  /** Grows whenever a row is chosen, rather than followed. */
  choiceCount = 0;
  readonly handlers = new OxCancellableHandler<OxRowChange>();
  readonly changes = new Subject<OxRowChange>();
  private lastToldIndex = -1;

  constructor(
    private readonly view: OxDataView,
    /** Lets the view tell of the new row before the listeners of `changes` hear of it. */
    private readonly onMove: (oldRow: number) => void,
  ) {}

  /** The index that was told last. */
  get toldIndex(): number {
    return this.lastToldIndex;
  }

  /** Takes an index that nobody has to be told of. */
  reset(index: number): void {
    this.index = index;
    this.lastToldIndex = index;
  }

  /** Stays with the record when rows move. The next row takes the place of one that was deleted. */
  follow(rows: OxDataRow[], formerRows?: OxDataRow[]): void {
    if (!formerRows) {
      this.reset(rows.length ? this.index : -1);
      return;
    }
    const record = formerRows[this.index];
    const presentRecord = record && this.view.table.presentRow(record);
    if (presentRecord) {
      this.index = rows.indexOf(presentRecord);
    } else if (record) {
      const remaining = new Set(rows);
      const before = formerRows.slice(0, this.index).filter((row) => remaining.has(row));
      this.index = Math.min(before.length, rows.length - 1);
    }
  }

  /** Asks, on subscription, whether a record may become the current one, and makes it so. */
  propose(
    proposedChange: OxRowChange,
    record: OxDataRow | undefined,
    readRows: () => OxDataRow[],
    force: boolean,
  ): Observable<OxRowChangeResult> {
    return new Observable((subscriber) =>
      this.decide(proposedChange, (accepted) => {
        // While the handlers took their time the record may have moved, or left the view.
        const place = record ? readRows().indexOf(record) : proposedChange.row;
        const isPossible = accepted && (place >= 0 || !record);
        if (isPossible) {
          this.moveTo(place, { force });
        } else {
          this.tell({ silent: true });
        }
        subscriber.next({ cancelled: !isPossible, proposedChange });
        subscriber.complete();
      }),
    );
  }

  /** Takes a new current row without asking anyone. */
  moveTo(index: number, telling?: OxRowTelling): void {
    this.choiceCount++;
    this.index = Math.max(index, -1);
    this.tell(telling);
  }

  /** Tells of the current row, unless it is the one that was told last. */
  tell({ silent = false, force = false }: OxRowTelling = {}): void {
    const oldRow = this.lastToldIndex;
    if (this.index === oldRow && !force) {
      return;
    }
    this.lastToldIndex = this.index;
    this.onMove(oldRow);
    if (!silent) {
      const change = { row: this.index, oldRow, dataView: this.view };
      if (!this.areEventsDisabled) {
        this.changes.next(change);
      }
      this.view.getDataModel()?.getDataModelActivity().onDataViewRowChanged(change);
    }
  }

  private decide(change: OxRowChange, done: (accepted: boolean) => void): void {
    if (this.areEventsDisabled) {
      done(true);
      return;
    }
    this.handlers.invoke(change, (_, accepted) => {
      const activity = this.view.getDataModel()?.getDataModelActivity();
      if (accepted && activity) {
        whenDecided(activity, activity.onDataViewRowChanging(change), done);
      } else {
        done(accepted);
      }
    });
  }
}
