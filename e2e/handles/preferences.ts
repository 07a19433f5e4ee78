import type { Locator, Page } from '@playwright/test';
import { expect, isPhone } from '../fixtures.ts';
import { Button, TextBox } from './fields.ts';

/** The screen with the user's preferences. */
export class PreferencesScreen {
  readonly element: Locator;
  readonly reset: Button;
  readonly save: Button;

  constructor(page: Page) {
    this.element = page.locator('app-user-preferences');
    this.reset = new Button(this.element, 'Reset');
    this.save = new Button(this.element, 'Save');
  }

  /** Opens a closed tab, and gives the place where its controls are. */
  async open(title: string): Promise<Locator> {
    const tabs = this.element.locator(isPhone() ? '#userPanelCard' : '#userpref-panelbtn');
    const tab = tabs.getByRole('button', { name: title, exact: true });
    await tab.click();
    await expect(tab).toHaveAttribute('aria-expanded', 'true');
    return this.element;
  }

  /** Chooses an entry of a combo box by its text. */
  async choose(label: string, text: string): Promise<void> {
    const box = new TextBox(this.element, label);
    await box.type(text);
    await box.element.press('Enter');
  }
}
