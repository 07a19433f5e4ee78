/** Runs one request and gives its result, or an error that names the store or index. */
function runRequest<T>(request: IDBRequest<T>, name: string): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(requestError(request, name));
  });
}

function requestError(request: IDBRequest, name: string): Error {
  const message = JSON.stringify(request.error?.message);
  return new Error(`Request error occurred on ${name}. ${message}`);
}

/** Promises for the reads of one index. */
export class OxDbIndex {
  constructor(
    readonly name: string,
    private readonly index: IDBIndex,
  ) {}

  /** The first record for the key. */
  get<T = unknown>(key: IDBValidKey | IDBKeyRange): Promise<T | undefined> {
    return runRequest(this.index.get(key), this.name);
  }

  /** The primary key of that record. */
  getKey(key: IDBValidKey | IDBKeyRange): Promise<IDBValidKey | undefined> {
    return runRequest(this.index.getKey(key), this.name);
  }

  count(key?: IDBValidKey | IDBKeyRange): Promise<number> {
    return runRequest(this.index.count(key), this.name);
  }

  /** A cursor at its first position, or nothing when there is none. */
  openCursor(
    range?: IDBValidKey | IDBKeyRange | null,
    direction?: IDBCursorDirection,
  ): Promise<IDBCursorWithValue | null> {
    return runRequest(this.index.openCursor(range, direction), this.name);
  }

  openKeyCursor(
    range?: IDBValidKey | IDBKeyRange | null,
    direction?: IDBCursorDirection,
  ): Promise<IDBCursor | null> {
    return runRequest(this.index.openKeyCursor(range, direction), this.name);
  }
}

/**
 * Promises for the records of one store. Reads settle with their answer, writes once they are stored
 * for good.
 */
export class OxDbObjectStore {
  constructor(
    private readonly db: IDBDatabase,
    readonly name: string,
  ) {}

  add(record: unknown): Promise<IDBValidKey> {
    return this.write((store) => store.add(record));
  }

  put(record: unknown): Promise<IDBValidKey> {
    return this.write((store) => store.put(record));
  }

  delete(key: IDBValidKey | IDBKeyRange): Promise<void> {
    return this.write((store) => store.delete(key));
  }

  clear(): Promise<void> {
    return this.write((store) => store.clear());
  }

  get<T = unknown>(key: IDBValidKey): Promise<T | undefined> {
    return this.read((store) => store.get(key));
  }

  getAll<T = unknown>(): Promise<T[]> {
    return this.read((store) => store.getAll());
  }

  getAllKeys(): Promise<IDBValidKey[]> {
    return this.read((store) => store.getAllKeys());
  }

  count(key?: IDBValidKey | IDBKeyRange): Promise<number> {
    return this.read((store) => store.count(key));
  }

  /** All records that a cursor visits, in its order. */
  openCursor<T = unknown>(
    range?: IDBValidKey | IDBKeyRange | null,
    direction?: IDBCursorDirection,
  ): Promise<T[]> {
    return this.walk<T>((store) => store.openCursor(range, direction));
  }

  /** The records whose index key equals the given one. */
  queryByIndex<T = unknown>(indexName: string, key: IDBValidKey): Promise<T[]> {
    return this.walk<T>((store) => store.index(indexName).openCursor(IDBKeyRange.only(key)));
  }

  deleteByIndex(indexName: string, key: IDBValidKey): Promise<void> {
    return this.write((store) => {
      const request = store.index(indexName).openKeyCursor(IDBKeyRange.only(key));
      request.onsuccess = () => {
        const cursor = request.result;
        if (cursor) {
          store.delete(cursor.primaryKey);
          cursor.continue();
        }
      };
      return request;
    }).then(() => undefined);
  }

  /** An index for reads that start at once: its transaction ends when nothing is pending. */
  index(name: string): OxDbIndex {
    return new OxDbIndex(name, this.open('readonly').index(name));
  }

  private open(mode: IDBTransactionMode): IDBObjectStore {
    return this.db.transaction(this.name, mode).objectStore(this.name);
  }

  private async read<T>(ask: (store: IDBObjectStore) => IDBRequest<T>): Promise<T> {
    return runRequest(ask(this.open('readonly')), this.name);
  }

  private async write<T>(ask: (store: IDBObjectStore) => IDBRequest<T>): Promise<T> {
    const store = this.open('readwrite');
    const request = ask(store);
    return new Promise((resolve, reject) => {
      request.addEventListener('error', () => reject(requestError(request, this.name)));
      store.transaction.oncomplete = () => resolve(request.result);
      store.transaction.onerror = reject;
      store.transaction.onabort = reject;
    });
  }

  private async walk<T>(
    ask: (store: IDBObjectStore) => IDBRequest<IDBCursorWithValue | null>,
  ): Promise<T[]> {
    const request = ask(this.open('readonly'));
    const records: T[] = [];
    return new Promise((resolve, reject) => {
      request.onerror = () => reject(requestError(request, this.name));
      request.onsuccess = () => {
        const cursor = request.result;
        if (cursor) {
          records.push(cursor.value);
          cursor.continue();
        } else {
          resolve(records);
        }
      };
    });
  }
}
