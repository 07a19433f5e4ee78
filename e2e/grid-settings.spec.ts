import { expect, test } from './fixtures.ts';
import { Grid } from './handles/grid.ts';

test('order, widths and the page are back after a reload', async ({ page }) => {
  await page.goto('/#/test/grid?rows=pages');
  const grid = new Grid(page, 'Page by page');
  const width = () => grid.header('Number').evaluate((header) => header.clientWidth);

  await grid.widen('Number', 60);
  await grid.sortBy('Number');
  await grid.sortBy('Number');
  await page.getByRole('button', { name: 'Next page' }).click();
  await grid.expectFirstRow('Document 9950');
  await grid.moveColumn('Title', 'Number');
  await page.reload();
  await grid.expectFirstRow('Document 9950');
  expect(await width()).toBe(140);
  await expect(grid.headers.nth(1)).toHaveText('Title');
  await expect(page.getByText('Page 2 of 200')).toBeVisible();
});
