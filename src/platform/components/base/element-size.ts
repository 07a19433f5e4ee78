import type { ElementRef } from '@angular/core';
import { getLayoutValue } from './layout-value';

export interface OxComponentSize {
  width?: number | string;
  height?: number | string;
}

/** A reference to an element, or a control that has its element under one of these names. */
export interface OxElementHolder {
  nativeElement?: HTMLElement;
  element?: ElementRef<HTMLElement>;
  hostElement?: ElementRef<HTMLElement> | HTMLElement;
  wrapper?: ElementRef<HTMLElement> | HTMLElement;
}

const leastCappedWidth = 290;

export function elementOf(holder: OxElementHolder | undefined): HTMLElement | undefined {
  const { nativeElement, element, hostElement, wrapper } = holder ?? {};
  const part = nativeElement ?? element ?? hostElement ?? wrapper;
  return part instanceof Element ? part : part?.nativeElement;
}

/** Gives an element the sizes that are defined. */
export function setElementSize(element: HTMLElement, size: OxComponentSize): void {
  if (size.width !== undefined) {
    setElementWidth(element, size.width);
  }
  if (size.height !== undefined) {
    element.style.height = getLayoutValue(size.height);
  }
}

/** Inside an element of the class "cap-width" a width only limits that element. */
export function setElementWidth(element: HTMLElement, width: number | string): void {
  const capped = element.closest<HTMLElement>('.cap-width');
  if (capped) {
    capped.style.maxWidth = getLayoutValue(
      Number(width) > leastCappedWidth ? width : leastCappedWidth,
    );
  } else {
    element.style.width = getLayoutValue(width);
  }
}
