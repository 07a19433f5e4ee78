/*
 * Drives the store through its public methods and reads the outcome back from it or from a
 * subscription. Loaders and savers are plain functions that return observables made in the test,
 * so no server is involved. Stored lists are mostly compared with `toBe`, which tells which array
 * the store holds.
 */
import { TestBed } from '@angular/core/testing';
import { Subject, firstValueFrom, of, throwError } from 'rxjs';
import { OxSessionScope } from '@platform/session/session-scope';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { User } from '@client/data/records/session-records';
import { SlimInbox, SlimUser } from '@client/data/records/shared-records';
import { DataStoreService } from '@client/data/store/data-store-service';

const { Users, CustomFields, Freezes, SlimCustomFields, FormSetTemplatePackages } = DataStoreKeys;
/**
 * Both lists are shared by the tests, while `updateItem` and `deleteItem` work on the stored array
 * itself, so a test that calls those builds its own list.
 */
const full = [new User({ Id: 'u' })];
const slim = [new SlimUser({ Id: 'u' })];

describe('DataStoreService', () => {
  let store: DataStoreService;

  beforeEach(() => (store = TestBed.inject(DataStoreService)));

  // In the last row the empty list counts as short, since `every` holds for no elements. The full
  // list then makes the store look for a key by the member's name without `Slim`, which must lead
  // back to the same key.
  it.each([
    ['a short list does not replace a full one', Users, full, slim, full],
    ['a full list replaces a short one', Users, slim, full, full],
    [
      'a full list replaces a short one under a key named otherwise',
      FormSetTemplatePackages,
      [],
      full,
      full,
    ],
  ])('%s', (_rule, key, first, second, expected) => {
    store.setData(key, first);
    store.setData(key, second);

    expect(store.peek(key)).toBe(expected);
  });

  it('keeps the short list beside the full one where a key is made for it', () => {
    store.setData(CustomFields, full);
    store.setData(CustomFields, slim);

    expect(store.peek(SlimCustomFields)).toBe(slim);
  });

  // Five reads call the loader twice: the third because the stored list is short and `slim` isn't
  // set, the fifth because of `force`. The second accepts the short list, and the fourth finds the
  // full one that the third stored.
  it('loads what is missing, too thin or to be refreshed, and stores the answer', async () => {
    const loader = vi.fn(() => of(full));

    expect(await firstValueFrom(store.getData(Users))).toBeNull();
    store.setData(Users, slim);
    expect(await firstValueFrom(store.getData(Users, { loader, slim: true }))).toBe(slim);
    expect(await firstValueFrom(store.getData(Users, { loader }))).toBe(full);
    await firstValueFrom(store.getData(Users, { loader }));
    await firstValueFrom(store.getData(Users, { loader, force: true }));
    expect(loader).toHaveBeenCalledTimes(2);
  });

  it('stores neither an empty answer nor a failed one', async () => {
    const answer = store.getData(Users, { loader: () => of({ Result: null }) });
    const failure = store.getData(Users, { loader: () => throwError(() => 'failed') });

    expect(await firstValueFrom(answer)).toBeNull();
    await expect(firstValueFrom(failure)).rejects.toBe('failed');
    expect(store.hasSuppliedTypeData(Users)).toBe(false);
  });

  it.each([
    ['accepts a yes', true, true],
    ['accepts an answer without a result', { Result: null }, true],
    ['keeps what is stored when the server refuses', { Result: false }, false],
  ])('%s', async (_rule, answer, isChanged) => {
    const save = () => of(answer);
    store.setData(Freezes, [new SlimInbox({ Id: 'a', Name: 'old' }), new SlimInbox({ Id: 'b' })]);

    // The saver runs on subscription, so without awaiting the returned observable nothing would
    // change.
    await firstValueFrom(store.updateItem(Freezes, { Id: 'a', Name: 'new' }, save));
    await firstValueFrom(store.deleteItem(Freezes, 'b', save));

    const names = store.peek<SlimInbox[]>(Freezes)!.map((freeze) => freeze.Name);
    expect(names).toEqual(isChanged ? ['new'] : ['old', undefined]);
  });

  it('is emptied with the session, and ignores answers that come later', () => {
    const scope = TestBed.inject(OxSessionScope);
    const late = new Subject<User[]>();
    const received = vi.fn();
    store.setData(Users, full);
    store.setLoaded();
    // A full list is stored already, so without `force` the read would answer from the store and
    // never subscribe to `late`.
    store.getData(Users, { force: true, loader: () => late }).subscribe();

    scope.clear();
    late.next(full);
    store.getDataStoreSubject$(Users).subscribe(received);

    expect(store.hasData()).toBe(false);
    expect(received).not.toHaveBeenCalled();
    // Clearing doesn't end the key's stream: a subscriber still gets what the next session stores.
    store.setData(Users, full);
    expect(received).toHaveBeenCalledExactlyOnceWith(full);
  });
});
