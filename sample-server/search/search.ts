/*
 * Answers a search request with one page of rows and the total number of matches. The request is
 * turned into a text test and a list of conditions, and an entry is found when it passes them all.
 * The found entries are sorted, cut to the page and only then made into rows. Conditions read an
 * entry through valuesOf and a field from fieldCalled, so places, predefined searches and fielded
 * criteria work alike on every kind of entry.
 */
import type { Company, UserAccount } from '../company/company.ts';
import { contentTypes } from '../company/content-types.ts';
import { packageTypes } from '../company/forms-and-packages.ts';
import { emptyId } from '../company/ids.ts';
import { folderWatchers, recordCategories, securityClasses } from '../company/places.ts';
import type { FieldedCriterion } from '../company/searches.ts';
import { workflows } from '../company/workflows.ts';
import { fieldCalled, readCriteria, type Condition } from './criteria.ts';
import { entriesOf, waitingKinds, type IncludedKinds, type SearchEntry } from './entries.ts';
import { fieldKinds, type Key } from './field-kinds.ts';
import { readText } from './words.ts';

/** What a search looks for, as it travels. */
export interface SearchRequest extends IncludedKinds {
  TextCriteria?: string;
  FieldedCriteria?: FieldedCriterion[];
  /** Whether the values of text fields must be what was typed, and not only hold it. */
  WholeStringMatch?: boolean;
  ContentTypeId?: string;
  ContentTypeTitle?: string;
  InboxId?: string;
  FolderId?: string;
  IncludedFolderIds?: string[];
  IncludeSubFolders?: boolean;
  /** Name of the chosen folder or inbox. */
  ContainerName?: string;
  PredefinedSearch?: number;
  SortBy?: string;
  SortOrder?: string;
  Start?: number;
  MaxRows?: number;
}

const predefinedSearches = { approvals: 1, workflows: 2, alerts: 3, recentDocuments: 4 };
const searchesForWaiting = [predefinedSearches.approvals, predefinedSearches.workflows];

/** The rows that are asked for, and how many there are in all. */
export function search(
  company: Company,
  user: UserAccount,
  request: SearchRequest,
  ...moreConditions: Condition[]
) {
  // Total counts these entries before the page is cut, so it stays the same from page to page.
  const found = findEntries(company, user, request, moreConditions);
  const start = request.Start ?? 0;
  // Rows are created after the cut, so a page of 50 out of 10,000 matches creates 50 rows. Without
  // MaxRows the page runs to the end.
  return {
    Results: sortEntries(company, found, request)
      .slice(start, start + (request.MaxRows ?? Infinity))
      .map((entry) => entry.createRow()),
    Total: found.length,
  };
}

function findEntries(
  company: Company,
  user: UserAccount,
  request: SearchRequest,
  moreConditions: Condition[],
): SearchEntry[] {
  const { PredefinedSearch = 0 } = request;
  // An empty text gives a test that every entry passes, so a request with criteria alone needs no
  // special case.
  const hasText = readText(request.TextCriteria ?? '');
  const conditions = [
    ...moreConditions,
    ...readPlace(company, request),
    readCriteria(request.FieldedCriteria ?? [], request.WholeStringMatch === true),
    readPredefinedSearch(company, user, PredefinedSearch),
  ];
  // The searches for approvals and workflows set their own kinds and ignore the Include flags of
  // the request.
  const kinds = searchesForWaiting.includes(PredefinedSearch) ? waitingKinds : request;
  return entriesOf(company, kinds).filter(
    (entry) => hasText(entry.words) && conditions.every((condition) => condition(entry)),
  );
}

/** Whether a field holds one of the ids. */
export function isIn(fieldName: string, ids: readonly string[]): Condition {
  const field = fieldCalled(fieldName);
  // A field may have several values, and one match is enough. With an empty list of ids nothing
  // matches.
  return (entry) => entry.valuesOf(field).some((value) => ids.includes(value as string));
}

