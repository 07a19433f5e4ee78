import type { Page } from '@playwright/test';
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';

const panel = (page: Page) => page.locator('ox-shell-menu-panel');
const log = (page: Page) => page.getByTestId('log');
const searchBox = (page: Page) => panel(page).getByRole('searchbox');

async function openMenu(page: Page, address = '/#/test/menu'): Promise<void> {
  await page.goto(address);
  const menu = { name: 'Menu', exact: true };
  await page.getByRole('button', menu).first().click();
  if (test.info().project.name === 'phone') {
    await page.locator('ox-sidebar').getByRole('button', menu).click();
  }
  await expect(searchBox(page)).toBeInViewport();
}

test('the keyboard leads through folders, entries, search and tabs', async ({ page }) => {
  test.skip(test.info().project.name === 'phone', 'phones show one level at a time');
  const node = (name: string) => page.getByRole('treeitem', { name });
  const entry = (name: string) => page.getByRole('menuitem', { name });
  await openMenu(page);
  await expect(searchBox(page)).toBeFocused();
  await page.keyboard.press('ArrowDown');
  await expect(page.getByRole('tab', { name: 'Menu' })).toBeFocused();
  await page.keyboard.press('ArrowUp');
  await expect(node('Service')).toBeFocused();
  await page.keyboard.press('Enter');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await page.keyboard.press('ArrowRight');
  await expect(entry('Service setup 1').first()).toBeFocused();
  await page.keyboard.press('ArrowUp');
  await expect(entry('Service setup 60')).toBeFocused();
  await expectAccessible(page);
  await takeScreenshot(page, 'menu-folder');
  await page.keyboard.press('ArrowLeft');
  await expect(node('Setup')).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(searchBox(page)).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(panel(page)).not.toBeInViewport();

  await page.getByRole('button', { name: 'Menu', exact: true }).first().click();
  await expect(searchBox(page)).toBeFocused();
  await page.keyboard.type('sales ');
  await page.keyboard.type('archive 5');
  await expect(searchBox(page)).toHaveValue('sales archive 5');
  await expect(entry('Sales archive 5').first()).toBeFocused();
  await expectAccessible(page);
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect(
    page.getByRole('button', { name: 'Favorite Sales archive 5', exact: true }),
  ).toHaveAttribute('aria-pressed', 'true');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(log(page)).toHaveText('Sales archive 50');

  await page.keyboard.press('Control+a');
  await page.keyboard.type('news');
  await expect(searchBox(page)).toHaveValue('news');
});

test('entries open by mouse, in a new tab too, and folders close again', async ({ page }) => {
  test.skip(test.info().project.name === 'phone', 'phones have no mouse');
  await openMenu(page);
  await page.getByRole('treeitem', { name: 'Finance' }).click();
  const setup = page.getByRole('treeitem', { name: 'Setup' });
  const entry = page.getByRole('menuitem', { name: 'Finance setup 2', exact: true });
  await setup.click();
  await entry.click({ modifiers: ['Control'] });
  await entry.click({ button: 'right' });
  await page.getByRole('menuitem', { name: 'Open', exact: true }).click();
  await expect(log(page)).toHaveText(
    'Finance setup 2 {"externalNavigation":true}, Finance setup 2',
  );
  await setup.click();
  await expect(entry).toBeHidden();
  await setup.click();
  await expect(entry).toBeVisible();

  await page.getByRole('tab', { name: 'Favorites' }).click();
  await page.getByRole('treeitem', { name: 'Month end' }).click();
  await expect(page.getByRole('menuitem')).toHaveCount(5);
  await page.getByRole('tab', { name: 'Menu' }).click();
  await expect(entry).toBeVisible();
});

test('a phone shows the levels, the search and the favourites', async ({ page }) => {
  test.skip(test.info().project.name !== 'phone', 'desktops show a tree');
  const button = (name: string) => panel(page).getByRole('button', { name, exact: true });
  await openMenu(page);
  await button('Sales').tap();
  await button('Reports').tap();
  await expectAccessible(page);
  await takeScreenshot(page, 'menu-level');
  await button('Sales reports 2').tap();
  await button('All Menu').tap();
  await expect(button('Service')).toBeVisible();

  await searchBox(page).tap();
  await page.keyboard.type('setup 2');
  await expect(button('Finance setup 2 Finance / Setup')).toBeVisible();
  await expect(searchBox(page)).toBeFocused();
  await button('Filter by type').tap();
  await page.getByRole('menuitem', { name: 'Report' }).tap();
  await expect(button('Finance setup 20 Finance / Setup')).toBeHidden();
  await page.getByRole('tab', { name: 'Favorites' }).tap();
  await button('Finance setup 2').tap();
  await expect(log(page)).toHaveText('Sales reports 2, Finance setup 2');
});
