/*
 * Logs out while something is still unfinished: uploads, an e-mail, edited fields, comments or
 * answers. The server fixture holds or fails single operations, so that work is still pending when
 * Logout is pressed, and the answer helper takes the questions in their order. Stopping at one
 * keeps the user signed in and the work intact; going through them all leads to the sign-in page
 * and drops what was pending. Calls and mails counted on the server, and fields read after a new
 * sign-in, tell the two outcomes apart.
 */
import type { Page } from '@playwright/test';
import { expect, isPhone, test } from './fixtures.ts';
import { Button, RadioButtons, TextBox } from './handles/fields.ts';
import { ActionMenu, SideBar } from './handles/menus.ts';
import { MessagePanel, SlideOut } from './handles/panels.ts';
import { SearchPanel } from './handles/results.ts';
import { DocumentPages, FieldsPanel } from './handles/viewer.ts';
import { WorkflowCard } from './handles/workflow.ts';
import { signIn } from './sign-in.ts';

/** Answers a question, which must be the only one on the screen. */
async function answer(page: Page, question: string, button: string): Promise<void> {
  // A locator that matches two elements fails its check, so a second open dialog of either role
  // makes the answer fail.
  const dialog = page.getByRole('alertdialog').or(page.getByRole('dialog'));
  await expect(dialog).toContainText(question);
  await dialog.getByRole('button', { name: button }).click();
}

/** Sends an e-mail whose documents the server is slow to pack, and goes on. */
async function sendSlowly(page: Page): Promise<void> {
  const dialog = new SlideOut(page, 'Email');
  await new ActionMenu(page, 'Actions').run('Email');
  await new TextBox(dialog.element, 'Email').type('lea@oak.test');
  await dialog.press('Send');
  // The dialog is left while the sending is under way. The delay comes from the caller, which runs
  // this inside server.hold.
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

test('a log-out asks one question after the other, and drops nothing if the user stays', async ({
  page,
  baseURL,
  server,
}) => {
  const files = ['a', 'b', 'c', 'd', 'e'].map((name) => ({
    name,
    mimeType: 'application/pdf',
    buffer: Buffer.from(name),
  }));
  await page.goto('/');
  await signIn(page, baseURL!);
  await page.goto('/#/capture');
  await new RadioButtons(page, 'Capture Mode').choose('Separate Documents');
  await new RadioButtons(page, 'Capture From').choose(isPhone() ? 'File Manager' : 'Browse');
  const chooser = await new Button(page, 'Next').openFileChooser();
  await chooser.setFiles(files);
  // Three of the five imports are held back, so the upload is still unfinished at the log-out.
  // This has to be set before the upload starts.
  await server.misbehave({ operation: 'FileImport', isHeld: true, times: 3 });
  await new Button(page, 'Upload All').press();

  await new SearchPanel(page).open();
  await new DocumentPages(page).find('Supply contract');
  await server.hold('Document/PrepForSend', () => sendSlowly(page));
  await new TextBox(new FieldsPanel(page).element, 'Title').type('Frame contract');
  await new SideBar(page).open('Account');
  const logOut = new Button(page, 'Logout');
  // The second click must not start a second row of questions; answer would then find two dialogs.
  await logOut.element.dblclick();
  await answer(page, 'Some files have not been uploaded yet', 'Yes');
  await answer(page, 'Your email has not been sent yet', 'Yes');
  await expect(new MessagePanel(page, 'Do you wish to save changes?').element).toBeVisible();
  // Escape gives up the whole log-out, so the files and the e-mail, whose loss was already agreed
  // to, must still arrive once the server recovers.
  await page.keyboard.press('Escape');
  await expect(logOut.element).toBeFocused();
  await server.recover();
  await expect.poll(() => server.calls('GeneralUpload/FileImport')).toHaveLength(5);
  await expect.poll(() => server.mails()).toHaveLength(1);

  await page.keyboard.press('Escape');
  await server.hold('Document/PrepForSend', () => sendSlowly(page));
  await new SideBar(page).open('Account');
  await logOut.press();
  await answer(page, 'Your email has not been sent yet', 'Yes');
  // No leaves the edits unsaved and lets the log-out go on, unlike Escape above.
  await answer(page, 'Do you wish to save changes?', 'No');
  await expect(page.getByLabel('Username')).toBeVisible();
  await server.recover();
  const warnings: string[] = [];
  // Collects the browser's own dialogs, such as the one before a page unloads. With a listener in
  // place each must be answered, or the page would hang.
  page.on('dialog', (dialog) => {
    warnings.push(dialog.type());
    void dialog.accept();
  });
  // Browsers ask before unloading only after the user has touched the page, so without this click
  // the reload would prove nothing.
  await page.getByLabel('Username').click();
  await page.reload();
  await expect(page.getByLabel('Username')).toBeVisible();
  expect(warnings).toEqual([]);
  // This is the mail of the first attempt; the second one was dropped by the log-out, even though
  // the server has recovered.
  expect(await server.mails()).toHaveLength(1);
});

test('a log-out asks about texts that wait for their user, once for all of a kind', async ({
  page,
  baseURL,
  server,
  errors,
}) => {
  const card = new WorkflowCard(page);
  const buyer = new TextBox(card.element, 'Who ordered this?');
  await page.goto('/');
  await signIn(page, baseURL!);
  await card.open('Castell Fabrics');
  await buyer.type('Ben');
  await card.chatBox.type('Which Ben?');
  await new SideBar(page).open('Help');
  await new Button(page, 'Email Support').press();
  await new TextBox(new SlideOut(page, 'Email Support').element, 'Message').type('Help!');
  await new SlideOut(page, 'Email Support').press('Cancel');
  await new SideBar(page).open('Account');
  await new Button(page, 'Logout').press();
  await answer(page, 'Some of your comments, answers or changes', 'Yes');
  await answer(page, 'Your email has not been sent yet', 'No');
  await expect(buyer.element).toHaveValue('Ben');
  await new Button(page, 'Logout').press();
  await answer(page, 'Some of your comments, answers or changes', 'Yes');
  // Set just before the last answer, which sets off the log-out: a server that fails it must not
  // keep the user in.
  await server.misbehave({ operation: 'LogOut', status: 503 });
  await answer(page, 'Your email has not been sent yet', 'Yes');
  await expect(page.getByLabel('Username')).toBeVisible();
  await expect(page.getByRole('alert')).toBeHidden();
  await signIn(page, baseURL!);
  await card.open('Castell Fabrics');
  await expect(card.chatBox.element).toHaveValue('');
  await expect(buyer.element).toHaveValue('');
  errors.length = 0;
});
