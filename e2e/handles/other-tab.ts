import type { Page } from '@playwright/test';
import { expect } from '../fixtures.ts';

/** Another tab, to which the user of a page goes for a while. */
export class OtherTab {
  private readonly page: Page;
  private readonly tab: Page;

  private constructor(page: Page, tab: Page) {
    this.page = page;
    this.tab = tab;
  }

  static async open(page: Page): Promise<OtherTab> {
    const other = new OtherTab(page, await page.context().newPage());
    const session = await page.context().newCDPSession(page);
    // Pages under test believe that they always have the focus.
    await session.send('Emulation.setFocusEmulationEnabled', { enabled: false });
    // Firefox tells the document, too.
    await page.evaluate(() =>
      window.addEventListener('blur', () => document.dispatchEvent(new FocusEvent('blur'))),
    );
    await other.leave();
    return other;
  }

  async visit(): Promise<void> {
    await this.bringToFront(this.tab);
  }

  async leave(): Promise<void> {
    await this.bringToFront(this.page);
  }

  async glance(): Promise<void> {
    await this.visit();
    await this.leave();
  }

  private async bringToFront(tab: Page): Promise<void> {
    await tab.bringToFront();
    const hasFocus = () => this.page.evaluate(() => document.hasFocus());
    await expect.poll(hasFocus).toBe(tab === this.page);
  }
}
