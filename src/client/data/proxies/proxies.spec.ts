import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NEVER, firstValueFrom, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { SavedSearchType } from '@client/data/enums/search-enums';
import { KeyValueList } from '@client/data/key-value-list';
import { AdministrationService } from '@client/data/proxies/administration-service';
import { CompanyService } from '@client/data/proxies/company-service';
import { ContentTypeService } from '@client/data/proxies/content-type-service';
import { CustomefieldService } from '@client/data/proxies/customefield-service';
import { DocumentService } from '@client/data/proxies/document-service';
import { FolderService } from '@client/data/proxies/folder-service';
import { ImportExportService } from '@client/data/proxies/import-export-service';
import { InboxSvc } from '@client/data/proxies/inbox-svc';
import { PackageWorksSvc } from '@client/data/proxies/package-works-svc';
import { SearchResultsService } from '@client/data/proxies/search-results-service';
import { SearchService } from '@client/data/proxies/search-service';
import type { ServiceProxy } from '@client/data/proxies/service-proxy';
import { SystemMaintenanceService } from '@client/data/proxies/system-maintenance-service';
import { UserService } from '@client/data/proxies/user-service';
import { WorkflowService } from '@client/data/proxies/workflow-service';
import { SavedSearch, SearchRequest } from '@client/data/records/search-records';
import { SlimInbox } from '@client/data/records/shared-records';
import { RestBaseService } from '@client/data/server/rest-base-service';
import { DataStoreService } from '@client/data/store/data-store-service';

type Proxy = Type<ServiceProxy>;

const services: [path: string, group: string, Proxy][] = [
  ['HostingV2/User.svc/rest', 'User', UserService],
  ['HostingV2/Company.svc/rest', '', CompanyService],
  ['HostingV2/SystemMaintenance.svc/rest', 'System Maintenance', SystemMaintenanceService],
  ['MaravelV2/Administration.svc/rest', '', AdministrationService],
  ['MaravelV2/ContentType.svc/rest', '', ContentTypeService],
  ['/MaravelV2/CustomField.svc/rest', 'CustomField', CustomefieldService],
  ['MaravelV2/Search.svc/rest', 'Search', SearchService],
  ['/MaravelV2/Document.svc/rest', 'Document', DocumentService],
  ['/MaravelV2/Folder.svc/rest', 'Folder', FolderService],
  ['/MaravelV2/Inbox.svc/rest', 'Inbox', InboxSvc],
  ['/MaravelV2/PackageWorks.svc/rest', 'PackageWorks', PackageWorksSvc],
  ['/MaravelV2/Workflow.svc/rest', 'Workflow', WorkflowService],
  ['/MaravelV2/SearchResult.svc/rest', 'SearchResult', SearchResultsService],
  ['MaravelV2/ImportExport.svc/rest', '', ImportExportService],
];

/** Operations that aren't named like their methods. */
const otherNames: Record<string, string> = {
  login: 'LogIn',
  getCurrentUser: 'GetCurrent',
  getFolderChildren: 'GetChildren',
  getFoldersWithPath: 'GetFolders',
  getAllInboxes: 'GetSlim',
  getWFRecordings: 'GetWFRecording',
  getRelatedDocuments: 'SearchRelatedDocuments',
};

const answeredByStore = [
  'getUsers',
  'getGroups',
  'getFolderPath',
  'getSlimWorkflows',
  'getDatabaseFields',
];

const sentWithoutRequest = ['getCurrentUser', 'getContentTypes', 'getCustomFieldsWithNew'];

const mustNotRunTwice = [
  'setPassword',
  'create',
  'emailMessage',
  'helpMessage',
  'CreateFreeze',
  'createSavedSearch',
  'importInsert',
  'mergeDocuments',
  'addToChat',
  'documentBackSteps',
  'processWorkflowDocumentUI',
  'requestApproval',
  'assignWorkflow',
  'BatchAssignWorkflow',
  'resetWorkflows',
  'BatchResetWorkflow',
  'resolveException',
  'Delete',
];

const request = { Id: 'id', Name: 'sent' };
const answer = { Id: 'id', Name: 'answered' };

/** What a method leaves in the store, where it stores anything. */
const storedBy: Record<string, [DataStoreKeys, unknown]> = {
  getCurrentUser: [DataStoreKeys.CurrentUser, answer],
  create: [DataStoreKeys.CompanySettings, answer],
  update: [DataStoreKeys.CompanySettings, request],
  CreateFreeze: [DataStoreKeys.Freezes, answer],
  getContentTypes: [DataStoreKeys.ContentTypes, answer],
  getCustomFieldsWithNew: [DataStoreKeys.CustomFields, answer],
  createSavedSearch: [DataStoreKeys.SavedSearches, answer],
  updateSavedSearch: [DataStoreKeys.SavedSearches, request],
  deleteSavedSearch: [DataStoreKeys.SavedSearches, undefined],
  getFoldersWithPath: [DataStoreKeys.Folders, answer],
};

const rows = services.flatMap(([path, , type]) =>
  Object.keys(Object.getOwnPropertyDescriptors(Object.getPrototypeOf(type.prototype)))
    .filter((method) => method !== 'constructor')
    .map((method): [string, string, Proxy] => [method, path, type]),
);

