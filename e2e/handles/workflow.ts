import type { Locator, Page } from '@playwright/test';
import { expect } from '../fixtures.ts';
import { TextBox } from './fields.ts';
import { ResultRows } from './results.ts';

/** The list of what waits in workflows. */
export class WorkflowQueue {
  readonly list: ResultRows;
  /** The name of the workflow whose items are shown. */
  readonly workflow: Locator;
  readonly queueBox: TextBox;
  private readonly page: Page;

  constructor(page: Page) {
    this.page = page;
    this.list = new ResultRows(page);
    this.workflow = page.locator('app-workflow ox-dropdown-button + span');
    this.queueBox = new TextBox(page, 'Queue');
  }

  async chooseWorkflow(group: string, name: string): Promise<void> {
    const entries = this.page.locator('ox-menu').getByRole('menuitem');
    await this.page.locator('app-workflow ox-dropdown-button button').click();
    await entries.getByText(group, { exact: true }).click();
    await entries.getByText(name, { exact: true }).click();
  }

  async chooseQueue(user: string): Promise<void> {
    await this.queueBox.type(user);
    await this.queueBox.element.press('Enter');
    await expect(this.queueBox.element).toHaveValue(user);
  }
}
