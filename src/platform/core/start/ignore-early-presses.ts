/**
 * Lets a press change nothing on what has just appeared, and takes none yet. The style "ox-untouchable"
 * keeps the click away; browsers would still move the focus from the first field, and select a word.
 * The same holds for what covers the page a moment longer than the last dialog or panel. There it also
 * keeps away the second of two presses of Enter, whose first has closed the dialog or panel.
 */
export function ignoreEarlyPresses(): void {
  document.addEventListener('mousedown', (event) => {
    if (isUntouchable(event.target as Element, { subtree: true })) {
      event.preventDefault();
    }
  });

  /** The last key, if nothing was pressed or entered since. */
  let lastKey: string | undefined;
  const forgetKey = () => (lastKey = undefined);
  document.addEventListener('mousedown', forgetKey, true);
  document.addEventListener('input', forgetKey, true);
  document.addEventListener(
    'keydown',
    (event) => {
      const isSecond = event.key === 'Enter' && lastKey === 'Enter';
      lastKey = event.key;
      if (isSecond && isCovered(event.target as Element)) {
        event.preventDefault();
        event.stopImmediatePropagation();
      }
    },
    true,
  );
}

function isUntouchable(element: Element, options?: GetAnimationsOptions): boolean {
  return element.getAnimations(options).some((animation) => {
    const { animationName, transitionProperty } = animation as Partial<
      CSSAnimation & CSSTransition
    >;
    return animationName === 'ox-untouchable' || transitionProperty === 'visibility';
  });
}

/** Whether a click on an element would still meet what has covered the page. */
function isCovered(element: Element): boolean {
  const { left, top, width, height } = element.getBoundingClientRect();
  const met = document.elementFromPoint(left + width / 2, top + height / 2);
  return !!met && !element.contains(met) && !met.contains(element) && isUntouchable(met);
}
