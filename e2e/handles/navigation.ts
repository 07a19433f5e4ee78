/*
 * Moves a test between data-driven pages by pressing the buttons a user would press, with
 * Playwright locators that look up their element at each use, so that a handle can be made before
 * its page is drawn.
 */
import type { Locator } from '@playwright/test';
import type { Place } from './fields.ts';
import { TextBox } from './fields.ts';

/** The way to a data-driven page. */
export class CrumbBar {
  readonly element: Locator;
  readonly steps: Locator;

  constructor(place: Place) {
    this.element = place.getByRole('navigation', { name: 'breadcrumb' });
    this.steps = this.element.locator('.ox-crumb-title');
  }

  async goTo(step: string): Promise<void> {
    await this.element.getByRole('button', { name: step, exact: true }).click();
  }

  /** Chooses something else in the list behind a step. */
  async choose(step: string, entry: string): Promise<void> {
    await this.openList(step);
    // The open list is looked up in the whole page, not inside the bar, so another open list of
    // this kind would match as well.
    const list = this.element.page().locator('.ox-crumb-dropdown');
    await list.getByRole('button', { name: entry, exact: true }).click();
  }

  async openList(step: string): Promise<void> {
    const name = `Show the list of ${step}`;
    await this.element.getByRole('button', { name, exact: true }).click();
  }
}

/** The map of data-driven pages beside the current one. */
export class PageMap {
  readonly element: Locator;

  constructor(place: Place) {
    this.element = place.locator('ox-app-nav');
  }

  entry(text: string): Locator {
    return this.element.getByRole('button', { name: text, exact: true });
  }

  async search(text: string): Promise<void> {
    await new TextBox(this.element, 'Search...').type(text);
  }
}
