const unfocusableClasses = [
  'ox-container',
  'ox-design-mode',
  'ox-disabled',
  'ox-readonly',
  'ox-panel-card-inputControl',
  'ox-toolbar-button',
  'ox-panel-card-footer-btn',
];

/** What takes the focus inside a control, the most wanted first. */
const focusTargets = ['input', 'textarea', '[role="combobox"]', 'button', '[role="treeitem"]'];

const focusable = 'input, button, textarea, [tabindex], .ox-auto-tab-index';

/** Whether automatic focus may go to this element. */
export function isFocusable(element: Element | null | undefined): boolean {
  if (!element || document.querySelector('.ox-view-fixed-header')?.contains(element)) {
    return false;
  }
  const classes = element.getAttribute('class') ?? '';
  return (
    !unfocusableClasses.some((name) => classes.includes(name)) &&
    (element as HTMLElement).style?.display !== 'none'
  );
}

/** Whether something has the focus that keys can still reach. */
export function hasFocusInReach(): boolean {
  const { activeElement, body } = document;
  return !!activeElement && activeElement !== body && !activeElement.closest('[inert]');
}

/** The element inside a control that takes its focus. */
export function getFocusableElement(container: Element): HTMLElement | undefined {
  for (const selector of focusTargets) {
    const target = container.querySelector<HTMLElement>(selector);
    if (target) {
      return target;
    }
  }
  return undefined;
}

/** The first element that the Tab key reaches. */
export function findFirstTabStop(root: Element): HTMLElement | undefined {
  return Array.from(root.querySelectorAll<HTMLElement>(focusable)).find(
    (element) =>
      !element.hasAttribute('disabled') &&
      !element.getAttribute('tabindex')?.startsWith('-') &&
      element.tagName !== 'I' &&
      !element.classList.contains('ox-skip-auto-tab-index') &&
      !isGridHeaderLink(element),
  );
}

function isGridHeaderLink(element: Element): boolean {
  return (
    !!element.getAttribute('href') &&
    !!element.parentElement?.getAttribute('class')?.includes('ox-grid-header')
  );
}

export interface FocusCandidates {
  /** The element that is to be focused, if any wants it. */
  target?: HTMLElement;
  /** The controls in the footer of the slide-out panel. */
  footerButtons: Element[];
}

/**
 * Looks for the control that should have the focus: one that asks for it, else any that can take it.
 * In a slide-out panel the first one that asks wins, in a view the last one.
 */
export function searchFocus(root: ParentNode, isInPanel: boolean): FocusCandidates {
  const scope = isInPanel ? '.ox-base-sliding-panel' : '.ox-view-content';
  const controls = Array.from(root.querySelectorAll('.ox-supports-focus')).filter(
    (element) => element.closest(scope) && !element.closest('[inert]'),
  );
  const wanting = controls.filter((element) => element.classList.contains('ox-auto-focus'));
  const passes = isInPanel ? [wanting, controls.toReversed()] : [wanting.toReversed(), controls];
  const candidates = passes.map((pass) =>
    pass.filter(isFocusable).map(getFocusableElement).find(Boolean),
  );
  const footer = root.querySelector('.ox-base-sliding-panel-footer');
  return {
    target: candidates.find(Boolean),
    footerButtons: footer ? controls.filter((element) => footer.contains(element)) : [],
  };
}
