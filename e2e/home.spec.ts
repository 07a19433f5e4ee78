import type { Page } from '@playwright/test';
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { enterUser, password, signIn } from './sign-in.ts';

const logout = (page: Page) => page.getByRole('button', { name: 'Logout' });

/** Opens a panel from the menu bar, or from the phone's menu. */
async function openPanel(page: Page, name: 'Account' | 'Menu'): Promise<void> {
  let bar = page.getByRole('navigation');
  if (test.info().project.name === 'phone') {
    await page.getByRole('banner').getByRole('button', { name: 'Menu' }).click();
    bar = page.locator('ox-shell-mobile-menu-panel');
  }
  await bar.getByRole('button', { name, exact: true }).click();
}

async function openAccount(page: Page): Promise<void> {
  await openPanel(page, 'Account');
  await expect(logout(page)).toBeVisible();
}

test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  await signIn(page, baseURL!);
});

test('a user stands on the home screen and finds the main screens', async ({ page, isMobile }) => {
  const shortcuts = page.getByRole('navigation', { name: 'Shortcuts' });
  if (isMobile) {
    const cards = page.locator('app-home').getByRole('link');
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
    await expect(picture).not.toHaveJSProperty('naturalWidth', 0);
  }
  await expectAccessible(page);
  await takeScreenshot(page, 'home');
  if (isMobile) {
    await shortcuts.getByRole('link', { name: 'Search' }).click();
    await expect(page).toHaveURL(/#\/retrieve$/);
    await shortcuts.getByRole('link', { name: 'Home' }).click();
  }
  await page.setViewportSize({ width: 800, height: 1100 });
  await expect(page.getByRole('link', { name: 'Approvals' })).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Alder & Finch Furniture' })).toBeVisible();
  await takeScreenshot(page, 'home-tablet');
});

test('a user logs out, and the next one sees nothing of theirs', async ({
  page,
  baseURL,
  server,
}) => {
  const favorites = page.getByRole('tab', { name: 'Favorites' });
  const favorite = page.getByRole('tabpanel').filter({ hasText: /^\s*Workflow\s*$/ });
  await openPanel(page, 'Menu');
  await page.getByRole('button', { name: 'Favorite Workflow' }).click();
  await favorites.click();
  await expect(favorite).toBeVisible();
  await takeScreenshot(page, 'favorites');
  await page.reload();

  await openAccount(page);
  await expect(page.getByText('anna.keller')).toBeVisible();
  await expect(page.getByLabel('Company')).toHaveValue('Alder & Finch Furniture');
  await expectAccessible(page);
  await takeScreenshot(page, 'account');
  await logout(page).click();
  await expect(page).toHaveURL(/#\/logout/);
  await expect(page.getByRole('alert')).toBeEmpty();
  await expect(page.getByRole('button', { name: 'Account' })).toHaveCount(0);
  await expect(page.getByRole('link', { name: 'Workflow' })).toHaveCount(0);
  await page.goto('/#/home');
  await expect(page).toHaveURL(/#\/login/);

  await signIn(page, baseURL!, 'priya.nair');
  await openAccount(page);
  await expect(page.getByText('priya.nair')).toBeVisible();
  await expect(page.getByText('anna.keller')).toHaveCount(0);
  await page.reload();
  await openPanel(page, 'Menu');
  await favorites.click();
  await expect(favorite).toHaveCount(0);
  const tokens = (await server.calls('BulkData/Get')).map(({ headers }) => headers['qv-token']);
  expect(new Set(tokens).size).toBe(2);
});

test('a log-out ends the session also while the server is away', async ({
  page,
  server,
  errors,
}) => {
  await server.misbehave({ operation: 'LogOut', status: 503 });
  await openAccount(page);
  await logout(page).click();
  await expect(page).toHaveURL(/#\/logout/);
  await expect(page.getByRole('alert')).not.toBeEmpty();
  await page.goto('/#/home');
  await expect(page).toHaveURL(/#\/login/);
  errors.length = 0;
});

test('a user changes the password', async ({ page, baseURL, server, errors }) => {
  const newPassword = 'Elm5Chair#';
  const panel = page.getByRole('dialog', { name: 'Change Password' });
  const save = panel.getByRole('button', { name: 'Save' });
  const fill = async (current: string, wanted: string) => {
    await panel.getByLabel('Current Password', { exact: true }).fill(current);
    await panel.getByLabel('New Password', { exact: true }).fill(wanted);
    await panel.getByLabel('Confirm Password', { exact: true }).fill(wanted);
  };
  await openAccount(page);
  await page.getByRole('button', { name: 'Password Reset' }).click();
  await save.click();
  await expect(panel.getByText('Passwords may not be blank')).toHaveCount(3);
  await takeScreenshot(page, 'change-password');
  await expectAccessible(page);

  await fill('wrong', newPassword);
  await save.click();
  await expect(page.getByText('The current password is not correct.')).toBeVisible();
  await fill(password, newPassword);
  await server.misbehave({ operation: 'SetPassword', falseResult: true });
  await save.click();
  await expect(panel.getByText('An error has occurred.')).toBeVisible();
  await panel.getByLabel('Confirm Password', { exact: true }).press('Enter');
  await expect(page.getByText('Changes were saved successfully.')).toBeVisible();
  await expect(panel).toBeHidden();

  await openAccount(page);
  await logout(page).click();
  await enterUser(page, baseURL!, 'anna.keller');
  await page.getByLabel('Password', { exact: true }).fill(newPassword);
  await page.getByLabel('Password', { exact: true }).press('Enter');
  await expect(page).toHaveURL(/#\/home$/);
  errors.length = 0;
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
  await server.misbehave({ ...objection, times: 2 });
  await page.getByRole('combobox', { name: 'Language' }).fill('fr');
  await page.getByRole('option', { name: 'français (Canada)' }).click();
  const panel = page.getByRole('dialog').filter({ hasText: 'Somebody else' });
  await expect(panel).toBeVisible();
  await expectAccessible(page);
  await takeScreenshot(page, 'objection');
  const insist = panel.getByRole('button', { name: 'OK' });
  await insist.click();
  // The server still objects, so the panel stays.
  await expect.poll(async () => (await server.calls('User/SetPreferences')).length).toBe(3);
  await expect(panel).toBeVisible();
  await insist.click();
  await expect(panel).toBeHidden();
  const last = (await server.calls('User/SetPreferences')).at(-1)!;
  expect(last.headers['qv-options']).toBe('2');
  errors.length = 0;
});

test('inside the container only who asked for it stays signed in', async ({ page, isMobile }) => {
  test.skip(!isMobile, 'the container runs on phones and tablets');
  await page.addInitScript(() => {
    Object.assign(window, { cordova: {}, device: { platform: 'Android' } });
    window.addEventListener('load', () => document.dispatchEvent(new Event('deviceready')));
  });
  await page.reload();
  await expect(page).toHaveURL(/#\/login/);
});
