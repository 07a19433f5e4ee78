import type { Locator } from '@playwright/test';
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';

test.beforeEach(({ page }) => page.goto('/#/test/view'));

test('title and actions stay in sight above the content', async ({ page }) => {
  const isPhone = test.info().project.name === 'phone';
  const title = page.getByText('Invoice 2026-00317 of Northern Paper').first();
  const bar = page.locator(isPhone ? '.ox-mobile-menu-bar' : '#ox-view-header');
  const tabs = page.getByRole('tablist');
  const edge = async () => {
    const { y, height } = (await bar.boundingBox())!;
    return y + height;
  };
  await expect(page.getByLabel('Number')).toBeFocused();
  await expect(bar).toBeVisible();
  expect((await tabs.boundingBox())!.y).toBeGreaterThanOrEqual(await edge());
  await expectAccessible(page);
  await takeScreenshot(page, 'view');

  const lastLine = page.getByRole('button', { name: 'Line 24' });
  await lastLine.scrollIntoViewIfNeeded();
  await expect(title).toBeInViewport();
  await takeScreenshot(page, 'view-scrolled');
  await lastLine.focus();
  for (let line = 24; line > 8; line--) await page.keyboard.press('Shift+Tab');
  const focused = page.getByRole('button', { name: 'Line 8', exact: true });
  await expect(focused).toBeFocused();
  expect((await focused.boundingBox())!.y).toBeGreaterThanOrEqual(await edge());

  await page.getByRole('button', { name: 'More actions' }).click();
  await takeScreenshot(page, 'view-actions');
  await page.getByRole('menuitem', { name: 'Send by mail' }).click();
  await expect(page.getByText('mail', { exact: true })).toBeAttached();
});

test('a card folds, shows more and covers the view', async ({ page }) => {
  const header = page.getByRole('button', { name: 'Invoice', exact: true });
  const supplier = page.getByLabel('Supplier');
  const firstTab = page.getByRole('tab', { name: 'Details' });
  await header.click();
  await expect(supplier).toBeHidden();
  await header.click();
  await expect(supplier).toBeVisible();
  await page.getByRole('button', { name: 'Show More' }).click();
  await expect(page.getByLabel('Note')).toBeVisible();

  await page.getByRole('button', { name: 'Expand To View' }).click();
  await expect(supplier).toBeVisible();
  await takeScreenshot(page, 'card-full-view');
  await expect(firstTab.click({ timeout: 500 })).rejects.toThrow('intercepts pointer events');
  await page.getByRole('button', { name: 'Restore' }).click();
  await page.getByRole('tab', { name: 'Related documents' }).click();
  await expect(page.getByText('Two documents')).toBeVisible();
  await expect(supplier).toBeHidden();
});

test('tabs change places by mouse, or by a finger that rests first', async ({ page }) => {
  const tabs = page.getByRole('tab');
  const [source, target] = [tabs.nth(2).locator('span'), tabs.first()];
  if (test.info().project.name === 'phone') {
    const session = await page.context().newCDPSession(page);
    const touch = async (type: 'touchStart' | 'touchMove', element: Locator) => {
      const { x, y, width, height } = (await element.boundingBox())!;
      const touchPoints = [{ x: x + width / 2, y: y + height / 2 }];
      await session.send('Input.dispatchTouchEvent', { type, touchPoints });
    };
    await touch('touchStart', source);
    await page.waitForTimeout(1100);
    await touch('touchMove', tabs.nth(1));
    await touch('touchMove', target);
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  } else {
    await source.dragTo(target);
  }
  await expect(tabs).toHaveText(['Audit trail', 'Details', 'Related documents']);
  await takeScreenshot(page, 'tabs-moved');
});
