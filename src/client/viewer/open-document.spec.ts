/*
 * Checks which loads `OpenDocument` starts, and what it holds after answers, failures, saves and
 * deletions. `setUp` replaces the requests: each load becomes an entry in `loads`, in the order of
 * asking, and stays open until a test calls its `answer` or `fail`. `open` and the return of the
 * network start a load at once, while reloads and ways to other places wait for timers or
 * promises, so tests advance the timers by 0 before they look at `loads`. The length of `loads`
 * also shows that nothing more was asked for.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Subject, of } from 'rxjs';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxSessionService } from '@platform/session/session-service';
import { ViewerEvents } from '@client/data/client-events';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { VyrEventService } from '@client/data/event-service';
import { DeleteItemsArgs } from '@client/data/proxies/search-results-service';
import { SearchService } from '@client/data/proxies/search-service';
import { ContentTypePackage } from '@client/data/records/content-type-records';
import { CachedViewRequest } from '@client/data/records/document-records';
import { BulkDataService } from '@client/data/store/bulk-data-service';
import { DataStoreService } from '@client/data/store/data-store-service';
import { ViewerDataModel } from '@client/data/viewer-data-model';
import { StepChanges } from '@client/workflow/tasks/step-changes';
import { setUpServerAccess, tearDownServerAccess } from '../../testing/server-access';
import { OpenDocument } from './open-document';

/** The viewer's document on a server that answers when the test says so. */
function setUp() {
  setUpServerAccess();
  const contentTypes = [new ContentTypePackage({ Id: 'type', DisplayMask: '{}' })];
  TestBed.inject(DataStoreService).setData(DataStoreKeys.ContentTypes, contentTypes);
  const loads: {
    request: CachedViewRequest;
    answer: (data?: ViewerDataModel) => ViewerDataModel;
    fail: (failure?: object) => void;
  }[] = [];
  vi.spyOn(TestBed.inject(BulkDataService), 'getViewerData').mockImplementation((request) => {
    // A series that is opened again is asked for without a version, so its document gets the id
    // `document unknown`, which the test of deletion relies on.
    const { VersionId: Id = 'unknown' } = request;
    const answers = new Subject<ViewerDataModel>();
    const document = { Document: { Id: `document ${Id}` }, Version: { Id } };
    const answer = (data = new ViewerDataModel({ DocumentPackage: document })) => {
      answers.next(data);
      answers.complete();
      return data;
    };
    // The default failure has no message from a server, so it counts as a load that could not be
    // asked for. Tests that want a refusal pass an object with `error.Message`.
    const fail = (failure: object = new Error('No answer')) => answers.error(failure);
    // The request is copied because `OpenDocument` keeps one object and overwrites its place and
    // version for each load; an earlier entry would otherwise show the values of a later one.
    loads.push({ request: new CachedViewRequest(request), answer, fail });
    return answers;
  });
  // Answers at once, so the series is already registered and stored when `open` returns.
  vi.spyOn(TestBed.inject(SearchService), 'setCachedViewData').mockReturnValue(of('view'));
  // Another call makes a second viewer document with the same storage and events, like a screen
  // opened later.
  const create = () => TestBed.runInInjectionContext(() => new OpenDocument());
  return { loads, create, document: create(), events: TestBed.inject(VyrEventService) };
}

