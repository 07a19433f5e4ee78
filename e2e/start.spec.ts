import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { enterUser, signIn } from './sign-in.ts';

test('the client starts, and asks for its configuration once', async ({ page }) => {
  const requests: string[] = [];
  page.on('request', (request) => requests.push(new URL(request.url()).pathname));
  await page.goto('/');
  await expect(page.getByLabel('Username')).toBeVisible();
  expect(requests.filter((path) => path === '/sysconfig.json')).toHaveLength(1);
  await expectAccessible(page);
  await takeScreenshot(page, 'start');
});

test('a page that is older than the client on the server offers the new version', async ({
  page,
  baseURL,
  errors,
}) => {
  await page.goto('/');
  // The last part that the page loads by itself.
  await expect(page.getByRole('combobox', { name: 'Language' })).toBeVisible();
  await page.route(/chunk-[^/]+$/, (route) => route.fulfill({ status: 404 }));
  await enterUser(page, baseURL!, 'anna.keller');
  // The same version is on the server still: something else is wrong with the file.
  await expect(page.getByRole('alert')).toHaveText('Error connecting to the server');
  await page.route(baseURL + '/', (route) => route.fulfill({ body: 'main-NEWERONE.js' }));
  await page.getByRole('button', { name: 'Next' }).click();
  const offer = page.getByRole('alertdialog', { name: 'There is a new version' });
  await expect(offer).toBeVisible();
  await expectAccessible(page);
  await takeScreenshot(page, 'new-version');
  await page.unrouteAll();
  await offer.getByRole('button', { name: 'Reload' }).click();
  await expect(offer).toBeHidden();
  await signIn(page, baseURL!);
  errors.length = 0;
});

test('where the client can not start, a sentence stands in the place of the logo', async ({
  browser,
  baseURL,
  page,
}) => {
  const sentence = 'Oxbrel needs JavaScript and a browser from 2024 or later.';
  const context = await browser.newContext({ baseURL, javaScriptEnabled: false });
  const scriptless = await context.newPage();
  await scriptless.goto('/');
  await expect(scriptless.getByText(sentence)).toBeVisible();
  await context.close();

  await page.route('/', async (route) => {
    const response = await route.fetch();
    const text = await response.text();
    // What a browser makes of the page that knows neither the selector nor the language of the scripts.
    const body = text.replace(':user-valid', ':unheard-of').replace(/<script.*<\/script>/g, '');
    await route.fulfill({ response, body });
  });
  await page.goto('/');
  await expect(page.getByText(sentence)).toBeVisible();
  await expect(page.getByText(sentence)).toHaveCSS('opacity', '1');
  await takeScreenshot(page, 'start-old-browser');
});
