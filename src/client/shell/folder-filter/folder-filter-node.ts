import { emptyGuid } from '@platform/core/utils/guid';
import { ContainerType } from '@client/data/enums/client-enums';
import type { Sent } from '@client/data/records/record';
import type { FolderTree } from '@client/data/records/session-records';
import type { SlimInbox } from '@client/data/records/shared-records';
import type { ResultRow } from '@client/data/results/result-row';
import { appStrings } from '@client/strings/app-strings';

/** A folder or inbox in the tree of the folder filter. */
export interface FolderFilterNode {
  id: string;
  text: string;
  iconClass: string;
  type: ContainerType;
  /** The places from the root down to the node. */
  expandKey: string;
  /** Inboxes have none. Others have a single one without id until theirs have been asked for. */
  children?: FolderFilterNode[];
  /** The names from the top folder down to this one. Top folders have none. */
  path?: string;
}

/** The place that the user has chosen for some rows of a list. */
export interface FolderForRows extends FolderFilterNode {
  rows: readonly ResultRow[];
}

const icons: Readonly<Record<ContainerType, string>> = {
  [ContainerType.Folder]: 'mdi mdi-folder',
  [ContainerType.Inbox]: 'mdi mdi-inbox',
};

export function createRoot(type: ContainerType): FolderFilterNode {
  const isInbox = type === ContainerType.Inbox;
  const root: FolderFilterNode = {
    id: emptyGuid,
    text: isInbox ? appStrings.inboxes : appStrings.folders,
    iconClass: icons[type],
    type,
    expandKey: isInbox ? '0' : '1',
  };
  root.children = [createPlaceholder(root)];
  return root;
}

export function createInboxes(
  inboxes: readonly Sent<SlimInbox>[] | null | undefined,
  root: FolderFilterNode,
): FolderFilterNode[] {
  return (inboxes ?? []).map(({ Id = '', Name = '' }, place) => ({
    id: Id,
    text: Name,
    iconClass: icons.Inbox,
    type: ContainerType.Inbox,
    expandKey: `${root.expandKey}_${place}`,
  }));
}

/** The folders in a folder, or the top ones in their root. */
export function createFolders(
  folders: readonly Sent<FolderTree>[] | null | undefined,
  parent: FolderFilterNode,
): FolderFilterNode[] {
  const isTop = parent.id === emptyGuid;
  return (folders ?? []).map(({ Id = '', Name = '' }, place) => ({
    id: Id,
    text: Name,
    iconClass: icons.Folder,
    type: ContainerType.Folder,
    expandKey: `${parent.expandKey}_${place}`,
    children: [createPlaceholder(parent)],
    path: isTop ? undefined : `${parent.path ?? parent.text}\\${Name}`,
  }));
}

/** Whether what is in this one still has to be asked for. */
export function isUnknown({ children }: FolderFilterNode): boolean {
  return children !== undefined && !children[0]?.id;
}

/** Stands for what is in a node while it is on its way. */
function createPlaceholder({ type }: FolderFilterNode): FolderFilterNode {
  return { id: '', text: appStrings.loadText, iconClass: '', type, expandKey: '' };
}
