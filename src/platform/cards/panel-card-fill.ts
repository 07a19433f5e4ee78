/** A box on the page. */
interface Box {
  y: number;
  height: number;
}

/** What decides how high the body of a card may be, in pixels. */
export interface OxCardSurroundings {
  header: Box;
  footerHeight: number;
  /** The inner height of a container with a height of its own. */
  containerHeight?: number;
  /** The content of the slide-out panel around the card. */
  panel?: Box;
  pageHeight: number;
  /** What the view or the panel keeps free below its content. */
  bottomInset: number;
  /** How many cards stand around each other here, this one included. */
  nestedCount: number;
}

/** The height with which the body ends where its container, its panel or the page does. */
export function getFillingHeight(surroundings: OxCardSurroundings): number {
  const { header, footerHeight, containerHeight, panel } = surroundings;
  const { pageHeight, bottomInset, nestedCount } = surroundings;
  if (containerHeight !== undefined) {
    return containerHeight - header.height - footerHeight;
  }
  const used = bottomInset + header.height + footerHeight;
  return panel
    ? panel.y + panel.height - header.y - used - 2
    : pageHeight - Math.abs(header.y) - used - (nestedCount > 1 ? 10 * nestedCount : 5);
}

/** Measures around a card that stands in the page. */
export function measureSurroundings(card: HTMLElement, isInPanel: boolean): OxCardSurroundings {
  const header = boxOf(card.querySelector('.ox-panel-card-header'));
  const footerHeight = boxOf(card.querySelector('.ox-panel-card-footer')).height;
  const container = card.parentElement!;
  const panel = isInPanel ? card.closest('.ox-shell-panel-default-content') : null;
  return {
    header,
    footerHeight,
    containerHeight: followsContent(container) ? undefined : innerHeightOf(container),
    panel: panel ? boxOf(panel) : undefined,
    pageHeight: document.documentElement.clientHeight,
    bottomInset: bottomInsetOf(
      card.closest('.ox-view-content, .ox-shell-panel-default-content > *'),
    ),
    nestedCount: countCardsAround(card),
  };
}

function boxOf(element: Element | null): Box {
  return element?.getBoundingClientRect() ?? { y: 0, height: 0 };
}

function bottomInsetOf(element: Element | null): number {
  return element ? parseFloat(getComputedStyle(element).paddingBottom) || 0 : 0;
}

function innerHeightOf(element: HTMLElement): number {
  const { paddingTop, paddingBottom } = getComputedStyle(element);
  return element.offsetHeight - (parseFloat(paddingTop) || 0) - (parseFloat(paddingBottom) || 0);
}

/** Whether an element grows with its content: it does when something is added for a moment. */
function followsContent(element: HTMLElement): boolean {
  const height = element.clientHeight;
  const { overflow } = element.style;
  const probe = document.createElement('div');
  probe.style.height = `${height}px`;
  element.style.overflow = 'hidden';
  element.append(probe);
  const isGrown = element.clientHeight !== height || height === 0;
  probe.remove();
  element.style.overflow = overflow;
  return isGrown;
}

function countCardsAround(card: HTMLElement): number {
  let count = 0;
  let current: Element | null | undefined = card;
  while (current) {
    count++;
    current = current.parentElement?.closest('ox-panel-card');
  }
  return count;
}
