import { Injectable, inject } from '@angular/core';
import { of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxSessionScope } from '@platform/session/session-scope';
import { AppConstants } from '@client/data/constants/app-constants';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { addOrReplace, createGen } from '@client/data/conversions/record-lists';
import { SavedSearchType } from '@client/data/enums/search-enums';
import type { KeyValueEntry } from '@client/data/key-value-list';
import { merged, once, post, removed, saved } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';
import type { ListAnswer } from '@client/data/proxies/workflow-service';
import type { DatabaseField } from '@client/data/records/custom-field-records';
import type { Sent } from '@client/data/records/record';
import { SavedSearch, SavedSearchPackage } from '@client/data/records/search-records';
import type { SearchRequest } from '@client/data/records/search-records';

export interface SearchAnswer extends ListAnswer {
  /** The search as the server keeps it among the recent ones. */
  SavedSearch?: Sent<SavedSearch>;
  Request?: Sent<SearchRequest>;
}

/** Searches, and the searches that are kept. */
@Injectable({ providedIn: 'root' })
export class SearchService extends serviceProxy('MaravelV2/Search.svc/rest', 'Search', {
  createSavedSearch: merged<SavedSearchPackage, SavedSearch>(
    'CreateSavedSearch',
    DataStoreKeys.SavedSearches,
    once,
  ),
  updateSavedSearch: saved<SavedSearch>('UpdateSavedSearch', DataStoreKeys.SavedSearches),
  deleteSavedSearch: removed('DeleteSavedSearch', DataStoreKeys.SavedSearches, { bustCache: true }),
  getRelatedDocuments: post<string, ListAnswer>('SearchRelatedDocuments'),
  /** Keeps a list of entities to page through; the answer is its id. */
  setCachedViewData: post<readonly KeyValueEntry[], string>('SetCachedViewData'),
}) {
  private readonly scope = inject(OxSessionScope);

  /** The answer of a fresh search, or else that of the last one, null when there was none. */
  search(request: SearchRequest, getFresh?: boolean): Observable<SearchAnswer | null | undefined> {
    if (!getFresh) {
      return this.dataStore.getData(DataStoreKeys.SearchResult, { slim: true });
    }
    return this.dataStore
      .createItem(DataStoreKeys.SearchResult, () => this.call<SearchAnswer>('Search', request))
      .pipe(tap(this.scope.bind((answer) => this.keepRecentSearch(answer))));
  }

  /** The fields that searches can name. */
  getFields(force = false): Observable<DatabaseField[] | null | undefined> {
    return this.dataStore.getData(DataStoreKeys.Fields, {
      slim: true,
      force,
      loader: () => this.call<DatabaseField[]>('GetFields'),
    });
  }

  getSavedSearches(): Observable<SavedSearchPackage[]> {
    const searches = this.dataStore.peek<SavedSearch[]>(DataStoreKeys.SavedSearches);
    return of(createGen(searches, SavedSearchPackage));
  }

  /** The stored search with the id, or else the server's. */
  getSavedSearch(id: string): Observable<Sent<SavedSearch> | null> {
    return this.dataStore.getItem(DataStoreKeys.SavedSearches, id, {
      loader: () => this.call<Sent<SavedSearch>>('SavedSearchPackage', id),
    });
  }

  /** Adds the search to the stored ones; of the older recent searches the newest stay. */
  private keepRecentSearch(answer: SearchAnswer | null): void {
    const searches = this.dataStore.peek<SavedSearch[]>(DataStoreKeys.SavedSearches);
    if (!searches) {
      return;
    }
    const outdated = searches
      .filter((search) => search.SavedSearchType === SavedSearchType.RecentSearch)
      .filter((search) => search.EntryDate)
      .sort((a, b) => entryTime(b) - entryTime(a))
      .slice(AppConstants.MAXRECENTSEARCHES_DEFAULT - 1);
    const kept = searches.filter((search) => !outdated.includes(search));
    if (answer?.SavedSearch) {
      const { Name } = answer.SavedSearch;
      addOrReplace(kept, new SavedSearch({ ...answer.SavedSearch, ...answer.Request, Name }));
    }
    this.dataStore.setData(DataStoreKeys.SavedSearches, kept);
  }
}

function entryTime(search: SavedSearch): number {
  return new Date(search.EntryDate ?? 0).getTime();
}
