import { Directive, ElementRef, Input, booleanAttribute, inject } from '@angular/core';
import type { AfterViewChecked, DoCheck } from '@angular/core';

const focusable = 'button, input, [tabindex]';

/**
 * Keeps the focus in a list whose entries move, come and go. When the entry that had it is gone, the
 * next one takes over: the same control of it, so that a key pressed again does the same to that entry.
 */
@Directive({ selector: '[oxFocusKeeper]' })
export class OxFocusKeeper implements AfterViewChecked, DoCheck {
  /** Whether each entry has controls of its own: then the first one of the next entry takes over. */
  @Input({ transform: booleanAttribute }) unlikeEntries = false;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** Where the focus was when the check began: the place of the entry and of the control in it. */
  private focused?: { element: HTMLElement; place: number; control: number };

  ngDoCheck(): void {
    const { activeElement } = document;
    this.focused = undefined;
    if (activeElement && this.element.contains(activeElement)) {
      const place = this.entries.findIndex((entry) => entry.contains(activeElement));
      if (place >= 0) {
        const control = controlsOf(this.entries[place]).indexOf(activeElement);
        this.focused = { element: activeElement as HTMLElement, place, control };
      }
    }
  }

  ngAfterViewChecked(): void {
    const { entries, focused } = this;
    if (focused && entries.length && document.activeElement === document.body) {
      const controls = controlsOf(entries[Math.min(focused.place, entries.length - 1)]);
      const successor = controls[this.unlikeEntries ? 1 : focused.control] as
        HTMLElement | undefined;
      (focused.element.isConnected ? focused.element : successor)?.focus();
    }
  }

  private get entries(): Element[] {
    return Array.from(this.element.children);
  }
}

function controlsOf(entry: Element): Element[] {
  return [entry, ...entry.querySelectorAll(focusable)];
}
