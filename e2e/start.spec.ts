import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';

test('the client starts, and asks for its configuration once', async ({ page }) => {
  const requests: string[] = [];
  page.on('request', (request) => requests.push(new URL(request.url()).pathname));
  await page.goto('/');
  await expect(page.getByLabel('Username')).toBeVisible();
  expect(requests.filter((path) => path === '/sysconfig.json')).toHaveLength(1);
  await expectAccessible(page);
  await takeScreenshot(page, 'start');
});
