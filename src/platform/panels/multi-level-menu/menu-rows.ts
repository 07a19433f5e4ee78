import { OxLocalizationService } from '@platform/core/language/localization-service';
import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';

/** A line of the menu. */
export interface OxMenuRow {
  isFolder: boolean;
  item: OxMenuItem;
  /** The folders that a search result lies in, outermost first. */
  searchPath?: string;
}

type Items = readonly OxMenuItem[];

/** The caption as users read it. */
export function captionOf({ caption = '' }: OxMenuItem): string {
  return OxLocalizationService.getStringById(caption);
}

/** The rows below an entry, or those at the top when there is none. */
export function rowsOfLevel(items: Items, parentId = ''): OxMenuRow[] {
  const wanted = parentId.toLowerCase();
  return toRows(
    items.filter(({ hidden, parentId: id }) => !hidden && (id ?? '').toLowerCase() === wanted),
    items,
  );
}

/** Finds entries, hidden ones too, by a text in lower case. */
export function findMenuItems(items: Items, text: string): OxMenuItem[] {
  return items.filter(
    (item) => captionOf(item).toLocaleLowerCase().includes(text) || hasTag(item, text),
  );
}

export function hasTag({ tags }: OxMenuItem, text: string): boolean {
  return !!tags?.some((tag) => tag?.toLocaleLowerCase().includes(text));
}

/** The rows of a search's results. Folders are no results. */
export function rowsOfSearch(found: Items, items: Items, rootMenuId?: string): OxMenuRow[] {
  const byId = new Map(items.map((item) => [item.id, item]));
  return toRows(found, items)
    .filter(({ isFolder }) => !isFolder)
    .map((row) => ({ ...row, searchPath: pathOf(row.item, byId, rootMenuId) }));
}

/** An entry remembers whether it is a folder, once that has been found out. */
function toRows(shown: Items, items: Items): OxMenuRow[] {
  let parentIds: Set<string | undefined> | undefined;
  return shown.map((item) => {
    parentIds ??= new Set(items.map(({ parentId }) => parentId || undefined));
    item.folder ??= item.id !== undefined && parentIds.has(item.id);
    return { isFolder: item.folder, item };
  });
}

function pathOf(
  item: OxMenuItem,
  byId: ReadonlyMap<string | undefined, OxMenuItem>,
  rootMenuId: string | undefined,
): string {
  const ancestors = new Set<OxMenuItem>();
  let parent = item.parentId ? byId.get(item.parentId) : undefined;
  while (parent && parent.id !== rootMenuId && parent !== item && !ancestors.has(parent)) {
    ancestors.add(parent);
    parent = parent.parentId ? byId.get(parent.parentId) : undefined;
  }
  return [...ancestors].reverse().map(captionOf).join(' / ');
}

/** Whether both lists show the same entries in the same order. */
export function areSameRows(rows: readonly OxMenuRow[], others: readonly OxMenuRow[]): boolean {
  return (
    rows.length === others.length && rows.every(({ item }, index) => item === others[index].item)
  );
}
