import type { QuickSearchOptions } from '@client/data/constants/user-preferences';
import { Utilities } from '@client/data/conversions/utilities';
import type { Sent } from '@client/data/records/record';
import { SearchRequest } from '@client/data/records/search-records';
import type { SavedSearchPackage } from '@client/data/records/search-records';
import { appStrings } from '@client/strings/app-strings';
import type { SearchPreferences } from './search-preferences-service';
import { ValidationErrors } from './validation-errors';

/** A search that the server keeps: for its user under a name, or among the latest ones. */
export type KeptSearch = Sent<SavedSearchPackage>;

/** A request that may have come from a kept search, whose members stay with it. */
export type PanelRequest = SearchRequest & KeptSearch;

/** The request that the search panel builds; all parts of the panel edit the same one. */
export class SearchRequestViewModel {
  searchRequest: PanelRequest = new SearchRequest();
  errors = new ValidationErrors();
  /** Whether something was typed that is no content type. */
  isContentTypeUnknown = false;

  constructor(preferences: SearchPreferences) {
    Object.assign(this.searchRequest, { Start: 0, MaxRows: 25 });
    this.includePreferredKinds(preferences);
  }

  /** Asks for the kinds of results that the user prefers. */
  includePreferredKinds(preferences: QuickSearchOptions): void {
    const { documentsInQS, foldersInQS, inboxesInQS, packagesInQS } = preferences;
    Object.assign(this.searchRequest, {
      IncludeDocuments: documentsInQS,
      IncludeFolders: foldersInQS,
      IncludeInboxes: inboxesInQS,
      IncludePackages: packagesInQS,
    });
  }

  /** Whether the request may be sent; otherwise the errors say why not. */
  validateModel(): boolean {
    this.errors = new ValidationErrors();
    const { modelErrors } = this.errors;
    if (!includesAnything(this.searchRequest)) {
      modelErrors.push(appStrings.specifyEntity);
    }
    if (this.isContentTypeUnknown) {
      modelErrors.push(Utilities.FormatString(appStrings.invalidValue, appStrings.contentType));
    }
    this.errors.isValidModel = !modelErrors.length;
    return this.errors.isValidModel;
  }
}

/** Whether a request asks for any kind of results. */
export function includesAnything({
  IncludeDocuments,
  IncludeFolders,
  IncludeInboxes,
  IncludePackages,
}: PanelRequest): boolean {
  return Boolean(IncludeDocuments || IncludeFolders || IncludeInboxes || IncludePackages);
}
