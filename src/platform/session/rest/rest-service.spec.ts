/*
 * Exercises the REST service together with the connectivity service behind it, while test doubles
 * stand in for the HTTP backend, the dialogs and the message panel. Each test calls setUp, makes
 * calls, plays the server's answers by hand and, where waiting matters, moves a fake clock. What a
 * caller receives gathers in a list per call; open dialogs, open panels and broadcast events
 * gather in arrays that setUp creates anew. The order of answers and clock steps matters: a
 * scheduled retry can be answered only after the clock has reached it.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OX_MESSAGE_PANEL_PORT } from '@platform/core/ports/message-panel-port';
import type { OxMessagePanelMessage } from '@platform/core/ports/message-panel-port';
import { resolveServerUrl } from '@platform/core/utils/addresses';
import { OxSessionScope } from '../session-scope';
import { OxConnectivityService, OxOutageAbandonedError } from './connectivity-service';
import type { OxRestCallOptions } from './rest-call';
import { OxRestService } from './rest-service';

const base = 'https://server/';
/** What the browser makes of a lost connection; the testing module knows only its older form. */
const noAnswer = new TypeError('Failed to fetch') as never;

/** A REST service whose server is played by the test, with the dialogs and the panel it opens. */
function setUp() {
  // Comes before the services are created, so that their timers and dates run on the fake clock
  // from the start.
  vi.useFakeTimers();
  // Keeps logged failures out of the test output and records them; the last test searches these
  // records for the secret.
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const dialogs: { isClosed: boolean }[] = [];
  const panels: OxMessagePanelMessage[] = [];
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      {
        provide: OxDialogService,
        useValue: {
          progress: () => {
            const dialog = {
              isClosed: false,
              close: () => dialogs.splice(dialogs.indexOf(dialog)),
            };
            dialogs.push(dialog);
            return dialog;
          },
        },
      },
      {
        provide: OX_MESSAGE_PANEL_PORT,
        useValue: {
          // An open panel stays in the list until the returned function is called, so the list's
          // length tells whether the user is being asked.
          open: (message: OxMessagePanelMessage) => {
            panels.push(message);
            return () => panels.splice(panels.indexOf(message), 1);
          },
        },
      },
    ],
  });
  const rest = TestBed.inject(OxRestService);
  // Without a server the service addresses are empty, and no request would match the addresses
  // under `base`.
  rest.restore(resolveServerUrl('server'));
  const http = TestBed.inject(HttpTestingController);
  const events: string[] = [];
  const connectivity = TestBed.inject(OxConnectivityService);
  TestBed.inject(OxEventService)
    .onEvents([OxEvents.OxConnectivityLost, OxEvents.OxSessionTriggerLogout])
    .subscribe(({ key, data }) => {
      events.push(data === undefined ? key : `${key} ${data}`);
      // The state must already agree with the event when listeners hear it. The logout event
      // carries no data and must find the connection no longer counted as lost.
      expect(connectivity.isConnectivityLost).toBe(data ?? false);
    });

  /** Calls an operation and collects what its caller hears. */
  const call = (path: string, options: OxRestCallOptions = {}) => {
    const heard: unknown[] = [];
    // The options come last so that a test can turn the token back on. Values and errors land in
    // the same list, so its length also shows that a caller heard only one thing.
    const subscription = rest
      .post('Svc', path, '{}', { disableToken: true, ...options })
      .subscribe({ next: (value) => heard.push(value), error: (error) => heard.push(error) });
    return { heard, subscription };
  };
  // `expectOne` fails unless exactly one such request is open, and takes it out of the open ones.
  // Each answer thus also checks that the request was sent, and sent once.
  const answer = (path: string, body: unknown) =>
    http.expectOne(`${base}Svc/${path}`).flush(body as string);
  const fail = (path: string, status: number, body: string | object = '') =>
    http.expectOne(`${base}Svc/${path}`).flush(body, { status, statusText: 'Failed' });
  // Reaches the service as an error response with status 0 whose body is the browser's error.
  const loseAnswer = (path: string) => http.expectOne(`${base}Svc/${path}`).error(noAnswer);
  return { rest, http, dialogs, panels, events, call, answer, fail, loseAnswer };
}

