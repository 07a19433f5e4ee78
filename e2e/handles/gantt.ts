import type { Locator, Page } from '@playwright/test';
import { expect } from '../fixtures.ts';
import { Finger, centreOf } from './finger.ts';

/** A chart of tasks: rows beside bars. */
export class Gantt {
  readonly element: Locator;
  private readonly page: Page;

  constructor(page: Page, place: Locator = page.locator('ox-panel-card-gantt')) {
    this.page = page;
    this.element = place.locator('ox-gantt');
  }

  /** The names in sight, from the top. */
  get names(): Locator {
    return this.element.locator('.gantt_row [data-column-name="text"]');
  }

  row(name: string): Locator {
    return this.element
      .locator('.gantt_row')
      .filter({ has: this.page.getByText(name, { exact: true }) });
  }

  async bar(name: string): Promise<Locator> {
    await expect(this.row(name).first()).toBeVisible();
    const id = await this.row(name).first().getAttribute('data-task-id');
    return this.element.locator(`.gantt_task_line[data-task-id="${id}"]`);
  }

  /** The further bar in the row of a house. */
  layer(name: string): Locator {
    const id = Number(name.split(' ')[1]) - 1;
    return this.element.locator(`[data-part="delivery"][data-task-id="${id}"]`);
  }

  get scale(): Locator {
    return this.element.locator('.gantt_scale_line');
  }

  header(name: string): Locator {
    return this.element.getByRole('columnheader', { name, exact: true });
  }

  /** Drags an element by the mouse. */
  async drag(element: Locator, x: number, y = 0): Promise<void> {
    const { mouse } = this.page;
    const from = await centreOf(element);
    await mouse.move(from.x, from.y);
    await mouse.down();
    await mouse.move(from.x + x / 2, from.y + y / 2, { steps: 5 });
    // The chart follows the pointer only every so often.
    await this.page.waitForTimeout(100);
    await mouse.move(from.x + x, from.y + y, { steps: 5 });
    await this.page.waitForTimeout(100);
    await mouse.move(from.x + x, from.y + y + 1);
    await mouse.up();
  }

  /** Holds an element with a finger until it can be moved, and moves it. */
  async dragByFinger(element: Locator, x: number, y = 0): Promise<void> {
    const finger = await Finger.on(this.page);
    const { x: left, y: top, height } = (await element.boundingBox())!;
    // The rest of a bar may be out of sight.
    const from = { x: left + 40, y: top + height / 2 };
    await finger.touch(from);
    await this.page.waitForTimeout(300);
    for (const part of [0.25, 0.5, 0.75, 1]) {
      await finger.move({ x: from.x + x * part, y: from.y + y * part });
      await this.page.waitForTimeout(60);
    }
    await finger.lift();
  }
}
