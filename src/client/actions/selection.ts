import { EntityType } from '@client/data/enums/entity-enums';
import { typeOf } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';

/**
 * The ids of what an action works on, by kind. It is taken when the action begins, so that what the
 * user has confirmed is what is done.
 */
export interface Selection {
  readonly documentIds: readonly string[];
  readonly packageIds: readonly string[];
  readonly folderIds: readonly string[];
  readonly inboxIds: readonly string[];
}

export function selectionOf(rows: readonly ResultRow[]): Selection {
  const idsOf = (type: EntityType) =>
    rows.filter((row) => typeOf(row) === type).map(({ Id }) => Id);
  return {
    documentIds: idsOf(EntityType.Document),
    packageIds: idsOf(EntityType.Package),
    folderIds: idsOf(EntityType.Folder),
    inboxIds: idsOf(EntityType.Inbox),
  };
}
