import { OxHotKeyElementType, OxShortcutPrefix } from '@platform/core/enums/shell-enums';
import type { OxActionItem } from '../actions/action-items';
import type { OxSlidingPanelModel } from '../slide-outs/sliding-panel-model';

/** Where a hot key counts: everywhere, on the screen on show, or on the element it was given. */
export enum OxHotKeyCategory {
  Global = 'Global',
  Local = 'Local',
  Misc = 'MISC',
}

/** A keyboard shortcut and what it runs. */
export interface OxHotKeyItem {
  /** The full shortcut when nothing else is given. */
  id?: string;
  /** A text, or the string id of one. */
  title?: string;
  description?: string;
  shortcutPrefix?: OxShortcutPrefix;
  /** The keys behind the prefix, such as "shift+h". */
  shortCut?: string;
  /** The full shortcut that the panel offers to return to, such as "ctrl+shift+h". */
  defaultShortcut?: string;
  /** Gives `shortCut` at registration. */
  buildShortCut?(): string;
  callback?(hotKey: OxHotKeyItem): void;
  /** Without one the hot key counts everywhere; that of the view not while a panel covers it. */
  elementType?: OxHotKeyElementType;
  /** Tells elements of one type apart. */
  elementId?: string;
  /** The element in which the keys must be pressed. */
  element?: Element | null;
  category?: OxHotKeyCategory;
  isEditable?: boolean;
  disabled?: boolean;
  /** The only kinds of elements from which the hot key is heard. */
  tagNames?: string[];
  /** The id of the action that the hot key runs. */
  actionToolId?: string;
  /** The address pattern of the screen that the action belongs to; titles change with the language. */
  route?: string;
  /** The shortcut as it is shown. */
  command?: string;
  /** A shortcut that the caller has bound itself; actions with it get no hot key. */
  fullShortCut?: string;
  // The state of the row in which the user edits the hot key.
  modified?: boolean;
  displayWarning?: boolean;
  warningMessage?: string;
}

/** An action of a screen or card that may have a hot key. */
export interface OxActionTool extends OxActionItem {
  /** The title of the screen or card. */
  actionToolContainer: string;
  route: string;
  /** The screen's own record, which tells whether the action can run at the moment. */
  action: OxActionItem;
}

/** An action without a hot key, as the panel offers it. */
export interface OxAvailableAction {
  id: string;
  command: string;
  text: string;
  callback(): void;
  disabled?: boolean;
  actionToolContainer: string;
  route: string;
}

export interface OxHotKeyGroup {
  header: string;
  hotkeys: OxHotKeyItem[];
}

/** The model of the shortcuts' panel, which also holds what the service knows. */
export interface OxHotKeyModel extends OxSlidingPanelModel {
  /** All registered hot keys, sorted by title. */
  hotKeys: OxHotKeyItem[];
  /** Copies of them, as the panel lists and edits them. */
  activeHotkeys: OxHotKeyGroup[];
  groupingEnabled: boolean;
  /** Whether users may change shortcuts; without it nothing is stored. */
  userEditionEnabled: boolean;
  /** Full shortcuts that no hot key may take. */
  reservedKeys: string[];
  /** The shell's own hot keys, which stay. */
  designatedKeys?: OxHotKeyItem[];
  actionToolItems?: OxActionTool[];
  actionToolModel?: { header: string; actions: OxAvailableAction[] };
  isEditingMode?: boolean;
}

/** The usual shortcuts, for components that need one. */
export const OxDefaultHotKeys = {
  save: 'ctrl+s',
  delete: 'ctrl+d',
  clear: 'ctrl+shift+c',
  new: 'ctrl+shift+a',
  add: 'ctrl+shift+a',
  collaborate: 'ctrl+shift+c',
  clearCurrForm: 'ctrl+shift+delete',
  delCurr: 'ctrl+delete',
  favorites: 'ctrl+shift+f',
  help: 'f1',
  home: 'ctrl+shift+h',
  menu: 'ctrl+shift+m',
  notifications: 'ctrl+shift+f2',
  personalCurrFocus: 'ctrl+shift+p',
  recents: 'ctrl+shift+r',
  saveCurrFormData: 'ctrl+shift+s',
  userSettings: 'ctrl+shift+u',
  enterpriseSearch: 'ctrl+shift+space',
} as const;

export function createHotKey(fields: OxHotKeyItem): OxHotKeyItem {
  return {
    shortcutPrefix: OxShortcutPrefix.ControlOrCommand,
    isEditable: true,
    elementType: OxHotKeyElementType.View,
    ...fields,
  };
}

export function isSameHotKey(one: OxHotKeyItem, other: OxHotKeyItem): boolean {
  const isOtherElement =
    one.elementId && other.elementId ? one.elementId !== other.elementId : false;
  return one.id === other.id && !isOtherElement;
}
