/** One entry of a map as the server sends it. */
export interface KeyValueEntry {
  Key?: string;
  // Each map holds its own kind of value.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  Value?: any;
}

/** A map in the server's form: a list whose entries the list helpers match by `Key`, not by `Id`. */
export class KeyValueList extends Array<KeyValueEntry> {
  /** A new list of the same entries; empty when there are none. */
  static create(entries?: readonly KeyValueEntry[] | null): KeyValueList {
    return this.from(entries ?? []) as KeyValueList;
  }

  // A field would count as a member of the list wherever members are walked.
  get key(): string {
    return 'Key';
  }
}
