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
  // Two lists, since reading them is quick: every component checks its model whenever the page is drawn.
  private keys: string[] = [];
  private values: unknown[] = [];

  constructor(private readonly report: OxFieldChangeHandler) {}

  check(record: object): void {
    if (this.hasChanged(record as Fields)) {
      this.compare(record as Fields);
    }
  }

  private hasChanged(record: Fields): boolean {
    const { keys, values } = this;
    let index = 0;
    for (const key in record) {
      if (key !== keys[index] || !Object.is(record[key], values[index])) {
        return true;
      }
      index++;
    }
    return index !== keys.length;
  }

  private compare(record: Fields): void {
    const former = new Map(this.keys.map((key, index) => [key, this.values[index]]));
    const fields = Object.entries(record);
    this.keys = fields.map(([key]) => key);
    this.values = fields.map(([, value]) => value);
    for (const [key, value] of fields) {
      const previous = former.get(key);
      if (!former.delete(key)) {
        this.report(key, value, undefined, OxModelChangeKind.added);
      } else if (!Object.is(value, previous)) {
        this.report(key, value, previous, OxModelChangeKind.modified);
      }
    }
    former.forEach((value, key) => this.report(key, undefined, value, OxModelChangeKind.removed));
  }
}
