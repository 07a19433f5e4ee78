/*
 * Browser tests of how the client starts, and of what it offers when a script part, a menu bar or
 * the icons fail to arrive. Most of them cut off a part with losePart, take the step that needs
 * it, and then follow the offer to reload. The loss has to be set up after the page has loaded and
 * before that step, because the next page load ends it.
 */
import { readFileSync, readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from '@playwright/test';
import { root } from '../tools/run.mjs';
import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button, TextBox } from './handles/fields.ts';
import { enterPassword, enterUser, signIn } from './sign-in.ts';

test('the client starts, and asks for its configuration once', async ({ page }) => {
  const requests: string[] = [];
  // The listener is attached before the page is opened, or the early requests would be missing
  // from the list.
  page.on('request', (request) => requests.push(new URL(request.url()).pathname));
  await page.goto('/');
  await expect(page.getByLabel('Username')).toBeVisible();
  expect(requests.filter((path) => path === '/sysconfig.json')).toHaveLength(1);
  await expectAccessible(page);
  await takeScreenshot(page, 'start');
});

/**
 * Loses the part of the client that holds a component, until the page is loaded anew: some browsers never
 * ask again for what has failed.
 */
async function losePart(page: Page, component: string): Promise<void> {
  const folder = join(root, 'dist', 'client-test');
  // The part is found by its content, since the built file names do not tell which component they
  // hold. The search text is the component's selector as the build writes it, in brackets and
  // backticks. If the build wrote it otherwise, no file would match and nothing would be lost.
  const holdsPart = (name: string) =>
    name.startsWith('chunk') &&
    readFileSync(join(folder, name), 'utf8').includes(`[\`${component}\`]`);
  const parts = readdirSync(folder).filter(holdsPart);
  let isLost = true;
  // The first navigation request turns the flag to false, and &&= keeps it there. A change of the
  // hash alone sends no such request, so the part stays lost through it. After a reload, a further
  // loss needs a further call.
  page.on('request', (request) => (isLost &&= !request.isNavigationRequest()));
  // The folder lists bare names, so the leading slash goes: "/chunk-A.js" is compared as
  // "chunk-A.js".
  await page.route(
    ({ pathname }) => parts.includes(pathname.slice(1)),
    (route) => (isLost ? route.abort() : route.continue()),
  );
}

test('a page that is older than the client on the server offers the new version', async ({
  page,
  baseURL,
  errors,
}) => {
  await page.goto('/');
  await losePart(page, 'app-login-independent');
  // Set up after the page has loaded, so the running client is untouched. A later request for the
  // start page gets a main script name that differs from the one in use.
  await page.route(baseURL + '/', (route) => route.fulfill({ body: 'main-NEWERONE.js' }));
  await enterUser(page, baseURL!, 'anna.keller');
  const offer = page.getByRole('alertdialog', { name: 'There is a new version' });
  await expect(offer).toBeVisible();
  await expectAccessible(page);
  await takeScreenshot(page, 'new-version');
  errors.length = 0;
});

test('a part that a short loss of the network has kept back comes with a reload', async ({
  page,
  baseURL,
  errors,
}) => {
  await page.goto('/#/workflow');
  await losePart(page, 'app-login-independent');
  // With the start page out of reach as well, the first press ends in a connection error. Once
  // this route is removed the part is still lost, and the second press leads to the offer to
  // reload.
  await page.route(baseURL + '/', (route) => route.abort());
  await enterUser(page, baseURL!, 'anna.keller');
  await expect(page.getByRole('alert')).toHaveText('Error connecting to the server');
  await page.unroute(baseURL + '/');
  await page.getByRole('button', { name: 'Next' }).click();
  const offer = page.getByRole('alertdialog', {
    name: 'A part of the application could not be loaded.',
  });
  await expect(offer).toBeVisible();
  await takeScreenshot(page, 'part-not-loaded');
  await offer.getByRole('button', { name: 'Reload' }).click();
  await expect(offer).toBeHidden();

  // Whoever has just signed in has nothing to lose, and needn't be asked.
  await losePart(page, 'app-workflow');
  await enterUser(page, baseURL!, 'anna.keller');
  // Waiting begins before the password is entered, as the load could otherwise be over before
  // anyone listens.
  const reload = page.waitForEvent('load');
  await enterPassword(page);
  await reload;
  await expect(page).toHaveURL(/#\/workflow$/);
  await expect(page.locator('app-workflow')).toBeVisible();
  errors.length = 0;
});

test('a list of languages that got lost disturbs only who opens it', async ({
  page,
  baseURL,
  errors,
}) => {
  const offer = page.getByRole('alertdialog');
  await page.goto('/#/test/shell');
  await losePart(page, 'app-combo-box');
  const loss = page.waitForEvent('requestfailed');
  // Only the hash changes here, so the document stays and the combo box is still lost when the
  // sign-in screen asks for it.
  await page.goto('/#/login');
  await loss;
  await enterUser(page, baseURL!, 'anna.keller');
  await new TextBox(page, 'Password').type('Oak4');
  await expect(offer).toBeHidden();
  await page.getByRole('link', { name: 'Back to log in' }).click();
  await page.getByLabel('Language').click();
  await offer.getByRole('button', { name: 'Reload' }).click();
  await expect(page.getByRole('combobox', { name: 'Language' })).toBeVisible();
  errors.length = 0;
});

test('a menu bar that got lost comes with a reload, too', async ({ page, baseURL, errors }) => {
  // Phones have a menu bar component of their own. The part that is lost and the element that is
  // awaited must be the same one.
  const menuBar = page.locator(isPhone() ? 'ox-mobile-menu-bar' : 'ox-menu-bar');
  await page.goto('/');
  await losePart(page, isPhone() ? 'ox-mobile-menu-bar' : 'ox-menu-bar');
  await signIn(page, baseURL!);
  await new Button(page, 'Reload').press();
  await expect(menuBar).toBeAttached();
  errors.length = 0;
});

test('icons that a lost network has kept back come with it', async ({
  page,
  context,
  baseURL,
  errors,
}) => {
  test.skip(isPhone(), 'a phone shows them when its menu is opened');
  const icon = new Button(page, 'Account').element.locator('svg');
  await page.route('**/assets/img/*', (route) => route.abort());
  await page.goto('/');
  await signIn(page, baseURL!);
  await expect(new Button(page, 'Account').element).toBeVisible();
  await expect(icon).toBeHidden();
  await page.unrouteAll();
  // Allowing the images again does not by itself make the page ask for them. Going offline and
  // back makes the browser report a returned network, and the icon appears without a reload.
  await context.setOffline(true);
  await context.setOffline(false);
  await expect(icon).toBeVisible();
  errors.length = 0;
});

test('where the client can not start, a sentence stands in the place of the logo', async ({
  browser,
  baseURL,
  page,
}) => {
  const sentence = 'Oxbrel needs JavaScript and a browser from 2024 or later.';
  // Whether scripts run is settled when a context is created, so the page of the fixture can't be
  // used here. The test made this context and closes it itself.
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
    // Status and headers of the real answer are kept, and the body alone is replaced.
    await route.fulfill({ response, body });
  });
  await page.goto('/');
  await expect(page.getByText(sentence)).toBeVisible();
  // Playwright also counts an element with opacity 0 as visible, so the opacity is checked on its
  // own.
  await expect(page.getByText(sentence)).toHaveCSS('opacity', '1');
  await takeScreenshot(page, 'start-old-browser');
});
