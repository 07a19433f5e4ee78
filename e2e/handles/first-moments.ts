import type { Locator, Page } from '@playwright/test';
import { centreOf } from './finger.ts';

/**
 * Makes the first moments of all that appears, and the last of what covered it, last until the returned
 * function is called.
 */
export async function stretchFirstMoments(page: Page): Promise<() => Promise<void>> {
  const stretching = await page.evaluateHandle(() => {
    const ending = new AbortController();
    const { signal } = ending;
    const stretch = (target: EventTarget | null) => {
      const animations = (target as Element).getAnimations();
      animations.forEach((animation) => animation.pause());
      signal.addEventListener('abort', () => animations.forEach((each) => each.finish()));
    };
    const appear = ({ animationName, target }: AnimationEvent) =>
      animationName === 'ox-untouchable' && stretch(target);
    const uncover = ({ propertyName, target }: TransitionEvent) =>
      propertyName === 'visibility' && stretch(target);
    document.addEventListener('animationstart', appear, { signal });
    document.addEventListener('transitionrun', uncover, { signal });
    return ending;
  });
  return () => stretching.evaluate((ending) => ending.abort());
}

/** Presses whatever stands where an element is. */
export async function pressPlaceOf(element: Locator): Promise<void> {
  const { x, y } = await centreOf(element);
  await element.page().mouse.click(x, y);
}
