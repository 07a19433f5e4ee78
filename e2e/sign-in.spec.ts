import type { Page } from '@playwright/test';
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';

const password = 'Oak4Table!';
const passwordBox = (page: Page) => page.getByLabel('Password', { exact: true });
const logInButton = (page: Page) => page.getByRole('button', { name: 'Log in' });

/** Fills in the first step, whichever of its boxes the device shows. */
async function enterUser(page: Page, baseURL: string, username: string): Promise<void> {
  const serverBox = page.getByLabel('Oxbrel Vyr URL');
  await expect(page.getByLabel('Username')).toBeVisible();
  if (await serverBox.isVisible()) await serverBox.fill(` ${baseURL}/ `);
  await page.getByLabel('Username').fill(username);
  const terms = page.getByRole('switch');
  if (await terms.isVisible()) await terms.check();
  await page.getByLabel('Username').press('Enter');
}

async function signIn(page: Page, baseURL: string, username = 'anna.keller'): Promise<void> {
  await enterUser(page, baseURL, username);
  await passwordBox(page).fill(password);
  await passwordBox(page).press('Enter');
  await expect(page).toHaveURL(/#\/home$/);
}

test('a user signs in, on the second try', async ({ page, baseURL, server, errors }) => {
  await page.goto('/#/retrieve');
  await expect(page).toHaveURL(/login.*return=%2Fretrieve/);
  await expect(page.getByRole('button', { name: 'Next' })).toBeDisabled();
  await expectAccessible(page);
  await takeScreenshot(page, 'sign-in-first-step');

  await enterUser(page, baseURL!, 'anna.keller');
  await expect(page.getByText("Enter password for 'anna.keller'")).toBeVisible();
  await expect(passwordBox(page)).toBeFocused();
  await expectAccessible(page);
  await passwordBox(page).fill('Oak4Tabel!');
  await passwordBox(page).press('Enter');
  await expect(page.getByRole('alert')).toHaveText('Username or password is incorrect');
  await takeScreenshot(page, 'sign-in-wrong-password');

  await passwordBox(page).fill(password);
  await logInButton(page).click();
  await expect(page).toHaveURL(/#\/home$/);
  const [bulkData] = await server.calls('BulkData/Get');
  expect(bulkData!.headers['qv-token']).toBeTruthy();
  errors.length = 0;
});

test('an unknown user learns so and can correct the name', async ({ page, baseURL }) => {
  await page.goto('/');
  await enterUser(page, baseURL!, 'nobody');
  await expect(page.getByRole('alert')).toHaveText('User account not found');
  await expect(page.getByRole('switch')).toBeHidden({ timeout: 1 });
  await enterUser(page, baseURL!, 'anna.keller');
  await expect(passwordBox(page)).toBeVisible();
});
