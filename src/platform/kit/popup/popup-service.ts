import { OverlayContainer, createOverlayRef } from '@angular/cdk/overlay';
import { ComponentPortal } from '@angular/cdk/portal';
import { DestroyRef, Injectable, Injector, NgZone, inject } from '@angular/core';
import { OxPopupRef } from './popup-ref';
import type { OxPopupOptions } from './popup-ref';
import { OxPopupSurface } from './popup-surface';
import type { OxPopupContent } from './popup-surface';

/**
 * Opens everything that floats above the page: lists, menus, calendars, tooltips. Popups stack in the
 * order they open; Escape and a click elsewhere close the topmost only.
 */
@Injectable({ providedIn: 'root' })
export class OxPopupService {
  private readonly injector = inject(Injector);
  private readonly zone = inject(NgZone);
  private readonly container = inject(OverlayContainer).getContainerElement();
  private readonly popups: OxPopupRef[] = [];
  private removeListeners?: () => void;

  constructor() {
    const { style } = this.container;
    style.zIndex = 'var(--ox-layer-popup)';
    // Popups are placed from the window's corner; they read the insets of the screen from here.
    for (const side of ['top', 'right', 'bottom', 'left']) {
      style.setProperty(`padding-${side}`, `env(safe-area-inset-${side})`);
    }
  }

  /**
   * Opens a template or component, which can inject `OxPopupRef` to close itself. The popup takes
   * no focus, and a press on its anchor leaves it open: there its owner toggles it.
   */
  open(content: OxPopupContent, options: OxPopupOptions): OxPopupRef {
    const overlay = createOverlayRef(this.injector, { usePopover: false });
    const popup = new OxPopupRef(overlay, options);
    const parent = options.injector ?? this.injector;
    const injector = Injector.create({
      parent,
      providers: [{ provide: OxPopupRef, useValue: popup }],
    });
    const outer = this.popups.find((other) => other.element.contains(popup.owner ?? null));
    outer?.inner.add(popup);
    this.popups.push(popup);
    this.listen();
    const surface = overlay.attach(new ComponentPortal(OxPopupSurface, null, injector));
    surface.instance.show(content);
    surface.changeDetectorRef.detectChanges();
    popup.updatePosition();
    const stopWatching = this.watchSize(popup);
    const forgetOwner = options.injector?.get(DestroyRef).onDestroy(() => popup.close());
    popup.closed.subscribe(() => {
      stopWatching();
      forgetOwner?.();
      outer?.inner.delete(popup);
      this.popups.splice(this.popups.indexOf(popup), 1);
      if (!this.popups.length) {
        this.removeListeners?.();
      }
    });
    return popup;
  }

  /**
   * Whether the node stands in the element, or in a popup that belongs to it, directly or through
   * other popups. A control whose focus moves to such a node has not lost it.
   */
  isWithin(element: Element, node: EventTarget | null | undefined): boolean {
    let current = node instanceof Node ? node : undefined;
    while (current && !element.contains(current)) {
      const inner = current;
      current = this.popups.find((popup) => popup.element.contains(inner))?.owner;
    }
    return !!current;
  }

  /** Closes the topmost as Escape does, if it allows that; answers whether there was one. */
  dismissTopmost(): boolean {
    const { topmost } = this;
    if (topmost) {
      this.closeIfAllowed(topmost, topmost.options.onDismiss);
    }
    return !!topmost;
  }

  closeAll(): void {
    [...this.popups].reverse().forEach((popup) => popup.close());
  }

  private get topmost(): OxPopupRef | undefined {
    return this.popups.findLast((popup) => !popup.options.staysOpen);
  }

  /** Listens before anybody else, so that a key or click used here reaches nothing beneath. */
  private listen(): void {
    if (this.popups.length > 1) {
      return;
    }
    const move = () => this.popups.forEach((popup) => popup.updatePosition());
    const listeners: [EventTarget | null, string, (event: Event) => void][] = [
      [document, 'keydown', (event) => this.closeByKey(event)],
      [document, 'pointerdown', (event) => this.closeByPointer(event)],
      [document, 'focusin', (event) => this.closeBehindDialog(event)],
      [document, 'scroll', move],
      [window, 'resize', move],
      [window.visualViewport, 'resize', move],
      [window.visualViewport, 'scroll', move],
    ];
    this.zone.runOutsideAngular(() =>
      listeners.forEach(([target, name, listener]) =>
        target?.addEventListener(name, listener, true),
      ),
    );
    this.removeListeners = () =>
      listeners.forEach(([target, name, listener]) =>
        target?.removeEventListener(name, listener, true),
      );
  }

  private watchSize(popup: OxPopupRef): () => void {
    if (typeof ResizeObserver === 'undefined') {
      return () => undefined;
    }
    const observer = this.zone.runOutsideAngular(
      () => new ResizeObserver(() => popup.isOpen && popup.updatePosition()),
    );
    observer.observe(popup.element);
    if (popup.options.anchor instanceof Element) {
      observer.observe(popup.options.anchor);
    }
    return () => observer.disconnect();
  }

  private closeByKey(event: Event): void {
    const { key, isComposing } = event as KeyboardEvent;
    if (key === 'Escape' && !isComposing && this.dismissTopmost()) {
      event.preventDefault();
      event.stopImmediatePropagation();
    }
  }

  private closeByPointer(event: Event): void {
    const popup = this.topmost;
    if (!popup) {
      return;
    }
    const { anchor } = popup.options;
    // The anchor is what opens and closes the popup; closing it here would open it again.
    const isOnAnchor = anchor instanceof Element && anchor.contains(event.target as Node);
    if (!isOnAnchor && !this.isWithin(popup.element, event.target)) {
      this.closeIfAllowed(popup);
    }
  }

  private closeIfAllowed(popup: OxPopupRef, prepare?: () => void): void {
    this.zone.run(() => {
      if (popup.options.mayClose?.() ?? true) {
        prepare?.();
        popup.close();
      }
    });
  }

  /** Popups lie above dialogs; one that was open before a dialog came would cover it. */
  private closeBehindDialog(event: Event): void {
    const dialog = (event.target as Element).closest?.('[aria-modal="true"]');
    if (!dialog) {
      return;
    }
    const covering = this.popups.filter(
      (popup) => !popup.element.contains(dialog) && !this.isWithin(dialog, popup.element),
    );
    this.zone.run(() => covering.reverse().forEach((popup) => popup.close()));
  }
}
