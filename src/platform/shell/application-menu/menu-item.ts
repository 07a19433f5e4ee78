/** How an entry is to be opened; absent for a plain opening. */
export interface OxMenuItemOptions {
  /** Whether the entry is to open in a new tab or window. */
  externalNavigation?: boolean;
  forceHalvenor?: boolean;
  forceClassic?: boolean;
}

/** An entry or folder of a menu. All of them stand in one flat list, linked by `parentId`. */
export interface OxMenuItem {
  id?: string;
  /** The folder that holds the entry; missing or empty at the top. */
  parentId?: string;
  /** A text, or the string id of one. */
  caption?: string;
  /** Icon classes. */
  icon?: string;
  description?: string;
  /** Whether the entry is left out of every level; a search still finds it. */
  hidden?: boolean;
  /** Whether the entry opens a level. When absent, it does if other entries name it as parent. */
  folder?: boolean;
  /** Marks a folder too. */
  isFolder?: boolean;
  /** Further words that a search finds the entry by. */
  tags?: (string | undefined)[];
  favorite?: boolean;
  /** The entry's id in the menu of a host application. */
  MenuID?: string;
  /** "E" for entries, "T" for trackers, "R" for reports, "P" for processes. */
  OptionSubType?: string;
  action?: (item: OxMenuItem, options?: OxMenuItemOptions) => void;
}
