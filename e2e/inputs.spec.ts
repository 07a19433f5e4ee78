import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { CheckBox } from './handles/fields.ts';
import { Splitter } from './handles/splitter.ts';

test.beforeEach(async ({ page }) => {
  await page.goto('/#/test/inputs');
  // The page moves when the menu bar comes.
  await page.locator('ox-menu-bar, ox-mobile-menu-bar').waitFor({ state: 'attached' });
});

test('the bar between two panes is dragged over a frame', async ({ page }) => {
  const splitter = new Splitter(page);
  const [details, preview] = [splitter.panes.first(), splitter.panes.last()];
  const width = await splitter.widthOf(preview);
  // What is selected must not be dragged along.
  await page.evaluate(() => getSelection()!.selectAllChildren(document.body));
  await splitter.drag(40);
  await page.evaluate(() => getSelection()!.empty());
  await expect.poll(() => splitter.widthOf(preview)).toBeCloseTo(width - 40, -1);
  await expect(page.locator('#sizes')).toHaveText(/^\d+(\.\d+)?%$/);
  await takeScreenshot(page, 'inputs');

  await splitter.drag(-1000);
  const quarter = (await splitter.widthOf(splitter.element)) / 4;
  await expect.poll(() => splitter.widthOf(details)).toBeCloseTo(quarter, -1);
});

test('a pane is hidden, closed, shown again and resized by keys', async ({ page }) => {
  const splitter = new Splitter(page);
  const [details, preview] = [splitter.panes.first(), page.frameLocator('iframe').locator('h1')];
  const whole = await splitter.widthOf(splitter.element);
  await new CheckBox(page, 'Preview').set(false);
  await expect(splitter.bar).toBeHidden();
  expect(await splitter.widthOf(details)).toBe(whole);
  await new CheckBox(page, 'Preview').set(true);
  await expect(preview).toBeVisible();

  await splitter.bar.click();
  await expect(preview).toBeHidden();
  await splitter.bar.press('Enter');
  await expect(preview).toBeVisible();
  await splitter.bar.press('End');
  await expect.poll(() => splitter.widthOf(details)).toBeCloseTo(whole * 0.75 - 10, -1);
  await splitter.bar.press('ArrowLeft');
  await expect(page.locator('#sizes')).toHaveText(/^25% \d+(\.\d+)?%$/);
});

test('inputs are usable by everybody', async ({ page }) => {
  await expectAccessible(page);
});
