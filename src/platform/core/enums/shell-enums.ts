export enum OxPosition {
  Left = 'left',
  Right = 'right',
  Top = 'top',
  Bottom = 'bottom',
  Center = 'center',
  BottomRight = 'br',
  BottomLeft = 'bl',
}

/** How a side bar takes its room: pushing the content aside or lying over it. */
export enum OxRenderMode {
  Push = 'push',
  Over = 'over',
  Auto = 'auto',
}

/** The expansion state, and CSS class, of side bars and panels. */
export enum OxExpansion {
  Expanded = 'ox-expanded',
  Collapsed = 'ox-collapsed',
}

/** The browser's key codes that menus and lists use. */
export enum OxKeyCode {
  Tab = 9,
  Enter = 13,
  Shift = 16,
  Control = 17,
  Alt = 18,
  Esc = 27,
  Space = 32,
  ArrowLeft = 37,
  ArrowUp = 38,
  ArrowRight = 39,
  ArrowDown = 40,
  Delete = 46,
}

export enum OxDevicePlatform {
  iOs = 'iOS',
  android = 'Android',
  macOs = 'MacOS',
}

/** Activities by which the hot-key service asks the host for stored shortcuts and hands them back. */
export enum OxHotKeyActivityId {
  getHotKeys = 'getHotKeys',
  setHotKeys = 'setHotKeys',
}

/** Shortcuts that belong to the browser and that a hot key may not take. */
export enum OxBrowserShortcuts {
  OpenNewTab = 'ctrl+t',
  RestoreTab = 'ctrl+shift+t',
  CloseTab = 'ctrl+w',
  CloseWindow = 'ctrl+shift+w',
  NewWindow = 'ctrl+n',
  NewIncogWindow = 'ctrl+shift+n',
  HideSafariWindow = 'ctrl+h',
}

export enum OxShortcutPrefix {
  ControlOrCommand = 'ctrl',
  AltOrOption = 'alt',
  NoPrefix = '',
}

/** The scope element of a hot key. */
export enum OxHotKeyElementType {
  Shell = 'ox-shell',
  View = 'ox-view',
  Designer = 'designer-layout',
  EventDiagram = 'lumvex-event-diagram',
}
