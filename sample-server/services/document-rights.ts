import type { UserAccount } from '../company/company.ts';
import { contentTypes, permissionsFor } from '../company/content-types.ts';
import type { StoredDocument } from '../company/documents.ts';
import { permission } from '../company/permissions.ts';
import { ServerError } from '../protocol.ts';

/** What a user may do with a document, as flags. */
export function rightsOn({ Document }: StoredDocument, { record }: UserAccount): number {
  return permissionsFor(
    record,
    contentTypes.find(({ Id }) => Id === Document.ContentTypeId)!,
  );
}

export function requireAdministrator({ record }: UserAccount): void {
  if (!record.InstanceAdmin) throw new ServerError('Only administrators may do this.');
}

/** Refuses what the user may not do with a document. */
export function requireRight(
  stored: StoredDocument,
  user: UserAccount,
  right: Exclude<keyof typeof permission, 'full'>,
): void {
  if (rightsOn(stored, user) & permission[right]) return;
  throw new ServerError(`You don't have the right to ${right} "${stored.Version.Title}".`);
}
