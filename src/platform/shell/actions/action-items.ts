import type { OxComponentModel } from '@platform/components/base/component-model';
import type { OxButtonStyle, OxOrientation, OxTextAlign } from '@platform/core/enums/control-enums';

/** Free data of the screen. A binding among it goes before that of the item itself. */
export interface OxActionData {
  oxBinding?: string;
  [field: string]: unknown;
}

/**
 * An action that a user can run on a screen, as the screen describes it. Toolbars, menus, lists and
 * shortcuts all show the same record and write their findings into it.
 */
export interface OxActionItem {
  id: string;
  /** The id of the item under which this one is listed. */
  parent?: string;
  caption?: string;
  /** The second line of a list entry; stands in for an empty caption. */
  description?: string;
  /** The string ids of caption and description, for lists that translate. */
  captionResourceId?: string;
  descResourceId?: string;
  /** Icon classes, such as "mdi mdi-star". */
  icon?: string;
  /** The file of an SVG icon, for a list entry without `icon`. */
  svgIcon?: string;
  /** The classes of a second icon in context menus. */
  actionIcon?: string;
  imageUrl?: string;
  /** Without a style, an item with an icon is drawn as a bare icon. */
  style?: OxButtonStyle;
  /** Smaller numbers come first; items without one follow in their given order. */
  sequence?: number;
  showInToolBar?: boolean;
  showInSecondaryToolBar?: boolean;
  disabled?: boolean;
  readonly?: boolean;
  hidden?: boolean;
  /** Shown as disabled; of a bound item derived from its binding. */
  inactive?: boolean;
  /** The type of a built-in tool; one that begins with "template_" overrides the tools of the rest. */
  sysType?: string;
  oxBinding?: string;
  userData?: OxActionData;
  /** Whether a bound item stays enabled while its view is empty. */
  isKeyField?: boolean;
  tabIndex?: number;
  /** Such as "ctrl+shift+s". */
  shortCut?: string;
  /** Keys that run the item in the rows of a grid, such as "Delete". */
  keyBindings?: string[];
  /** Whether the item gets no hot key where a container hides its default actions. */
  hideInActions?: boolean;
  /** Whether a line is drawn above the entry. */
  divider?: boolean;
  /** False keeps the item out of the navigation tree's menu. */
  showInDataTree?: boolean;
  /** Whether the item can be chosen in a container that is read-only in design mode. */
  allowDesignModeClick?: boolean;
  /** Receives the model of the control in which the item was chosen, and the item itself. */
  onAction?(model: object, item: OxActionItem): void;
  /** The state that the item's binding gives it; never set by screens. */
  sysBinding?: Record<string, unknown>;
}

/** The model of a toolbar and of its overflow list, which share one record. */
export interface OxActionsModel extends OxComponentModel {
  /** Changed in place or replaced: what is shown follows. */
  data?: OxActionItem[];
  iconOrientation?: OxOrientation;
  /** The icon classes of the overflow button. */
  icon?: string;
  showCaretIcon?: boolean;
  align?: OxTextAlign;
  /** The most items of a toolbar in a wide window. */
  maxItemsInToolBar?: number;
  /** Whether the overflow list also holds what the toolbars show. */
  showToolBarItemsOnOverflow?: boolean;
  hotkeyBindingEnabled?: boolean;
  isActions?: boolean;
  /** A text, or the string id of one. */
  tooltip?: string;
  /** Whether the item is left out of toolbars and overflow list. */
  hideItem?: (item: OxActionItem) => boolean;
  onDataReplaced?: (model: OxActionsModel) => void;
  // Screens keep fields of their own here.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  [field: string]: any;
}
