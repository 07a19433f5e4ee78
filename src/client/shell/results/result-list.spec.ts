/*
 * Drives a ResultList by hand from request to answer, and compares its state with what it has
 * written to the data store. Server calls are held open as subjects, so a test decides when one
 * answers or fails, and can start another search in between. Calls are looked up by position, so
 * an added search or refresh shifts the indexes that later expectations use.
 */
import { ErrorHandler, Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxConnectivityService } from '@platform/session/rest/connectivity-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import type { ListAnswer } from '@client/data/proxies/workflow-service';
import { SearchRequest } from '@client/data/records/search-records';
import { DataStoreService } from '@client/data/store/data-store-service';
import { ResultList } from './result-list';

@Injectable({ providedIn: 'root' })
class TestList extends ResultList {
  readonly calls: { request: SearchRequest; answer: Subject<ListAnswer> }[] = [];

  protected override load(request: SearchRequest): Observable<ListAnswer> {
    const answer = new Subject<ListAnswer>();
    this.calls.push({ request, answer });
    return answer;
  }

  /**
   * Answers the newest call only. Each character becomes the Id of one row, so 'ab' gives two
   * rows, while '' gives an empty list of rows and not a missing one.
   */
  answer(ids: string, Total: number): void {
    const { answer } = this.calls.at(-1)!;
    answer.next({ Results: [...ids].map((Id) => ({ Id })), Total });
    answer.complete();
  }
}

