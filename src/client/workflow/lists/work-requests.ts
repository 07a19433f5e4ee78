/*
 * Builds the search request with which a list of work begins. It starts from the user's search
 * preferences, lays the number of rows and the order over them, and finally sets the predefined
 * search that the caller names. Both the approval requests and the workflow queue use it.
 */
import { Injectable, inject } from '@angular/core';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { userPreferences } from '@client/data/constants/user-preferences';
import type { PredefinedSearch } from '@client/data/enums/search-enums';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { SearchRequest } from '@client/data/records/search-records';
import { SearchPreferencesService } from '@client/retrieve/search/search-preferences-service';
import { SearchRequestViewModel } from '@client/retrieve/search/search-request-view-model';
import { rowsPerBlock } from '@client/shell/results/result-list';

/** Makes the requests for what waits for the user, by the user's preferences. */
@Injectable({ providedIn: 'root' })
export class WorkRequests {
  private readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  private readonly preferences = inject(UserPreferenceService);
  private readonly searchPreferences = inject(SearchPreferencesService);

  create(PredefinedSearch: PredefinedSearch): SearchRequest {
    const { searchRequest } = new SearchRequestViewModel(this.searchPreferences.read());
    // Phones begin with this order, whatever the user prefers on the desktop.
    const rows = this.isMobile
      ? { MaxRows: rowsPerBlock, SortBy: 'title', SortOrder: 'desc' }
      : {
          MaxRows: this.preferences.read(userPreferences.gridMaxRows),
          ...this.searchPreferences.readOrder(),
        };
    // The order of the parts matters, as later ones win. On a phone, a SortBy from the search
    // preferences gives way to "title", and PredefinedSearch comes last so that nothing before it
    // can replace the caller's choice.
    return new SearchRequest({ ...searchRequest, ...rows, PredefinedSearch });
  }
}
