/**
 * Lets a press change nothing on what has just appeared, and takes none yet. The style "ox-untouchable"
 * keeps the click away; browsers would still move the focus from the first field, and select a word.
 */
export function ignoreEarlyPresses(): void {
  document.addEventListener('mousedown', (event) => {
    const animations = (event.target as Element).getAnimations({ subtree: true }) as CSSAnimation[];
    if (animations.some(({ animationName }) => animationName === 'ox-untouchable')) {
      event.preventDefault();
    }
  });
}
