import type { Locator } from '@playwright/test';
import { expect, isPhone } from '../fixtures.ts';
import type { Place } from './fields.ts';
import { Finger, centreOf } from './finger.ts';

/** Presses an option of the list that a field has open, wherever it stands in it. */
async function pressOption(field: Locator, text: string): Promise<void> {
  const list = field.page().locator('ox-choice-list').getByRole('listbox');
  const option = list.getByRole('option').getByText(text, { exact: true });
  // Only the options in sight exist.
  const scrollToOption = async () => {
    const isInSight = await option.isVisible();
    if (!isInSight) await list.evaluate(scrollOn);
    return isInSight;
  };
  await expect
    .poll(scrollToOption, { intervals: [100], message: `"${text}" is listed` })
    .toBe(true);
  await option.click();
}

/** Scrolls a list by what is in sight, and from its end to its beginning. */
function scrollOn(list: Element): void {
  const next = list.scrollTop + list.clientHeight;
  list.scrollTop = next < list.scrollHeight - 1 ? next : 0;
}

export class DropDown {
  readonly element: Locator;

  constructor(place: Place, label: string) {
    this.element = place.getByRole('combobox', { name: label, exact: true });
  }

  async choose(text: string): Promise<void> {
    await this.element.click();
    await pressOption(this.element, text);
  }
}

export class ComboBox {
  readonly element: Locator;

  constructor(place: Place, label: string) {
    this.element = place.getByRole('combobox', { name: label, exact: true });
  }

  /** Finds an entry by typing it. */
  async choose(text: string): Promise<void> {
    await this.element.fill(text);
    await pressOption(this.element, text);
  }
}

/** A field for several values, each shown as a chip. */
export class MultiSelect {
  readonly element: Locator;
  readonly chips: Locator;

  constructor(place: Place, label: string) {
    this.element = place.getByRole('combobox', { name: label, exact: true });
    this.chips = place.getByRole('list', { name: label, exact: true }).getByRole('listitem');
  }

  async choose(text: string): Promise<void> {
    await this.element.click();
    await pressOption(this.element, text);
  }

  /** Types a value that needn't be in the list. */
  async type(text: string): Promise<void> {
    await this.element.fill(text);
    await this.element.press('Enter');
  }

  async remove(text: string): Promise<void> {
    await this.chips.getByRole('button', { name: `Remove ${text}`, exact: true }).click();
  }
}

/** Values that can only be clicked and removed. */
export class Chips {
  readonly element: Locator;
  readonly items: Locator;

  constructor(place: Place, label: string) {
    this.element = place.getByRole('list', { name: label, exact: true });
    this.items = this.element.getByRole('listitem');
  }

  async remove(text: string): Promise<void> {
    await this.items.getByRole('button', { name: `Remove ${text}`, exact: true }).click();
  }
}

/** Drags a row of a list to another one, on a phone with a finger. */
export async function dragTo(row: Locator, target: Locator): Promise<void> {
  if (!isPhone()) {
    await row.dragTo(target, { steps: 5 });
    return;
  }
  const page = row.page();
  const finger = await Finger.on(page);
  await row.scrollIntoViewIfNeeded();
  const [start, end] = [await centreOf(row), await centreOf(target)];
  // The finger rests first, or it would scroll the page.
  await page.clock.install();
  await finger.touch(start);
  await page.clock.runFor(400);
  await finger.move({ x: start.x, y: (start.y + end.y) / 2 }, end);
  await finger.lift();
}

export class SelectionList {
  readonly element: Locator;
  readonly rows: Locator;

  constructor(place: Place, label: string) {
    const name = { name: label, exact: true };
    this.element = place
      .getByRole('listbox', name)
      .or(place.getByRole('group', name))
      .or(place.getByRole('list', name));
    this.rows = this.element.locator('.ox-list-box');
  }

  /** Presses a row, which selects it, takes the selection back or opens what it stands for. */
  async press(text: string): Promise<void> {
    await this.row(text).click();
  }

  /** Drags a row to the place of another one. */
  async move(text: string, target: string): Promise<void> {
    await dragTo(this.row(text), this.row(target));
  }

  private row(text: string): Locator {
    return this.rows.getByText(text, { exact: true });
  }
}

/** A list that is only put in order. */
export class DragDropList {
  readonly rows: Locator;

  constructor(place: Place, label: string) {
    const list = place.getByRole('list', { name: label, exact: true });
    this.rows = list.getByRole('listitem');
  }

  row(text: string): Locator {
    return this.rows.filter({ hasText: text });
  }

  /** Drags a row to the place of another one. */
  async move(text: string, target: string): Promise<void> {
    await dragTo(this.row(text), this.row(target));
  }
}

export class Tree {
  readonly element: Locator;

  constructor(place: Place, label: string) {
    this.element = place.getByRole('tree', { name: label, exact: true });
  }

  /** A row; those far out of sight don't exist. */
  row(text: string): Locator {
    const { element } = this;
    const caption = element.page().getByText(text, { exact: true });
    return element.getByRole('treeitem').filter({ has: caption });
  }

  /** Opens a row that is closed, or closes it. */
  async toggle(text: string): Promise<void> {
    await this.row(text).locator('.ox-tree-toggle').click();
  }
}
