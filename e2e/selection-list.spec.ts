import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';

test.beforeEach(({ page }) => page.goto('/#/test/selection-list'));

test('items are reordered by mouse and by a held finger', async ({ page, hasTouch }) => {
  const rows = page.locator('#columns .ox-list-box');
  // The list moves when the menu bar comes.
  await page.locator('ox-menu-bar, ox-mobile-menu-bar').waitFor({ state: 'attached' });
  await expect(rows).toHaveText(['Number', 'Date', 'Customer']);
  const [from, to] = [await rows.first().boundingBox(), await rows.last().boundingBox()];
  const x = from!.x + 40;
  const [start, end] = [from!.y + 10, to!.y + to!.height - 5];
  if (hasTouch) {
    const session = await page.context().newCDPSession(page);
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
      session.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: y === undefined ? [] : [{ x, y }],
      });
    await page.clock.install();
    await touch('touchStart', start);
    await page.clock.runFor(400);
    for (const y of [start + 20, start + 40, end - 20, end]) await touch('touchMove', y);
    await touch('touchEnd');
  } else {
    await page.mouse.move(x, start);
    await page.mouse.down();
    await page.mouse.move(x, end, { steps: 5 });
    await page.mouse.up();
  }
  await expect(rows).toHaveText(['Date', 'Customer', 'Number']);
});

test('lists are usable by everybody', async ({ page }) => {
  await page.getByRole('checkbox', { name: 'City' }).click();
  await expect(page.getByRole('button', { name: 'Remove City' })).toBeVisible();
  await page.getByRole('button', { name: 'More...' }).click();
  await page.getByRole('button', { name: 'Edit' }).click();
  await page.getByRole('button', { name: 'Delete Orders' }).press('Enter');
  await expect(page.getByRole('button', { name: 'Delete Letters' })).toBeFocused();
  await takeScreenshot(page, 'selection-lists');
  await expectAccessible(page);
});
