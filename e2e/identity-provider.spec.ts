/*
 * Signs users in through an identity provider with a page of its own. Entering a user name leads
 * to that page, answering it leads back to the home screen or, after a refusal, to the login. The
 * tests follow this round trip when it is broken off, refused or repeated, when the provider still
 * remembers a user, and when a session ends while edits are unsent.
 */
import type { Page } from '@playwright/test';
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { Button, TextBox } from './handles/fields.ts';
import { SideBar } from './handles/menus.ts';
import { SearchPanel } from './handles/results.ts';
import { DocumentPages, FieldsPanel } from './handles/viewer.ts';
import { enterUser, password } from './sign-in.ts';

/** Answers the page of the identity provider. */
async function answerProvider(page: Page, answer: 'Sign in' | 'Refuse'): Promise<void> {
  // The provider has already filled in the user name, so only the password is missing.
  await page.getByLabel('Password').fill(password);
  await page.getByRole('button', { name: answer }).click();
}

const alert = (page: Page) => page.getByRole('alert');

test('a user signs in at the identity provider, on the second try', async ({ page, baseURL }) => {
  await page.goto('/');
  await enterUser(page, baseURL!, 'ines.martin');
  await expect(page.getByLabel('User name')).toHaveValue('ines.martin');
  // Leaves the provider without an answer, which must not spoil the next attempt.
  await page.goBack();
  await enterUser(page, baseURL!, 'ines.martin');
  await answerProvider(page, 'Refuse');
  await expect(alert(page)).toHaveText(/did not sign you in/);
  await expect(page).toHaveURL(/\/#\/login\/initial$/);
  await expectAccessible(page);
  await takeScreenshot(page, 'identity-provider-refused');

  await enterUser(page, baseURL!, 'ines.martin');
  await answerProvider(page, 'Sign in');
  await expect(page).toHaveURL(/\/#\/home$/);
  await page.reload();
  // The provider answers once more, with a code that nobody has asked for.
  await page.goBack();
  await expect(page).toHaveURL(/\/#\/home$/);
  // The address alone could be right over an empty screen, so the screen itself is looked for too.
  await expect(page.locator('app-home')).toBeVisible();
});

test('the provider knows its users again, and signs others out first', async ({
  page,
  baseURL,
}) => {
  const logOut = async () => {
    await new SideBar(page).open('Account');
    await new Button(page, 'Logout').press();
    await expect(page).toHaveURL(/#\/logout/);
  };
  await page.goto('/');
  await enterUser(page, baseURL!, 'ines.martin');
  await answerProvider(page, 'Sign in');
  await expect(page).toHaveURL(/#\/home$/);
  await logOut();
  // No password this time: logging out of the application leaves the provider's own session alive,
  // and it sends the user straight back.
  await enterUser(page, baseURL!, 'ines.martin');
  await expect(page).toHaveURL(/#\/home$/);
  await logOut();

  const enterDavid = async () => {
    await enterUser(page, baseURL!, 'david.cho');
    await new Button(page, 'Oxbrel Identity Provider').press();
  };
  // The provider still remembers the former user. The first round only signs that one out and ends
  // at the login, and the second reaches the password.
  await enterDavid();
  await expect(page).toHaveURL(/#\/login\/initial$/);
  await enterDavid();
  await answerProvider(page, 'Sign in');
  await expect(page).toHaveURL(/#\/home$/);
  await new SideBar(page).open('Account');
  await expect(page.getByText('david.cho')).toBeVisible();
});

test('whoever has unsent edits signs in from a second tab, and finds them in the first', async ({
  page,
  baseURL,
  context,
  server,
  errors,
}) => {
  const title = new TextBox(new FieldsPanel(page).element, 'Title').element;
  await page.goto('/');
  await enterUser(page, baseURL!, 'ines.martin');
  await answerProvider(page, 'Sign in');
  await expect(page).toHaveURL(/#\/home$/);
  await new SearchPanel(page).open();
  await new DocumentPages(page).find('Supply contract');
  await title.fill('Frame contract');
  // The changed title has not been saved at this moment, so it exists in this tab alone.
  await server.endSession();
  await new SideBar(page).open('Account');
  await expect(page.getByRole('alert')).toContainText('no longer valid');
  // Runs inside the page. dispatchEvent returns false when a listener has called preventDefault,
  // so false means that the browser would ask before leaving.
  const reload = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  expect(await page.evaluate(reload), 'reloads without a question').toBe(false);
  await enterUser(page, baseURL!, 'ines.martin');
  const link = page.getByRole('link', { name: 'Log in from a second tab' });
  await expect(link).toBeVisible();
  await expectAccessible(page);
  await takeScreenshot(page, 'identity-provider-unsent');
  // The wait starts before the click and is awaited after it, because the new tab could otherwise
  // open unnoticed.
  const opening = context.waitForEvent('page');
  await link.click();
  await expect(await opening).toHaveURL(/#\/home$/);
  await expect(title).toHaveValue('Frame contract');
  errors.length = 0;
});
