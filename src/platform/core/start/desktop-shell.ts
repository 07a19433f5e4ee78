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

/** The name by which a desktop shell announces itself in the user agent. */
export const desktopShellToken = 'OxDesktopShell';

/** The bridge of the desktop shell that hosts the page, or nothing in a browser. */
export function getDesktopShellBridge(): OxDesktopShellBridge | undefined {
  return navigator.userAgent.includes(desktopShellToken)
    ? (window as { oxDesktopShell?: OxDesktopShellBridge }).oxDesktopShell
    : undefined;
}
