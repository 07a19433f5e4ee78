import { Injectable, inject } from '@angular/core';
import { EMPTY, Observable, Subject, defer, map, of, take, tap } from 'rxjs';
import { OxSessionScope } from '@platform/session/session-scope';
import { DataStoreKeys, dataStoreKeyOf } from '@client/data/constants/data-store-keys';
import { addOrReplace, getItemById, safeRemove } from '@client/data/conversions/record-lists';
import { isSlimRecord } from '@client/data/records/data-contract-base';
import { isRefused, resultOf } from '@client/data/server/answers';

/** A server call, made when a value is missing or a change is to be saved. */
export type StoreCall<T> = () => Observable<T>;

/** What a reader asks for beyond the stored value. */
export interface StoreRead<T> {
  /** Fetches a value that is missing or too thin; without it the answer is null. */
  loader?: StoreCall<T>;
  /** Takes a list in its short form too. */
  slim?: boolean;
  /** Loads even when a value is stored. */
  force?: boolean;
}

/**
 * What the client holds in memory for the session: the lists of the bulk load, records that proxies
 * fetched, and state that screens share. It is emptied with the session, and answers that come in
 * later are not stored.
 */
@Injectable({ providedIn: 'root' })
export class DataStoreService {
  private readonly scope = inject(OxSessionScope);
  /** Lists in a short form that no key is made for share the missing key. */
  private readonly store = new Map<DataStoreKeys | undefined, unknown>();
  private readonly changes = new Subject<DataStoreKeys | undefined>();
  private readonly loads = new Subject<void>();
  private isLoaded = false;
  /** Emits once when the lookup data comes after all, for who has begun without it. */
  readonly lateData: Observable<void> = defer(() =>
    this.isLoaded ? EMPTY : this.loads.pipe(take(1)),
  );

  constructor() {
    this.scope.onClear(() => this.clear());
  }

  /**
   * Whether the session's lookup data is there. The number of entries tells nothing: a load that
   * failed leaves some behind, and screens add their own.
   */
  hasData(): boolean {
    return this.isLoaded;
  }

  /** Notes that all of the session's lookup data has been stored. */
  setLoaded(): void {
    this.isLoaded = true;
    this.loads.next();
  }

  hasSuppliedTypeData(key: DataStoreKeys): boolean {
    return this.store.has(key);
  }

  /**
   * Stores a value and tells the key's stream. A list in its short form never takes the place of
   * the full one. With a saver, the value is stored unless the server refuses it.
   */
  setData(key: DataStoreKeys | undefined, value: unknown): void;
  setData<T>(key: DataStoreKeys, value: unknown, saver: StoreCall<T>): Observable<T>;
  setData<T>(
    key: DataStoreKeys | undefined,
    value: unknown,
    saver?: StoreCall<T>,
  ): Observable<T> | void {
    if (saver) {
      return this.save(saver, () => this.put(key, value));
    }
    this.put(this.store.has(key) ? this.keyForSlimness(key, value) : key, value);
  }

  /** The stored value, once; null when it is missing or too thin and nothing loads it. */
  getData<T>(key: DataStoreKeys, read: StoreRead<T> = {}): Observable<T | null | undefined> {
    const value = this.store.get(key) as T | undefined;
    if (!read.force && this.store.has(key) && (read.slim || !isSlim(value))) {
      return of(value);
    }
    return read.loader ? this.load(read.loader, (answer) => this.store.set(key, answer)) : of(null);
  }

  /** The stored value in whatever form it has, at once; nothing when none is stored. */
  peek<T>(key: DataStoreKeys): T | undefined {
    return (this.store.get(key) as T | undefined) || undefined;
  }

  /** `peek` as a stream of one value. */
  lookUp<T>(key: DataStoreKeys): Observable<T | undefined> {
    return of(this.peek<T>(key));
  }

  /** The item with the id out of a stored list; a value that is no list answers to every id. */
  getItem<T>(
    key: DataStoreKeys,
    id: unknown,
    { loader, force }: Pick<StoreRead<T>, 'loader' | 'force'> = {},
  ): Observable<T | null> {
    const value = this.store.get(key);
    const item = (Array.isArray(value) ? getItemById(value, id) : value) as T | null | undefined;
    if (item && !force) {
      return of(item);
    }
    return loader ? this.load(loader, (answer) => this.merge(key, answer)) : of(null);
  }

