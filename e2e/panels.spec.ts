/*
 * Opens the account, notification and help panels from the side bar of a test page and works in
 * them as a user would. The page is loaded before each test, while inside a test the steps build
 * on one another. Some results are read from a log on the page, others from the panel's own width,
 * rows or messages.
 */
import type { Page } from '@playwright/test';
import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button, Switch } from './handles/fields.ts';
import { SelectionList } from './handles/lists.ts';
import { SideBar } from './handles/menus.ts';
import { SlideOut, TabStrip } from './handles/panels.ts';

const log = (page: Page) => page.getByTestId('log');

test.beforeEach(({ page }) => page.goto('/#/test/panels'));

test('the settings of the account stay open while a dialog comes and goes', async ({ page }) => {
  const sideBar = new SideBar(page);
  const panel = page.locator('ox-shell-account-panel');
  // boundingBox gives null for an element that isn't visible, so the panel has to be open before
  // this is called.
  const widthOf = async () => (await panel.boundingBox())!.width;
  await sideBar.open('Account');
  // Waits until the panel is wholly inside the window, so that its width isn't measured on the way
  // in.
  await expect(panel).toBeInViewport({ ratio: 1 });
  await new Switch(panel, 'Dark Mode').set(true);
  // The text has to match as a whole, so a second event for the one change would fail here.
  await expect(log(page)).toHaveText('oxOnValueChange');
  await expectAccessible(page);
  await takeScreenshot(page, 'account');

  const width = await widthOf();
  const settings = new Button(panel.locator('#oxSettomgs'), 'Settings');
  const printer = new Button(panel, 'Choose a printer');
  // The second click must not close what the first has opened, although a later single press does
  // close it.
  await settings.element.dblclick();
  await expect(printer.element).toBeInViewport();
  const extendedWidth = await widthOf();
  // On a desktop the settings add 310 pixels, so a panel of 400 would become 710; on a phone the
  // width stays as it was.
  expect(extendedWidth).toBe(isPhone() ? width : width + 310);
  await expectAccessible(page);
  await takeScreenshot(page, 'account-settings');
  await printer.press();
  const dialog = new SlideOut(page, 'Printers');
  await dialog.close();
  await expect(dialog.element).toBeHidden();
  await expect(printer.element).toBeVisible();
  expect(await widthOf()).toBe(extendedWidth);
  await settings.press();
  await expect(printer.element).toBeHidden();
  expect(await widthOf()).toBe(width);
});

test('notifications are deleted one by one, or all at once', async ({ page }) => {
  const panel = page.locator('ox-shell-notification-panel');
  const list = new SelectionList(panel, 'Notifications');
  const clear = new Button(panel, 'Clear all notifications');
  await new SideBar(page).open('Notifications');
  await new Button(panel, 'Edit').press();
  // The button carries the text of its notification in its name, which tells it from the others.
  await new Button(panel, 'Delete Order 11 was delivered').press();
  await expect(list.rows).toHaveText(['Order 12 is late']);
  await expectAccessible(page);
  await takeScreenshot(page, 'notifications');
  await clear.press();
  await expect(list.rows).toHaveCount(0);
  await expect(clear.element).toBeHidden();
  // The whole text is 'Cleared', so deleting a single notification before has logged nothing.
  await expect(log(page)).toHaveText('Cleared');
});

test('help is searched, and an answer that comes too late changes nothing', async ({ page }) => {
  const panel = page.locator('ox-shell-help-panel');
  const search = panel.getByRole('combobox', { name: 'Search for a solution...' });
  const answer = panel.locator('.ox-help-panel-answer');
  await new SideBar(page).open('Help');
  if (!isPhone()) await expect(search).toBeFocused();
  await search.fill('slow');
  await search.press('Enter');
  // Typed without waiting for the answer to 'slow'. If that came late and were shown, the checks
  // below would find it in place of 'Printing reports'.
  await search.fill('print');
  await page.getByRole('option', { name: 'Printing reports' }).click();
  await expect(answer).toContainText('Here is how Printing reports works.');
  await new TabStrip(panel).choose('Articles');
  await expect(panel.getByRole('listitem')).toHaveText(['Printing reportsArticle']);
  await new Button(panel, 'Help and support center').press();
  await expectAccessible(page);
  await takeScreenshot(page, 'help');
  // Nobody has told where the portals are.
  for (const name of ['Access Helpnook', 'Access Dunmere']) {
    await panel.getByRole('link', { name }).click();
  }
  await new Button(panel, 'Help and support center').press();
  await expect(panel.locator('#help_ktz')).toBeHidden();
  // Neither link may have opened a window: the context still has just the page of the test.
  expect(page.context().pages()).toEqual([page]);
});

test('users talk to the help bot, and begin anew', async ({ page }) => {
  const panel = page.locator('ox-shell-help-panel');
  const messages = panel.locator('.ox-conversation-text');
  const field = panel.getByRole('textbox', { name: 'Write a message...' });
  const greeting = 'Hello, please ask a question.';
  await new SideBar(page).open('Help');
  await panel.getByRole('link', { name: 'Chat' }).click();
  await expect(messages).toHaveText([greeting]);
  await expect(field).toBeFocused();
  await field.fill('How do I print?');
  await field.press('Enter');
  await expect(messages.last()).toContainText('Read more');
  await field.fill('fail');
  await field.press('Enter');
  // A failure appears as a message in the conversation, and so counts below.
  await expect(messages.last()).toContainText('Unable to connect');
  await expectAccessible(page);
  await takeScreenshot(page, 'help-chat');

  await new Button(panel, 'Close').press();
  await panel.getByRole('link', { name: 'Chat' }).click();
  // The greeting, two questions and two answers make five; closing the panel has kept them.
  await expect(messages).toHaveCount(5);
  await new Button(panel, 'Clear chat').press();
  await expect(messages).toHaveText([greeting]);
});
