/*
 * Runs the settings service against the test environment's local storage, so that what callers
 * read back can be compared with the exact JSON text left under an item name. Storage is emptied
 * before each test, since items written by one would otherwise be read by the next. The last test
 * makes storage methods throw, and restores them before its final write.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxStoreMode } from '../enums/object-enums';
import { OxLocalStorageService } from './local-storage-service';

describe('OxLocalStorageService', () => {
  let storage: OxLocalStorageService;

  beforeEach(() => {
    localStorage.clear();
    // The settings service injects the configuration loader, which builds its own client from the
    // HttpBackend provided here.
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    storage = TestBed.inject(OxLocalStorageService);
  });

  it('keeps the settings of a scope in one item', () => {
    storage.set('a.b.c', 5);
    expect(localStorage.getItem('appData')).toBe('{"a":{"b":{"c":5}}}');
    expect(storage.get('a.b')).toEqual({ c: 5 });
    expect(storage.get('a.x.y')).toBeUndefined();
    storage.merge('a.b', { d: 6 });
    expect(storage.get('a.b')).toEqual({ c: 5, d: 6 });
    storage.clear('a.b');
    // No default exists at "a.b", so undefined is set there and JSON.stringify drops the key; the
    // parent record "a" stays.
    expect(localStorage.getItem('appData')).toBe('{"a":{}}');
    storage.clear();
    expect(localStorage.getItem('appData')).toBeNull();
  });

  it('keeps the scopes apart', () => {
    const user = { storeMode: OxStoreMode.user, userId: 'ann' };
    const session = { storeMode: OxStoreMode.session };
    storage.set('size', 1);
    storage.set('size', 2, user);
    storage.set('size', 3, session);
    expect([storage.get('size'), storage.get('size', user), storage.get('size', session)]).toEqual([
      1, 2, 3,
    ]);
    expect(localStorage.getItem('ann')).toBe('{"size":2}');
  });

  it('restores defaults without letting callers change them', () => {
    storage.model.settings = { recent: { ids: [1] } };
    storage.get<number[]>('recent.ids')!.push(2);
    // The stored empty list makes sure that the clear below has something to replace with the
    // default.
    storage.set('recent.ids', []);
    storage.clear('recent.ids');
    expect(storage.get('recent.ids')).toEqual([1]);
  });

  it('survives damaged and hostile input', () => {
    localStorage.setItem('appData', '{"a":');
    expect(storage.get('a')).toBeUndefined();
    storage.set('a', 'text');
    // The text at "a" can't hold a field, so a record takes its place.
    storage.set('a.b', 1);
    storage.set('__proto__.polluted', 1);
    expect(storage.getSettings()).toEqual({ a: { b: 1 } });
    expect(({} as Record<string, unknown>)['polluted']).toBeUndefined();
  });

  it.each([
    ['full', ['setItem']],
    ['blocked', ['setItem', 'getItem', 'removeItem']],
  ] as const)('goes on without storage when that is %s', (_state, refused) => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    // This older text stays in storage; reads must prefer the refused text held in memory.
    storage.set('a', 'stored');
    const refusals = refused.map((method) =>
      vi.spyOn(Storage.prototype, method as 'getItem').mockImplementation(() => {
        throw new DOMException('No storage here.');
      }),
    );
    storage.set('a', 1);
    storage.set('b', 2);
    expect(storage.getSettings()).toEqual({ a: 1, b: 2 });
    expect(warn).toHaveBeenCalledOnce();

    refusals.forEach((refusal) => refusal.mockRestore());
    storage.set('b', 3);
    // The write starts from the text in memory, which is why "a" is 1 and not "stored".
    expect(localStorage.getItem('appData')).toBe('{"a":1,"b":3}');
  });
});