afterEach(() => {
  // Fails a test that leaves a request unmatched. Cancelled requests count too, so a test that
  // abandons one must still match it.
  TestBed.inject(HttpTestingController).verify();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

describe('an outage', () => {
  it('holds all calls and sends them in their order once one gets through', () => {
    const { dialogs, events, call, answer, fail, http } = setUp();
    const first = call('First');
    fail('First', 503);
    const second = call('Second');
    expect(dialogs).toHaveLength(1);
    http.expectNone(`${base}Svc/Second`);
    // The user has closed it, and does something else.
    dialogs.pop()!.isClosed = true;
    // The closed dialog was taken out of the list above, so the one counted next is new, opened
    // because another call has to wait.
    const third = call('Third');
    expect(dialogs).toHaveLength(1);

    vi.advanceTimersByTime(1000);
    answer('First', 1);
    expect(first.heard).toEqual([1]);
    expect(dialogs).toHaveLength(0);
    expect(events).toEqual(['OX_CONNECTIVITY_LOST true', 'OX_CONNECTIVITY_LOST false']);

    // The clock moves a little before the held calls are looked for. One match then takes both, in
    // the order in which they were sent.
    vi.advanceTimersByTime(10);
    const sent = http.match(() => true);
    expect(sent.map(({ request }) => request.url.split('/').pop())).toEqual(['Second', 'Third']);
    sent.forEach((request, index) => request.flush(index + 2));
    expect([second.heard, third.heard]).toEqual([[2], [3]]);
  });

  it('asks the user after the fourth try, and starts over on request', () => {
    const { dialogs, panels, call, answer, fail } = setUp();
    const { heard } = call('Get');
    fail('Get', 504);
    // The waits add up: the retries fall due 1, 5, 13 and 29 seconds after the first failure. No
    // panel may be open before the fourth has failed.
    for (const seconds of [1, 4, 8, 16]) {
      expect(panels).toHaveLength(0);
      vi.advanceTimersByTime(seconds * 1000);
      fail('Get', 502);
    }
    expect(dialogs).toHaveLength(0);
    expect(panels).toHaveLength(1);

    // The first button sends the call again at once, as the next failure is played without moving
    // the clock. The waits then start over at one second.
    panels[0].buttons[0].oxOnClick();
    expect(panels).toHaveLength(0);
    fail('Get', 503);
    vi.advanceTimersByTime(1000);
    answer('Get', 'back');
    expect(heard).toEqual(['back']);
  });

  it('ends with every waiting call when the user gives up', () => {
    const { rest, panels, events, call, answer, fail } = setUp();
    const first = call('First');
    fail('First', 503);
    const second = call('Second');
    vi.advanceTimersByTime(1000);
    // Moves only the date; no timer runs. The first retry therefore fails 16 seconds into the
    // outage, and the panel opens after one retry instead of four.
    vi.setSystemTime(Date.now() + 15_000);
    fail('First', 503);
    panels[0].buttons[1].oxOnClick();

    for (const { heard } of [first, second]) {
      expect(heard).toEqual([expect.any(OxOutageAbandonedError)]);
    }
    // The first event, the loss itself, is left out. The connection must be reported as back
    // before the logout is triggered.
    expect(events.slice(1)).toEqual([
      'OX_CONNECTIVITY_LOST false',
      'OX_EVENT_SESSION_TRIGGER_LOGOUT',
    ]);
    // Giving up leaves no outage behind: a new call goes straight out, and to the same server.
    const next = call('Next');
    answer('Next', 1);
    expect(next.heard).toEqual([1]);
    expect(rest.urlResolver.serverUrl).toBe('https://server');
  });

  // Both rows are answers from a server that is there, so the outage ends and the failure goes to
  // its caller. The second has status 0 like a lost answer, but its body is an object from the
  // server and not the browser's error.
  it.each([
    ['a failure', 500, ''],
    ['an error that the server tells in a good answer', 0, { Message: 'Wrong password' }],
  ])('ends with %s', (_answer, status, body) => {
    const { call, answer, fail } = setUp();
    const first = call('First');
    fail('First', 503);
    const second = call('Second');
    vi.advanceTimersByTime(1000);
    fail('First', status, body);
    expect(first.heard).toEqual([expect.stringContaining(`${status} - `)]);
    vi.advanceTimersByTime(1);
    answer('Second', 2);
    expect(second.heard).toEqual([2]);
  });

  it('goes on while no answer comes at all, and loses no call, not even after a false end', () => {
    const { events, call, answer, fail, loseAnswer } = setUp();
    const underWay = call('UnderWay');
    const first = call('First');
    fail('First', 503);
    // This call was sent before the outage began. Its lost answer must not reach its caller, but
    // make it wait with the others.
    loseAnswer('UnderWay');
    const second = call('Second');
    vi.advanceTimersByTime(1000);
    loseAnswer('First');
    vi.advanceTimersByTime(4000);
    answer('First', 1);
    vi.advanceTimersByTime(1);
    // The outage has just been declared over when this answer is lost. The call must wait again,
    // for one second, instead of failing.
    loseAnswer('UnderWay');
    vi.advanceTimersByTime(1000);
    answer('UnderWay', 2);
    vi.advanceTimersByTime(1);
    answer('Second', 3);
    expect([first.heard, underWay.heard, second.heard]).toEqual([[1], [2], [3]]);
    // Two outages, each with one event for the loss and one for the return.
    expect(events).toHaveLength(4);
  });

  it('ends when nobody waits any more, and passes on to the next call until then', () => {
    const { dialogs, call, answer, fail } = setUp();
    const first = call('First');
    fail('First', 503);
    const second = call('Second');
    // The call that was being retried is gone, so the retry due after one second must be made with
    // the second call instead.
    first.subscription.unsubscribe();
    vi.advanceTimersByTime(1000);
    fail('Second', 503);
    second.subscription.unsubscribe();
    expect(dialogs).toHaveLength(0);
    const third = call('Third');
    answer('Third', 3);
    expect(third.heard).toEqual([3]);
  });

  it('never repeats work that may run only once and may have been done', () => {
    const { dialogs, call, fail, loseAnswer } = setUp();
    const options = { runOnce: true, returnErrorObject: true };
    // The lists are filled later, when the failures are played; only their references are
    // collected here.
    const heard = [call('Create', options), call('Send', options)].map((made) => made.heard);
    // With status 504 or no answer the server may have begun the work, so both calls fail at once
    // and no outage dialog opens. A 503 is different: the next test shows such a call being held.
    fail('Create', 504);
    loseAnswer('Send');
    expect(heard.flat()).toEqual([
      expect.objectContaining({ status: 504, mayHaveRun: true }),
      expect.objectContaining({ status: 0, mayHaveRun: true }),
    ]);
    expect(dialogs).toHaveLength(0);
  });

  it('holds work that may run only once until the server is known to be back', () => {
    const { call, answer, fail, http } = setUp();
    const first = call('Create', { runOnce: true });
    fail('Create', 503);
    const second = call('Send', { runOnce: true });
    vi.advanceTimersByTime(1000);
    // The retry does not repeat the operation but asks for its folder: `Svc/Create` becomes
    // `Svc/`.
    http.expectOne(`${base}Svc/`).error(noAnswer);
    vi.advanceTimersByTime(4000);
    // Even a 404 proves that the server answers again. Only then are the two held operations sent,
    // each once.
    fail('', 404);
    vi.advanceTimersByTime(2);
    answer('Create', 1);
    answer('Send', 2);
    expect([first.heard, second.heard]).toEqual([[1], [2]]);
  });

  it('reaches a caller at once that handles the status itself', () => {
    const { call, fail, dialogs } = setUp();
    const { heard } = call('Get', { retryOptions: { ignoreErrorCodes: [503] } });
    fail('Get', 503);
    expect(heard).toHaveLength(1);
    expect(dialogs).toHaveLength(0);
  });

  it('drops the calls of a session that has ended', () => {
    const { call, fail, http } = setUp();
    const { heard } = call('Get');
    fail('Get', 503);
    TestBed.inject(OxSessionScope).clear();
    expect(heard).toEqual([expect.any(OxOutageAbandonedError)]);
    // Far longer than the first retry's wait, so a timer that survived the end of the session
    // would show itself by a request.
    vi.advanceTimersByTime(60_000);
    http.expectNone(`${base}Svc/Get`);
  });
});

describe('the signal to ask again', () => {
  it('comes to all at once, as soon as the server answers or after a while', () => {
    const { call, answer, loseAnswer } = setUp();
    const connectivity = TestBed.inject(OxConnectivityService);
    const signals = [vi.fn(), vi.fn()];
    const followers = signals.map((signal) => connectivity.serverMayBeBack.subscribe(signal));
    const counts = () => signals.map((signal) => signal.mock.calls.length);

    const lost = call('Get');
    // Outside an outage a lost answer goes straight to the caller. It still starts the wait for
    // the signal, which comes within ten seconds though no call is answered.
    loseAnswer('Get');
    expect(lost.heard).toHaveLength(1);
    expect(counts()).toEqual([0, 0]);
    vi.advanceTimersByTime(10_000);
    expect(counts()).toEqual([1, 1]);
    call('Get');
    answer('Get', 1);
    vi.advanceTimersByTime(1000);
    expect(counts()).toEqual([2, 2]);
    // Once an answer has brought the signal, time alone must not bring another.
    vi.advanceTimersByTime(60_000);
    expect(counts()).toEqual([2, 2]);
    followers.forEach((follower) => follower.unsubscribe());
  });
});

describe('a call', () => {
  it('ends with its user, however late its answer comes', () => {
    const { call, answer, http } = setUp();
    const scope = TestBed.inject(OxSessionScope);
    scope.serve('ann');
    const { heard } = call('Get');
    scope.clear();
    // A call made while nobody is served must still be answered; only the call made for the
    // earlier user ends.
    call('Save');
    answer('Save', 1);
    scope.serve('bob');
    expect(heard).toEqual([expect.any(OxOutageAbandonedError)]);
    expect(http.expectOne(`${base}Svc/Get`).cancelled).toBe(true);
  });

  it('shows the progress bar until a while after the last call', () => {
    const { call, answer } = setUp();
    const showProgressBar = vi.fn();
    // The service reads `viewService` anew whenever it shows or hides the bar, so replacing the
    // getter now still takes effect.
    vi.spyOn(TestBed.inject(OxSharedService), 'viewService', 'get').mockReturnValue({
      showProgressBar,
    } as never);
    call('Hidden', { showProgressBar: false });
    answer('Hidden', 1);
    expect(showProgressBar).not.toHaveBeenCalled();
    call('First');
    answer('First', 1);
    // With the default delay of 200 ms, the first call's timer fires at 200 and finds the second
    // call running since 100, so the bar stays. The second ends at 400, and the bar goes at 600.
    vi.advanceTimersByTime(100);
    call('Second');
    vi.advanceTimersByTime(300);
    expect(showProgressBar).not.toHaveBeenCalledWith(false);
    answer('Second', 1);
    vi.advanceTimersByTime(200);
    expect(showProgressBar).toHaveBeenLastCalledWith(false);
  });

  it('closes its progress dialog when its caller leaves', () => {
    const { call, dialogs, http } = setUp();
    const { subscription } = call('Get', { showProgress: true });
    expect(dialogs).toHaveLength(1);
    subscription.unsubscribe();
    expect(dialogs).toHaveLength(0);
    // Takes the cancelled request out of the open ones, or the check after the test would fail.
    http.match(() => true);
  });

  it('needs a token unless told otherwise', () => {
    const { rest, call, http } = setUp();
    const { heard } = call('Get', { disableToken: false });
    expect(heard).toEqual([expect.objectContaining({ name: 'INVALID_TOKEN' })]);
    // The service takes its token from this event; the call before it failed without sending a
    // request.
    TestBed.inject(OxEventService).broadcast(OxEvents.OxSessionLogin, { token: 'abc' });
    // The text is quoted and its inner quote doubled, while the number stays bare. The parameter
    // `a` with value 0 is sent empty.
    rest.get('Svc', 'Orders', { pathParams: ["O'Hara", 42], params: { a: 0, b: 'x' } }).subscribe();
    const { request } = http.expectOne(`${base}Svc/Orders('O''Hara',42)?a=&b=x`);
    expect(request.headers.get('Authorization')).toBe('Bearer abc');
  });

  it('tells of a failure without giving secrets away', () => {
    const { call, http } = setUp();
    const { heard } = call('Get', {
      returnErrorObject: true,
      headers: { 'qv-token': 'secret' },
      params: { 'qv-token': 'secret' },
    });
    http
      .expectOne((request) => request.url === `${base}Svc/Get`)
      .flush({ Token: 'secret', Detail: 'why' }, { status: 500, statusText: 'Broken' });
    expect(heard).toEqual([
      expect.objectContaining({ status: 500, errMsg: expect.stringContaining('"Detail":"why"') }),
    ]);
    // The secret went out in a header and in the query and came back in the body. Neither the
    // caller's text nor the log may show it, though the harmless detail must remain.
    const told = [(heard[0] as { errMsg: string }).errMsg, vi.mocked(console.error).mock.calls];
    expect(JSON.stringify(told)).not.toContain('secret');
  });
});
