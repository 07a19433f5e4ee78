import type { Locator, Page } from '@playwright/test';
import { expect, isPhone } from '../fixtures.ts';
import { SearchBox } from './fields.ts';
import { pressLong } from './finger.ts';
import { ComboBox } from './lists.ts';
import { SlideOut } from './panels.ts';

/** The slide-out in which a user says what to search for. */
export class SearchPanel {
  readonly element: Locator;
  readonly searchBox: SearchBox;
  private readonly page: Page;

  constructor(page: Page) {
    this.page = page;
    this.element = new SlideOut(page, 'Search').element;
    this.searchBox = new SearchBox(this.element);
  }

  /** Goes to the search screen, which begins with this panel. */
  async open(): Promise<void> {
    await this.page.goto('/#/retrieve');
    await expect(this.searchBox.element).toBeFocused();
  }

  /** Searches for a text, by Enter. */
  async search(text: string): Promise<void> {
    if (!(await this.element.isVisible())) {
      await this.page.getByRole('link', { name: 'Edit Search' }).click();
    }
    await this.searchBox.type(text);
    await this.searchBox.element.press('Enter');
    await expect(this.element).toBeHidden();
  }
}

/** A condition on a field in the search panel; the first one is number 0. */
export class SearchCondition {
  readonly element: Locator;
  readonly field: ComboBox;
  readonly operator: ComboBox;

  constructor(panel: SearchPanel, place: number) {
    this.element = panel.element.locator('app-fielded-criteria').nth(place);
    this.field = new ComboBox(this.element, 'Field');
    this.operator = new ComboBox(this.element, 'Operator');
  }
}

/** The rows of a list screen: of its grid or, on a phone, its tiles. */
export class ResultRows {
  readonly element: Locator;
  /** Those that are drawn. */
  readonly rows: Locator;
  readonly count: Locator;

  constructor(page: Page) {
    this.element = page.locator('app-results');
    this.rows = this.element.locator(isPhone() ? 'app-tile li' : 'tbody tr');
    this.count = this.element.getByText(/^\d+( of \d+)? Item\(s\) found$/);
  }

  /** Searches for a text that stands in a title. */
  async find(text: string): Promise<void> {
    await new SearchPanel(this.element.page()).search(text);
    await expect(this.row(text)).toBeVisible();
  }

  row(title: string): Locator {
    return this.rows.filter({ hasText: title }).first();
  }

  /** Scrolls to rows that didn't exist in the page before. */
  async scrollFar(): Promise<void> {
    const lastRow = async () => {
      await this.scroller.evaluate((element) => element.scrollBy(0, 3000));
      return this.rows.last().textContent();
    };
    const before = await this.rows.last().textContent();
    await expect.poll(lastRow, { intervals: [100] }).not.toBe(before);
  }

  /** Scrolls through the list, again and again, until a row is drawn. */
  async scrollTo(row: Locator): Promise<void> {
    const isDrawn = async () => {
      const isVisible = await row.isVisible();
      if (!isVisible) {
        await this.scroller.evaluate((element) => {
          const { clientHeight, scrollTop } = element;
          element.scrollBy(0, clientHeight / 2);
          if (element.scrollTop === scrollTop) element.scrollTo(0, 0);
        });
      }
      return isVisible;
    };
    await expect.poll(isDrawn, { intervals: [100] }).toBe(true);
  }

  private get scroller(): Locator {
    return isPhone()
      ? this.element.page().locator('main')
      : this.element.locator('.ox-grid-scroller');
  }

  /** Selects a row besides those that are selected. */
  async select(row: Locator): Promise<void> {
    if (!isPhone()) {
      await row.getByRole('checkbox').check();
    } else if (await this.rows.locator('.mark').count()) {
      // While something is selected, a tap selects, too.
      await row.getByRole('button').first().tap();
    } else {
      await pressLong(row, row.locator('.mark'));
    }
  }

  /** Opens a document, by a tap or two clicks. */
  async open(row: Locator): Promise<void> {
    if (isPhone()) {
      await row.getByRole('button').first().tap();
    } else {
      await row.getByRole('gridcell').nth(2).dblclick();
    }
  }
}

/** The pages of the selected document, beside the rows on a desktop. */
export class DocumentPreview {
  readonly element: Locator;
  readonly picture: Locator;
  readonly pageBox: Locator;
  /** What stands below a picture that says the same. */
  readonly noPreview: Locator;

  constructor(page: Page) {
    this.element = page.locator('app-document-preview');
    this.picture = this.element.locator('img');
    this.pageBox = this.element.getByRole('textbox', { name: 'Page' });
    this.noPreview = this.element.getByText('No Preview');
  }

  /** Expects a page with that text; the server draws a document's title on each of them. */
  async expectText(text: string): Promise<void> {
    const read = () =>
      this.picture.evaluate(async ({ src }: HTMLImageElement) => {
        const drawing = await (await fetch(src)).text();
        return new DOMParser().parseFromString(drawing.replaceAll('</', ' </'), 'text/html').body
          .textContent;
      });
    await expect(async () => {
      expect((await read()).replace(/\s+/g, ' ')).toContain(text);
    }).toPass();
  }
}
