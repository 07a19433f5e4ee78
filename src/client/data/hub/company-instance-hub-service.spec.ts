import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { OxSessionScope } from '@platform/session/session-scope';
import { AppConstants } from '@client/data/constants/app-constants';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { LoggingService } from '@client/data/log/logging-service';
import { SignalrService } from '@client/data/proxies/signalr-service';
import { ClientSession } from '@client/data/session/client-session';
import { DataStoreService } from '@client/data/store/data-store-service';
import { CompanyInstanceHubService } from './company-instance-hub-service';
import { HUB_LIBRARY } from './hub-library';

describe('CompanyInstanceHubService', () => {
  const sent: unknown[][] = [];
  const events: Record<string, (value: unknown) => void> = {};
  let disconnect = () => undefined as void;
  const start = vi.fn();
  const connection = {
    id: 'page',
    start: () => {
      start();
      return { done: (handler: () => void) => handler() };
    },
    stop: () => disconnect(),
    reconnecting: vi.fn(),
    reconnected: vi.fn(),
    disconnected: (handler: () => void) => (disconnect = handler),
    createHubProxy: () => ({
      on: (event: string, handler: () => void) => (events[event] = handler),
      invoke: (...call: unknown[]) => {
        sent.push(call);
        return { fail: vi.fn() };
      },
    }),
  };
  const createMessage = vi.fn(() => of('message'));
  let hub: CompanyInstanceHubService;

  beforeEach(async () => {
    vi.useFakeTimers();
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        { provide: HUB_LIBRARY, useValue: async () => ({ hubConnection: () => connection }) },
        { provide: ClientSession, useValue: { token: 'token' } },
        { provide: SignalrService, useValue: { createMessage } },
      ],
    });
    const store = TestBed.inject(DataStoreService);
    store.setData(DataStoreKeys.CurrentDB, 'db');
    store.setData(DataStoreKeys.UserCompanyInstances, [{ Name: 'db', CompanyId: 'company' }]);
    hub = TestBed.inject(CompanyInstanceHubService);
    hub.joinGroup('early');
    hub.joinGroup('');
    hub.init();
    await vi.advanceTimersByTimeAsync(0);
  });

  afterEach(() => vi.useRealTimers());

  it('joins its groups with every connection, and keeps one at a time', () => {
    const joined = [['BrowserConnected'], ['joinGroup', 'early'], ['joinGroup', 'company']];
    expect(sent.splice(0)).toEqual(joined);
    hub.init();
    expect(sent.splice(0)).toEqual([['browserConnectSystray', { ConnectionId: 'page' }]]);
    expect(start).toHaveBeenCalledOnce();

    disconnect();
    disconnect();
    expect(hub.connectionId).toBeUndefined();
    vi.advanceTimersByTime(9999);
    expect(start).toHaveBeenCalledOnce();
    vi.advanceTimersByTime(1);
    expect(start).toHaveBeenCalledTimes(2);
    expect(sent.splice(0)).toEqual(joined);
  });

  it.each([
    ['serverSentEvents', false, 'loses'],
    ['serverSentEvents', true, 'keeps'],
    ['webSockets', false, 'keeps'],
  ])('by %s, and needed: %s, %s its connection out of sight', (name, isNeeded, outcome) => {
    const isHidden = vi.spyOn(document, 'hidden', 'get');
    const turn = (isAway: boolean) => {
      isHidden.mockReturnValue(isAway);
      document.dispatchEvent(new Event('visibilitychange'));
    };
    Object.assign(connection, { transport: { name } });
    hub.isNeededOutOfSight = isNeeded;
    turn(true);
    vi.advanceTimersByTime(60_000);
    expect(hub.connectionId).toBe(outcome === 'keeps' ? 'page' : undefined);
    expect(start).toHaveBeenCalledOnce();
    turn(false);
    expect(hub.connectionId).toBe('page');
    isHidden.mockRestore();
  });

  it('ends with the session, and forgets its news', () => {
    events['onSendDocuSign']({ Token: {} });
    expect(hub.sendDocuSign.value).toBeDefined();
    TestBed.inject(OxSessionScope).clear();
    expect(hub.sendDocuSign.value).toBeUndefined();
    vi.advanceTimersByTime(60_000);
    expect(start).toHaveBeenCalledOnce();
  });

  it('only logs news that it fails to read', () => {
    const log = vi.spyOn(TestBed.inject(LoggingService), 'error').mockReturnValue();
    events['onPushAlert'](null);
    expect(log).toHaveBeenCalledOnce();
  });

  it('sends long arguments by way of the server', () => {
    expect(hub.invokeMethod(hub.setupInvokeMethod('open'))).toBe(false);
    events['onBrowserSystrayConnected']({ ConnectionId: 'desktop' });
    const longest = 'x'.repeat(AppConstants.MAX_SIGNALR_MESSAGE - '[""]'.length);
    sent.length = 0;
    hub.invokeMethod(hub.setupInvokeMethod('open', [longest]));
    hub.invokeMethod(hub.setupInvokeMethod('open', [`${longest}x`]));
    expect(createMessage).toHaveBeenCalledOnce();
    expect(sent).toMatchObject([
      ['invokeMethod', { DestinationId: 'desktop', Method: 'open', Arguments: [longest] }],
      ['invokeMethod', { DestinationId: 'desktop', Arguments: [], MessageId: 'message' }],
    ]);
  });
});
