/** A key with its value, spelled as the server spells it. */
export interface DictionaryEntry {
  Key: unknown;
  Value: unknown;
}

/** Ordered list of key and value records that can be sent to the server unchanged. */
export class Dictionary {
  items: DictionaryEntry[];

  constructor(items?: readonly DictionaryEntry[] | null) {
    this.items = [...(items ?? [])];
  }

  /** Appends a record; fails when the key exists. */
  add(key: unknown, value: unknown): void {
    if (this.hasKey(key)) {
      throw new Error('Key already exists in the dictionary');
    }
    this.items.push({ Key: key, Value: value });
  }

  addOrReplace(key: unknown, value: unknown): void {
    this.setValue(key, value);
  }

  getValue(key: unknown): unknown {
    return this.find(key)?.Value;
  }

  hasKey(key: unknown): boolean {
    return this.find(key) !== undefined;
  }

  /** Sets the value of the first record with the key, or appends a record. */
  setValue(key: unknown, value: unknown): boolean {
    const entry = this.find(key);
    if (entry) {
      entry.Value = value;
    } else {
      this.items.push({ Key: key, Value: value });
    }
    return true;
  }

  /** Whether the key is absent or its value is missing, false, zero, an empty text or an empty list. */
  isValEmptyNullOrCountZero(key: unknown): boolean {
    const value = this.getValue(key);
    return !value || (Array.isArray(value) && value.length === 0);
  }

  /** The live list, not a copy. */
  toArray(): DictionaryEntry[] {
    return this.items;
  }

  /** Removes every record with the key. */
  remove(key: unknown): void {
    this.items = this.items.filter((entry) => entry.Key !== key);
  }

  clear(): void {
    this.items = [];
  }

  private find(key: unknown): DictionaryEntry | undefined {
    return this.items.find((entry) => entry.Key === key);
  }
}
