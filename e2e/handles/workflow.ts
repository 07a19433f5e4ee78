import type { Locator, Page } from '@playwright/test';
import { expect } from '../fixtures.ts';
import { Button, TextBox } from './fields.ts';
import { DropDownButton, SplitButton } from './menus.ts';
import { PanelCard } from './panels.ts';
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
    await new DropDownButton(this.page.locator('app-workflow'), 'Workflow').choose(group, name);
  }

  async chooseQueue(user: string): Promise<void> {
    await this.queueBox.type(user);
    await this.queueBox.element.press('Enter');
    await expect(this.queueBox.element).toHaveValue(user);
  }
}

/** The open document in its workflow, among the cards beside its pages. */
export class WorkflowCard {
  readonly element: Locator;
  /** Where the document stands. */
  readonly place: Locator;
  readonly submit: SplitButton;
  readonly chatBox: TextBox;
  private readonly page: Page;
  private readonly card: PanelCard;

  /** The title is the word for a workflow in the user's language, and "submit" that of the button. */
  constructor(page: Page, title = 'Workflow', submit = 'Submit') {
    this.page = page;
    this.card = new PanelCard(page, title);
    this.element = this.card.element;
    this.place = this.element.locator('app-workflow > dl');
    this.submit = new SplitButton(this.element, submit);
    this.chatBox = new TextBox(this.element, 'Chat');
  }

  /** Opens a document from the queue, and this card. */
  async open(title: string): Promise<void> {
    const { list } = new WorkflowQueue(this.page);
    await this.page.goto('/#/workflow');
    await expect(list.rows.first()).toBeVisible();
    await list.scrollTo(list.row(title));
    await list.open(list.row(title));
    await this.toggle();
  }

  async toggle(): Promise<void> {
    await this.card.toggle();
  }

  async press(button: string): Promise<void> {
    await new Button(this.element, button).press();
  }
}