describe('ResultList', () => {
  const handleError = vi.fn();
  // Its observed flag shows whether a list is still waiting to refresh itself.
  const serverMayBeBack = new Subject<void>();
  const requestFor = (TextCriteria: string) =>
    new SearchRequest({ TextCriteria, Start: 0, SaveAsRecent: true });

  /** The text of the request and the ids of the rows that actions would work on. */
  function stored(): string {
    const store = TestBed.inject(DataStoreService);
    const request = store.peek<SearchRequest>(DataStoreKeys.SearchRequest);
    const result = store.peek<ListAnswer>(DataStoreKeys.SearchResult);
    return `${request?.TextCriteria} ${request?.Start} ${result?.Results?.map(({ Id }) => Id).join('')}`;
  }

  beforeEach(() => {
    handleError.mockClear();
    TestBed.configureTestingModule({
      providers: [
        { provide: OxConnectivityService, useValue: { serverMayBeBack } },
        { provide: ErrorHandler, useValue: { handleError } },
        {
          provide: GlobalErrorHandler,
          useValue: { extractMessage: ({ message }: Error) => message },
        },
      ],
    });
  });

  it('keeps rows and request until the newest search has its answer', () => {
    const list = TestBed.inject(TestList);
    list.search(requestFor('oak')).subscribe();
    expect(list.request).toBeUndefined();
    list.answer('ab', 2);
    expect(stored()).toBe('oak 0 ab');

    list.search(requestFor('late')).subscribe();
    list.search(requestFor('ash')).subscribe();
    // Calls 1 and 2 are 'late' and 'ash'. The newer search has unsubscribed from the older one,
    // whose answer can no longer replace anything.
    expect(list.calls[1].answer.observed).toBe(false);
    // The rows of 'oak' are there, so this failure goes to the error handler, and 'ash' is no
    // longer awaited.
    list.calls[2].answer.error(new Error());
    expect(handleError).toHaveBeenCalledTimes(1);
    expect(stored()).toBe('oak 0 ab');
    list.search(requestFor('elm')).subscribe();
    // A change elsewhere must not bring the former search back.
    list.refresh().subscribe();
    expect([list.wanted, list.calls[4].request].map((wanted) => wanted?.TextCriteria)).toEqual([
      'elm',
      'elm',
    ]);
    // Who left in the meantime finds what they asked for on the way back.
    list.stop();
    expect([list.isBusy, stored()]).toEqual([false, 'oak 0 ab']);
    // Stopping has kept 'elm' as the awaited request, so refresh runs it and not 'oak', which the
    // rows belong to.
    list.refresh().subscribe();
    list.answer('c', 1);
    expect(stored()).toBe('elm 0 c');

    // The rows are old until an answer comes, however often that takes. One failure is told.
    handleError.mockClear();
    list.noteChange();
    list.refresh().subscribe();
    list.calls.at(-1)!.answer.error(new Error());
    serverMayBeBack.next();
    list.calls.at(-1)!.answer.error(new Error());
    // Calls 6 and 7 have failed. The second failure is caught inside the waiting subscription,
    // which therefore lives on for the next signal and is not set up twice.
    expect([list.isDue, list.calls.length]).toEqual([true, 8]);
    serverMayBeBack.next();
    list.answer('d', 1);
    expect([list.isDue, stored()]).toEqual([false, 'elm 0 d']);
    // New rows end the wait, so a further signal would not cause a call.
    expect([handleError.mock.calls.length, serverMayBeBack.observed]).toEqual([1, false]);

    // Nothing may act on the search of another screen.
    list.clear();
    // clear leaves the data store as it is. It is show that deletes both entries, since it finds
    // no request.
    list.show();
    expect(stored()).toBe('undefined undefined undefined');
  });

  it('knows a failure from an answer that there is nothing, as long as there are no rows', () => {
    const list = TestBed.inject(TestList);
    const search = (text: string, answer: ListAnswer | false) => {
      list.search(requestFor(text)).subscribe();
      list.calls.at(-1)!.answer.next(answer as ListAnswer);
      list.calls.at(-1)!.answer.complete();
      return [list.question.failure, list.isCounted, stored()];
    };
    const error = 'An error has occurred.';
    // Without former rows the failure is kept in the question and does not reach the error
    // handler. The request stays awaited and never becomes the list's own, so the store has
    // neither entry.
    expect(search('oak', false)).toEqual([error, false, 'undefined undefined undefined']);
    expect(list.wanted?.TextCriteria).toBe('oak');
    expect(search('ash', { Total: 0 })).toEqual(['', true, 'ash 0 ']);
    // A Total of 3 without Results counts as a failure, unlike the Total of 0 above. The store
    // still has 'ash', the last request that was answered.
    expect(search('elm', { Total: 3 })).toEqual([error, false, 'ash 0 ']);
    // Another try is one at the search that failed, whose failure says nothing about the next.
    list.refresh().subscribe();
    // refresh passes the very object that is awaited, by which search knows to keep the failure
    // text. The request for 'fir' is another object and clears it.
    expect([list.wanted?.TextCriteria, list.question.failure]).toEqual(['elm', error]);
    list.search(requestFor('fir')).subscribe();
    expect([list.question.failure, list.isCounted]).toEqual(['', false]);
    list.answer('a', 1);
    expect(list.isCounted).toBe(true);
    expect(handleError).not.toHaveBeenCalled();
  });

  it('loads further rows one block at a time, until an empty one', () => {
    const list = TestBed.inject(TestList);
    list.search(requestFor('oak')).subscribe();
    list.answer('ab', 5);
    list.loadMore().subscribe();
    list.loadMore().subscribe();
    // The second loadMore found the list busy and completed without a call.
    expect(list.calls).toHaveLength(2);
    expect(list.calls[1].request).toMatchObject({ Start: 2, SaveAsRecent: false });
    list.calls[1].answer.error(new Error());

    list.loadMore().subscribe();
    list.answer('cd', 5);
    // The failed block left the rows alone, so this one began at 2 again. The stored Start is
    // still 0 because loadMore changes only a copy of the request.
    expect(stored()).toBe('oak 0 abcd');
    list.loadMore().subscribe();
    list.answer('', 5);
    // An empty block makes the number of rows the total, here 4 in place of the server's 5.
    // Otherwise the list would go on asking for a row that never comes.
    expect(list.hasMore).toBe(false);

    // The constructor has registered clear with the session scope, so the rows end with the
    // session.
    TestBed.inject(OxSessionScope).clear();
    expect(list.rows).toEqual([]);
  });
});
