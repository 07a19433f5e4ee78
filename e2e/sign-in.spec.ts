/*
 * These tests go through the two steps of the sign-in, name and then password, and through what
 * surrounds them: errors, a busy server, ended sessions, remembered users, languages and zones.
 * Most use the shared helpers, which end each step with Enter, and then read the address to see
 * where the user was led. Reloads, new tabs and cleared cookies stand for the ways a browser keeps
 * or loses a session. Where a test provokes failures on purpose, it empties the list of errors at
 * its end.
 */
import type { Page } from '@playwright/test';
import { configure, expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button, TextBox } from './handles/fields.ts';
import { enterPassword, enterUser, password, signIn } from './sign-in.ts';

const logInButton = (page: Page) => page.getByRole('button', { name: 'Log in' });

test('a user signs in, on the second try', async ({ page, baseURL, server, errors }) => {
  await page.goto('/#/approvalRequests');
  // The path that was asked for travels in the query, with its slash encoded as %2F, so that the
  // sign-in can lead back to it.
  await expect(page).toHaveURL(/login.*return=%2FapprovalRequests/);
  await expect(page.getByRole('button', { name: 'Next' })).toBeDisabled();
  await expectAccessible(page);
  await takeScreenshot(page, 'sign-in-first-step');

  await enterUser(page, baseURL!, 'anna.keller');
  await expect(page.getByText("Enter password for 'anna.keller'")).toBeVisible();
  const passwordBox = new TextBox(page, 'Password');
  await expect(passwordBox.element).toBeFocused();
  await expectAccessible(page);
  // Two letters are swapped, so the password is wrong by very little.
  await enterPassword(page, 'Oak4Tabel!');
  await expect(page.getByRole('alert')).toHaveText('Username or password is incorrect');
  await takeScreenshot(page, 'sign-in-wrong-password');
  // No box is clicked first. The result is right only if the password box has the focus and the
  // wrong password gives way to the new text.
  await page.keyboard.type('Oak');
  await expect(passwordBox.element).toHaveValue('Oak');

  // Also past a reload, the way leads to the screen that was asked for.
  await page.reload();
  await passwordBox.type(password);
  await logInButton(page).click();
  await expect(page).toHaveURL(/#\/approvalRequests$/);
  const [bulkData] = await server.calls('BulkData/Get');
  // An absent header and an empty one both fail here.
  expect(bulkData!.headers['qv-token']).toBeTruthy();
  // Only who opens the address itself finds the sign-in again.
  await page.goBack();
  await expect(page).toHaveURL(/#\/home$/);
  await expect(page.getByRole('heading', { name: 'Log in' })).toHaveCount(0);
  errors.length = 0;
});

test('an unknown user learns so and can correct the name', async ({ page, baseURL }) => {
  const title = page.getByRole('heading', { name: 'Log in' });
  await page.goto('/');
  await expect(title).toBeVisible();
  // The title's box is measured once and compared again after the error and after the change of
  // step. Position and size must be equal, so an alert that pushed the form down would fail the
  // test.
  const place = await title.boundingBox();
  await enterUser(page, baseURL!, 'nobody');
  await expect(page.getByRole('alert')).toHaveText('User account not found');
  expect(await title.boundingBox()).toEqual(place);
  await enterUser(page, baseURL!, 'anna.keller');
  await expect(page.getByLabel('Password', { exact: true })).toBeVisible();
  expect(await title.boundingBox()).toEqual(place);
  await page.getByRole('link', { name: 'Back to log in' }).click();
  await expect(page.getByLabel('Username')).toHaveValue('anna.keller');
  // The terms are accepted once on each device.
  await expect(page.getByRole('switch')).toBeHidden();
  if (!isPhone()) {
    // Another user's name takes the place of the last one.
    await page.keyboard.type('ben');
    // Nothing is clicked or cleared before typing. Without the old name being selected, the box
    // would hold both names, such as 'anna.kellerben'.
    await expect(page.getByLabel('Username')).toHaveValue('ben');
  }
});

test('what is typed too early stays out of the user name', async ({ page, baseURL, server }) => {
  await page.goto('/');
  const userBox = page.getByLabel('Username');
  // The answer about this user's providers is held back until recover() is called, so the typing
  // below falls between the first step and the second.
  await server.hold('User/GetAuthenticationProvidersForUser', () =>
    enterUser(page, baseURL!, 'anna.keller'),
  );
  await page.keyboard.type('Oak4');
  await expect(userBox).toBeFocused();
  // The name box keeps the focus but takes no letters. Otherwise the start of a password would
  // stand readable in it.
  await expect(userBox).toHaveValue('anna.keller');
  await server.recover();
  await expect(new TextBox(page, 'Password').element).toBeFocused();
});

test('a sent password link is told in sight, on a low page too', async ({ page, baseURL }) => {
  await page.goto('/');
  await enterUser(page, baseURL!, 'anna.keller');
  await page.setViewportSize({ width: 390, height: 360 });
  await page.getByRole('link', { name: 'Forgot your password?' }).click();
  const message = page.getByRole('alert').getByText('Password reset link sent');
  // A message further down would count as visible, though nobody sees it without scrolling. This
  // check asks for it within the 360 pixels of height.
  await expect(message).toBeInViewport();
  // Failures are told in an alert as well, so the class is what marks this one as good news.
  await expect(message).toHaveClass(/sign-in-success/);
  await takeScreenshot(page, 'sign-in-link-sent');
});

test('a server that is busy twice is asked again', async ({ page, baseURL, server, errors }) => {
  await page.goto('/');
  await enterUser(page, baseURL!, 'anna.keller');
  // Two answers are 503 and the next is a normal one, which makes the three calls counted below.
  await server.misbehave({ operation: 'LogIn', status: 503, times: 2 });
  await enterPassword(page);
  // While the tries go on, the button is disabled, so an impatient press sends no further request.
  await expect(logInButton(page)).toBeDisabled();
  await expect(page).toHaveURL(/#\/home$/);
  expect(await server.calls('User/LogIn')).toHaveLength(3);
  errors.length = 0;
});

test('a session that has ended leads to the sign-in screen, for another user too', async ({
  page,
  context,
  baseURL,
  server,
  errors,
}) => {
  await page.goto('/');
  await signIn(page, baseURL!);
  // This call's token is kept, to be compared with the one that another user gets later.
  const [first] = await server.calls('User/GetCurrent');
  const endSession = async (Data?: string) => {
    await page.goto('/#/workflow');
    // The title shows that the screen has come. Without this wait, the failure set up next could
    // meet the first load instead of the reload.
    await expect(page).toHaveTitle('Workflow - Oxbrel');
    await server.misbehave({
      operation: 'BulkData/Get',
      error: {
        Message: 'Logged in elsewhere',
        Type: 'Maravel.Framework.DataContracts.LoginRequiredException',
        Data,
      },
    });
    await page.reload();
  };
  // The shared signIn() expects the home screen at its end. Here the user must return to the
  // workflow screen, so the two steps are called one by one.
  const goOn = async () => {
    await enterUser(page, baseURL!, 'anna.keller');
    await enterPassword(page);
    await expect(page).toHaveURL(/#\/workflow$/);
  };
  await endSession('Station');
  await expect(page.getByRole('alert')).toContainText('credentials being used at another station');
  await goOn();
  // The server needn't give a reason.
  await endSession();
  await goOn();

  await page.goto('/#/login');
  await signIn(page, baseURL!, 'priya.nair');
  const calls = await server.calls('User/GetCurrent');
  // The last call belongs to the second user, who must not go on with the first one's token.
  expect(calls.at(-1)!.headers['qv-token']).not.toBe(first!.headers['qv-token']);

  // The screen of a session that has ended is for its user alone.
  await endSession();
  // signIn() waits for the home address, so it fails if this user is led to the workflow screen on
  // which the other one's session ended.
  await signIn(page, baseURL!);

  // A link is for whoever opens it.
  await server.endSession();
  // A new tab shares cookies and local storage with the first, but has its own session storage. It
  // was opened by its address, so here even a different user gets to the workflow screen.
  const tab = await context.newPage();
  await tab.goto('/#/workflow');
  await enterUser(tab, baseURL!, 'priya.nair');
  await enterPassword(tab);
  await expect(tab).toHaveURL(/#\/workflow$/);
  errors.length = 0;
});

test('only who wants to be remembered is signed in again by the next start of the browser', async ({
  page,
  context,
  baseURL,
}) => {
  const home = page.locator('app-home');
  await page.goto('/');
  await signIn(page, baseURL!);
  // The user has not asked to be remembered, yet a reload and a second tab must find the session
  // while the browser runs.
  await page.reload();
  await expect(home).toBeVisible();
  const other = await context.newPage();
  await other.goto('/');
  await expect(other.locator('app-home')).toBeVisible();
  await other.close();
  // The configuration names the application, and with it the mark of those who stay signed in.
  await page.route('**/sysconfig.json', (route) => route.fulfill({ body: '{' }));
  // A lone brace is not valid JSON, so this load gets no configuration. The user must stay signed
  // in during it and after the next one, which gets the real answer again.
  await page.reload();
  await expect(home).toBeVisible();
  await page.unrouteAll();
  await page.reload();
  await expect(home).toBeVisible();
  // A browser that ends forgets them.
  await context.clearCookies();
  // Clearing the cookies leaves local storage in place. Without the switch, what is left there
  // must not be enough to sign in.
  await page.reload();
  await enterUser(page, baseURL!, 'anna.keller');
  // The click goes to the words beside the switch, so the check that follows also shows that they
  // belong to it.
  await page.getByText('Remember me?').click();
  await expect(page.getByRole('switch', { name: 'Remember me?' })).toBeChecked();
  await enterPassword(page);
  await expect(home).toBeVisible();
  await context.clearCookies();
  await page.reload();
  // The cookies are gone again, but this time the user asked to be remembered and gets home
  // without a password.
  await expect(home).toBeVisible();
});

test('a session at one installation opens no other one on the same host', async ({
  page,
  context,
  baseURL,
}) => {
  // Only this tab is given the other settings id, which makes it the second installation on the
  // host.
  await configure(page, { 'ox.local.storage': { settingsId: 'second' } });
  await page.goto('/');
  await signIn(page, baseURL!);
  // The browser ends, and somebody else starts it.
  await context.clearCookies();
  const first = await context.newPage();
  // continue() sends the request on to the server without asking other route handlers, as
  // fallback() would. This tab so reads the unchanged configuration and is the first installation.
  await first.route('**/sysconfig.json', (route) => route.continue());
  await first.goto('/');
  await signIn(first, baseURL!, 'priya.nair');
  await page.reload();
  // Somebody is now signed in at the first installation, and this one must still ask for a name.
  // The last check shows that the first keeps its session.
  await expect(page.getByLabel('Username')).toBeVisible();
  await first.reload();
  await expect(first.locator('app-home')).toBeVisible();
});

test('an address from outside signs nobody out, and has no words of its own', async ({
  page,
  baseURL,
}) => {
  await page.goto('/');
  await signIn(page, baseURL!);
  // The parameter selects one of the application's own texts. 'Disabled' has one, while the free
  // words tried next have none and show no alert at all.
  await page.goto('/#/login?message=Disabled');
  const reason = page.getByRole('alert');
  await expect(reason).toContainText('due to your account being disabled');
  await page.goto('/#/login?message=Call+0800');
  await expect(reason).toBeHidden();
  await page.goto('/#/home');
  // Home opens without another sign-in, so the two visits to the login address have not ended the
  // session.
  await expect(page).toHaveURL(/#\/home$/);
});

test('the language chosen at the sign-in stays', async ({ page }) => {
  // Pressed before the page has settled, the box opens all the same.
  await page.addInitScript(() => (window.requestIdleCallback = () => 0));
  // The replaced function never runs what it is given, so work put off until the page is idle does
  // not happen. The script is applied again on the reload.
  await page.goto('/');
  await page.getByLabel('Language').click();
  await page.getByRole('option', { name: 'español (México)' }).click();
  await expect(page.getByRole('heading', { name: 'Iniciar sesión' })).toBeVisible();
  await takeScreenshot(page, 'sign-in-spanish');
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Iniciar sesión' })).toBeVisible();
  await page.getByLabel('Idioma').click();
  const currentLanguage = page.getByRole('combobox', { name: 'Idioma' });
  await expect(currentLanguage).toHaveValue('español (México)');
  // Some language is always in use.
  await currentLanguage.fill('');
  // An emptied box is no choice: when it loses the focus, it shows the language in use again.
  await currentLanguage.blur();
  await expect(currentLanguage).toHaveValue('español (México)');
});

test('a user of two zones chooses one', async ({ page, baseURL, server }) => {
  test.skip(!isPhone(), 'a desktop browser has the page from its zone');
  await page.goto('/');
  await enterUser(page, baseURL!, 'ben.ortiz');
  await expect(page.getByRole('button', { name: 'Europe' })).toBeVisible();
  await expectAccessible(page);
  await takeScreenshot(page, 'sign-in-zones');
  await page.reload();
  // The zones are still offered after the reload, without the name being typed again.
  await new Button(page, 'Americas').press();
  await expect(page.getByText("Enter password for 'ben.ortiz'")).toBeVisible();
  await enterPassword(page);
  await expect(page).toHaveURL(/#\/home$/);
  const [logIn] = await server.calls('User/LogIn');
  // The chosen zone becomes the first part of the path to which the login is sent.
  expect(logIn!.url).toMatch(/^\/americas\//);
});
