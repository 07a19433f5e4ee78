/*
 * Answers searches, keeps them on request, and finds documents related to a given one. Both kinds
 * of lookup end in the same search function: runSearch passes on the client's request, and
 * findRelatedDocuments builds criteria from a document's own values. The operations for saved
 * searches are merged into this service.
 */
import { randomUUID } from 'node:crypto';
import { contentTypes } from '../company/content-types.ts';
import { databaseFields } from '../company/fields.ts';
import { criterionMembers, searchOperators } from '../company/searches.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { entryOfDocument } from '../search/entries.ts';
import { search } from '../search/search.ts';
import { keepRecentSearch, savedSearchOperations } from './saved-searches.ts';

/**
 * The members a search request may have, spelled as clients send them. A new member must be added
 * here, or runSearch refuses each request that carries it.
 */
const requestMembers = [
  'ResultId',
  'IncludeFolders',
  'IncludeInboxes',
  'IncludeDocuments',
  'IncludePackages',
  'IncludeSubFolders',
  'IncludedFolderIds',
  'ContentTypeId',
  'ContentTypeTitle',
  'InboxId',
  'FolderId',
  'ContainerName',
  'MaxRows',
  'Start',
  'TextCriteria',
  'FieldedCriteria',
  'SortBy',
  'SortOrder',
  'refreshSearch',
  'PassThroughPaging',
  'DocumentRetrieveLimit',
  'PredefinedSearch',
  'WholeStringMatch',
  'LegacyTextParser',
  'SaveAsRecent',
  'Name',
];

/**
 * Throws on a misspelled or unsupported member instead of ignoring it, and names all unknown ones
 * at once.
 */
function refuseUnknownMembers(record: object, known: readonly string[], type: string): void {
  const unknown = Object.keys(record).filter((name) => !known.includes(name));
  if (unknown.length) throw new ServerError(`A ${type} has no member ${unknown.join(', ')}.`);
}

function runSearch(call: Call) {
  const { company, user, request } = call;
  refuseUnknownMembers(request, requestMembers, 'SearchRequest');
  for (const criterion of request.FieldedCriteria ?? []) {
    refuseUnknownMembers(criterion, criterionMembers, 'FieldedCriterion');
  }
  // The search runs before it is kept, so one that throws does not end up among the recent
  // searches.
  const answer = search(company, user, request);
  return request.SaveAsRecent
    ? { ...answer, Request: request, SavedSearch: keepRecentSearch(call) }
    : answer;
}

/** Finds what has the same value in the field that relates documents of this type. */
function findRelatedDocuments({ company, user, request }: Call) {
  const stored = company.getDocument(request);
  const type = contentTypes.find(({ Id }) => Id === stored.Document.ContentTypeId)!;
  const fieldIds = type.RelatedCustomFields.map((related) => related.RelatedCustomFieldId);
  // Makes one criterion for each value, so a field with two values gives two. Dates become ISO
  // text, as String would write them in another form.
  const criteria = databaseFields
    .filter(({ Id }) => fieldIds.includes(Id))
    .flatMap((field) =>
      entryOfDocument(stored)
        .valuesOf(field)
        .map((value) => ({
          DatabaseField: field.ActualName,
          SearchOperator: searchOperators.Equals,
          DatabaseFieldValue: value instanceof Date ? value.toISOString() : String(value),
        })),
    );
  // With no related field or no value in it there is nothing to compare, so no search is run.
  if (!criteria.length) return { Results: [], Total: 0 };
  const { Results } = search(company, user, {
    IncludeDocuments: true,
    FieldedCriteria: criteria,
    WholeStringMatch: true,
  });
  // The document matches its own values and has to be taken out. The total is counted afterwards:
  // three hits with the document among them give 2.
  const others = Results.filter(({ Id }) => Id !== request);
  return { Results: others, Total: others.length };
}

export const searchService: Service = {
  Search: { run: runSearch },
  GetFields: { run: () => databaseFields },
  ...savedSearchOperations,
  SearchRelatedDocuments: { run: findRelatedDocuments },
  SetCachedViewData: {
    // The view is stored as it came; the client gets the id under which it lies.
    run: ({ company, request }) => {
      const id = randomUUID();
      company.cachedViews.set(id, request);
      return id;
    },
  },
};
