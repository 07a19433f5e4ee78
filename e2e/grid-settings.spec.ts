/*
 * Changes a grid through its handle and checks that the new state lasts over a reload, or that
 * moved rows land where they should.
 */
import { expect, expectAccessible, test } from './fixtures.ts';
import { Grid } from './handles/grid.ts';

test('order, widths and the page are back after a reload', async ({ page }) => {
  await page.goto('/#/test/grid?rows=pages');
  const grid = new Grid(page, 'Page by page');
  const width = () => grid.header('Number').evaluate((header) => header.clientWidth);

  await grid.sortBy('Number');
  await grid.sortBy('Number');
  await page.getByRole('button', { name: 'Next page' }).click();
  // Two hundred pages for 10,000 documents make 50 rows a page, so the second page begins at 9950
  // in descending order.
  await grid.expectFirstRow('Document 9950');
  await grid.widen('Number', 60);
  await grid.moveColumn('Title', 'Number');
  await page.reload();
  await grid.expectFirstRow('Document 9950');
  expect(await width()).toBe(140);
  await expect(grid.headers.nth(1)).toHaveText('Title');
  await expect(page.getByText('Page 2 of 200')).toBeVisible();
});

test('rows are put in order by keys and by pointer', async ({ page }) => {
  await page.goto('/#/test/grid?rows=order');
  const grid = new Grid(page, 'Documents');

  await grid.row('Document 4').getByRole('button', { name: 'Move row' }).press('Alt+ArrowUp');
  await page.keyboard.press('Alt+ArrowUp');
  await expect(grid.rows.nth(1)).toContainText('Document 4');
  // The numbers stay with the places.
  await expect(grid.row('Document 4')).toContainText(/^\s*2/);
  await expectAccessible(page);

  await grid.moveRow('Document 1', 'Document 3');
  // Document 4 now stands second, giving 1, 4, 2, 3. Moving Document 1 past Document 3 makes it
  // the last of these four, at index 3.
  await expect(grid.rows.nth(3)).toContainText('Document 1');
});
