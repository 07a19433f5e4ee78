/*
 * Tests the Help panel with its support e-mails and live chat, and the keys that open panels.
 * Every test starts signed in, by beforeEach. The e-mail tests make the server refuse or hold
 * single operations, press Send, and then read server.mails() to see what really left, since the
 * screen alone can't prove it. Misbehaviour has to be arranged before the press that meets it. The
 * last two tests watch the browser instead: focus, script requests and new windows.
 */
import type { Page } from '@playwright/test';
import { configure, expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';
import { SideBar } from './handles/menus.ts';
import { SlideOut, Toast } from './handles/panels.ts';
import { signIn } from './sign-in.ts';

const email = (page: Page) => new SlideOut(page, 'Email Support');

async function openEmail(page: Page): Promise<void> {
  await new SideBar(page).open('Help');
  await new Button(page, 'Email Support').press();
  await expect(email(page).element).toBeVisible();
}

/**
 * Picks files that exist only in memory: ['scan.txt', 5] becomes a text file of five bytes. The
 * e-mail panel must be open, because the button is looked for inside it.
 */
async function attach(page: Page, ...files: [name: string, size: number][]): Promise<void> {
  const chooser = await new Button(email(page).element, 'Attachment(s)').openFileChooser();
  await chooser.setFiles(
    files.map(([name, size]) => ({ name, mimeType: 'text/plain', buffer: Buffer.alloc(size, 7) })),
  );
}

test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  await signIn(page, baseURL!);
});

test('a question reaches the support team with just the files that are listed', async ({
  page,
  server,
}) => {
  const { element } = email(page);
  const message = element.getByLabel('Message');
  await new SideBar(page).open('Help');
  await expect(page.getByText('Oxbrel Vyr Server: 26')).toBeVisible();
  await expectAccessible(page);
  await takeScreenshot(page, 'help');
  await new Button(page, 'Email Support').press();
  await expect(message).toBeFocused();
  await message.fill('The scanner is broken.');

  await attach(
    page,
    ['empty.txt', 0],
    ['scan.txt', 5],
    ['wrong.txt', 6],
    ['much.txt', 11 * 2 ** 20],
  );
  await expect(new Toast(page, 'empty.txt = 0MB').element).toBeVisible();
  await expect(new Toast(page, 'Email may exceed').element).toBeVisible();
  await new Button(element, 'Remove wrong.txt').press();
  // Of four files one is left: the empty one and the one of 11 MiB didn't get into the list, and
  // wrong.txt was removed.
  await expect(element.getByText('1 file(s) selected')).toBeVisible();
  await email(page).press('Cancel');
  await expect(element).toBeHidden();

  await openEmail(page);
  await expect(message).toHaveValue('The scanner is broken.');
  await attach(page, ['scan.txt', 9], ['plan.txt', 4]);
  await expectAccessible(page);
  await takeScreenshot(page, 'support-email');
  // The upload is held back so that the disabled button can be seen; without that, the panel could
  // close before the check.
  await server.hold('FileTransfer/UploadFile', () => email(page).press('Send'));
  await expect(new Button(element, 'Send').element).toBeDisabled();
  await server.recover();
  await expect(element).toBeHidden();
  const [mail, ...others] = await server.mails();
  expect(others).toEqual([]);
  expect(mail.body).toContain('The scanner is broken.');
  // The scan.txt that arrives has 5 bytes, not 9: the list outlived Cancel, and a second file of
  // the same name didn't replace the first.
  expect(mail.attachments).toEqual([
    { name: 'scan.txt', length: 5 },
    { name: 'plan.txt', length: 4 },
  ]);

  await openEmail(page);
  await expect(message).toHaveValue('');
  await expect(element.getByText('No file chosen')).toBeVisible();
});

test('an e-mail stays until it can go, and never goes without a file', async ({
  page,
  baseURL,
  server,
  errors,
}) => {
  const { element } = email(page);
  await openEmail(page);
  await element.getByLabel('Message').fill('Help!');
  await server.misbehave({ operation: 'UploadFile', falseResult: true });
  await attach(page, ['scan.txt', 5]);
  await email(page).press('Send');
  const refusal = new Toast(page, 'Failed to add the attachment').element;
  await expect(refusal).toContainText('scan.txt');
  await server.endSession();
  await email(page).press('Send');
  // The draft is neither typed nor attached again after this sign-in, so the mail at the end shows
  // that text and file outlived the lost session.
  await signIn(page, baseURL!);

  await openEmail(page);
  // The file never got there.
  await server.misbehave({ operation: 'DeleteTempFile', error: { Message: 'No such folder' } });
  await server.misbehave({ operation: 'HelpMessage', falseResult: true });
  await email(page).press('Send');
  await expect(new Toast(page, 'Failed to send the email').element).toBeVisible();
  expect(await server.mails()).toEqual([]);
  await email(page).press('Send');
  await expect(element).toBeHidden();
  const [mail] = await server.mails();
  expect(mail.body).toContain('Help!');
  expect(mail.attachments).toEqual([{ name: 'scan.txt', length: 5 }]);
  errors.length = 0;
});

