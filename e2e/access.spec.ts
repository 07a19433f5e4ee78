/*
 * Drives the ways in and out of the application from end to end: an identity provider, a password,
 * the machine's own user, a scanned QR code and Azure AD, and last the messages that an embedded
 * widget gets. For the platform's own login, openWithLogin replaces the configuration before the
 * page loads. The first output element of the page at #/test/access names the signed-in user, so
 * the tests read it to learn whether a sign-in took effect, survived a reload or was left alone by
 * a refusal.
 */
import type { Page, Route } from '@playwright/test';
import { playAzureAd } from './azure-ad.ts';
import { configure, expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button, TextBox } from './handles/fields.ts';
import { DropDown } from './handles/lists.ts';
import { DropDownButton } from './handles/menus.ts';
import { password } from './sign-in.ts';

// Azure AD is another host.
test.use({ withoutPolicy: true });

/** Opens the test page of an application whose users sign in by the platform's own login. */
async function openWithLogin(page: Page, login = {}): Promise<void> {
  // The route outlives the first load, so a reload gets the same configuration. Playwright asks
  // the handler registered last first, hence a second call on the same page overrules the login
  // settings of the first.
  await page.route('**/sysconfig.json', (route) =>
    route.fulfill({
      json: {
        'ox.application': { platform: 'erp', enableLoginFlow: true },
        'ox.login': login,
        'ox-shell': { mode: { disabled: true } },
      },
    }),
  );
  await page.goto('/#/test/access');
}

async function enterServer(page: Page, address: string): Promise<void> {
  const box = new TextBox(page, 'Server');
  await box.type(address);
  await box.element.press('Enter');
}

/** Presses a button of the test page, once it has its place below the bar of phones. */
async function press(page: Page, name: string): Promise<void> {
  if (isPhone()) await expect(page.getByRole('banner')).toBeVisible();
  await new Button(page, name).press();
}

const userOf = (page: Page) => page.locator('output').first();

