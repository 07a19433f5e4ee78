import { OxDbObjectStore } from './db-object-store';

/** An open browser database. It gives way when another page upgrades or deletes the database. */
export class OxDbConnection {
  constructor(
    readonly db: IDBDatabase,
    onClosed?: () => void,
  ) {
    // Failures reach the caller of each request.
    db.onerror = () => undefined;
    db.onclose = () => onClosed?.();
    db.onversionchange = () => {
      db.close();
      onClosed?.();
    };
  }

  getObjectStore(name: string): OxDbObjectStore {
    return new OxDbObjectStore(this.db, name);
  }
}
