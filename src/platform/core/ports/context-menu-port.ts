import { InjectionToken } from '@angular/core';
import type { OxModel } from '../objects/model-object';

/** What a context menu asks of the control that it belongs to, each time it is about to open. */
export interface OxContextMenuOwner {
  readonly model: OxModel;
  readonly contextMenuItems: readonly object[] | undefined;
  oxEventHandler(eventId: string, event?: unknown): void;
}

export interface OxContextMenuPort {
  /**
   * Opens the owner's menu when the user asks for one on the element, by mouse, key or long touch.
   * Owners without entries keep the browser's own menu. Returns the function that ends this.
   */
  attach(element: HTMLElement, owner: OxContextMenuOwner): () => void;
}

/** The context menus; without a shell there are none. */
export const OX_CONTEXT_MENU_PORT = new InjectionToken<OxContextMenuPort>('OxContextMenuPort', {
  providedIn: 'root',
  factory: () => ({ attach: () => () => undefined }),
});
