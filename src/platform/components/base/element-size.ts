import { getLayoutValue } from './layout-value';

export interface OxComponentSize {
  width?: number | string;
  height?: number | string;
}

const leastCappedWidth = 290;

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
function setElementWidth(element: HTMLElement, width: number | string): void {
  const capped = element.closest<HTMLElement>('.cap-width');
  if (capped) {
    capped.style.maxWidth = getLayoutValue(
      Number(width) > leastCappedWidth ? width : leastCappedWidth,
    );
  } else {
    element.style.width = getLayoutValue(width);
  }
}
