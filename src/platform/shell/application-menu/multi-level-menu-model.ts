import type { OxDesignableModel } from '@platform/components/base/designable-component';
import type { OxMenuItem } from './menu-item';

export interface OxMultiLevelMenuModel extends OxDesignableModel {
  /** Names the set whose favourites the entries show; without it there are no stars. */
  menuSetId?: string;
  items?: OxMenuItem[];
  searchTerm?: string;
  /** Whether arrow keys and Enter in the search box move through the list. */
  keyboardNavigation?: boolean;
  /** Whether a click with Ctrl opens an entry externally; "button" adds an icon for it. */
  openLinkExternal?: boolean | 'button';
  onFavoriteAction?: (item: OxMenuItem) => unknown;
  /** The entry whose children form the top level. */
  rootMenuId?: string;
  hideSearch?: boolean;
  /** The data view whose rows become the items, and its columns. */
  itemsView?: string;
  idColumn?: string;
  parentIdColumn?: string;
  captionColumn?: string;
  /** Finds entries in place of the menu itself. */
  onSearch?: (
    items: OxMenuItem[],
    term: string,
    hasTag: (item: OxMenuItem, term: string) => boolean,
  ) => OxMenuItem[];
  /** Opens an entry that has no action of its own. */
  onAction?: (item: OxMenuItem, model: OxMultiLevelMenuModel) => void;
  /** Told after every change of the level. */
  onNavigation?: (parent: OxMenuItem | undefined, items: OxMenuItem[]) => void;
  /** Narrows what is shown, of a level as of a search. */
  isListed?: (item: OxMenuItem) => boolean;
}
