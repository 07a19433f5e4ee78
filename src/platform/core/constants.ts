/** The default width of the side bar and of the panels that stand in it, in pixels. */
export const sideBarWidth = 310;

/** Joins the parts of a shortcut text, as in "ctrl+shift+t". */
export const shortcutSeparator = '+';

/** The key that takes the place of "alt" on MacOS. */
export const optionKeyName = 'option';

/** The names under which the views of components mark their elements. */
export const elementNames = {
  top: 'oxComponentTopElement',
  size: 'oxComponentSizeElement',
  focus: 'oxComponentFocusElement',
  internalComponent: 'oxInternalComponent',
  hotKeyList: 'hotkeyListContainer',
  collaborateFrame: 'iframe',
} as const;
