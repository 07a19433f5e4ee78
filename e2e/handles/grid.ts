import type { Locator } from '@playwright/test';
import { expect, isPhone } from '../fixtures.ts';
import type { Place } from './fields.ts';
import { Finger, centreOf } from './finger.ts';

/** A table of records. Only the rows and columns in sight exist. */
export class Grid {
  readonly element: Locator;
  /** The rows in the page, without that of the column headers. */
  readonly rows: Locator;

  constructor(place: Place, label: string) {
    this.element = place.getByRole('grid', { name: label, exact: true });
    this.rows = this.element.locator('tbody').getByRole('row');
  }

  /** The row with a cell of that text. */
  row(text: string): Locator {
    const cell = this.element.page().getByRole('gridcell', { name: text, exact: true });
    return this.rows.filter({ has: cell });
  }

  cell(text: string): Locator {
    return this.element.getByRole('gridcell', { name: text, exact: true });
  }

  /** Presses a cell. The middle of its row may be out of sight. */
  async press(text: string, modifiers: 'Shift'[] = []): Promise<void> {
    await this.cell(text).click({ modifiers });
  }

  header(column: string): Locator {
    return this.element.getByRole('columnheader', { name: column, exact: true });
  }

  get headers(): Locator {
    return this.element.getByRole('columnheader');
  }

  /** Sorts by a column, the other way round when it is sorted by it already. */
  async sortBy(column: string): Promise<void> {
    await this.header(column).getByRole('button').click();
  }

  /** Ticks the check box of a row, or takes the tick back. */
  async tick(text: string): Promise<void> {
    await this.row(text).getByRole('checkbox').click();
  }

  async tickAll(): Promise<void> {
    await this.element.getByRole('checkbox', { name: 'Select all rows' }).click();
  }

  /** Drags the right edge of a column, and looks at the grid before letting go. */
  async widen(column: string, distance: number, look?: () => Promise<void>): Promise<void> {
    const edge = this.header(column).locator('.ox-grid-resizer');
    const { mouse } = this.element.page();
    await edge.hover();
    const { x, y } = await centreOf(edge);
    await mouse.down();
    await mouse.move(x + distance, y, { steps: 3 });
    await look?.();
    await mouse.up();
  }

  /** Drags a row by its handle to the place of another one. */
  async moveRow(text: string, target: string): Promise<void> {
    const page = this.element.page();
    const handle = (row: string) => this.row(row).getByRole('button', { name: 'Move row' });
    if (isPhone()) {
      const finger = await Finger.on(page);
      const [start, end] = [await centreOf(handle(text)), await centreOf(handle(target))];
      await page.clock.install();
      await finger.touch(start);
      await page.clock.runFor(1000);
      await finger.move({ x: end.x, y: end.y - 10 }, end);
      await finger.lift();
    } else {
      await handle(text).dragTo(handle(target), { steps: 5 });
    }
  }

  /** Drags a column to the place of another one. */
  async moveColumn(column: string, target: string): Promise<void> {
    const page = this.element.page();
    const [start, end] = [await centreOf(this.header(column)), await centreOf(this.header(target))];
    if (isPhone()) {
      const finger = await Finger.on(page);
      // The finger rests first, or it would scroll the grid.
      await page.clock.install();
      await finger.touch(start);
      await page.clock.runFor(400);
      await finger.move({ x: (start.x + end.x) / 2, y: end.y }, end);
      await finger.lift();
    } else {
      await this.header(column).dragTo(this.header(target), { steps: 5 });
    }
  }

  /** The editor of a column in the row that is edited. */
  editor(column: string): Locator {
    const name = { name: column, exact: true };
    const { element } = this;
    return element.getByRole('textbox', name).or(element.getByRole('combobox', name));
  }

  /** Groups by one more column. */
  async groupBy(column: string): Promise<void> {
    const page = this.element.page();
    await page.getByRole('button', { name: 'Group by a column' }).click();
    await page.getByRole('menuitem', { name: column, exact: true }).click();
  }

  /** The field that filters a column, in the row of filters or in the column's menu. */
  filter(column: string): Locator {
    const name = { name: `Filter: ${column}`, exact: true };
    const page = this.element.page();
    return page.getByRole('textbox', name).or(page.getByRole('combobox', name));
  }

  /** Chooses how the filter of a column compares. */
  async compareBy(column: string, operator: string): Promise<void> {
    const cell = this.element.getByRole('gridcell').filter({ has: this.filter(column) });
    await cell.locator('[aria-haspopup=menu]').click();
    await this.element.page().getByRole('menuitem', { name: operator, exact: true }).click();
  }

  /** Opens the menu in a column's header. */
  async openMenu(column: string): Promise<Locator> {
    await this.header(column).getByRole('button', { name: 'Column menu' }).click();
    return this.element.page().getByRole('dialog', { name: column, exact: true });
  }

  /** What stands below all rows. */
  get foot(): Locator {
    return this.element.locator('tfoot');
  }

  /** The line above a group, such as "Kind: Letter". */
  group(text: string): Locator {
    return this.element.getByRole('button', { name: text, exact: true });
  }

  /** Shows or hides the details below a row. */
  async toggleDetails(text: string): Promise<void> {
    await this.row(text).getByRole('button', { name: 'Details' }).click();
  }

  /** Scrolls until the end of the rows is in sight. */
  async scrollToEnd(): Promise<void> {
    await this.element.locator('..').evaluate((box) => (box.scrollTop = box.scrollHeight));
  }

  async expectFirstRow(text: string): Promise<void> {
    await expect(this.rows.first()).toContainText(text);
  }
}
