/** A line of a menu, made from whatever record the menu's owner lists. */
export interface OxMenuEntry<T = unknown> {
  /** The owner's record. */
  item: T;
  text: string;
  description?: string;
  /** Icon classes. */
  icon?: string;
  /** The classes of a second icon, drawn before the other. */
  actionIcon?: string;
  /** The file of an SVG icon, for an entry without `icon`. */
  svgIcon?: string;
  /** A picture, for an entry without icon. */
  imageUrl?: string;
  isDisabled?: boolean;
  /** Whether the entry can be reached but does nothing; its owner sees to that. */
  isReadonly?: boolean;
  /** Whether a line is drawn above the entry. */
  hasDivider?: boolean;
  /** Further CSS classes of the text. */
  textClass?: string;
  /** The entries of a sub-menu. */
  children?: OxMenuEntry<T>[];
}
