import { Injectable } from '@angular/core';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxDbConnection } from './db-connection';
import { OxDbSchema } from './db-schema';

interface OxDbStorageModel extends OxModel {
  /** How long opening a database may take, in milliseconds. */
  timeout: number;
}

/** Opens the databases of the web view and keeps their connections. */
@Injectable({ providedIn: 'root' })
export class OxDbStorageService extends OxServiceBase<OxDbStorageModel> {
  private readonly schemas = new Map<string, OxDbSchema>();
  private readonly connections = new Map<string, OxDbConnection>();

  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  override getDefaultModel(): OxDbStorageModel {
    return { objectName: 'OxDbStorageService', configKey: 'ox.db.storage', timeout: 1500 };
  }

  get timeout(): number {
    return this.model.timeout;
  }

  /** Makes the schema by which a database is created and upgraded. */
  createSchema(name: string): OxDbSchema {
    const schema = new OxDbSchema(name);
    this.schemas.set(name, schema);
    return schema;
  }

  /** The connection kept for the name, whatever its version, else a new one. */
  openDatabase(name: string, version: number): Promise<OxDbConnection> {
    const known = this.connections.get(name);
    if (known) {
      return Promise.resolve(known);
    }
    return new Promise((resolve, reject) => {
      const request = indexedDB.open(name, version);
      const timer = setTimeout(
        () =>
          reject(
            new Error(
              `Database ${name} v${version} could not be opened. This may be a conflict between multiple tabs.`,
            ),
          ),
        this.timeout,
      );
      const fail = (reason: unknown) => {
        clearTimeout(timer);
        reject(reason);
      };
      request.onblocked = () =>
        fail(new Error(`Database ${name} could not be opened because the request is blocked.`));
      request.onerror = fail;
      request.onupgradeneeded = ({ oldVersion }) => {
        const schema = this.schemas.get(name);
        if (!schema) {
          fail(new Error(`No database schema with the id ${name} has been defined.`));
          // Without its stores the database would be of no use, yet look up to date.
          request.transaction!.abort();
          return;
        }
        const results: unknown[] = [];
        for (let step = oldVersion + 1; step <= version; step++) {
          results.push(schema.upgrade(request.result, step));
        }
        Promise.all(results).catch(fail);
      };
      request.onsuccess = () => {
        clearTimeout(timer);
        const connection = new OxDbConnection(request.result, () => {
          if (this.connections.get(name) === connection) {
            this.connections.delete(name);
          }
        });
        // A success that comes too late for its caller serves the next one.
        this.connections.set(name, connection);
        resolve(connection);
      };
    });
  }

  /** Forgets the connection of a database without closing it. */
  closeDatabase(name: string): void {
    this.connections.delete(name);
  }

  deleteDatabase(name: string): Promise<void> {
    return new Promise((resolve, reject) => {
      const request = indexedDB.deleteDatabase(name);
      const fail = (event: Event) =>
        reject(new Error(`An error occurred while deleting database ${name}: ${event.type}`));
      request.onsuccess = () => resolve();
      request.onerror = fail;
      request.onblocked = fail;
      request.onupgradeneeded = fail;
    });
  }
}