describe('server proxies', () => {
  let store: DataStoreService;
  const invoke = vi.spyOn(RestBaseService.prototype, 'invoke');

  beforeEach(() => {
    invoke.mockReset().mockReturnValue(of(answer));
    store = TestBed.inject(DataStoreService);
  });
  afterAll(() => invoke.mockRestore());

  it.each(services)('%s is logged as "%s"', (path, group, type) => {
    const proxy = TestBed.inject(type);

    expect([proxy.svc, proxy.logGroupingName]).toEqual([path, group]);
  });

  it.each(rows)(
    '%s calls its operation of %s and stores what it should',
    async (method, path, type) => {
      const proxy = TestBed.inject(type) as unknown as Record<
        string,
        (request: unknown) => Observable<unknown>
      >;
      await firstValueFrom(proxy[method](request));

      if (answeredByStore.includes(method)) {
        expect(invoke).not.toHaveBeenCalled();
      } else {
        const operation = otherNames[method] ?? method[0].toUpperCase() + method.slice(1);
        const [sentPath, sentOperation, sentRequest, options] = invoke.mock.lastCall!;
        expect([sentPath, sentOperation]).toEqual([path, operation]);
        expect(sentRequest).toBe(sentWithoutRequest.includes(method) ? undefined : request);
        expect(options?.runOnce ?? false).toBe(mustNotRunTwice.includes(method));
      }
      const [key, value] = storedBy[method] ?? [];
      const held = Object.values(DataStoreKeys).filter((each) => store.hasSuppliedTypeData(each));
      expect(held).toEqual(key ? [key] : []);
      expect(key && store.peek(key)).toEqual(value);
    },
  );

  it('keep the stored preferences in step by their keys', async () => {
    const service = TestBed.inject(UserService);
    await firstValueFrom(service.setPreferences([{ Key: 'a', Value: '0' }]));
    expect(store.hasSuppliedTypeData(DataStoreKeys.UserSettings)).toBe(false);
    store.setData(DataStoreKeys.UserSettings, KeyValueList.create([]));
    await firstValueFrom(service.setPreferences([{ Key: 'a', Value: '1' }]));
    await firstValueFrom(service.setPreferences([{ Key: 'a', Value: '2' }]));
    invoke.mockReturnValue(of({ Result: false }));
    await firstValueFrom(service.setPreferences([{ Key: 'a', Value: '3' }]));

    expect(store.peek(DataStoreKeys.UserSettings)).toEqual([{ Key: 'a', Value: '2' }]);
  });

  it('empty the store before the log-out is sent', () => {
    store.setData(DataStoreKeys.Users, []);
    TestBed.inject(UserService).logout().subscribe();

    expect(store.hasSuppliedTypeData(DataStoreKeys.Users)).toBe(false);
    expect(invoke.mock.lastCall![1]).toBe('LogOut');
  });

  it('let users go from a server that does not answer', () => {
    vi.useFakeTimers();
    invoke.mockReturnValue(NEVER);
    const leave = vi.fn();
    TestBed.inject(UserService).logout().subscribe(leave);
    vi.advanceTimersByTime(5000);
    expect(leave).toHaveBeenCalledOnce();
    vi.useRealTimers();
  });

  it('never take the short list of content types for the full one', async () => {
    const service = TestBed.inject(ContentTypeService);
    invoke.mockReturnValue(of([answer]));

    const slim = await firstValueFrom(service.getContentTypesSlim());
    expect(slim![0]).toBeInstanceOf(SlimInbox);
    await firstValueFrom(service.getContentTypes());
    await firstValueFrom(service.getContentTypes());
    expect(invoke.mock.calls.map(([, operation]) => operation)).toEqual([
      'GetContentTypesSlim',
      'GetContentTypes',
    ]);
  });

  it('keep the ten newest recent searches and every named one', async () => {
    const recent = Array.from(
      { length: 11 },
      (_, day) =>
        new SavedSearch({
          Id: `recent ${day}`,
          SavedSearchType: SavedSearchType.RecentSearch,
          EntryDate: new Date(2025, 0, day + 1),
        }),
    );
    store.setData(DataStoreKeys.SavedSearches, [...recent, new SavedSearch({ Id: 'named' })]);
    const fresh = {
      Total: 1,
      SavedSearch: { Id: 'fresh', Name: 'Invoices' },
      Request: { Name: 'other', TextCriteria: 'invoice' },
    };
    invoke.mockReturnValue(of(fresh));

    const service = TestBed.inject(SearchService);
    await firstValueFrom(service.search(new SearchRequest(), true));

    const searches = await firstValueFrom(service.getSavedSearches());
    expect(searches.map((search) => search.Id)).toEqual([
      ...recent.slice(2).map((search) => search.Id),
      'named',
      'fresh',
    ]);
    expect(searches.at(-1)).toMatchObject({ Name: 'Invoices', TextCriteria: 'invoice' });
    expect(await firstValueFrom(service.search(new SearchRequest()))).toBe(fresh);
  });
});
