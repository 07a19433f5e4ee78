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

/** The current row of a data view, with those who may refuse a new one or want to hear of it. */
export class OxCurrentRow {
  /** The index among the rows that the view shows, -1 for none. */
  index = -1;
  areEventsDisabled = false;
  readonly handlers = new OxCancellableHandler<OxRowChange>();
  readonly changes = new Subject<OxRowChange>();

  constructor(
    private readonly view: OxDataView,
    /** Lets the view tell of the new row before the listeners of `changes` hear of it. */
    private readonly onMove: (oldRow: number) => void,
  ) {}

  /** Asks, on subscription, whether a row may become current, and makes it so. */
  propose(
    proposedChange: OxRowChange,
    readRows: () => OxDataRow[],
    force: boolean,
  ): Observable<OxRowChangeResult> {
    const record = readRows()[proposedChange.row];
    return new Observable((subscriber) =>
      this.decide(proposedChange, (accepted) => {
        // While the handlers took their time the record may have moved, or left the view.
        const place = record ? readRows().indexOf(record) : proposedChange.row;
        const isPossible = accepted && (place >= 0 || !record);
        if (isPossible) {
          this.moveTo(place, { force });
        }
        subscriber.next({ cancelled: !isPossible, proposedChange });
        subscriber.complete();
      }),
    );
  }

  /** Takes a new current row without asking anyone; `silent` leaves out the listeners of `changes`. */
  moveTo(index: number, { silent = false, force = false } = {}): void {
    const oldRow = this.index;
    this.index = Math.max(index, -1);
    if (this.index === oldRow && !force) {
      return;
    }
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