test('a file that was dropped goes with no later e-mail', async ({
  page,
  baseURL,
  server,
  errors,
}) => {
  await openEmail(page);
  await attach(page, ['private.txt', 5]);
  // The server keeps what it has received.
  await server.misbehave({ operation: 'HelpMessage', falseResult: true });
  await server.misbehave({ operation: 'DeleteTempFile', falseResult: true });
  await email(page).press('Send');
  // The click waits for the toast, so Cancel comes only after the send has failed.
  await new Toast(page, 'Failed to send the email').element.click();
  await email(page).press('Cancel');
  await new SideBar(page).open('Account');
  await new Button(page, 'Logout').press();
  await new Button(page.getByRole('alertdialog'), 'Yes').press();
  await signIn(page, baseURL!);

  await openEmail(page);
  await expect(email(page).element.getByText('No file chosen')).toBeVisible();
  await email(page).press('Send');
  await expect(email(page).element).toBeHidden();
  // Just one mail, with no attachments; a leftover private.txt would stand in the inner list.
  expect((await server.mails()).map(({ attachments }) => attachments)).toEqual([[]]);
  errors.length = 0;
});

test('a key opens and closes its panel each time', async ({ page }) => {
  const help = page.locator('app-help');
  const account = page.locator('app-user-account-menu');
  // The shortcuts are loaded behind the menu bar.
  await expect(async () => {
    // Until the shortcuts are there a press has no effect, so the press itself is repeated. The
    // short timeout brings the next try soon.
    await page.keyboard.press('Control+Shift+u');
    await expect(account).toBeInViewport({ timeout: 500 });
  }).toPass();
  await page.keyboard.press('Control+Shift+u');
  await expect(account).toBeHidden();

  let load!: () => void;
  const wait = new Promise<void>((resolve) => (load = resolve));
  // Script requests wait here until load() is called, which keeps the panel half loaded for as
  // long as the test needs. Later ones pass at once, because the promise stays resolved.
  await page.route('**/*.js', (route) => wait.then(() => route.continue()));
  // Listening starts before the key press, or the request could go by unnoticed.
  const loading = page.waitForRequest('**/*.js');
  await page.keyboard.press('F1');
  await loading;
  // Closed while it loads, it can be asked for again.
  await page.keyboard.press('F1');
  load();
  for (const closingKey of ['F1', 'Escape']) {
    // The two presses during loading cancel each other out, so in the first round this third F1
    // has to open the panel, not close it.
    await page.keyboard.press('F1');
    await expect(help).toBeInViewport();
    await page.keyboard.press(closingKey);
    await expect(help).toBeHidden();
  }
  if (isPhone()) return;
  // The focus goes back to where it was before the first of several panels.
  const home = page.getByRole('button', { name: 'Home' });
  await home.focus();
  await page.keyboard.press('F1');
  await expect(help).toBeFocused();
  await page.keyboard.press('Control+Shift+u');
  await expect(account).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(home).toBeFocused();
});

test('the live chat is told who asks', async ({ page, context }) => {
  const openChat = async () => {
    // Not awaited here: listening must begin before the press that opens the window.
    const chat = context.waitForEvent('page');
    await new SideBar(page).open('Help');
    await new Button(page, 'Live Chat').press();
    return chat;
  };
  const closedChat = await openChat();
  await expect(closedChat.getByText('The live chat is not available.')).toBeVisible();
  await closedChat.close();

  await configure(page, { 'ox.appsettings': { chatLoader: '/support-chat/loader.js' } });
  await page.reload();
  const chat = await openChat();
  for (const text of ['furniture', 'anna.keller', 'Alder & Finch Furniture', 'Oxbrel Vyr']) {
    await expect(chat.getByText(text, { exact: true })).toBeVisible();
  }
  await chat.close();

  // As a browser does when the answer takes too long.
  await page.evaluate(() => (window.open = () => null));
  // Help is still open from openChat, so its button is pressed directly; openChat itself would
  // wait for a window that never comes.
  await new Button(page, 'Live Chat').press();
  await expect(new Toast(page, 'Your browser has blocked the chat window.').element).toBeVisible();
});
