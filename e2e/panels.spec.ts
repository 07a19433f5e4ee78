import type { Page } from '@playwright/test';
import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button, Switch } from './handles/fields.ts';
import { SelectionList } from './handles/lists.ts';
import { SideBar } from './handles/menus.ts';
import { SlideOut } from './handles/panels.ts';

const log = (page: Page) => page.getByTestId('log');

test.beforeEach(({ page }) => page.goto('/#/test/panels'));

test('the settings of the account stay open while a dialog comes and goes', async ({ page }) => {
  const sideBar = new SideBar(page);
  const panel = page.locator('ox-shell-account-panel');
  const widthOf = async () => (await panel.boundingBox())!.width;
  await sideBar.open('Account');
  await expect(panel).toBeInViewport({ ratio: 1 });
  await new Switch(panel, 'Dark Mode').set(true);
  await expect(log(page)).toHaveText('oxOnValueChange');
  await expectAccessible(page);
  await takeScreenshot(page, 'account');

  const width = await widthOf();
  const settings = new Button(panel.locator('#oxSettomgs'), 'Settings');
  const printer = new Button(panel, 'Choose a printer');
  await settings.element.dblclick();
  await expect(printer.element).toBeInViewport();
  const extendedWidth = await widthOf();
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
  await new Button(panel, 'Delete Order 11 was delivered').press();
  await expect(list.rows).toHaveText(['Order 12 is late']);
  await expectAccessible(page);
  await takeScreenshot(page, 'notifications');
  await clear.press();
  await expect(list.rows).toHaveCount(0);
  await expect(clear.element).toBeHidden();
  await expect(log(page)).toHaveText('Cleared');
});
