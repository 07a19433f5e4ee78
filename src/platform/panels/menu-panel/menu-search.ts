import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';
import type { OxShellMenuModel } from '@platform/shell/application-menu/menu-panel-model';
import { hasTag } from '../multi-level-menu/menu-rows';

/** The types that the type filter names; entries of any other type are "others". */
export const otherApplictionMenuTypes: readonly (string | undefined)[] = ['E', 'T', 'R', 'P'];
export const otherTypes = 'others';

type Items = readonly OxMenuItem[];

/** Finds a menu's entries by a text in lower case: by their tags, else by their captions. */
export function findEntries(text: string, items: Items, model: OxShellMenuModel): OxMenuItem[] {
  const tagged = items.filter((item) => searchWithTags(text, item));
  return tagged.length ? tagged : sortMenuSearch(text, items, model);
}

export function searchWithTags(text: string, item: OxMenuItem): boolean {
  return !item.folder && hasTag(item, text);
}

/**
 * Finds entries by their captions and short names, the best matches first: the same caption, the same
 * short name, a caption that begins with the text, and one that contains it.
 */
export function sortMenuSearch(text: string, items: Items, model: OxShellMenuModel): OxMenuItem[] {
  const exact: OxMenuItem[] = [];
  const alias: OxMenuItem[] = [];
  const prefix: OxMenuItem[] = [];
  const contains: OxMenuItem[] = [];
  for (const item of items) {
    if (
      (item.folder && !model.searchIncludeFolders) ||
      model.onGetItemPropDuplicate?.(item) === true
    ) {
      continue;
    }
    const caption = item.caption?.toLocaleLowerCase();
    if (caption && caption.includes(text)) {
      const group = caption === text ? exact : caption.startsWith(text) ? prefix : contains;
      group.push(item);
    }
    if (model.onGetItemPropAlias?.(item)?.toLocaleLowerCase() === text) {
      alias.push(item);
    }
  }
  return withoutRepeats([...exact, ...alias, ...prefix, ...contains], model.onCompareEqualId);
}

/** Keeps each entry at its first place. */
function withoutRepeats(
  items: OxMenuItem[],
  isSame: OxShellMenuModel['onCompareEqualId'],
): OxMenuItem[] {
  const distinct = [...new Set(items)];
  if (isSame) {
    return distinct.filter(
      (item, index) => !distinct.slice(0, index).some((earlier) => isSame(earlier, item)),
    );
  }
  const ids = new Set<string>();
  const menuIds = new Set<string>();
  return distinct.filter(({ id, MenuID }) => {
    const isKnown = (!!id && ids.has(id)) || (!!MenuID && menuIds.has(MenuID));
    if (!isKnown) {
      ids.add(id ?? '');
      menuIds.add(MenuID ?? '');
    }
    return !isKnown;
  });
}

/** Whether an entry is of the type that the filter asks for. */
export function hasType({ OptionSubType }: OxMenuItem, type: string): boolean {
  return type === otherTypes
    ? !otherApplictionMenuTypes.includes(OptionSubType)
    : OptionSubType === type;
}
