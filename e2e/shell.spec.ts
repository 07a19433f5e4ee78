import type { Page } from '@playwright/test';
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';

function openDialog(page: Page, button = 'Open dialog'): Promise<void> {
  return page.getByRole('button', { name: button, exact: true }).click();
}

test.beforeEach(({ page }) => page.goto('/#/test/shell'));

test('dialogs close one at a time and give the focus back', async ({ page }) => {
  const dialog = page.getByRole('dialog', { name: 'Dialog', exact: true });
  const prompt = page.getByRole('dialog', { name: 'Question' });
  const name = page.getByLabel('Name');
  const beside = { x: 10, y: 400 };

  await openDialog(page);
  await expect(name).toBeFocused();
  await name.fill('typed');
  await expectAccessible(page);
  for (const close of [
    () => prompt.getByRole('button', { name: 'Ok' }).click(),
    () => prompt.getByRole('button', { name: 'Close' }).click(),
    () => page.keyboard.press('Escape'),
    () => page.mouse.click(beside.x, beside.y),
  ]) {
    await page.getByRole('button', { name: 'Ask' }).click();
    await expect(prompt.getByRole('button', { name: 'Ok' })).toBeFocused();
    await close();
    await expect(prompt).toBeHidden();
    await expect(name).toHaveValue('typed');
  }
  await dialog.getByRole('button', { name: 'Save', exact: true }).hover();
  await takeScreenshot(page, 'dialog');
  await dialog.getByRole('button', { name: 'Save', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Open dialog' })).toBeFocused();

  await openDialog(page, 'Open next dialog');
  await expect(page.getByRole('dialog')).toHaveCount(1);
});

test('a dialog that is locked for very long keeps what was typed', async ({ page }) => {
  // Timers that began before the clock was set could not be stopped any more.
  await page.clock.install();
  await page.reload();
  await openDialog(page);
  await page.getByLabel('Name').fill('typed');
  await page.getByRole('button', { name: 'Save for ever' }).click();
  await page.clock.runFor(1000);
  await expect(page.getByRole('status', { name: 'Please wait' })).toBeVisible();
  await page.keyboard.press('Escape');
  await page.clock.runFor(290_000);
  const question = page.getByRole('dialog', { name: 'Long Running Process' });
  await expect(question).toBeVisible();
  await question.getByRole('button', { name: 'Unlock' }).dispatchEvent('click');
  await page.clock.runFor(1000);
  await expect(question).toBeHidden();
  await expect(page.getByRole('status', { name: 'Please wait' })).toBeHidden();
  await expect(page.getByLabel('Name')).toHaveValue('typed');
});

test('swipes on a phone open the menu from the edge and close panels', async ({ page }) => {
  test.skip(test.info().project.name !== 'phone', 'a desktop shows the menu bar');
  const home = page.getByRole('button', { name: 'Home' });
  const menu = page.getByRole('button', { name: 'Menu', exact: true }).first();
  const closeMenu = async () => {
    await page.touchscreen.tap(380, 500);
    await expect(home).toBeHidden();
  };
  await menu.click();
  await expect(home).toBeVisible();
  await takeScreenshot(page, 'phone-menu');
  await closeMenu();

  const session = await page.context().newCDPSession(page);
  const swipe = async (from: number, y = 600) => {
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number) =>
      session.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: x === undefined ? [] : [{ x, y }],
      });
    await touch('touchStart', from);
    for (const distance of [40, 80, 120, 160]) await touch('touchMove', from + distance);
    await touch('touchEnd');
  };
  await openDialog(page);
  // A click waits until the dialog has its place.
  const field = page.getByLabel('Name');
  await field.click();
  // Over a text, a swipe moves the cursor.
  await swipe(150, (await field.boundingBox())!.y + 20);
  await expect(field).toBeFocused();
  await swipe(150);
  await expect(page.getByRole('dialog')).toBeHidden();
  // The browser has not taken the swipe for its way back.
  await expect(page.getByRole('button', { name: 'Open dialog' })).toBeVisible();
  await swipe(60);
  await expect(home).toBeHidden();
  await swipe(30);
  await expect(home).toBeVisible();
});
