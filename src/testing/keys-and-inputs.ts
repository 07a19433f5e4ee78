import type { ElementRef } from '@angular/core';

/** The input in which a control is typed. */
export function inputOf(control: { elementReference: ElementRef<HTMLElement> }): HTMLInputElement {
  return control.elementReference.nativeElement.querySelector('input')!;
}

/** Presses a key on an element, by default on the one with the focus. */
export function pressKey(key: string, element: Element = document.activeElement!): void {
  element.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
}
