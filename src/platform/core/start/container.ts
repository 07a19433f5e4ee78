/** What the keyboard plug-in offers, as far as the platform needs it. */
export interface OxContainerKeyboard {
  shrinkView?(shrink: boolean): void;
}

/** The globals of a page that runs inside the hybrid-app container; tests put fakes there. */
export interface OxContainerGlobals {
  cordova?: unknown;
  Keyboard?: OxContainerKeyboard;
  // Each device service reads its own plug-in from here and knows its form.
  [plugin: string]: unknown;
}

/** The container's event on the document once its plug-ins can be used. */
export const containerReadyEvent = 'deviceready';

/** The window of the page as the container fills it. */
export function containerGlobals(): OxContainerGlobals {
  return window as unknown as OxContainerGlobals;
}

/** Whether the page runs inside the hybrid-app container. */
export function isInContainer(): boolean {
  return containerGlobals().cordova !== undefined;
}
