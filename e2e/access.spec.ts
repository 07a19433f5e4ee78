import type { Page } from '@playwright/test';
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { Button, TextBox } from './handles/fields.ts';
import { password } from './sign-in.ts';

/** Opens the test page of an application whose users sign in by the platform's own login. */
async function openWithLogin(page: Page, login = {}): Promise<void> {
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

const userOf = (page: Page) => page.locator('output').first();

test('the platform signs in, renews and logs out at an identity provider', async ({ page }) => {
  const press = (name: string) => new Button(page, name).press();
  await page.goto('/#/test/access');
  await expect(userOf(page)).toHaveText('nobody');
  await press('Identity provider');
  await page.getByLabel('User name').fill('anna.keller');
  await page.getByLabel('Password').fill(password);
  await page.getByRole('button', { name: 'Sign in' }).click();
  await expect(page).toHaveURL(/\/#\/test\/access$/);
  await expect(userOf(page)).toHaveText('anna.keller@alderfinch.example');

  await page.reload();
  await press('Renew');
  await expect(page.getByText('Renewed: 1')).toBeVisible();
  await press('Log out');
  await expect(
    page.locator('#idpSignoutIframe').contentFrame().getByText('Signed out'),
  ).toHaveCount(1);

  await page.goto('/#/test/access');
  await expect(userOf(page)).toHaveText('nobody');
  await press('Identity provider');
  // It has forgotten the user.
  await expect(page.getByLabel('User name')).toBeVisible();
});

test('the answer to a directory sign-in is brought to the main page', async ({ page }) => {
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
  await enter('anna.keller', password);
  await expect(userOf(page)).toHaveText('anna.keller');

  await new Button(page, 'Sign a document').press();
  await enter('david.cho', 'Oak');
  await expect(page.getByRole('alert')).toHaveText('The user name or password is wrong.');
  await expect(userOf(page)).toHaveText('anna.keller');
  await page.reload();
  await expect(userOf(page)).toHaveText('anna.keller');
  await new Button(page, 'Log out').press();
  await expect(page.getByLabel('User Name')).toHaveValue('anna.keller');
  errors.length = 0;
});

test('the user of the machine is signed in without a question, but not after a log-out', async ({
  page,
  baseURL,
}) => {
  await openWithLogin(page, { defaultServerUrl: `${baseURL}/sso` });
  await expect(userOf(page)).toHaveText('the user of this machine');
  await new Button(page, 'Log out').press();
  await expect(page.getByRole('combobox', { name: 'User Account Type' })).toHaveText('SSO');
  await new Button(page, 'Log in').press();
  await expect(page.getByRole('combobox')).toHaveCount(0);
});