  /** Merges the answer, as a rule the record that the server has created, into the store. */
  createItem<T>(key: DataStoreKeys, loader: StoreCall<T>): Observable<T> {
    return this.load(loader, (answer) => this.merge(key, answer));
  }

  /**
   * Merges an item, or each of a list, into the stored list; any other stored value is replaced.
   * With a saver, that happens unless the server refuses the change.
   */
  updateItem(key: DataStoreKeys, item: unknown): void;
  updateItem<T>(key: DataStoreKeys, item: unknown, saver: StoreCall<T>): Observable<T>;
  updateItem<T>(key: DataStoreKeys, item: unknown, saver?: StoreCall<T>): Observable<T> | void {
    if (saver) {
      return this.save(saver, () => this.merge(key, item));
    }
    this.merge(key, item);
  }

  /** Removes the item from the stored list; with a saver, unless the server refuses it. */
  deleteItem(key: DataStoreKeys, id: unknown): void;
  deleteItem<T>(key: DataStoreKeys, id: unknown, saver: StoreCall<T>): Observable<T>;
  deleteItem<T>(key: DataStoreKeys, id: unknown, saver?: StoreCall<T>): Observable<T> | void {
    if (saver) {
      return this.save(saver, () => this.remove(key, id));
    }
    this.remove(key, id);
  }

  clear(): void {
    this.store.clear();
    this.isLoaded = false;
  }

  deleteCollection(key: DataStoreKeys): void {
    this.store.delete(key);
  }

  /** The stored value, if there is one, and each value that `setData` stores later. */
  getDataStoreSubject$<T>(key: DataStoreKeys): Observable<T> {
    return new Observable((subscriber) => {
      const emit = () => subscriber.next(this.store.get(key) as T);
      if (this.store.has(key)) {
        emit();
      }
      return this.changes.subscribe((changed) => changed === key && emit());
    });
  }

  private put(key: DataStoreKeys | undefined, value: unknown): void {
    this.store.set(key, value);
    this.changes.next(key);
  }

  private load<T>(loader: StoreCall<T>, keep: (answer: T) => void): Observable<T> {
    return defer(() =>
      loader().pipe(map(resultOf), tap(this.scope.bind((answer) => answer && keep(answer)))),
    );
  }

  private save<T>(saver: StoreCall<T>, keep: () => void): Observable<T> {
    return defer(() =>
      saver().pipe(tap(this.scope.bind((answer) => !isRefused(answer) && keep()))),
    );
  }

  /** The key for a value whose form, short or full, may differ from that of the stored one. */
  private keyForSlimness(
    key: DataStoreKeys | undefined,
    value: unknown,
  ): DataStoreKeys | undefined {
    const storedIsSlim = isSlim(this.store.get(key));
    if (key === undefined || storedIsSlim === isSlim(value)) {
      return key;
    }
    const name = memberNameOf(key);
    return dataStoreKeyOf(storedIsSlim ? name.replace('Slim', '') : `Slim${name}`);
  }

  private merge(key: DataStoreKeys, item: unknown): void {
    const stored = this.store.get(key);
    if (!Array.isArray(stored)) {
      this.store.set(key, item);
      return;
    }
    for (const element of Array.isArray(item) ? item : [item]) {
      addOrReplace(stored, element);
    }
  }

  private remove(key: DataStoreKeys, id: unknown): void {
    const stored = this.store.get(key);
    if (Array.isArray(stored)) {
      safeRemove(stored, id);
    } else {
      this.store.set(key, undefined);
    }
  }
}

/** Whether a value holds only records in their short form, as an empty list does. */
function isSlim(value: unknown): boolean {
  return Array.isArray(value) ? value.every(isSlimRecord) : isSlimRecord(value);
}

/** The member's name, which differs from its value for a few keys. */
function memberNameOf(key: DataStoreKeys): string {
  return Object.entries(DataStoreKeys).find(([, value]) => value === key)?.[0] ?? key;
}
