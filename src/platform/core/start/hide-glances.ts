import { isFramed } from '../utils/window';

/**
 * Hides from the whole page that its user looks at another window. Browsers report that the focused
 * element is left then, and entered again at the return; controls would take and rewrite half a text.
 */
export function hideGlances(): void {
  // The page around a frame may want what was typed in it: who goes there has left.
  if (isFramed()) {
    return;
  }
  /** What was focused when the window lost the focus. */
  let kept: EventTarget | null = null;
  /** A typed text whose change was hidden. Browsers don't report it again. */
  let unreported: { box: HTMLInputElement; text: string } | undefined;

  const isGlance = (target: EventTarget | null) =>
    target === document.activeElement && !document.hasFocus();

  const reportChange = (target: EventTarget | null) => {
    if (unreported?.box === target) {
      const { box, text } = unreported!;
      unreported = undefined;
      // Any other text is newer: the browser reports it, or the page has set it.
      if (box.value === text) {
        box.dispatchEvent(new Event('change', { bubbles: true }));
      }
    }
  };

  /** Judges the events of a type before anybody else hears of them. */
  const hide = (type: string, isHidden: (target: EventTarget | null) => boolean) =>
    document.addEventListener(
      type,
      (event) => {
        // Firefox tells the document itself, too, when the window loses and gets the focus.
        if (event.target !== document && isHidden(event.target)) {
          event.stopImmediatePropagation();
        }
      },
      true,
    );

  hide('change', (target) => {
    // What changes later is chosen in a window of the browser's own, such as a list of colours.
    const isTyped = isGlance(target) && target !== kept;
    if (isTyped) {
      const box = target as HTMLInputElement;
      unreported = { box, text: box.value };
    } else if (unreported?.box === target) {
      unreported = undefined;
    }
    return isTyped;
  });
  hide('blur', (target) => {
    kept = isGlance(target) ? target : null;
    if (!kept) {
      reportChange(target);
    }
    return !!kept;
  });
  hide('focusout', isGlance);
  hide('focus', (target) => target === kept);
  hide('focusin', (target) => {
    const isReturn = target === kept;
    kept = null;
    return isReturn;
  });

  // Browsers report a change also at Enter, after all who listen to the key.
  window.addEventListener('keypress', ({ key, target, defaultPrevented }) => {
    if (key === 'Enter' && target instanceof HTMLInputElement && !defaultPrevented) {
      reportChange(target);
    }
  });

  // When the page moves the focus meanwhile, they tell nobody.
  window.addEventListener('focus', () => {
    const { activeElement, body } = document;
    if (kept && kept !== activeElement) {
      const left = kept;
      const relatedTarget = activeElement === body ? null : activeElement;
      left.dispatchEvent(new FocusEvent('blur', { relatedTarget }));
      left.dispatchEvent(new FocusEvent('focusout', { bubbles: true, relatedTarget }));
    }
  });
}
