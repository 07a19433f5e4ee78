import { SearchRequest } from '@client/data/records/search-records';
import { appStrings } from '@client/strings/app-strings';
import type { SearchPreferences } from './search-preferences-service';
import { ValidationErrors } from './validation-errors';

/** The request that the search panel builds; all parts of the panel edit the same one. */
export class SearchRequestViewModel {
  searchRequest = new SearchRequest();
  errors = new ValidationErrors();

  constructor({ documentsInQS, foldersInQS, inboxesInQS, packagesInQS }: SearchPreferences) {
    Object.assign(this.searchRequest, {
      IncludeDocuments: documentsInQS,
      IncludeFolders: foldersInQS,
      IncludeInboxes: inboxesInQS,
      IncludePackages: packagesInQS,
      Start: 0,
      MaxRows: 25,
    });
  }

  /** Whether the request may be sent; otherwise the errors say why not. */
  validateModel(): boolean {
    this.errors = new ValidationErrors();
    const { IncludeDocuments, IncludeFolders, IncludeInboxes, IncludePackages } =
      this.searchRequest;
    if (!(IncludeDocuments || IncludeFolders || IncludeInboxes || IncludePackages)) {
      this.errors.isValidModel = false;
      this.errors.modelErrors.push(appStrings.specifyEntity);
    }
    return this.errors.isValidModel;
  }
}
