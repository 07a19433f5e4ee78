import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { OxSessionScope } from '@platform/session/session-scope';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { CachedViewRequest } from '@client/data/records/document-records';
import { User } from '@client/data/records/session-records';
import { RestBaseService } from '@client/data/server/rest-base-service';
import { BulkDataService } from '@client/data/store/bulk-data-service';
import { DataStoreService } from '@client/data/store/data-store-service';

const operations = ['Get', 'GetHostData', 'GetBulkWorkflowDesignerData'];

const answers: Record<string, object> = {
  Get: {
    CurrentUser: { Id: 'me', Username: 'ana' },
    Users: [{ Id: 'me' }],
    Roles: [{ Id: 'role' }],
    FormSetTemplatePackages: [{ FormSetTemplate: { Id: 'set' } }],
  },
  GetHostData: { CurrentDB: 'DB1', CompanySettings: [{ Id: 'setting' }] },
  GetBulkWorkflowDesignerData: {
    Users: [{ Id: 'me', Name: 'ana' }],
    DatabaseFields: [{ Id: 'field' }],
    CurrentUser: '{"Id":"me"}',
  },
};

describe('BulkDataService', () => {
  let service: BulkDataService;
  let store: DataStoreService;
  let server: Record<string, Subject<unknown>>;
  const invoke = vi.spyOn(RestBaseService.prototype, 'invoke');

  beforeEach(() => {
    server = {};
    invoke.mockReset().mockImplementation((_path, operation) => {
      server[operation] = new Subject();
      return server[operation] as never;
    });
    service = TestBed.inject(BulkDataService);
    store = TestBed.inject(DataStoreService);
  });
  afterAll(() => invoke.mockRestore());

  function answer(operation: string): void {
    server[operation].next(answers[operation]);
    server[operation].complete();
  }

  it.each([[operations], [operations.toReversed()]])(
    'keeps the filled and full lists when the answers come as %j',
    (order) => {
      const done = vi.fn();
      service.loadBulkData().subscribe(done);
      order.slice(0, 2).forEach(answer);
      expect([store.hasData(), done.mock.calls.length]).toEqual([false, 0]);
      answer(order[2]);

      expect([store.hasData(), done.mock.calls.length]).toEqual([true, 1]);
      expect(store.peek<User[]>(DataStoreKeys.Users)![0]).toBeInstanceOf(User);
      expect(store.peek<User>(DataStoreKeys.CurrentUser)!.Id).toBe('me');
      const { Roles, CompanySettings, FormSetTemplatePackages, DatabaseFields } = DataStoreKeys;
      for (const key of [Roles, CompanySettings, FormSetTemplatePackages, DatabaseFields]) {
        expect(store.peek(key)).toHaveLength(1);
      }
    },
  );

  it('joins a running load, even when its first caller has left', () => {
    const done = vi.fn();
    service.loadBulkData().subscribe().unsubscribe();
    service.loadBulkData().subscribe(done);
    operations.forEach(answer);

    expect(invoke).toHaveBeenCalledTimes(3);
    expect(done).toHaveBeenCalledOnce();
  });

  it('asks again for what is missing, and takes the first answer', () => {
    service.loadBulkData().subscribe();
    answer('Get');
    const first = server['GetHostData'];
    service.askAgain();
    expect(invoke).toHaveBeenCalledTimes(5);
    first.next(answers['GetHostData']);
    answer('GetBulkWorkflowDesignerData');
    expect(store.hasData()).toBe(true);
  });

  it.each<[string, (operation: string) => void]>([
    ['an answer without any data', (operation) => server[operation].next({ Users: [] })],
    ['a failure', (operation) => server[operation].error(new Error('down'))],
  ])('takes %s for no data, and loads again, ever less often', (_case, fail) => {
    vi.useFakeTimers();
    const failed = vi.fn();
    service.loadBulkData().subscribe({ error: failed });
    operations.slice(1).forEach(answer);
    fail('Get');
    expect(failed).toHaveBeenCalledWith(expect.any(Error));
    // What screens keep there doesn't make up for it.
    Object.values(DataStoreKeys).forEach((key) => store.setData(key, key));
    expect(store.hasData()).toBe(false);
    const cameLate = vi.fn();
    store.lateData.subscribe(cameLate);

    vi.advanceTimersByTime(5000);
    operations.slice(1).forEach(answer);
    fail('Get');
    vi.advanceTimersByTime(9999);
    expect(invoke).toHaveBeenCalledTimes(6);
    window.dispatchEvent(new Event('online'));
    operations.forEach(answer);
    expect([invoke.mock.calls.length, store.hasData()]).toEqual([9, true]);
    expect(cameLate).toHaveBeenCalledOnce();
    vi.useRealTimers();
  });

  it('starts anew after a failure and for another session, whose store the old load leaves alone', () => {
    const failed = vi.fn();
    service.loadBulkData().subscribe({ error: failed });
    server['GetHostData'].error('down');
    // What else comes is of use.
    expect(failed).not.toHaveBeenCalled();
    ['Get', 'GetBulkWorkflowDesignerData'].forEach(answer);
    expect(store.peek(DataStoreKeys.Roles)).toHaveLength(1);
    expect(failed).toHaveBeenCalledWith('down');

    service.loadBulkData().subscribe();
    const former = { ...server };
    TestBed.inject(OxSessionScope).clear();
    service.loadBulkData().subscribe();
    operations.forEach((operation) => {
      former[operation].next(answers[operation]);
      former[operation].complete();
    });

    expect(invoke).toHaveBeenCalledTimes(9);
    expect([store.hasData(), store.peek(DataStoreKeys.CurrentDB)]).toEqual([false, undefined]);
  });

  it('asks the server anew for a document that may have been saved', () => {
    service.getViewerDataWithCache(new CachedViewRequest()).subscribe();
    service.getViewerData(new CachedViewRequest()).subscribe();

    expect(invoke.mock.calls.map(([, , , options]) => options)).toEqual([
      { cacheMinutes: 5, forceRefresh: false },
      { bustCache: true, forceRefresh: true },
    ]);
  });
});
