import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';

/** Whether the tree of folders shows the entry, as it does with everything at the top. */
export function isFolder({ folder, isFolder: isMarked, parentId }: OxMenuItem): boolean {
  return !!folder || !!isMarked || !parentId;
}

/** The entries that a folder holds, without the folders in it. */
export function entriesOfFolder(
  items: readonly OxMenuItem[] | undefined,
  folderId: string | undefined,
): OxMenuItem[] {
  return (items ?? []).filter(
    ({ folder, hidden, parentId }) => !folder && !hidden && !!parentId && parentId === folderId,
  );
}
