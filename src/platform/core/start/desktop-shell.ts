/** A cookie as the desktop shell's session bridge hands it over. */
export interface OxShellCookie {
  name?: string;
  value?: string;
  [field: string]: unknown;
}

/** The functions that a desktop shell offers to the page it hosts. */
export interface OxDesktopShellBridge {
  getCookies(filter: object): Promise<OxShellCookie[] | undefined>;
  setCookie(cookie: object): Promise<void> | void;
}

/** Whether a desktop shell hosts the page: it announces itself in the user agent. */
export function isInDesktopShell(): boolean {
  return navigator.userAgent.includes('OxDesktopShell');
}

/** The bridge of the desktop shell that hosts the page, or nothing in a browser. */
export function getDesktopShellBridge(): OxDesktopShellBridge | undefined {
  return isInDesktopShell()
    ? (window as { oxDesktopShell?: OxDesktopShellBridge }).oxDesktopShell
    : undefined;
}