describe('OpenDocument', () => {
  afterEach(tearDownServerAccess);

  it('loads once for all changes of one turn, and keeps pages that have not changed', async () => {
    const { document, events, loads } = setUp();
    document.open(['a']);
    const first = loads[0].answer();
    expect([document.package, document.pagesPackage]).toEqual([first, first]);

    // This event ends in `reloadDetails`, so together with the direct call there are two requests
    // in one turn, which `auditTime(0)` joins into one load.
    events.broadcast(ViewerEvents.RefreshMetaViewer);
    document.reloadDetails();
    await vi.advanceTimersByTimeAsync(0);
    expect(loads).toHaveLength(2);
    const second = loads[1].answer();
    expect(document.package).toBe(second);
    expect(document.pagesPackage).toBe(first);
    // The place is kept on the package whose pages are on show, here still the first;
    // `updatePlace` copies it to the newer one.
    first.pageViewed = 4;
    document.updatePlace();
    expect(second.pageViewed).toBe(4);

    // The first of these answers is dropped, but not that pages have changed.
    document.reload();
    await vi.advanceTimersByTimeAsync(0);
    document.reloadDetails();
    await vi.advanceTimersByTimeAsync(0);
    loads[2].answer();
    expect(document.package).toBe(second);
    // `reload` marks the pages as outdated, and only an answer that is shown takes the mark away.
    // So this answer replaces the pages although `reloadDetails` asked for it.
    const last = loads[3].answer();
    expect(document.pagesPackage).toBe(last);
  });

  it('comes anew after each change of its step, and of no other', async () => {
    const { document, loads } = setUp();
    document.open(['a']);
    const WFDocumentDataPackage = { WFDocument: { Id: 'wf' } };
    const DocumentPackage = { Version: { Id: 'a' }, WFDocumentDataPackage };
    loads[0].answer(new ViewerDataModel({ DocumentPackage }));
    for (const [id, count] of [
      ['other', 1],
      ['wf', 2],
    ] as const) {
      // The counts are totals: the first load is 1, the id of another step adds none, and the id
      // in the shown package adds one.
      TestBed.inject(StepChanges).ended.next(id);
      await vi.advanceTimersByTimeAsync(0);
      expect(loads).toHaveLength(count);
    }
  });

  it('makes up for a failed load once the network is back, with the document on show', async () => {
    const { document, loads } = setUp();
    const returnNetwork = () => window.dispatchEvent(new Event('online'));
    document.open(['a', 'b']);
    loads[0].answer();
    document.goToEntity(2);
    await vi.advanceTimersByTimeAsync(0);
    loads[1].fail();
    // The failed way to place 2 has set the place back to 1. Each return of the network makes one
    // try, and a try that fails leaves the next one possible.
    returnNetwork();
    loads[2].fail();
    returnNetwork();
    expect(loads[3].request).toMatchObject({ VersionId: 'a', ViewIndex: 1 });
    const later = loads[3].answer();
    expect(document.package).toBe(later);
    // The first answer ends the tries, so the network's return adds no fifth load.
    returnNetwork();
    expect(loads).toHaveLength(4);

    // A newer load takes its place.
    document.reload();
    await vi.advanceTimersByTimeAsync(0);
    loads[4].fail();
    // Starting this load cancels the tries that the failure before it has set up. It stays
    // unanswered, so neither the network nor a minute of waiting may add to the six.
    document.goToEntity(2);
    await vi.advanceTimersByTimeAsync(0);
    returnNetwork();
    await vi.advanceTimersByTimeAsync(60_000);
    expect(loads).toHaveLength(6);
  });

  it('makes up for a load that the server has failed at, within half a minute', async () => {
    const { document, loads } = setUp();
    const error = { error: { Message: 'The database is busy.' } };
    document.open(['a']);
    loads[0].fail(error);
    // Six tries, 5000 ms apart, follow the first load: 7 loads in 30 seconds. Each has to fail
    // before the next tick, since ticks are passed over while a try is open.
    for (let count = 2; count <= 7; count++) {
      await vi.advanceTimersByTimeAsync(5000);
      expect(loads).toHaveLength(count);
      loads.at(-1)!.fail(error);
    }
    await vi.advanceTimersByTimeAsync(60_000);
    expect(loads).toHaveLength(7);

    // A new load that fails gets its own tries: the eighth load fails, the ninth is answered after
    // 5 seconds, and that ends them.
    document.reload();
    await vi.advanceTimersByTimeAsync(0);
    loads.at(-1)!.fail(error);
    await vi.advanceTimersByTimeAsync(5000);
    const later = loads.at(-1)!.answer();
    await vi.advanceTimersByTimeAsync(60_000);
    expect([document.package, loads.length]).toEqual([later, 9]);
  });

  it('is ready only with the wanted document, and stays as it is when an answer has none', async () => {
    const { document, loads } = setUp();
    document.open(['a', 'b']);
    expect(document.isReady).toBe(false);
    const first = loads[0].answer();
    expect(document.isReady).toBe(true);

    document.goToEntity(2);
    await vi.advanceTimersByTimeAsync(0);
    expect(document.isReady).toBe(false);
    // An answer without a document is treated as a failure: the place goes back from 2 to 1 and
    // the earlier package stays.
    loads[1].answer(new ViewerDataModel());
    expect([document.isReady, document.package, document.entityViewed]).toEqual([true, first, 1]);
  });

  it('is not ready while a way to another document waits for a save', async () => {
    const { document, loads } = setUp();
    document.open(['a', 'b', 'c']);
    loads[0].answer();
    const saves: ((isSaved: boolean) => void)[] = [];
    vi.spyOn(document.fields, 'save').mockImplementation(
      () => new Promise((resolve) => saves.push(resolve)),
    );
    const states: boolean[] = [];
    const settle = async (isSaved: boolean) => {
      saves.shift()!(isSaved);
      await vi.advanceTimersByTimeAsync(0);
      states.push(document.isReady);
    };
    // Both ways start from place 1, because the place changes only once a save has succeeded. The
    // document is ready again when the second has ended, not the first.
    document.goToEntity(2);
    document.goToEntity(3);
    await settle(false);
    await settle(false);
    // The way to another screen may be given up.
    const way = document.mayLeave().subscribe();
    states.push(document.isReady);
    way.unsubscribe();
    states.push(document.isReady);
    expect([states, loads.length]).toEqual([[false, true, false, true], 1]);

    // The save of this way never settles. `open` forgets the waiting ways, or the new document
    // would never be ready.
    document.goToEntity(2);
    document.open(['d']);
    loads[1].answer();
    expect(document.isReady).toBe(true);
  });

  it('passes over what the server refuses, but not what could not be asked for', async () => {
    const { document, loads } = setUp();
    document.open(['a', 'b', 'c', 'd']);
    loads[0].answer();
    const goTo = async (place: number) => {
      document.goToEntity(place);
      await vi.advanceTimersByTimeAsync(0);
      return loads.at(-1)!;
    };
    // Places 2 and 4 are now refused, one by a message and one by an empty answer. The next wish
    // for 2 therefore goes to 3, the nearest one left after place 1.
    (await goTo(2)).fail({ error: { Message: 'It is gone.' } });
    (await goTo(4)).answer(new ViewerDataModel());
    expect(document.entityViewed).toBe(1);
    (await goTo(2)).fail();
    // Nor does it matter that the same document comes anew meanwhile.
    await vi.advanceTimersByTimeAsync(5000);
    // This answer brings the document at place 1 again, which keeps the refused places; otherwise
    // the next wish for 2 would ask for 2 instead of 3.
    loads.at(-1)!.answer();
    (await goTo(2)).answer();
    expect(document.entityViewed).toBe(3);

    // From another document, each place is asked for again.
    const tryAll = async (...places: number[]) => {
      // Empty answers leave the document at 3 and add each place to the refused ones. Forward
      // there is only 4, so it is asked for twice; backward come 2, then 1, then 2 again as
      // nothing is left.
      const asked: unknown[] = [];
      for (const place of places) {
        const load = await goTo(place);
        asked.push(load.request.VersionId);
        load.answer(new ViewerDataModel());
      }
      return asked;
    };
    // Where there is nothing else, the server says once more why.
    expect(await tryAll(4, 4, 2, 2, 2)).toEqual(['d', 'd', 'b', 'a', 'b']);
    // `reload` forgets the refused places, so 2 is tried before 1 once more.
    document.reload();
    await vi.advanceTimersByTimeAsync(0);
    loads.at(-1)!.answer();
    expect(await tryAll(2, 2)).toEqual(['b', 'a']);
  });

  it('opens the last series again, but not that of another user', () => {
    const { create, document, loads } = setUp();
    document.open(['a', 'b', 'a']);
    const reopened = create();
    reopened.open([]);
    // The series is stored without its duplicate, so three versions come back as two.
    expect(reopened.numSeries).toBe(2);
    expect(loads[1].request).toMatchObject({ CachedViewId: 'view', ViewIndex: 1 });
    expect(loads[1].request.VersionId).toBeUndefined();

    // Put back after the change of user, so that the series is surely in the storage and only its
    // `owner` can keep it from being opened.
    const series = TestBed.inject(OxLocalStorageService).get('ViewerData');
    TestBed.inject(OxSessionService).setConnection({ username: 'bob' });
    TestBed.inject(OxLocalStorageService).set('ViewerData', series);
    const ofOther = create();
    ofOther.open([]);
    expect([ofOther.isMissing, loads.length]).toEqual([true, 2]);
  });

  it('shows nothing once its document is deleted, also at an address that names none', async () => {
    const { create, document, events, loads } = setUp();
    vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
    document.open(['a', 'b']);
    const reopened = create();
    reopened.open([]);
    loads[1].answer();
    const remove = (...DocumentIds: string[]) =>
      events.broadcast(ViewerEvents.Delete, new DeleteItemsArgs({ DocumentIds }));
    // The user has gone on before the server had deleted it.
    reopened.goToEntity(2);
    await vi.advanceTimersByTimeAsync(0);
    // While the way to place 2 is under way, deleting the document that is being left changes
    // nothing. After the answer its id no longer matches, so the second event has no effect
    // either.
    remove('document unknown');
    const next = { Document: { Id: 'next' }, Version: { Id: 'b' } };
    const shown = loads[2].answer(new ViewerDataModel({ DocumentPackage: next }));
    remove('document unknown');
    expect([reopened.isMissing, reopened.package]).toEqual([false, shown]);
    remove('next');
    expect([reopened.isMissing, reopened.package]).toEqual([true, undefined]);
  });
});
