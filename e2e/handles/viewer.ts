import type { Locator, Page } from '@playwright/test';
import { expect } from '../fixtures.ts';
import { Button } from './fields.ts';
import { dragTo } from './lists.ts';
import { ResultRows, SearchPanel } from './results.ts';

/** The pages of the open document. */
export class DocumentPages {
  readonly element: Locator;
  private readonly area: Locator;

  constructor(page: Page) {
    this.element = page.locator('app-document-viewer');
    this.area = this.element.getByRole('region', { name: 'Page', exact: true });
  }

  /** Searches for a document and opens it. */
  async find(title: string): Promise<void> {
    const page = this.element.page();
    await new SearchPanel(page).search(title);
    const results = new ResultRows(page);
    await results.open(results.row(title));
    await expect(this.picture(1)).toBeVisible();
  }

  picture(page: number): Locator {
    return this.element.getByRole('img', { name: `Page ${page}`, exact: true });
  }

  /** Expects the page in the middle of the screen, out of so many. */
  async expectViewed(page: number, count: number): Promise<void> {
    await expect(this.element.getByText(`Page ${page} of ${count}`)).toBeAttached();
  }

  /** Scrolls until a page is the one that is being read. */
  async scrollTo(page: number): Promise<void> {
    const viewed = this.element.getByText(`Page ${page} of`);
    const pages = this.area.locator('app-page');
    const scroll = async () => {
      // Further pages come when the last one is in sight.
      const place = Math.min(page, await pages.count()) - 1;
      await pages.nth(place).evaluate((element) => element.scrollIntoView({ block: 'center' }));
      return viewed.count();
    };
    await expect.poll(scroll, { intervals: [100] }).toBe(1);
  }

  /** The size at which a page is drawn, in parts of the room that there is. */
  async relativeSize(page: number): Promise<{ width: number; height: number }> {
    const drawn = (await this.picture(page).boundingBox())!;
    const area = (await this.area.boundingBox())!;
    return { width: drawn.width / area.width, height: drawn.height / area.height };
  }
}

/** The cards beside the pages. */
export class SidePanel {
  readonly titles: Locator;
  /** Saves the fields from any place among the cards. */
  readonly save: Locator;
  private readonly element: Locator;

  constructor(page: Page) {
    this.element = page.locator('app-meta-viewer');
    this.save = this.element.getByRole('button', { name: 'Save', exact: true }).last();
    this.titles = this.element.locator('.ox-panel-card-header h2');
  }

  handle(title: string): Locator {
    return this.element.getByRole('button', { name: `Move ${title}`, exact: true });
  }

  /** Drags a card to the place of another one. */
  async move(title: string, target: string): Promise<void> {
    await dragTo(this.handle(title), this.handle(target));
  }
}

/** The fields of the open document. */
export class FieldsPanel {
  readonly element: Locator;
  readonly save: Button;
  readonly addField: Button;

  constructor(page: Page) {
    this.element = page.locator('app-content-field');
    this.save = new Button(this.element, 'Save');
    this.addField = new Button(this.element, 'Add Field');
  }
}
