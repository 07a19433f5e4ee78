import type { Locator, Page } from '@playwright/test';
import { centreOf } from './finger.ts';

/** Makes the first moments of all that appears last until the returned function is called. */
export async function stretchFirstMoments(page: Page): Promise<() => Promise<void>> {
  const stretching = await page.evaluateHandle(() => {
    const ending = new AbortController();
    const stretch = ({ animationName, target }: AnimationEvent) => {
      if (animationName === 'ox-untouchable') {
        const animations = (target as Element).getAnimations();
        animations.forEach((animation) => animation.pause());
        ending.signal.addEventListener('abort', () => animations.forEach((each) => each.finish()));
      }
    };
    document.addEventListener('animationstart', stretch, { signal: ending.signal });
    return ending;
  });
  return () => stretching.evaluate((ending) => ending.abort());
}

/** Presses whatever stands where an element is. */
export async function pressPlaceOf(element: Locator): Promise<void> {
  const { x, y } = await centreOf(element);
  await element.page().mouse.click(x, y);
}
