import { InjectionToken } from '@angular/core';

/** What the shell uses of the keyboard shortcuts. */
export interface OxHotKeyPort {
  /** Binds the shortcuts of a screen's actions, listed under the screen's title. */
  loadActions(
    actions: readonly object[] | undefined,
    containerTitle?: string,
    hideDefaultActions?: boolean,
  ): void;
  /** Releases the shortcuts of the actions loaded last. */
  cleanActionHotkeys(): void;
}

/** The hot-key service; without one no shortcut does anything. */
export const OX_HOT_KEY_PORT = new InjectionToken<OxHotKeyPort>('OxHotKeyPort', {
  providedIn: 'root',
  factory: () => ({ loadActions: () => undefined, cleanActionHotkeys: () => undefined }),
});
