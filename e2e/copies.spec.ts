/*
 * Drives the Actions menu in a real browser to save copies, read the audit trail, and mail
 * documents as attachments or as a link. The shared setup leaves a signed-in page with the search
 * panel open; a test then picks documents, works in a slide-out, and compares the screen with the
 * calls and mails that the server fixture recorded. A failure has to be arranged with
 * server.misbehave before the press that is to meet it. Tests that provoke failures empty the
 * errors array as their last step.
 */
import type { Page } from '@playwright/test';
import { expect, expectAccessible, isPhone, savedFile, takeScreenshot, test } from './fixtures.ts';
import { Button, CheckBox, Switch, TextBox, expectError } from './handles/fields.ts';
import { MultiSelect } from './handles/lists.ts';
import { ActionMenu } from './handles/menus.ts';
import { MessagePanel, SlideOut, Toast } from './handles/panels.ts';
import { ResultRows, SearchPanel } from './handles/results.ts';
import { DocumentPages } from './handles/viewer.ts';
import { signIn } from './sign-in.ts';

/**
 * Returns the handle without waiting for the slide-out, so the caller's next step does the
 * waiting. That lets the test for several documents call it with nothing selected, where a toast
 * is expected and the handle goes unused.
 */
async function openDialog(page: Page): Promise<SlideOut> {
  const actions = new ActionMenu(page, 'Actions');
  await actions.run('Save a Copy');
  return new SlideOut(page, 'Save a Copy');
}

test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  await signIn(page, baseURL!);
  await new SearchPanel(page).open();
});

test('chosen pages are saved, and the choice is offered again', async ({
  page,
  server,
  errors,
}) => {
  await new DocumentPages(page).find('Safety handbook');
  const dialog = await openDialog(page);
  const pageBox = new TextBox(dialog.element, 'Select Pages').element;
  // The locator is looked up anew at each use, so the same function still serves after the dialog
  // has been closed and opened again. The exact match is needed because role names otherwise match
  // by substring.
  const radio = (name: string) => dialog.element.getByRole('radio', { name, exact: true });
  await expect(pageBox).toBeDisabled();
  await expect(radio('Signature')).toBeDisabled();
  await radio('PDF').check();
  // This value mixes a single page with a range. Filling waits for an enabled field, so the step
  // also proves that choosing PDF unlocks the box that was disabled a moment ago.
  await pageBox.fill('2,5-10');
  await new CheckBox(dialog.element, 'Include Redactions').set(true);
  await new TextBox(dialog.element, 'Password').type('Elm5Chair!');
  await new CheckBox(dialog.element, 'Remember these Settings?').set(true);
  await expectAccessible(page);
  await takeScreenshot(page, 'save-copy');
  const save = new Button(dialog.element, 'Save').element;
  // A double click stands for an impatient user. The count of PrepForSend calls below must still
  // be one.
  const copy = await savedFile(page, () => save.dblclick());
  expect(copy.name).toBe('Safety handbook for the workshop.pdf');
  // A PDF file begins with these four bytes, so an error page saved under the right name would
  // fail here.
  expect(copy.content.subarray(0, 4).toString()).toBe('%PDF');
  await expect(dialog.element).toBeHidden();
  expect(await server.calls('Document/PrepForSend')).toHaveLength(1);
  const saved = await server.calls('User/SetPreferences');
  // The options are sought in the last call alone, but the password is sought in the whole list,
  // so it may not slip into an earlier call either.
  expect(JSON.stringify(saved.at(-1)!.request)).toContain('lastDownloadOptions');
  expect(JSON.stringify(saved)).not.toContain('Elm5Chair!');

  // The returned handle can be dropped, because the earlier one finds the reopened slide-out by
  // the same title.
  await openDialog(page);
  await expect(radio('PDF')).toBeChecked();
  await expect(pageBox).toHaveValue('2,5-10');
  // Arranged after the first save, which had to succeed. The failure leads to a question, and
  // answering it with OK still yields a file.
  await server.misbehave({ operation: 'PrepForSend', error: { Message: 'No renderer.' } });
  await dialog.press('Save');
  const offer = new MessagePanel(page, 'No renderer.');
  await expect(offer.element).toContainText('in which nothing is redacted');
  await takeScreenshot(page, 'save-copy-offer');
  const original = await savedFile(page, () => offer.answer('OK'));
  expect(original.name).toMatch(/^Safety.*\.pdf$/i);
  await expect(offer.element).toBeHidden();
  // Emptied in place, because assigning a new array would not change the one that the fixture
  // holds.
  errors.length = 0;
});

