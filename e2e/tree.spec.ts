import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';

test('a tree of 5,000 nodes draws the rows in sight and can be walked by keyboard', async ({
  page,
}) => {
  await page.goto('/#/test/tree');
  const tree = page.getByRole('tree', { name: 'Archive' });
  const row = (name: string) => tree.getByRole('treeitem', { name, exact: true });

  await row('Year 2018').click();
  await expect(page.getByText('1 Year 2018')).toBeVisible();
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('ArrowRight');
  await expect(row('Folder 1')).toBeFocused();
  await page.keyboard.type('folder 50');
  await expect(row('Folder 50')).toBeFocused();
  await expect(row('Folder 50')).toBeInViewport();
  await expect(row('Folder 1')).toBeHidden();
  await page.keyboard.press('ArrowRight');
  await expect(row('Document 1')).toBeVisible();
  expect(await tree.getByRole('treeitem').count()).toBeLessThan(40);

  // The row with the focus stays, however far it is scrolled away.
  await tree.hover();
  await page.mouse.wheel(0, -5000);
  await expect(row('Year 2017')).toBeInViewport();
  await expect(row('Folder 50')).toBeFocused();
  await expectAccessible(page);
  await takeScreenshot(page, 'tree');
});

test('a tree over data views follows their rows', async ({ page }) => {
  await page.goto('/#/test/tree');
  const tree = page.getByRole('tree', { name: 'Departments' });
  const row = (name: string) => tree.getByRole('treeitem', { name, exact: true });

  await expect(row('Unit 1')).toHaveAttribute('aria-selected', 'true');
  await row('Unit 3').click();
  await page.getByRole('button', { name: 'Add unit' }).click();
  await row('Unit 3').press('ArrowRight');
  await expect(row('New unit')).toBeVisible();
  await page.getByRole('button', { name: 'Next unit' }).click();
  await expect(row('Unit 4')).toHaveAttribute('aria-selected', 'true');
});
