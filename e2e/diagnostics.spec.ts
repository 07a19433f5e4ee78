/*
 * Turns the application's log up to its fullest, performs actions that send or receive secrets,
 * and searches the browser's console output for them. The secrets are the passwords and the PIN
 * typed here, and the tokens found in the headers of the recorded calls. Signing out and in again
 * comes within the logged stretch, so that the login is covered too.
 */
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { Button, CheckBox, TextBox } from './handles/fields.ts';
import { Grid } from './handles/grid.ts';
import { SideBar } from './handles/menus.ts';
import { PanelCard, SlideOut, Toast } from './handles/panels.ts';
import { WorkflowCard } from './handles/workflow.ts';
import { password, signIn } from './sign-in.ts';

test('the log tells everything but secrets', async ({ page, baseURL, server, errors }) => {
  const printed: string[] = [];
  // Listens before the first page is opened, as messages printed earlier would be lost.
  page.on('console', (message) => printed.push(message.text()));
  await page.goto('/');
  await signIn(page, baseURL!);
  await page.goto('/#/diagnostics');
  const log = new Grid(page, 'Log');
  await expect(page.getByText('No records available.')).toBeVisible();
  const settings = new PanelCard(page, 'Settings');
  await settings.toggle();
  const level = new TextBox(page, 'Level');
  await level.type('Debug');
  // Enter confirms the level, which must be in force before the calls below are made.
  await level.element.press('Enter');
  for (const extra of ['Include Stack', 'Include Data', 'Log to file']) {
    await new CheckBox(page, extra).set(true);
  }
  await expectAccessible(page);
  await takeScreenshot(page, 'diagnostics');

  // Each of these calls carries a secret, or brings one.
  await page.goto('/#/home');
  await new SideBar(page).open('Account');
  await new Button(page, 'Password Reset').press();
  const panel = new SlideOut(page, 'Change Password');
  await new TextBox(page, 'Current Password').type('Ash7Bench?');
  await new TextBox(page, 'New Password').type('Elm5Chair#');
  await new TextBox(page, 'Confirm Password').type('Elm5Chair#');
  await panel.press('Save');
  // The wrong current password makes the change fail, so the password that later sign-ins need
  // stays valid.
  await new Toast(page, 'The current password is not correct.').element.click();
  await panel.press('Cancel');
  const card = new WorkflowCard(page);
  await card.open('Hotel, Ben Ortiz');
  await new TextBox(card.element, 'Enter PIN').type('Fir2468');
  await card.press('Approve');
  await expect(card.element.getByText('Incorrect PIN')).toBeVisible();
  await new SideBar(page).open('Account');
  await new Button(page, 'Logout').press();
  await signIn(page, baseURL!);

  await page.goto('/#/diagnostics');
  // The newest entry comes first, and the list is longer than the screen.
  await expect(log.rows.first()).toBeInViewport();
  const text = printed.join('\n');
  // These calls must be in the log. Without that, a log that recorded nothing would pass the
  // search for secrets.
  expect(text).toContain('Invoked SetPassword');
  expect(text).toContain('Invoked CheckPIN');
  expect(text).toContain('Invoked LogIn');
  // Calls without a token are dropped, since an empty string is contained in any text and would
  // fail the check. The set below spares searching for a repeated token twice.
  const tokens = (await server.calls()).map(({ headers }) => headers['qv-token']).filter(Boolean);
  for (const secret of [password, 'Ash7Bench?', 'Elm5Chair#', 'Fir2468', ...new Set(tokens)]) {
    expect(text).not.toContain(secret);
  }

  await settings.toggle();
  await new Button(page, 'Clear Log').press();
  await expect(page.getByText('No records available.')).toBeVisible();
  errors.length = 0;
});
