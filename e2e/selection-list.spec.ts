/*
 * Two browser tests share a test page that is loaded afresh before each. One moves a row and
 * compares the order of the texts. The other goes through a checkbox, buttons and the keyboard,
 * then pictures and checks the state that this leaves.
 */
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';
import { SelectionList } from './handles/lists.ts';

test.beforeEach(({ page }) => page.goto('/#/test/selection-list'));

test('items are reordered by mouse and by a held finger', async ({ page }) => {
  const columns = new SelectionList(page, 'Columns');
  // The list moves when the menu bar comes.
  await page.locator('ox-menu-bar, ox-mobile-menu-bar').waitFor({ state: 'attached' });
  await expect(columns.rows).toHaveText(['Number', 'Date', 'Customer']);
  await columns.move('Number', 'Customer');
  await expect(columns.rows).toHaveText(['Date', 'Customer', 'Number']);
});

test('lists are usable by everybody', async ({ page }) => {
  await page.getByRole('checkbox', { name: 'City' }).click();
  await expect(page.getByRole('button', { name: 'Remove City' })).toBeVisible();
  await new Button(page, 'More...').press();
  await new Button(page, 'Edit').press();
  await page.getByRole('button', { name: 'Delete Orders' }).press('Enter');
  // The focus goes on to another row's delete button, so a keyboard user can continue from there.
  await expect(page.getByRole('button', { name: 'Delete Letters' })).toBeFocused();
  await takeScreenshot(page, 'selection-lists');
  await expectAccessible(page);
});
