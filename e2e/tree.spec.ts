/*
 * Browser tests of two trees on a test page. One is large, and is walked by keyboard and scrolled
 * to show that few rows are drawn and the focus survives; the other is changed through buttons
 * beside it and must follow.
 */
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';
import { Tree } from './handles/lists.ts';

test('a tree of 5,000 nodes draws the rows in sight and can be walked by keyboard', async ({
  page,
}) => {
  await page.goto('/#/test/tree');
  const tree = new Tree(page, 'Archive');
  const row = (text: string) => tree.row(text);

  await row('Year 2018').click();
  await expect(page.getByText('1 Year 2018')).toBeVisible();
  await page.keyboard.press('ArrowRight');
  // The first press unfolds the year, the second steps to its first child.
  await page.keyboard.press('ArrowRight');
  await expect(row('Folder 1')).toBeFocused();
  // Typing looks for a row by its text, whatever the case. The search must go past "Folder 5",
  // which matches until the final 0 is typed.
  await page.keyboard.type('folder 50');
  await expect(row('Folder 50')).toBeFocused();
  await expect(row('Folder 50')).toBeInViewport();
  await expect(row('Folder 1')).toBeHidden();
  await page.keyboard.press('ArrowRight');
  await expect(row('Document 1')).toBeVisible();
  expect(await tree.element.getByRole('treeitem').count()).toBeLessThan(40);

  // The row with the focus stays, however far it is scrolled away.
  await tree.element.hover();
  await page.mouse.wheel(0, -5000);
  await expect(row('Year 2017')).toBeInViewport();
  await expect(row('Folder 50')).toBeFocused();
  await expectAccessible(page);
  await takeScreenshot(page, 'tree');
});

test('a tree over data views follows their rows', async ({ page }) => {
  await page.goto('/#/test/tree');
  const tree = new Tree(page, 'Departments');
  const row = (text: string) => tree.row(text);

  await expect(row('Unit 1')).toHaveAttribute('aria-selected', 'true');
  await row('Unit 3').click();
  // The unit is added before Unit 3 is toggled, and has to be there when its children show.
  await new Button(page, 'Add unit').press();
  await tree.toggle('Unit 3');
  await expect(row('New unit')).toBeVisible();
  await new Button(page, 'Next unit').press();
  await expect(row('Unit 4')).toHaveAttribute('aria-selected', 'true');
});
