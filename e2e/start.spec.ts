import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';

test('the client starts', async ({ page }) => {
  await page.goto('/');
  await expect(page.locator('app-root')).not.toBeEmpty();
  await expectAccessible(page);
  await takeScreenshot(page, 'start');
});
