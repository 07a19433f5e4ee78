import type { Locator, Page } from '@playwright/test';
import { isPhone } from '../fixtures.ts';
import { Button } from './fields.ts';

/** The screen with the user's preferences. */
export class PreferencesScreen {
  readonly element: Locator;
  readonly save: Button;
  readonly cancel: Button;

  constructor(page: Page) {
    this.element = page.locator('app-user-preferences');
    this.save = new Button(this.element, 'Save');
    this.cancel = new Button(this.element, 'Cancel');
  }

  /** Opens a tab, or closes it when it is open. */
  async toggle(title: string): Promise<void> {
    const tabs = this.element.locator(isPhone() ? '#userPanelCard' : '#userpref-panelbtn');
    await tabs.getByRole('button', { name: title, exact: true }).click();
  }
}
