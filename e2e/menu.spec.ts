/*
 * Works the main menu of a test page by keyboard, mouse and touch. openMenu loads the page and
 * opens the panel, and the tests then go through folders, search and favourites. The page lists
 * opened entries in its log, in order, which shows what a key, click or tap has really opened.
 * Desktops show the menu as a tree and phones show one level at a time, so a test skips itself on
 * the other kind of device.
 */
import type { Page } from '@playwright/test';
import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';
import { ContextMenu, MenuPanel } from './handles/menus.ts';
import { TabStrip } from './handles/panels.ts';

const log = (page: Page) => page.getByTestId('log');

async function openMenu(page: Page): Promise<MenuPanel> {
  const panel = new MenuPanel(page);
  await page.goto('/#/test/menu');
  await panel.open();
  return panel;
}

test('the keyboard leads through folders, entries, search and tabs', async ({ page }) => {
  test.skip(isPhone(), 'phones show one level at a time');
  // Folders have the role treeitem and entries the role menuitem, so equal words in their names
  // don't mix them up.
  const node = (name: string) => page.getByRole('treeitem', { name });
  const entry = (name: string) => page.getByRole('menuitem', { name });
  const panel = await openMenu(page);
  const searchBox = panel.searchBox.element;
  await expect(searchBox).toBeFocused();
  await page.keyboard.press('ArrowDown');
  await expect(page.getByRole('tab', { name: 'Menu' })).toBeFocused();
  // Up from the tab leads to a folder of the tree, not back to the search box.
  await page.keyboard.press('ArrowUp');
  await expect(node('Service')).toBeFocused();
  await page.keyboard.press('Enter');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await page.keyboard.press('ArrowRight');
  // Names match in part, so 'Service setup 1' also finds 10 to 19, and first() takes the one
  // meant. Up from there goes round to the last entry, 60.
  await expect(entry('Service setup 1').first()).toBeFocused();
  await page.keyboard.press('ArrowUp');
  await expect(entry('Service setup 60')).toBeFocused();
  await expectAccessible(page);
  await takeScreenshot(page, 'menu-folder');
  await page.keyboard.press('ArrowLeft');
  await expect(node('Setup')).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(searchBox).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(panel.element).not.toBeInViewport();

  await panel.open();
  await expect(searchBox).toBeFocused();
  // The first hit takes the focus while a search goes on, and text typed in two parts must reach
  // the box whole all the same.
  await page.keyboard.type('sales ');
  await page.keyboard.type('archive 5');
  await expect(searchBox).toHaveValue('sales archive 5');
  await expect(entry('Sales archive 5').first()).toBeFocused();
  await expectAccessible(page);
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect(
    page.getByRole('button', { name: 'Favorite Sales archive 5', exact: true }),
  ).toHaveAttribute('aria-pressed', 'true');
  // The next hit for the same search is 50, as its name contains 'archive 5' too.
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(log(page)).toHaveText('Sales archive 50');

  // Selects the old search text, so the new word replaces it; otherwise the box would hold 'sales
  // archive 5news'.
  await page.keyboard.press('Control+a');
  await page.keyboard.type('news');
  await expect(searchBox).toHaveValue('news');
});

test('entries open by mouse, in a new tab too, and folders close again', async ({ page }) => {
  test.skip(isPhone(), 'phones have no mouse');
  const panel = await openMenu(page);
  await panel.choose('Finance', 'Setup');
  const setup = page.getByRole('treeitem', { name: 'Setup' });
  const entry = page.getByRole('menuitem', { name: 'Finance setup 2', exact: true });
  await entry.click({ modifiers: ['Control'] });
  await new ContextMenu(entry).choose('Open');
  // The Control click reports externalNavigation; Open in the context menu reports the bare entry.
  await expect(log(page)).toHaveText(
    'Finance setup 2 {"externalNavigation":true}, Finance setup 2',
  );
  await setup.click();
  await expect(entry).toBeHidden();
  await setup.click();
  await expect(entry).toBeVisible();

  await new TabStrip(page).choose('Favorites');
  await panel.choose('Month end');
  await expect(page.getByRole('menuitem')).toHaveCount(5);
  await new TabStrip(page).choose('Menu');
  // Setup was left open, and a visit to the favourites must not close it.
  await expect(entry).toBeVisible();
});

test('a phone shows the levels, the search and the favourites', async ({ page }) => {
  test.skip(!isPhone(), 'desktops show a tree');
  const panel = await openMenu(page);
  const searchBox = panel.searchBox.element;
  const button = (name: string) => new Button(panel.element, name).element;
  await panel.choose('Sales', 'Reports');
  await expectAccessible(page);
  await takeScreenshot(page, 'menu-level');
  await new ContextMenu(button('Sales reports 1')).choose('Open');
  await button('Sales reports 2').tap();
  // Leads from Sales / Reports straight to the top, where Service lies beside Sales.
  await button('All Menu').tap();
  await expect(button('Service')).toBeVisible();

  await panel.searchBox.type('setup 2');
  await expect(button('Finance setup 2 Finance / Setup')).toBeVisible();
  await expect(searchBox).toBeFocused();
  await button('Filter by type').tap();
  await page.getByRole('menuitem', { name: 'Report' }).tap();
  // 'setup 2' is also part of 'setup 20', so the search alone would not rule this entry out; the
  // filter has to.
  await expect(button('Finance setup 20 Finance / Setup')).toBeHidden();
  await page.getByRole('tab', { name: 'Favorites' }).tap();
  await button('Finance setup 2').tap();
  await expect(log(page)).toHaveText('Sales reports 1, Sales reports 2, Finance setup 2');
});
