/*
 * Checks how browser databases are opened, upgraded and deleted, and how records are read and
 * written, against the in-memory IndexedDB that fake-indexeddb installs globally. The storage
 * tests use a database name of their own, register a schema, and go through the service to a
 * connection and its store. The last test reaches storage through the data view model instead.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import 'fake-indexeddb/auto';
import { OxDataViewModelService } from '../data-view-model-service';
import { OxDbStorageService } from './db-storage-service';

describe('OxDbStorageService', () => {
  let storage: OxDbStorageService;
  let names = 0;
  let name: string;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    storage = TestBed.inject(OxDbStorageService);
    // The counter runs on between tests because the in-memory databases outlive a single one; a
    // reused name would find its upgrade steps already done.
    name = `test-${names++}`;
  });

  const define = () => {
    const steps: number[] = [];
    const schema = storage.createSchema(name);
    schema.defineVersion(1, (database) => {
      steps.push(1);
      database.createObjectStore('things', { keyPath: 'id' }).createIndex('kind', 'kind');
    });
    schema.defineVersion(3, () => void steps.push(3));
    return steps;
  };

  it('brings a database up to date once, and gives its connection to everyone', async () => {
    const steps = define();
    // Version 2 has no step and is passed over, so opening at 3 runs 1 and 3.
    const connection = await storage.openDatabase(name, 3);
    expect(await storage.openDatabase(name, 4)).toBe(connection);
    expect(steps).toEqual([1, 3]);
    // Another page that deletes the database ends the connection; the next open makes a new one.
    await storage.deleteDatabase(name);
    expect(await storage.openDatabase(name, 1)).not.toBe(connection);
    expect(steps).toEqual([1, 3, 1]);
  });

  it('creates nothing for a database without a schema', async () => {
    await expect(storage.openDatabase(name, 1)).rejects.toThrow(
      `No database schema with the id ${name} has been defined.`,
    );
    // Aborting the upgrade undoes the creation. An empty database left at version 1 would keep
    // step 1 from running below.
    expect((await indexedDB.databases()).map((database) => database.name)).not.toContain(name);
    define();
    expect((await storage.openDatabase(name, 1)).db.objectStoreNames).toContain('things');
  });

  it('reads and writes records, also by index', async () => {
    define();
    const things = (await storage.openDatabase(name, 1)).getObjectStore('things');
    // Destructuring takes each text apart by character: '1a' gives id '1' and kind 'a'.
    for (const [id, kind] of ['1a', '2b', '3a']) {
      await things.add({ id, kind });
    }
    expect(await things.queryByIndex('kind', 'a')).toHaveLength(2);
    expect(await things.openCursor(null, 'prev')).toEqual((await things.getAll()).reverse());
    await things.deleteByIndex('kind', 'a');
    expect(await things.getAllKeys()).toEqual(['2']);
    // The id is taken, so the add fails and the stored record stays.
    await expect(things.add({ id: '2' })).rejects.toThrow(/^Request error occurred on things\. "/);
    expect(await things.index('kind').getKey('b')).toBe('2');
  });

  it('keeps the rows of a data view and brings them back', async () => {
    const model = TestBed.inject(OxDataViewModelService);
    model.add('Orders', [{ name: 'a' }]);
    await model.save('Orders');
    model.view('Orders')!.set('name', 'b');
    await model.save('Orders');
    model.remove('Orders');
    await model.load('Orders');
    expect(model.viewData('orders').map((row) => row['name'])).toEqual(['b']);
    await expect(model.load('Nothing')).rejects.toThrow();
  });
});