function readPlace({ folders }: Company, request: SearchRequest): Condition[] {
  // Clients may send the empty id for "no choice", so it counts like a missing one.
  const isChosen = (id?: string) => Boolean(id) && id !== emptyId;
  const { ContentTypeId, InboxId, FolderId, IncludedFolderIds, IncludeSubFolders } = request;
  const folderIds = [FolderId, ...(IncludedFolderIds ?? [])].filter(isChosen) as string[];
  const allFolderIds = IncludeSubFolders
    ? folderIds.flatMap((id) => folders.idsFrom(id))
    : folderIds;
  // The check is on the chosen folders, not on the expanded list: a chosen folder that expands to
  // no ids must find nothing instead of lifting the restriction.
  return [
    ...(isChosen(ContentTypeId) ? [isIn('contenttypeid', [ContentTypeId!])] : []),
    ...(isChosen(InboxId) ? [isIn('DFInboxId', [InboxId!])] : []),
    ...(folderIds.length ? [isIn('DFFolderId', allFolderIds)] : []),
  ];
}

function readPredefinedSearch(company: Company, { record }: UserAccount, kind: number): Condition {
  const userIds = [record.Id, ...record.RoleMembership];
  switch (kind) {
    case predefinedSearches.approvals:
      return isIn('DFApprovalRequests', userIds);
    case predefinedSearches.workflows:
      return isIn('DFWfAssigneeId', userIds);
    case predefinedSearches.alerts: {
      // A user who watches no folder ends up with an empty list of ids and so finds nothing.
      const watched = folderWatchers.filter(({ UserId }) => UserId === record.Id);
      return isIn(
        'DFFolderId',
        watched.flatMap(({ FolderId }) => company.folders.idsFrom(FolderId)),
      );
    }
    case predefinedSearches.recentDocuments: {
      // Thirty days back from now, fixed once for the whole search. An entry without a modified
      // date has no value to test and is left out.
      const since = Date.now() - 30 * 86_400_000;
      const modified = fieldCalled('modified');
      return (entry) => entry.valuesOf(modified).some((date) => (date as Date).getTime() >= since);
    }
    default:
      return () => true;
  }
}

/** Sorts by names, not by ids. What has no value comes last in either order. */
function sortEntries(
  company: Company,
  entries: SearchEntry[],
  request: SearchRequest,
): SearchEntry[] {
  // An empty SortBy counts as none. The lookup comes before the sorting, so an unknown field is
  // refused even when nothing was found.
  const field = fieldCalled(request.SortBy || 'modified');
  const { keyOf } = fieldKinds[field.Type]!;
  const names = field.Type === 'Object' ? namesById(company) : undefined;
  // Anything but "asc" sorts downwards, a missing order included.
  const direction = request.SortOrder === 'asc' ? 1 : -1;
  const keyed = entries.map((entry) => {
    const [value] = entry.valuesOf(field);
    // An id that has no name is sorted by the id itself. Where a field has several values, the
    // first one decides.
    const key: Key | undefined =
      value === undefined ? undefined : keyOf(names?.get(value as string) ?? value);
    return { entry, key };
  });
  // The sort is stable, so entries with equal keys keep the order they were found in, and pages
  // fetched one by one fit together.
  return keyed
    .sort((a, b) => {
      if (a.key === b.key) return 0;
      // Missing keys are handled before direction is applied; otherwise a descending order would
      // bring them to the front.
      if (a.key === undefined) return 1;
      if (b.key === undefined) return -1;
      return a.key < b.key ? -direction : direction;
    })
    .map(({ entry }) => entry);
}

function namesById(company: Company): Map<string, string> {
  const { accounts, folders, roles } = company;
  const named = [
    ...contentTypes,
    ...securityClasses,
    ...recordCategories,
    ...company.inboxes,
    ...company.freezes,
    ...workflows,
    ...packageTypes.map(({ PackageType }) => PackageType),
    ...folders.all,
    ...roles,
    ...accounts.map(({ record }) => ({ Id: record.Id, Name: record.Username })),
  ];
  // One map serves all kinds of objects, so their ids must differ: of two equal ids, the later
  // name wins.
  return new Map(named.map(({ Id, Name }) => [Id, Name]));
}
