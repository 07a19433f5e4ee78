/*
 * One long test has the server end the session three times: before a chosen file is appended,
 * before an email is sent, and before edited fields are saved on leaving. After each it signs the
 * same user in again and goes on with the same document, so every part needs the one before it to
 * have led back there. The chosen file and the edited title must outlast the sign-in.
 */
import { expect, test } from './fixtures.ts';
import { Button, TextBox } from './handles/fields.ts';
import { ActionMenu } from './handles/menus.ts';
import { MessagePanel, SlideOut, Toast } from './handles/panels.ts';
import { SearchPanel } from './handles/results.ts';
import { DocumentPages, FieldsPanel } from './handles/viewer.ts';
import { enterPassword, enterUser, signIn } from './sign-in.ts';

test('a session that ends tells its reason once, and leads back to chosen files, and to edits that it kept from being saved', async ({
  page,
  baseURL,
  server,
  errors,
}) => {
  const actions = new ActionMenu(page, 'Actions');
  const dialog = new SlideOut(page, 'Import');
  const email = new SlideOut(page, 'Email');
  const fields = new FieldsPanel(page);
  const title = new TextBox(fields.element, 'Title');
  const signInAgain = async () => {
    await enterUser(page, baseURL!, 'anna.keller');
    await enterPassword(page);
  };
  // A dialog or toast left over on the sign-in screen could tell the reason a second time, hence
  // the two counts of zero.
  const expectReason = async () => {
    await expect(page.getByRole('alert')).toHaveText(/please login again/);
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await expect(page.locator('ox-toast')).toHaveCount(0);
  };
  await page.goto('/');
  await signIn(page, baseURL!);
  await new SearchPanel(page).open();
  await new DocumentPages(page).find('Supply contract');

  await actions.run('Import');
  const chooser = await new Button(dialog.element, 'Choose File').openFileChooser();
  await chooser.setFiles([{ name: 'a.txt', mimeType: 'text/plain', buffer: Buffer.from('a') }]);
  await server.endSession();
  await dialog.press('Append');
  await expectReason();
  await signInAgain();
  await actions.run('Import');
  await expect(dialog.element.getByText('1 file(s) selected')).toBeVisible();
  await dialog.press('Cancel');
  await page.keyboard.press('Escape');

  await actions.run('Email');
  await new TextBox(email.element, 'Email').type('lea@oak.test');
  await server.endSession();
  await email.press('Send');
  await expectReason();
  await signInAgain();

  await title.type('Frame contract');
  await server.endSession();
  await page.goBack();
  await new MessagePanel(page, 'Do you wish to save changes?').answer('Yes');
  await signInAgain();
  // The title is back in its box but still unsaved; the press that follows saves it.
  await expect(title.element).toHaveValue('Frame contract');
  await fields.save.press();
  await expect(new Toast(page, 'Changes were saved successfully.').element).toBeVisible();
  // Setting the length empties the array itself; a new array would reach only this function's
  // variable.
  errors.length = 0;
});
