/*
 * Takes a signed-in user through the home screen and the session around it: what phones and larger
 * windows show, logging out, a pinned panel, outages, a new password, another language and a save
 * the server objects to. The hook before each test opens the root page and signs in as the default
 * user, whose name the account panel shows as anna.keller. Tests that need trouble tell the server
 * fixture to misbehave before the user acts, and several then count or read the calls it recorded.
 * Those that provoke failures empty the errors array as their last step.
 */
import type { Page } from '@playwright/test';
import { configure, expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { enterContainer } from './handles/device.ts';
import { Button, TextBox } from './handles/fields.ts';
import { ComboBox } from './handles/lists.ts';
import { MenuPanel, SideBar } from './handles/menus.ts';
import { MessagePanel, SlideOut, TabStrip, Toast } from './handles/panels.ts';
import { password, signIn } from './sign-in.ts';

const logout = (page: Page) => new Button(page, 'Logout');

async function openAccount(page: Page): Promise<void> {
  // Returns only when Logout is visible, so callers can press or read in the account panel right
  // away.
  await new SideBar(page).open('Account');
  await expect(logout(page).element).toBeVisible();
}

test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  // Playwright types baseURL as optional. The exclamation mark relies on a configured one, as the
  // relative address above does.
  await signIn(page, baseURL!);
});

