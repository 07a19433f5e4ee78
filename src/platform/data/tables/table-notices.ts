import { Subject } from 'rxjs';
import { isRemoval } from './table-change';
import type { OxTableChange } from './table-change';

/** Tells of the changes of a table: of each as it happens, or of those of a batch at its end. */
export class OxTableNotices {
  readonly changes = new Subject<OxTableChange>();
  /** Every removal as it happens, also in a batch. */
  readonly removals = new Subject<OxTableChange>();
  /** The tables that wait for the end of the running batch. */
  private batch?: Set<OxTableNotices>;
  private hasUntoldChanges = false;

  constructor(private readonly tellOfBatch: () => void) {}

  send(change: OxTableChange): void {
    if (isRemoval(change)) {
      this.removals.next(change);
    }
    if (this.batch) {
      this.hasUntoldChanges = true;
    } else {
      this.changes.next(change);
    }
  }

  runBatch<T>(work: () => T): T {
    if (this.batch) {
      return work();
    }
    const batch = new Set<OxTableNotices>([this]);
    this.batch = batch;
    try {
      return work();
    } finally {
      batch.forEach((notices) => (notices.batch = undefined));
      batch.forEach((notices) => notices.endBatch());
    }
  }

  /** Waits for the end of another table's batch, if that has one. */
  joinBatchOf({ batch }: OxTableNotices): void {
    if (batch && !this.batch) {
      this.batch = batch.add(this);
    }
  }

  private endBatch(): void {
    if (this.hasUntoldChanges) {
      this.hasUntoldChanges = false;
      this.tellOfBatch();
    }
  }
}
