import type { FileChooser, Locator, Page } from '@playwright/test';
import { expect } from '../fixtures.ts';

/** Where a handle looks for its control: on the page or in a part of it. */
export type Place = Page | Locator;

export class Button {
  readonly element: Locator;

  constructor(place: Place, name: string) {
    this.element = place.getByRole('button', { name, exact: true });
  }

  /** Presses as slowly as a finger does: of clicks that follow sooner, only the first counts. */
  async press(): Promise<void> {
    await this.element.click({ delay: 100 });
  }

  /** Presses a button that has the browser ask for files. */
  async openFileChooser(): Promise<FileChooser> {
    const opening = this.element.page().waitForEvent('filechooser');
    await this.press();
    return opening;
  }
}

/** Buttons in a row that belong together. */
export class ButtonGroup {
  readonly element: Locator;

  constructor(place: Place, label: string) {
    this.element = place.getByRole('group', { name: label, exact: true });
  }

  button(name: string): Locator {
    return this.element.getByRole('button', { name, exact: true });
  }
}

export class TextBox {
  readonly element: Locator;

  constructor(place: Place, label: string) {
    // By label, since a password box has no role. The label of a required box ends with a star.
    const text = label.replace(/\W/g, '\\$&');
    this.element = place
      .locator('input, textarea')
      .and(place.getByLabel(new RegExp(`^\\s*${text}[\\s*]*$`)));
  }

  async type(text: string): Promise<void> {
    await this.element.fill(text);
  }
}

export class NumericBox extends TextBox {
  /** Presses the button that adds one step. */
  async increase(): Promise<void> {
    await this.element.locator('..').getByRole('button', { name: 'Increase value' }).click();
  }
}

/** A date without a calendar, which is stepped like a number. */
export class DateInput extends NumericBox {}

export class SearchBox {
  readonly element: Locator;

  constructor(place: Place) {
    this.element = place.getByRole('searchbox');
  }

  async type(text: string): Promise<void> {
    await this.element.fill(text);
  }
}

export class CheckBox {
  readonly element: Locator;

  constructor(place: Place, label: string) {
    this.element = place.getByRole('checkbox', { name: label, exact: true });
  }

  async set(isChecked: boolean): Promise<void> {
    await this.element.setChecked(isChecked);
  }
}

export class Switch {
  readonly element: Locator;

  constructor(place: Place, label: string) {
    this.element = place.getByRole('switch', { name: label, exact: true });
  }

  async set(isOn: boolean): Promise<void> {
    await this.element.setChecked(isOn);
  }
}

export class RadioButtons {
  readonly element: Locator;

  constructor(place: Place, label: string) {
    this.element = place.getByRole('radiogroup', { name: label, exact: true });
  }

  async choose(text: string): Promise<void> {
    await this.element.getByRole('radio', { name: text, exact: true }).check();
  }
}

/** A box for a date, a time of day, or both. */
export class DatePicker {
  readonly element: Locator;

  constructor(place: Place, label: string) {
    this.element = place.getByRole('combobox', { name: label, exact: true });
  }

  /** Types a date or time as the user's language writes it. */
  async type(text: string): Promise<void> {
    await this.element.fill(text);
  }

  /** Chooses a day, such as "May 20, 2026", in the month that the calendar opens with. */
  async choose(day: string): Promise<void> {
    const page = this.element.page();
    await this.element.locator('..').getByRole('button').click();
    const cell = page.getByRole('gridcell', { name: day });
    await expect(cell).toBeVisible();
    // Only where a time belongs to the day.
    const set = page.getByRole('button', { name: 'Set', exact: true });
    const hasTime = await set.isVisible();
    await cell.click();
    if (hasTime) await set.click();
  }
}

/** Expects that a field refuses its value and says why. */
export async function expectError(field: { element: Locator }, reason: string): Promise<void> {
  await expect(field.element).toHaveAttribute('aria-invalid', 'true');
  await expect(field.element).toHaveAccessibleDescription(reason);
}
