import {
  Directive,
  ElementRef,
  Injector,
  Input,
  afterNextRender,
  booleanAttribute,
  inject,
} from '@angular/core';
import type { AfterViewChecked, DoCheck } from '@angular/core';

const focusable = 'button, input, [tabindex]';

/** What has the focus, the place of its entry and of the control in that. */
interface FocusedPlace {
  element: HTMLElement;
  place: number;
  control: number;
}

/**
 * Keeps the focus in a list whose entries move, come and go. When the entry that had it is gone, the
 * next one takes over: the same control of it, so that a key pressed again does the same to that entry.
 */
@Directive({ selector: '[oxFocusKeeper]' })
export class OxFocusKeeper implements AfterViewChecked, DoCheck {
  /** Whether each entry has controls of its own: then the first one of the next entry takes over. */
  @Input({ transform: booleanAttribute }) unlikeEntries = false;

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  /** Where the focus was when the check began. */
  private focused?: FocusedPlace;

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
    const { focused } = this;
    if (focused && document.activeElement === document.body) {
      // Not while the page is drawn: lists show which entry has the focus.
      afterNextRender(() => this.passOn(focused), { injector: this.injector });
    }
  }

  private passOn({ element, place, control }: FocusedPlace): void {
    const { entries } = this;
    if (entries.length && document.activeElement === document.body) {
      const controls = controlsOf(entries[Math.min(place, entries.length - 1)]);
      const successor = controls[this.unlikeEntries ? 1 : control] as HTMLElement | undefined;
      (element.isConnected ? element : successor)?.focus();
    }
  }

  private get entries(): Element[] {
    return Array.from(this.element.children);
  }
}

function controlsOf(entry: Element): Element[] {
  return [entry, ...entry.querySelectorAll(focusable)];
}
