/**
 * Lets a press change nothing on what has just appeared, and takes none yet. The style "ox-untouchable"
 * keeps the click away; browsers would still move the focus from the first field, and select a word.
 * The same holds for what covers the page a moment longer than the last dialog or panel.
 */
export function ignoreEarlyPresses(): void {
  document.addEventListener('mousedown', (event) => {
    const animations = (event.target as Element).getAnimations({ subtree: true });
    if (animations.some(isUntouchable)) {
      event.preventDefault();
    }
  });
}

function isUntouchable(animation: Animation): boolean {
  const { animationName, transitionProperty } = animation as Partial<CSSAnimation & CSSTransition>;
  return animationName === 'ox-untouchable' || transitionProperty === 'visibility';
}
