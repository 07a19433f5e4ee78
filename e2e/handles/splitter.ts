import type { Locator } from '@playwright/test';
import { isPhone } from '../fixtures.ts';
import type { Place } from './fields.ts';
import { Finger, centreOf } from './finger.ts';

/** Panes side by side, with a bar between two of them. */
export class Splitter {
  readonly element: Locator;
  readonly bar: Locator;
  readonly panes: Locator;

  constructor(place: Place) {
    this.element = place.locator('.ox-splitter');
    this.bar = this.element.getByRole('separator', { name: 'Resize' });
    this.panes = this.element.locator('.ox-splitter-pane:visible');
  }

  /** Drags the bar to the right, or to the left by a negative distance. */
  async drag(distance: number): Promise<void> {
    await this.bar.scrollIntoViewIfNeeded();
    const start = await centreOf(this.bar);
    const [middle, end] = [distance / 2, distance].map((way) => ({ ...start, x: start.x + way }));
    const page = this.bar.page();
    if (isPhone()) {
      const finger = await Finger.on(page);
      // Beside the bar, where a finger lands that aims at it.
      await finger.touch({ ...start, x: start.x + 15 });
      await finger.move(middle, { ...end, x: end.x + 15 });
      await finger.lift();
    } else {
      await this.bar.hover();
      await page.mouse.down();
      await page.mouse.move(middle.x, middle.y);
      await page.mouse.move(end.x, end.y);
      await page.mouse.up();
    }
  }

  async widthOf(pane: Locator): Promise<number> {
    return (await pane.boundingBox())!.width;
  }
}