test('the platform signs in, renews and logs out at an identity provider', async ({ page }) => {
  // Whoever comes back from there is known by a setting, which another installation hasn't got.
  await configure(page, { 'ox.local.storage': { settingsId: 'second' } });
  await page.goto('/#/test/access');
  await press(page, 'Identity provider');
  await page.getByLabel('User name').fill('anna.keller');
  await page.getByLabel('Password').fill(password);
  await page.getByRole('button', { name: 'Sign in' }).click();
  // The slash right before the hash leaves no room for a query, and the route has to end the
  // address, so this waits until the provider's answer has gone from it.
  await expect(page).toHaveURL(/\/#\/test\/access$/);
  await expect(userOf(page)).toHaveText('anna.keller@alderfinch.example');

  await page.reload();
  await press(page, 'Renew');
  await expect(page.getByText('Renewed: 1')).toBeVisible();
  // Where nobody sees it, the provider asks whether to sign out.
  const question = 'Do you want to sign out?';
  await page.route('**/idp/logout?*', (route) =>
    route.fulfill({ contentType: 'text/html', body: question }),
  );
  await press(page, 'Log out');
  // A count is also met by text that isn't visible, whereas toBeVisible would fail in a hidden
  // frame.
  await expect(page.locator('#idpSignoutIframe').contentFrame().getByText(question)).toHaveCount(1);

  await page.goto('/#/test/access');
  await press(page, 'Identity provider');
  await expect(page.getByLabel('User name')).toBeVisible();
});

test('the answer to a directory sign-in is brought to the main page', async ({ page }) => {
  // An empty main page keeps the application from starting and changing the address before it is
  // read. The hash isn't part of what is requested, so the pattern ends with the query.
  await page.route('**/?state=1', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
  await page.goto('/azuread-redirect.html?state=1#code=2');
  await expect(page).toHaveURL(/:\d+\/\?state=1#code=2$/);
});

test('a user signs in with a password, is refused a signature, and logs out', async ({
  page,
  baseURL,
  errors,
}) => {
  const enter = async (name: string, text: string) => {
    await new TextBox(page, 'User Name').type(name);
    const box = new TextBox(page, 'Password');
    await box.type(text);
    await box.element.press('Enter');
  };
  await openWithLogin(page);
  await enterServer(page, `${baseURL}/basic/`);
  await expect(page.getByLabel('User Name')).toBeFocused();
  await enter('anna.keller', 'Oak');
  await expect(page.getByRole('alert')).toHaveText('The user name or password is wrong.');
  await expectAccessible(page);
  await takeScreenshot(page, 'platform-login');
  // The answer is of no use, and comes late.
  const answer = Promise.withResolvers<void>();
  // Withholds the reply until the test resolves the promise, then sends a successful one that has
  // no token in it.
  const loseToken = async (route: Route) => {
    await answer.promise;
    await route.fulfill({ json: { TokenType: 'Bearer', ExpiresIn: 3600 } });
  };
  // Catches one token request. The next one reaches the server, so the same password works when it
  // is entered again.
  await page.route('**/Token/', loseToken, { times: 1 });
  await enter('anna.keller', password);
  await expect(page.getByRole('alert')).toBeEmpty();
  // Typed while the answer is pending, this key must not end up in the form: the password box is
  // compared with the unchanged password below.
  await page.keyboard.type('!');
  await expect(page.getByLabel('User Name')).not.toBeEditable();
  answer.resolve();
  await expect(page.getByRole('alert')).toHaveText(/Connection failed/);
  await expect(page.getByLabel('Password', { exact: true })).toHaveValue(password);
  await enter('anna.keller', password);
  await expect(userOf(page)).toHaveText('anna.keller');

  await press(page, 'Sign a document');
  await enter('david.cho', 'Oak');
  await expect(page.getByRole('alert')).toHaveText('The user name or password is wrong.');
  await expect(userOf(page)).toHaveText('anna.keller');
  // The refused signature must not have touched the stored session either, which shows when the
  // page starts again.
  await page.reload();
  await expect(userOf(page)).toHaveText('anna.keller');
  await press(page, 'Log out');
  await expect(page.getByLabel('User Name')).toHaveValue('anna.keller');
  // The refusals above were provoked. The array belongs to the fixture, so it is emptied in place;
  // a new array wouldn't reach it.
  errors.length = 0;
});

test('the user of the machine is signed in without a question, but not after a log-out', async ({
  page,
  baseURL,
}) => {
  await openWithLogin(page, { defaultServerUrl: `${baseURL}/sso`, enableTerms: true });
  await page.getByRole('switch', { name: 'I accept' }).check();
  await new Button(page, 'Continue').press();
  await expect(userOf(page)).toHaveText('the user of this machine');
  await press(page, 'Log out');
  // The form has to stay here. If the automatic sign-in ran again, it would undo the log-out at
  // once.
  await expect(page.getByRole('combobox', { name: 'User Account Type' })).toHaveText('SSO');
  await new Button(page, 'Log in').press();
  await expect(page.getByRole('combobox')).toHaveCount(0);
});

test('a user accepts each revision of the terms, and scans the server', async ({
  page,
  baseURL,
}) => {
  // The script runs in each new document before the page's own scripts, so the plugin is there
  // after a reload too. It is sent to the browser as text and can't see baseURL, which is why the
  // address is passed as an argument.
  await page.addInitScript((serverUrl) => {
    const scan = (found: (result: object) => void) =>
      found({ format: 'QR_CODE', text: JSON.stringify({ username: 'anna.keller', serverUrl }) });
    Object.assign(window, {
      cordova: { plugins: { barcodeScanner: { scan } } },
      device: { platform: 'iOS' },
    });
    // The event is sent once and isn't repeated for late listeners, so it waits until the page's
    // scripts have loaded.
    window.addEventListener('load', () => document.dispatchEvent(new Event('deviceready')));
  }, `${baseURL}/basic`);
  const login = { enableQRCode: true, enableTerms: true, enableTermsRevisions: true };
  await openWithLogin(page, { ...login, termsRevisionNumber: 4 });
  await new Button(page, 'Terms of service (revision 4)').press();
  await expect(page.getByRole('dialog')).toContainText('an iPhone or iPad');
  await page.keyboard.press('Escape');
  // Opening and closing the terms doesn't count as accepting them; the switch does.
  await expect(page.getByRole('button', { name: 'Continue' })).toBeDisabled();
  await page.getByRole('switch', { name: 'I accept' }).check();
  await expectAccessible(page);
  await new Button(page, 'Continue').press();
  await new Button(page, 'Scan a QR code with connection information').press();
  await expect(page.getByLabel('User Name')).toHaveValue('anna.keller');

  await page.reload();
  await expect(page.getByLabel('User Name')).toBeVisible();
  await openWithLogin(page, { ...login, termsRevisionNumber: 5 });
  // An address that is the same but for its hash need not load the document again. The reload
  // makes sure that the configuration with revision 5 is fetched.
  await page.reload();
  await expect(page.getByText('(revision 5)')).toBeVisible();
});

test('a user signs in at Azure AD by the registration of their choice', async ({
  page,
  baseURL,
}) => {
  const refuse = await playAzureAd(page, 'ann@partner.example');
  // Starts listening before the press, as a request that has already gone would be missed. The
  // pattern ties the request to the chosen directory.
  const asked = page.waitForRequest(/directory-2.*authorize/);
  await openWithLogin(page, { defaultServerUrl: `${baseURL}/aad` });
  const types = new DropDown(page, 'User Account Type');
  await types.choose('Azure Active Directory: Alder & Finch partners');
  // Used up by the next authorize request, so the second log-in below succeeds without a reset.
  refuse('Ann has declined.');
  await new Button(page, 'Log in').press();
  await asked;
  await expect(page.getByRole('alert')).toHaveText('You could not be signed in. Please try again.');
  await expect(types.element).toHaveText(/partners/);

  await page.evaluate(() => (location.hash = '#/test/access'));
  await new Button(page, 'Log in').press();
  await expect(userOf(page)).toHaveText('ann@partner.example');
  await page.reload();
  await expect(userOf(page)).toHaveText('ann@partner.example');
  const signedOut = page.waitForRequest(/directory-2.*logout/);
  await press(page, 'Log out');
  await signedOut;
  await expect(page).toHaveURL(/#\/test\/access$/);
  await expect(types.element).toHaveText(/partners/);
});

test('a widget gets its values and actions', async ({ page, baseURL }) => {
  // The widget notes the action of each message with the new value, or else the id, of its first
  // argument: "publish" with a NewValue of "Paper" adds "publish Paper; ". Flattening lets args be
  // a list or a single object. The listener is set before the two ready messages go out, so that
  // no reply to them is missed.
  await page.route('**/widget.html?*', (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: `<p></p><script>
        const source = new URLSearchParams(location.search).get('channelid');
        onmessage = ({ data: { action, args } }) => {
          const [told] = [args].flat();
          document.querySelector('p').textContent += action + ' ' + (told.NewValue ?? told.id) + '; ';
        };
        for (const action of ['channel.readyForComms', 'channel.readyForPublications']) {
          parent.postMessage({ action, source }, '*');
        }
      </script>`,
    }),
  );
  await openWithLogin(page, { defaultServerUrl: `${baseURL}/sso` });
  await press(page, 'Show a widget');
  const heard = page.getByTestId('ox-embedded-iframe').contentFrame().locator('p');
  await expect(heard).toContainText('publish Paper');
  await press(page, 'Next order');
  await expect(heard).toContainText('publish Ink');
  const actions = new DropDownButton(page, 'More actions');
  await actions.choose('Stamp');
  await expect(heard).toContainText('customAction stamp');
  await actions.choose('Reload');
  // The notes only grow within one document, so a missing "stamp" proves that the widget was
  // loaded anew. It must then be told the current order, Ink, without another press.
  await expect(heard).not.toContainText('stamp');
  await expect(heard).toContainText('publish Ink');
});
