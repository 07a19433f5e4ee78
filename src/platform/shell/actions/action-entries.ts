import type { OxMenuEntry } from '@platform/components/menu/menu-entry';
import type { OxActionItem } from './action-items';

/**
 * The entries of a menu of actions. An action that others name as their parent is a folder of those
 * that are shown, and left out when none is.
 */
export function actionEntries(
  shown: readonly OxActionItem[],
  all: readonly OxActionItem[],
): OxMenuEntry<OxActionItem>[] {
  const hasFolders = all.some(({ parent }) => parent);
  const top = hasFolders ? shown.filter(({ parent }) => !parent) : shown;
  return entriesOf(top, shown, all, []);
}

/** The entries below one action. */
export function childEntries(
  { id }: OxActionItem,
  shown: readonly OxActionItem[],
  all: readonly OxActionItem[],
): OxMenuEntry<OxActionItem>[] {
  return entriesOf(
    shown.filter(({ parent }) => id && parent === id),
    shown,
    all,
    [id],
  );
}

/** Whether the item is no action of its own but holds others. */
export function isFolder({ id, parent }: OxActionItem, shown: readonly OxActionItem[]): boolean {
  return !!id && !parent && shown.some((other) => other.parent === id);
}

function entriesOf(
  items: readonly OxActionItem[],
  shown: readonly OxActionItem[],
  all: readonly OxActionItem[],
  path: readonly string[],
): OxMenuEntry<OxActionItem>[] {
  return (
    items
      // An item below itself would never end.
      .filter(({ id }) => !path.includes(id))
      .map((item) => entryOf(item, shown, all, path))
      .filter((entry) => entry !== undefined)
  );
}

function entryOf(
  item: OxActionItem,
  shown: readonly OxActionItem[],
  all: readonly OxActionItem[],
  path: readonly string[],
): OxMenuEntry<OxActionItem> | undefined {
  const { id, caption, description, icon, svgIcon, divider } = item;
  const entry: OxMenuEntry<OxActionItem> = {
    item,
    text: caption || description || '',
    description: caption ? description : undefined,
    icon,
    svgIcon,
    // Asked each time, since an action may become possible while its menu is open.
    get isDisabled() {
      return !!(item.disabled || item.readonly);
    },
    hasDivider: divider,
  };
  const isParent = !!id && all.some(({ parent }) => parent?.toLowerCase() === id.toLowerCase());
  if (isParent) {
    const children = shown.filter(({ parent }) => parent === id);
    entry.children = entriesOf(children, shown, all, [...path, id]);
    return entry.children.length ? entry : undefined;
  }
  return entry;
}
