import type { Locator } from '@playwright/test';
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';

test.beforeEach(async ({ page }) => {
  await page.goto('/#/test/view');
  // The bar of the shell comes a little later and, on a phone, moves the page down.
  await expect(page.locator('.ox-menu-bar, .ox-mobile-menu-bar').first()).toBeVisible();
});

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
  expect((await tabs.boundingBox())!.y).toBeGreaterThanOrEqual(await edge());
  await expectAccessible(page);
  await takeScreenshot(page, 'view');

  const lastLine = page.getByRole('button', { name: 'Line 24' });
  await lastLine.scrollIntoViewIfNeeded();
  await expect(title).toBeInViewport();
  await takeScreenshot(page, 'view-scrolled');

  // What lies beneath the header comes out when it gets the focus.
  const line = page.getByRole('button', { name: 'Line 8', exact: true });
  await line.evaluate((element) => {
    const page = element.closest('main')!;
    page.scrollTop += element.getBoundingClientRect().top - page.getBoundingClientRect().top;
  });
  await line.focus();
  expect((await line.boundingBox())!.y).toBeGreaterThan((await edge()) - 1);

  await page.getByRole('button', { name: 'More actions' }).click();
  await takeScreenshot(page, 'view-actions');
  await page.getByRole('menuitem', { name: 'Send by mail' }).click();
  await expect(page.getByText('mail', { exact: true })).toBeAttached();
});

test('the toolbar holds what fits the window and lists the rest', async ({ page }) => {
  test.skip(test.info().project.name === 'phone', 'a phone lists all actions');
  const tools = page.locator('#ox-view-header .ox-action-row').getByRole('button');
  for (const [width, names] of [
    [1300, ['Add to favourites', 'Print', 'Share', 'Save']],
    [1000, ['Add to favourites', 'Print', 'Save']],
    [700, ['Add to favourites']],
  ] as const) {
    await page.setViewportSize({ width, height: 800 });
    await expect(tools).toHaveCount(names.length);
    for (const [index, name] of names.entries()) {
      await expect(tools.nth(index)).toHaveAccessibleName(name);
    }
  }
  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Print' }).click();
  await expect(page.getByText('print', { exact: true })).toBeAttached();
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

test('key items stand in the header, and on a phone behind its title', async ({ page }) => {
  const total = page.getByText('1,204.50').first();
  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Show key items' }).click();
  if (test.info().project.name === 'phone') {
    await page.getByRole('button', { name: /^Invoice 2026/ }).click();
    await expect(total).toBeVisible();
    await page.getByRole('button', { name: 'Back' }).click();
    await expect(total).toBeHidden();
  } else {
    await expect(total).toBeVisible();
  }
});
