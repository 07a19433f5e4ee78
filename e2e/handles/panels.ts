import type { Locator, Page } from '@playwright/test';
import { Button } from './fields.ts';
import type { Place } from './fields.ts';

export class TabStrip {
  readonly tabs: Locator;

  constructor(place: Place) {
    this.tabs = place.getByRole('tab');
  }

  async choose(title: string): Promise<void> {
    await this.tabs.getByText(title, { exact: true }).click();
  }
}

export class PanelCard {
  readonly element: Locator;
  private readonly header: Locator;

  constructor(place: Place, title: string) {
    const cards = place.locator('ox-panel-card');
    const heading = cards.page().getByRole('heading', { name: title, exact: true });
    this.element = cards.filter({ has: heading });
    this.header = this.element.locator(heading).getByRole('button');
  }

  /** Shows or hides what stands below the title. */
  async toggle(): Promise<void> {
    await this.header.click();
  }
}

async function pressFooterButton(panel: Locator, name: string): Promise<void> {
  await new Button(panel.locator('footer'), name).press();
}

/** A panel that slides in from the right, over the screen. */
export class SlideOut {
  readonly element: Locator;

  constructor(page: Page, title: string) {
    this.element = page.getByRole('dialog', { name: title, exact: true });
  }

  /** Presses a button of the footer. */
  async press(button: string): Promise<void> {
    await pressFooterButton(this.element, button);
  }

  async close(): Promise<void> {
    await this.element.locator('header').getByRole('button', { name: 'Close' }).click();
  }
}

/** A slide-out that only tells or asks something. */
export class MessagePanel {
  readonly element: Locator;

  constructor(page: Page, message: string) {
    this.element = page.getByRole('dialog').filter({ hasText: message });
  }

  async answer(button: string): Promise<void> {
    await pressFooterButton(this.element, button);
  }
}

export class Toast {
  readonly element: Locator;

  constructor(page: Page, message: string) {
    this.element = page.locator('ox-toast').filter({ hasText: message });
  }
}

/** Covers a screen or a slide-out while work runs. */
export class ViewLock {
  readonly element: Locator;

  constructor(place: Place) {
    this.element = place.getByRole('status', { name: 'Please wait' });
  }
}
