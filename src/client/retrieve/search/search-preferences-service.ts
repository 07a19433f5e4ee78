import { Injectable, inject } from '@angular/core';
import { AppConstants } from '@client/data/constants/app-constants';
import { tryParse } from '@client/data/conversions/json';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { Utility } from '@client/data/lookups/utility';
import type { QuickSearchPreferences } from '@client/data/lookups/utility';
import type { SearchRequest } from '@client/data/records/search-records';

/** What the user wants to be searched, and how. */
export interface SearchPreferences extends QuickSearchPreferences {
  wholeStringMatch?: boolean;
}

@Injectable({ providedIn: 'root' })
export class SearchPreferencesService {
  private readonly userPreferences = inject(UserPreferenceService);
  private readonly utility = inject(Utility);

  /** Whether the user's wishes are known. */
  get areLoaded(): boolean {
    return this.userPreferences.isLoaded;
  }

  read(): SearchPreferences {
    const fields = this.textOf(AppConstants.USERPREFS_SEARCH_FIELDS);
    return {
      ...this.utility.readQuickSearchPreferences(),
      ...(tryParse<Partial<SearchPreferences>>(fields) || {}),
    };
  }

  /** The order of results; the server has its own for users who never chose one. */
  readOrder(): Pick<SearchRequest, 'SortBy' | 'SortOrder'> {
    return {
      SortBy: this.textOf(AppConstants.USERPREFS_SEARCHORDERBY),
      SortOrder: this.textOf(AppConstants.USERPREFS_SEARCHORDER),
    };
  }

  private textOf(key: string): string | undefined {
    const value = this.userPreferences.storedValue(key);
    return value ? String(value) : undefined;
  }
}
