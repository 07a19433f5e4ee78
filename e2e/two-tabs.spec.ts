/*
 * Browser tests of several tabs that share one session. The tabs belong to one browser context and
 * so have cookies and storage in common: a sign-in or logout in one must be followed by the other,
 * without leaving anything of the former user behind. The last test turns to a single form, and
 * checks that a short look at another tab does not disturb half-typed input.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures.ts';
import { Button, DatePicker, TextBox } from './handles/fields.ts';
import { ComboBox } from './handles/lists.ts';
import { ActionMenu, MenuPanel, SideBar } from './handles/menus.ts';
import { OtherTab } from './handles/other-tab.ts';
import { SlideOut } from './handles/panels.ts';
import { SearchPanel } from './handles/results.ts';
import { DocumentPages, FieldsPanel } from './handles/viewer.ts';
import { enterUser, password, signIn } from './sign-in.ts';

/** The account panel, once it is open. */
const accountOf = (page: Page) => page.locator('app-user-account-menu');

async function expectUser(page: Page, name: string): Promise<void> {
  await new SideBar(page).open('Account');
  await expect(accountOf(page)).toContainText(name);
}

test('a page follows another tab to its user and keeps nothing of its own', async ({
  page,
  context,
  baseURL,
}) => {
  const menu = new MenuPanel(page);
  const favorite = new Button(menu.element, 'Favorite Workflow');
  const newPassword = new TextBox(page, 'New Password');
  await page.goto('/');
  await signIn(page, baseURL!);
  await menu.open();
  await favorite.press();
  await menu.searchBox.type('Approvals');
  await menu.choose('Approvals');
  await expect(page).toHaveURL(/#\/approvalRequests$/);
  await new SideBar(page).open('Account');
  await new Button(page, 'Password Reset').press();
  // By now the user has left four traces: a favorite, a search in the menu, an open panel and an
  // unsaved password. The checks after the change of user look for them.
  await newPassword.type('unsaved');

  const other = await context.newPage();
  await other.goto('/');
  await expect(other).toHaveURL(/#\/home$/);
  // A second tab of the same user must not disturb the first one. What was typed there is still in
  // its box.
  await expect(newPassword.element).toHaveValue('unsaved');
  await other.goto('/#/login');
  await signIn(other, baseURL!, 'priya.nair');
  await expect(page).toHaveURL(/#\/home$/);
  await expect(newPassword.element).toBeHidden();
  await page.bringToFront();
  await menu.open();
  // The search for "Approvals" belonged to the former user. The box has to be empty although the
  // page was never reloaded by the test.
  await expect(menu.searchBox.element).toHaveValue('');
  await expect(favorite.element).toHaveAttribute('aria-pressed', 'false');
  await menu.choose('Workflow');
  await expectUser(page, 'priya.nair');
});

test('what one user has begun does not go on for the next one', async ({
  page,
  context,
  baseURL,
  server,
}) => {
  const dialog = new SlideOut(page, 'Import');
  const announcement = page.locator('.cdk-live-announcer-element');
  await page.goto('/');
  await signIn(page, baseURL!);
  await new SearchPanel(page).open();
  await new DocumentPages(page).find('Supply contract');
  await expect(announcement).toContainText('Supply contract');
  await new ActionMenu(page, 'Actions').run('Import');
  const chooser = await new Button(dialog.element, 'Choose File').openFileChooser();
  await chooser.setFiles({ name: 'a.txt', mimeType: 'text/plain', buffer: Buffer.from('a') });
  // The upload is kept waiting at its request for file ids, so that it is still under way when the
  // user changes.
  await server.hold('GeneralUpload/GetFileIds', () => dialog.press('Replace'));

  const other = await context.newPage();
  await other.goto('/#/login');
  // Listening starts before the other tab signs in, because following the new user is what breaks
  // off the held call.
  const upload = page.waitForEvent('requestfailed', (call) => call.url().includes('GetFileIds'));
  await signIn(other, baseURL!, 'priya.nair');
  await upload;
  await expect(page).toHaveURL(/#\/home$/);
  // Angular's live announcer puts its element at the end of the body, outside the screens. A
  // change of screen alone would leave the former user's document title in it.
  await expect(announcement).toBeEmpty();
});

test('a page that slept meanwhile follows at the first press', async ({
  page,
  context,
  baseURL,
  server,
}) => {
  // The init script runs before the scripts of the page, so this listener comes first and keeps
  // storage events from later ones on the window. The page thus hears nothing of the other tab,
  // which is left as it is.
  await page.addInitScript(() =>
    window.addEventListener('storage', (event) => event.stopImmediatePropagation()),
  );
  await page.goto('/');
  await signIn(page, baseURL!);
  // Its calls would find another user's session.
  await page.waitForLoadState('networkidle');
  const other = await context.newPage();
  await other.goto('/#/login');
  await signIn(other, baseURL!, 'priya.nair');

  const loads = (await server.calls('BulkData/Get')).length;
  await new SideBar(page).open('Account');
  // The press makes the page notice the new user and load its data once more, exactly once. The
  // press itself is spent on that, which is why the panel is opened again below.
  await expect.poll(async () => (await server.calls('BulkData/Get')).length).toBe(loads + 1);
  await expectUser(page, 'priya.nair');
});

test('a page goes to the sign-in with another tab, and back to its screen from there', async ({
  page,
  context,
  baseURL,
}) => {
  await page.goto('/');
  await signIn(page, baseURL!);
  const other = await context.newPage();
  await other.goto('/');
  await page.goto('/#/workflow');
  await expect(page).toHaveTitle('Workflow - Oxbrel');
  await new SideBar(other).open('Account');
  await new Button(other, 'Logout').press();
  await expect(page).toHaveURL(/#\/login/);
  // The sign-in happens in the other tab, and the first one goes back to its workflow screen
  // without any input of its own.
  await signIn(other, baseURL!);
  await expect(page).toHaveURL(/#\/workflow$/);
});

test('tabs that sign in at the same moment agree on one user', async ({
  page,
  context,
  baseURL,
  errors,
}) => {
  const tabs = [page, await context.newPage()];
  const boxes = tabs.map((tab) => new TextBox(tab, 'Password'));
  const users = ['anna.keller', 'priya.nair'];
  // Both tabs are filled in completely before either is sent. Signing in one after the other would
  // let the second tab follow the first before it had tried.
  for (const [index, tab] of tabs.entries()) {
    await tab.goto('/#/login');
    await enterUser(tab, baseURL!, users[index]!);
    await boxes[index]!.type(password);
  }
  // The slower tab may have left its box by then, to follow the other one.
  await Promise.all(tabs.map((tab) => tab.keyboard.press('Enter')));
  // The whole block is tried again until it passes, so a moment at which the tabs still differ
  // does no harm. The names are collected anew in each try.
  await expect(async () => {
    const names = [];
    for (const tab of tabs) {
      // A tab that had to follow the other one has closed it again.
      if (!(await accountOf(tab).isVisible())) await new SideBar(tab).open('Account');
      names.push(await accountOf(tab).locator('.user-name').textContent());
    }
    // Which of the two users wins is left open; the tabs just have to agree.
    expect(names[0]).toBe(names[1]);
  }).toPass();
  // A call of the user who has to give way may fail on its way.
  errors.length = 0;
});

test('a glance at another tab changes nothing of what is being typed', async ({
  page,
  baseURL,
}) => {
  const { keyboard } = page;
  const fields = new FieldsPanel(page);
  const { element: supplier } = new ComboBox(fields.element, 'Supplier');
  const { element: invoiceDate } = new DatePicker(fields.element, 'Invoice Date');
  const { element: amount } = new TextBox(fields.element, 'Net Amount');
  await page.goto('/');
  await signIn(page, baseURL!);
  await new SearchPanel(page).open();
  await new DocumentPages(page).find('Nordwald Timber, invoice');
  const tab = await OtherTab.open(page);

  await supplier.press('ControlOrMeta+a');
  // The text is typed in two pieces around the glance, through the keyboard and not into a given
  // box. "Lacq" and "uer" give "Lacquer" only if focus, text and caret have outlived the glance.
  await keyboard.type('Lacq');
  await tab.glance();
  await keyboard.type('uer');
  // The list form demands exactly one option, so the first arrow press below can't meet another
  // one.
  await expect(page.getByRole('option')).toHaveText([/^Lacquer/]);
  await tab.glance();
  await keyboard.press('ArrowDown');
  await keyboard.press('Enter');

  await invoiceDate.press('ControlOrMeta+a');
  await keyboard.type('3/3/');
  await tab.glance();
  await keyboard.type('2028');

  // The old number stays selected.
  await keyboard.press('Tab');
  await expect(amount).toBeFocused();
  await tab.glance();
  // "12." is no finished number. If the glance tidied it to "12", the next digit would make 125;
  // after "12.00" it would make 12.005. The expected 12.50 rules out both.
  await keyboard.type('12.');
  await tab.glance();
  await keyboard.type('5');
  await tab.glance();
  await fields.save.press();
  await expect(fields.save.element).toBeDisabled();
  // After the reload the boxes show what was saved, and no longer what was typed.
  await page.reload();
  await expect(supplier).toHaveValue('Lacquer & Oil Depot');
  await expect(invoiceDate).toHaveValue('3/3/2028');
  await expect(amount).toHaveValue('12.50');
});