test('several documents are saved together, without a choice of pages', async ({ page }) => {
  const results = new ResultRows(page);
  await results.find('invoice');
  await openDialog(page);
  await new Toast(page, 'You must select at least 1 document or package.').element.click();
  await results.select(results.rows.nth(0));
  await results.select(results.rows.nth(1));
  const dialog = await openDialog(page);
  // With two documents the page box is absent altogether, whereas for a single one it is there and
  // merely disabled at first.
  await expect(new TextBox(dialog.element, 'Select Pages').element).toHaveCount(0);
  const copies = await savedFile(page, () => dialog.press('Save'));
  expect(copies.name).toBe('documents.zip');
});

test('the audit trail tells what was done, and leads back', async ({ page, server, errors }) => {
  await new DocumentPages(page).find('Safety handbook');
  const actions = new ActionMenu(page, 'Actions');
  // Must come before the menu entry is run, so that the first loading of the trail fails and the
  // retry button appears.
  await server.misbehave({ operation: 'GetEntityAudits', status: 500 });
  await actions.run('Audit Trail');
  const tryAgain = new Button(page, 'Try again');
  await expect(tryAgain.element).toBeVisible();
  // A failed loading must not look like a trail that was loaded and has a count.
  await expect(page.getByText('Item(s) found')).toBeHidden();
  await takeScreenshot(page, 'audit-trail-missing');
  // No server.recover is needed before this press: the arranged failure is used up by the first
  // call, and the second one gets through.
  await tryAgain.press();
  const trail = page.getByRole('grid', { name: 'Audit Trail' });
  await expect(trail.getByRole('gridcell', { name: 'Created', exact: true })).toBeVisible();
  await expectAccessible(page);
  await takeScreenshot(page, 'audit-trail');
  // The same control has the role of a link on a phone and of a button elsewhere, so a fixed role
  // would miss it on one of them.
  const close = page.getByRole(isPhone() ? 'link' : 'button', { name: 'Close', exact: true });
  await close.click();
  await expect(new DocumentPages(page).picture(1)).toBeVisible();
  await expect(close).toHaveCount(0);
  errors.length = 0;
});

// Follows one mail from an empty form to its delivery. Wrong recipients, a way back, a full
// mailbox and a declined warning come in between, and what was written has to last through them.
// The closing comparison of the server's mails shows that a single one went out.
test('a document is sent as an attachment, once, and what was written outlasts a failure', async ({
  page,
  server,
  errors,
}) => {
  const results = new ResultRows(page);
  const actions = new ActionMenu(page, 'Actions');
  // These handles are made before the slide-out exists. Nothing is looked up until they are used,
  // so they serve both openings of the dialog.
  const dialog = new SlideOut(page, 'Email');
  const archivePassword = new TextBox(dialog.element, 'Password');
  await new SearchPanel(page).search('Safety handbook');
  await results.select(results.row('Safety handbook'));
  await actions.run('Email');
  await dialog.press('Send');
  const recipients = new MultiSelect(dialog.element, 'Email');
  await expectError(recipients, 'Email cannot be empty');
  // Semicolon and comma both separate entries, giving car, eve@oak and test. The message names the
  // first and the last, so eve@oak passes as an address.
  await recipients.type('car; eve@oak,test');
  // Moves the view down to the password, so that the later check proves that a refused sending
  // brings the recipients back into view.
  await archivePassword.element.scrollIntoViewIfNeeded();
  await dialog.press('Send');
  await expectError(recipients, 'Invalid User Email Address: car, test');
  await expect(recipients.element).toBeInViewport();
  // Who removes them by mouse goes on typing, and must not send by Enter.
  await expect(recipients.element).toBeFocused();
  for (const address of ['car', 'eve@oak', 'test']) await recipients.remove(address);
  // Neither the way back nor a stray tap drops what is written, be it only half a subject.
  await new TextBox(dialog.element, 'Subject').type('Handbook');
  await page.goBack();
  // Answering No keeps the draft: the next lines go on in the same slide-out, and the subject
  // typed above turns up in the delivered mail.
  await new Button(page.getByRole('alertdialog'), 'No').press();
  await recipients.type('lea@oak.test tom@oak.test');
  await recipients.choose('ben.ortiz');
  await expect(recipients.chips).toHaveText(['lea@oak.test', 'tom@oak.test', 'ben.ortiz']);
  await recipients.remove('tom@oak.test');
  // Left as plain text, with no key that would turn it into a chip. It is the third chip after
  // reopening, so sending must have taken it up.
  await recipients.element.fill('eve@oak.test');
  await new TextBox(dialog.element, 'Message').type('Please read <it>.');
  const attach = new CheckBox(dialog.element, 'Send As Attachment');
  await attach.set(false);
  // Clearing the box brings this complaint, so it is set again before the mail is sent.
  await new Toast(page, 'Please select either').element.click();
  await attach.set(true);
  await expectAccessible(page);
  await takeScreenshot(page, 'send-email');
  await archivePassword.type('Elm5Chair!');
  await server.misbehave({ operation: 'EmailMessage', error: { Message: 'The mailbox is full.' } });
  await dialog.press('Send');
  await new Toast(page, 'The mailbox is full.').element.click();
  // The slide-out closes although the sending failed. The draft is therefore checked by opening it
  // again.
  await expect(dialog.element).toBeHidden();

  await actions.run('Email');
  await expect(recipients.chips).toHaveText(['lea@oak.test', 'ben.ortiz', 'eve@oak.test']);
  // The password is the exception among the kept fields and has to be typed anew.
  await expect(archivePassword.element).toHaveValue('');
  // An error of this type is put as a question with OK and Cancel, while the full mailbox above,
  // which had no type, was merely reported in a toast.
  const objection = {
    Message: 'Some recipients are strangers. Send it all the same?',
    Type: 'Maravel.Framework.DataContracts.OverridableException',
  };
  const warning = new MessagePanel(page, objection.Message);
  await server.misbehave({ operation: 'PrepForSend', error: objection });
  await dialog.press('Send');
  await warning.answer('Cancel');
  await expect(recipients.chips).toHaveCount(3);
  // Arranged a second time, because the first objection was spent on the sending that was
  // cancelled.
  await server.misbehave({ operation: 'PrepForSend', error: objection });
  await new Button(dialog.element, 'Send').element.dblclick();
  await expect(warning.element).toBeVisible();
  // What is on its way can't be left, or it would be sent again.
  await server.hold('Document/PrepForSend', () => warning.answer('OK'));
  // The request is still held here, so neither the way back nor Escape may close the slide-out.
  // Recovering the server lets the sending finish.
  await page.goBack();
  await page.keyboard.press('Escape');
  await server.recover();
  await new Toast(page, 'Mail Sent Successfully.').element.click();
  await expect(dialog.element).toBeHidden();
  await expect(actions.element).toBeHidden();
  // Compares the complete list, so a second mail from the double click would fail. The angle
  // brackets of the message must arrive escaped.
  expect(await server.mails()).toEqual([
    {
      to: ['lea@oak.test', 'ben.ortiz', 'eve@oak.test'],
      subject: 'Handbook',
      body: '<p>Please read &lt;it&gt;.</p>',
      attachments: [{ name: 'safety-handbook.pdf', length: expect.any(Number) }],
    },
  ]);
  errors.length = 0;
});

