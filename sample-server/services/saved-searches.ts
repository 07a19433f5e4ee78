import { randomUUID } from 'node:crypto';
import { isDeepStrictEqual } from 'node:util';
import {
  contentOf,
  criterionMembers,
  savedSearchTypes,
  type SavedSearch,
  type SearchContent,
} from '../company/searches.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { fieldCalled, readCriteria } from '../search/criteria.ts';
import type { SearchRequest } from '../search/search.ts';

const recentSearchLimit = 10;

/** All kept searches of the signed-in user. Nobody gets at those of others. */
export function ownSearches({ company, user }: Call): SavedSearch[] {
  return company.savedSearches.filter(({ UserId }) => UserId === user.record.Id);
}

/** Puts the search before the older ones. The same search again takes the place of the first. */
export function keepRecentSearch(call: Call): SavedSearch {
  const { company, user, request } = call;
  const content = contentOf({ ...request, Name: describe(request) });
  const recent = ownSearches(call).filter(
    ({ SavedSearchType }) => SavedSearchType === savedSearchTypes.recent,
  );
  const same = recent.find(
    ({ Name, FieldedCriteria }) =>
      Name === content.Name && isDeepStrictEqual(FieldedCriteria, content.FieldedCriteria),
  );
  const kept = recent.filter((saved) => saved !== same).slice(0, recentSearchLimit - 1);
  const search = {
    ...content,
    Id: same?.Id ?? randomUUID(),
    UserId: user.record.Id,
    SavedSearchType: savedSearchTypes.recent,
    EntryDate: new Date(),
  };
  company.savedSearches = [
    search,
    ...company.savedSearches.filter((saved) => !recent.includes(saved) || kept.includes(saved)),
  ];
  return search;
}

/** The name of a recent search: what its user typed and chose. */
function describe(request: SearchRequest): string {
  const criteria = (request.FieldedCriteria ?? []).map((criterion) => {
    const { DisplayName, Type } = fieldCalled(criterion.DatabaseField);
    // Ids and dates are not for people.
    const isReadable = !['Object', 'Guid', 'Date', 'DateTime'].includes(Type);
    return isReadable ? `${DisplayName} ${criterion.DatabaseFieldValue}` : DisplayName;
  });
  const { TextCriteria, ContentTypeTitle, ContainerName } = request;
  const parts = [TextCriteria, ...criteria, ContentTypeTitle, ContainerName];
  return parts.filter(Boolean).join(', ') || 'Everything';
}

/** Reads a search that a user wants to keep, of which clients send more than is kept. */
function readSavedSearch(request: SearchContent): SearchContent {
  const content = contentOf(request);
  if (!content.Name.trim()) throw new ServerError('A saved search needs a name.');
  readCriteria(content.FieldedCriteria, false);
  return {
    ...content,
    FieldedCriteria: content.FieldedCriteria.map((criterion) =>
      Object.fromEntries(
        Object.entries(criterion).filter(([member]) => criterionMembers.includes(member)),
      ),
    ),
  };
}

function createSavedSearch({ company, user, request }: Call): SavedSearch {
  const saved = {
    ...readSavedSearch(request),
    Id: randomUUID(),
    UserId: user.record.Id,
    SavedSearchType: savedSearchTypes.userDefined,
    EntryDate: new Date(),
  };
  company.savedSearches.push(saved);
  return saved;
}

function updateSavedSearch(call: Call): boolean {
  const { request } = call;
  const saved = ownSearches(call).find(({ Id }) => Id === request.Id);
  if (!saved) throw new ServerError('This search is no longer there.');
  Object.assign(saved, readSavedSearch(request), { EntryDate: new Date() });
  return true;
}

/** Whether there was such a search. */
function deleteSavedSearch(call: Call): boolean {
  const { company, request } = call;
  const deleted = ownSearches(call).find(({ Id }) => Id === request);
  company.savedSearches = company.savedSearches.filter((saved) => saved !== deleted);
  return deleted !== undefined;
}

/** What a user can do with kept searches. */
export const savedSearchOperations: Service = {
  SavedSearchPackage: {
    run: (call) => ownSearches(call).find(({ Id }) => Id === call.request) ?? null,
  },
  CreateSavedSearch: { run: createSavedSearch },
  UpdateSavedSearch: { run: updateSavedSearch },
  DeleteSavedSearch: { run: deleteSavedSearch },
};
