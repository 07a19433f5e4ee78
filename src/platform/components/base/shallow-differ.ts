import { OxModelChangeKind } from '@platform/core/enums/control-enums';

/** Receives one changed field of a record. */
export type OxFieldChangeHandler = (
  key: string,
  current: unknown,
  previous: unknown,
  kind: OxModelChangeKind,
) => void;

type Fields = Record<string, unknown>;

/** Finds the fields of a record that changed since the last check, compared by identity. */
export class ShallowDiffer {
  private previous: Fields = {};
  private previousCount = 0;

  constructor(private readonly ignoredFields: ReadonlySet<string> = new Set()) {}

  check(record: Fields, handle: OxFieldChangeHandler): void {
    if (!this.hasChanged(record)) {
      return;
    }
    const previous = this.previous;
    this.previous = { ...record };
    const keys = Object.keys(this.previous);
    this.previousCount = keys.length;
    for (const key of keys) {
      if (this.ignoredFields.has(key)) {
        continue;
      }
      if (!Object.hasOwn(previous, key)) {
        handle(key, this.previous[key], undefined, OxModelChangeKind.added);
      } else if (!Object.is(this.previous[key], previous[key])) {
        handle(key, this.previous[key], previous[key], OxModelChangeKind.modified);
      }
    }
    for (const key of Object.keys(previous)) {
      if (!Object.hasOwn(this.previous, key) && !this.ignoredFields.has(key)) {
        handle(key, undefined, previous[key], OxModelChangeKind.removed);
      }
    }
  }

  // Runs for every component at every check: stops at the first difference.
  private hasChanged(record: Fields): boolean {
    let count = 0;
    for (const key in record) {
      count++;
      if (!Object.is(record[key], this.previous[key]) || !(key in this.previous)) {
        return true;
      }
    }
    return count !== this.previousCount;
  }
}