test('a user stands on the home screen and finds the main screens', async ({ page }) => {
  const shortcuts = page.getByRole('navigation', { name: 'Shortcuts' });
  if (isPhone()) {
    const cards = page.locator('app-home').getByRole('link');
    // An array makes toHaveText check the number and the order of the cards as well, so a sixth
    // card would fail here.
    await expect(cards).toHaveText(['Search', 'View', 'Capture', 'Workflow', 'Approvals']);
    await expect(shortcuts.getByRole('link')).toHaveCount(6);
    await expect(shortcuts.getByRole('link', { name: 'Home' })).toHaveAttribute(
      'aria-current',
      'page',
    );
  } else {
    await expect(page.getByRole('heading', { name: 'Alder & Finch Furniture' })).toBeVisible();
    await expect(shortcuts).toBeHidden();
    const picture = page.locator('app-home img');
    await expect(picture).toHaveJSProperty('complete', true);
    // A picture that failed to load also counts as complete, but its natural width is 0. Only both
    // checks together prove that it is shown.
    await expect(picture).not.toHaveJSProperty('naturalWidth', 0);
  }
  await expectAccessible(page);
  await takeScreenshot(page, 'home');
  if (isPhone()) {
    await shortcuts.getByRole('link', { name: 'Workflow' }).click();
    await expect(page).toHaveURL(/#\/workflow$/);
    await shortcuts.getByRole('link', { name: 'Home' }).click();
  }
  // Both branches must arrive here on the home screen, which is why the phone went back to Home.
  // From now on the window is resized within the same test.
  await page.setViewportSize({ width: 800, height: 1100 });
  await expect(page.getByRole('link', { name: 'Approvals' })).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Alder & Finch Furniture' })).toBeVisible();
  await takeScreenshot(page, 'home-tablet');
  // A desktop at twice the size: the menu bar covers no shortcut.
  await page.setViewportSize({ width: 640, height: 400 });
  // Playwright clicks only where the link itself would receive the pointer. Were something lying
  // over its left edge at this point, the click would wait and then time out.
  await shortcuts.getByRole('link', { name: 'Home' }).click({ position: { x: 4, y: 20 } });
  await takeScreenshot(page, 'home-zoomed');
});

test('a user logs out, and the next one sees nothing of theirs', async ({
  page,
  baseURL,
  server,
}) => {
  const menu = new MenuPanel(page);
  // A locator is looked up anew at each use, so this one outlives the reloads and serves both
  // users. The expression wants a tab panel whose whole text is Workflow, so a second favorite
  // would keep it from matching.
  const favorite = page.getByRole('tabpanel').filter({ hasText: /^\s*Workflow\s*$/ });
  await menu.open();
  await new Button(page, 'Favorite Workflow').press();
  await new TabStrip(page).choose('Favorites');
  await expect(favorite).toBeVisible();
  await takeScreenshot(page, 'favorites');
  await page.reload();

  await openAccount(page);
  await expect(page.getByText('anna.keller')).toBeVisible();
  await expect(page.getByLabel('Company')).toHaveValue('Alder & Finch Furniture');
  await expectAccessible(page);
  await takeScreenshot(page, 'account');
  // Puts a screen of this session into the history, so that Back has one to lead to after the
  // log-out.
  await page.goto('/#/workflow');
  await expect(page).toHaveTitle('Workflow - Oxbrel');
  await openAccount(page);
  await logout(page).press();
  await expect(page).toHaveURL(/#\/logout/);
  await expect(page.getByRole('alert')).toBeEmpty();
  await expect(page.getByRole('button', { name: 'Account' })).toHaveCount(0);
  await expect(page.getByRole('link', { name: 'Workflow' })).toHaveCount(0);
  // Nor does Back lead the next user to the former one's screen.
  await page.goBack();
  await expect(page).toHaveURL(/#\/login\/initial$/);
  await page.goto('/#/home');
  await expect(page).toHaveURL(/#\/login/);

  await signIn(page, baseURL!, 'priya.nair');
  await openAccount(page);
  await expect(page.getByText('priya.nair')).toBeVisible();
  // getByText finds hidden elements too, so a count of zero proves that the former name is gone
  // from the page and not just out of sight.
  await expect(page.getByText('anna.keller')).toHaveCount(0);
  await page.reload();
  await menu.open();
  // The tab has to be chosen first: a role is not found in hidden elements, so with another tab
  // open the count below would be zero whatever this user had inherited.
  await new TabStrip(page).choose('Favorites');
  await expect(favorite).toHaveCount(0);
  // Both sign-ins must have left calls with their own token. One distinct value would mean that
  // the second user went on with the first one's token, and three that a token had changed within
  // a session.
  const tokens = (await server.calls('BulkData/Get')).map(({ headers }) => headers['qv-token']);
  expect(new Set(tokens).size).toBe(2);
});

test('a panel takes the focus and gives it back, and no log-out leaves it pinned', async ({
  page,
}) => {
  test.skip(isPhone(), 'phones have no room for a pinned panel');
  await configure(page, { 'ox-menu-bar': { allowPinning: true } });
  await page.goto('/#/user-preferences');
  // Going to another hash loads no new document. The reload is what starts the application afresh
  // after the configuration was set.
  await page.reload();
  const field = page.getByRole('searchbox').first();
  await field.focus();
  for (const [keys, panel] of [
    ['F1', 'app-help'],
    ['Control+Shift+U', 'app-user-account-menu'],
  ]) {
    // The shortcuts are loaded behind the menu bar.
    await expect(async () => {
      await page.keyboard.press(keys!);
      // The short timeout lets toPass press the keys again soon after a press that came too early.
      await expect(page.locator(panel!)).toBeFocused({ timeout: 1000 });
    }).toPass();
    await page.keyboard.press('Escape');
    await expect(field).toBeFocused();
  }
  await openAccount(page);
  await new Button(page, 'Keep open').press();
  await logout(page).press();
  await expect(page).toHaveURL(/#\/logout/);
  // The user name stands in the account panel, so a pinned panel that outlived the session would
  // show it here.
  await expect(page.getByText('anna.keller')).toBeHidden();
});

test('a log-out ends the session also while the server is away', async ({
  page,
  server,
  errors,
}) => {
  await server.misbehave({ operation: 'LogOut', status: 503 });
  await openAccount(page);
  await logout(page).press();
  await expect(page).toHaveURL(/#\/logout/);
  await expect(page.getByRole('alert')).toBeEmpty();
  // The address of the log-out screen proves little by itself. Asking for home and landing on the
  // login shows that the client gave up its session although the server refused the call.
  await page.goto('/#/home');
  await expect(page).toHaveURL(/#\/login/);
  // Cutting the length empties the very array that the fixture handed out. Assigning a new one
  // would change only the local name.
  errors.length = 0;
});

test('what a lost connection kept from the home screen arrives by itself', async ({
  page,
  context,
  server,
  errors,
}) => {
  await server.misbehave({ operation: '*', times: 1000, noAnswer: true });
  await page.reload();
  await expect(page.getByText('Error connecting to the server')).toBeVisible();
  if (isPhone()) {
    const shortcuts = page.getByRole('navigation', { name: 'Shortcuts' });
    await expect(shortcuts.getByRole('link')).toHaveCount(6);
  }
  await takeScreenshot(page, 'home-without-server');
  await expect(page.getByText('Alder & Finch Furniture')).toHaveCount(0);
  await server.recover();
  // The browser itself was never offline, so it notices nothing when the server recovers.
  // Switching the context off and on raises its offline and online events, and the company name
  // must then arrive without a reload.
  await context.setOffline(true);
  await context.setOffline(false);
  await expect(page.getByText('Alder & Finch Furniture')).toHaveCount(1);
  errors.length = 0;
});

test('a change made during an outage is saved after it', async ({ page, server, errors }) => {
  await openAccount(page);
  await server.misbehave({ operation: '*', times: 1000, status: 503 });
  await new ComboBox(page, 'Language').choose('français (Canada)');
  // The choice that meets the outage is itself a change of language, so the notice is accepted in
  // English and in French.
  const notice = page.getByText(/connection has been lost|connexion au serveur a été perdue/);
  await expect(notice).toBeVisible();
  await takeScreenshot(page, 'outage');
  // Counted while the server is still failing, so that attempts made during the outage do not
  // matter: exactly one more call must follow the recovery.
  const before = (await server.calls('User/SetPreferences')).length;
  await server.recover();
  await expect(notice).toBeHidden();
  await expect
    .poll(async () => (await server.calls('User/SetPreferences')).length)
    .toBe(before + 1);
  await expect(page.getByText('Approbations').first()).toBeAttached();
  errors.length = 0;
});

test('a user changes the password', async ({ page, baseURL, server, errors }) => {
  const newPassword = 'Elm5Chair#';
  const panel = new SlideOut(page, 'Change Password');
  const confirmation = new TextBox(page, 'Confirm Password');
  // Types the same text into both new fields, so a refusal can only come from the current password
  // or from the server.
  const fill = async (current: string, wanted: string) => {
    await new TextBox(page, 'Current Password').type(current);
    await new TextBox(page, 'New Password').type(wanted);
    await confirmation.type(wanted);
  };
  await openAccount(page);
  await new Button(page, 'Password Reset').press();
  await panel.press('Save');
  await expect(panel.element.getByText('Passwords may not be blank')).toHaveCount(3);
  await takeScreenshot(page, 'change-password');
  await expectAccessible(page);

  await fill('wrong', newPassword);
  await panel.press('Save');
  await expect(page.getByText('The current password is not correct.')).toBeVisible();
  await fill(password, newPassword);
  // The server can refuse in two ways. A false result gives a general message inside the panel,
  // while the exception further down opens a message that the user can override with OK.
  await server.misbehave({ operation: 'SetPassword', falseResult: true });
  await panel.press('Save');
  await expect(panel.element.getByText('An error has occurred.')).toBeVisible();
  const error = {
    Message: 'You have had this password before.',
    Type: 'Maravel.Framework.DataContracts.OverridableException',
  };
  await server.misbehave({ operation: 'SetPassword', error });
  // The fields still hold what the second fill typed, so Enter in the last one sends the same
  // values again.
  await confirmation.element.press('Enter');
  await new MessagePanel(page, error.Message).answer('OK');
  await expect(new Toast(page, 'Completed.').element).toBeVisible();
  await expect(panel.element).toBeHidden();

  await openAccount(page);
  await logout(page).press();
  // Signing in with the new password is the proof that the change took effect.
  await signIn(page, baseURL!, 'anna.keller', newPassword);
  errors.length = 0;
});

test('a user takes another language, and dates follow it', async ({ page, server }) => {
  const today = page.locator('app-home .today');
  // Builds the expected text by the rules of the locale. UTC fixes the day, whatever time zone the
  // test machine is in.
  const write = (locale: string) =>
    new Date().toLocaleDateString(locale, { dateStyle: 'full', timeZone: 'UTC' });
  await expect(today).toHaveText(write('en-US'));
  await openAccount(page);
  await new ComboBox(page, 'Language').choose('español (México)');
  await expect(today).toHaveText(write('es-MX'));
  await takeScreenshot(page, 'account-spanish');
  await page.reload();
  await expect(today).toHaveText(write('es-MX'));
  const saved = (await server.calls('User/SetPreferences')).at(-1);
  expect(JSON.stringify(saved?.request)).toContain('es-MX');
});

test('a user insists on what the server objects to', async ({ page, server, errors }) => {
  const objection = {
    operation: 'SetPreferences',
    error: {
      Message: 'Somebody else is changing this.\nSave all the same?',
      Type: 'Maravel.Framework.DataContracts.OverridableException',
    },
  };
  await openAccount(page);
  // Two refusals, one for the choice itself and one for the first OK, so that the second OK is the
  // one that gets through.
  await server.misbehave({ ...objection, times: 2 });
  await new ComboBox(page, 'Language').choose('français (Canada)');
  const panel = new MessagePanel(page, 'Somebody else');
  await expect(panel.element).toBeVisible();
  await expectAccessible(page);
  await takeScreenshot(page, 'objection');
  await panel.answer('OK');
  // The server still objects, so the panel stays.
  await expect.poll(async () => (await server.calls('User/SetPreferences')).length).toBe(3);
  // The panel is also visible while an answer is pending. Waiting for the third call first is what
  // gives this check a meaning.
  await expect(panel.element).toBeVisible();
  await panel.answer('OK');
  await expect(panel.element).toBeHidden();
  const last = (await server.calls('User/SetPreferences')).at(-1)!;
  expect(last.headers['qv-options']).toBe('2');
  errors.length = 0;
});

test('inside the container only who asked for it stays signed in', async ({ page }) => {
  test.skip(!isPhone(), 'the container runs on phones and tablets');
  // The sign-in of the hook took place before this. The reload starts the application inside the
  // container, where that session must not be taken over.
  await enterContainer(page);
  await page.reload();
  await expect(page).toHaveURL(/#\/login/);
});
