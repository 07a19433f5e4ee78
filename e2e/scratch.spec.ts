/*
 * Opens the scratch page, takes its picture and prints the number of calls.
 */
import { expect, takeScreenshot, test } from './fixtures.ts';
test('scratch', async ({ page, server }) => {
  await page.goto('/#/test/scratch');
  await expect(page.getByText('scratch')).toBeVisible();
  await takeScreenshot(page, 'scratch');
  console.log((await server.calls()).length);
});