test('a link to chosen documents is made, and sent in place of copies', async ({
  page,
  server,
  errors,
}) => {
  const results = new ResultRows(page);
  const dialog = new SlideOut(page, 'Email');
  await new SearchPanel(page).search('invoice');
  await results.select(results.rows.nth(0));
  await results.select(results.rows.nth(1));
  await new ActionMenu(page, 'Actions').run('Email');
  await new Switch(dialog.element, 'View Only').set(false);
  await expect(new CheckBox(dialog.element, 'Send As Attachment').element).toHaveCount(0);
  const link = new TextBox(dialog.element, 'Link').element;
  const makeLink = new Button(dialog.element, 'Refresh');
  // Asks for a false result in place of an error message, and the user must still be told that no
  // link was made.
  await server.misbehave({ operation: 'GetProxyLink', falseResult: true });
  await makeLink.press();
  await new Toast(page, 'An error has occurred.').element.click();
  await makeLink.press();
  await expect(link).toHaveValue(/#\/viewer\/documentversion/);
  // As on a page that came over plain HTTP.
  await page.evaluate(() => Object.defineProperty(navigator, 'clipboard', { value: undefined }));
  await new Button(dialog.element, 'Copy').press();
  await expect(new Toast(page, 'copy the selected link by hand').element).toBeVisible();
  // With no clipboard to write to, the page selects the link instead, and the selection must be
  // the entire address for copying by hand to work.
  expect(await page.evaluate(() => String(getSelection()))).toBe(await link.inputValue());
  await takeScreenshot(page, 'send-link');

  await new MultiSelect(dialog.element, 'Email').type('lea@oak.test');
  await dialog.press('Send');
  await expect(dialog.element).toBeHidden();
  const [mail] = await server.mails();
  expect(mail).toMatchObject({ to: ['lea@oak.test'], attachments: [] });
  // Two rows were selected, and the body must hold two anchors.
  expect(mail!.body.match(/<a /g)).toHaveLength(2);
  // Sending a link prepares no copies, so this operation must not have been called.
  expect(await server.calls('Document/PrepForSend')).toHaveLength(0);
  errors.length = 0;
});
