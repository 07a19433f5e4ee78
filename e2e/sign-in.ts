import type { Page } from '@playwright/test';
import { expect } from './fixtures.ts';
import { TextBox } from './handles/fields.ts';

/** Every user of the sample server has it. */
export const password = 'Oak4Table!';

/** Fills in the first step, whichever of its boxes the device shows. */
export async function enterUser(page: Page, baseURL: string, username: string): Promise<void> {
  const serverBox = page.getByLabel('Oxbrel Vyr URL');
  await expect(page.getByLabel('Username')).toBeVisible();
  if (await serverBox.isVisible()) await serverBox.fill(` ${baseURL}/ `);
  await page.getByLabel('Username').fill(username);
  const terms = page.getByRole('switch');
  if (await terms.isVisible()) await terms.check();
  await page.getByLabel('Username').press('Enter');
}

/** Answers the second step. */
export async function enterPassword(page: Page, text = password): Promise<void> {
  const box = new TextBox(page, 'Password');
  await box.type(text);
  await box.element.press('Enter');
}

/** Signs a user in from the first step on, up to the home screen. */
export async function signIn(
  page: Page,
  baseURL: string,
  username = 'anna.keller',
  ownPassword = password,
): Promise<void> {
  await enterUser(page, baseURL, username);
  await enterPassword(page, ownPassword);
  await expect(page).toHaveURL(/#\/home$/);
}
