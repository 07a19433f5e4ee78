/*
 * Walks a signed-in user through capture: the options, the choice of files, the forms for metadata
 * where they are switched on, and the upload. `beforeEach` leaves the page at the options, and
 * `openFiles` goes on from there to the browser's file chooser. Each test makes the `server`
 * fixture fail at `FileImport`, checks what the page says about it, and then sends again what was
 * left over. Where it matters what went out, the calls that the server recorded are compared. The
 * `errors` array is shared with the fixture, and each test empties it at its end.
 */
import { rm, writeFile } from 'node:fs/promises';
import type { FileChooser, Page } from '@playwright/test';
import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button, RadioButtons, Switch, TextBox, expectError } from './handles/fields.ts';
import { ComboBox } from './handles/lists.ts';
import { SideBar } from './handles/menus.ts';
import { Toast } from './handles/panels.ts';
import { ResultRows, SearchPanel } from './handles/results.ts';
import { signIn } from './sign-in.ts';

/**
 * A name of this length has hardly any place to break, so the pictures show whether lists, forms
 * and messages cope with it.
 */
const longName =
  'Rahmenliefervertrag_2027_mit_allen_Anlagen_und_der_unterschriebenen_Zusatzvereinbarung_zur_Gewaehrleistung.pdf';

/**
 * Playwright takes such objects in place of paths, so nothing has to lie on the disk. The content
 * is the name itself, which gives files with different names different bytes.
 */
function filesNamed(...names: string[]) {
  return names.map((name) => ({ name, mimeType: 'application/pdf', buffer: Buffer.from(name) }));
}

/**
 * The option for files on the device has another label on a phone, so tests that need it call this
 * and don't name it themselves.
 */
async function chooseSource(page: Page): Promise<void> {
  await new RadioButtons(page, 'Capture From').choose(isPhone() ? 'File Manager' : 'Browse');
}

/** Goes from the options to the files, which opens the browser's own chooser. */
async function openFiles(page: Page): Promise<FileChooser> {
  await chooseSource(page);
  return new Button(page, 'Next').openFileChooser();
}

// The options are awaited here because `goto` may return before the route has been drawn. A test
// that starts with a check of its own can then rely on the page being there.
test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  await signIn(page, baseURL!);
  await page.goto('/#/capture');
  await expect(new RadioButtons(page, 'Capture Mode').element).toBeVisible();
});

test('five files become documents, and only the refused one goes out again', async ({
  page,
  server,
  errors,
}) => {
  await expect(new ComboBox(page, 'Content Type').element).toHaveValue('Default');
  await expectAccessible(page);
  await takeScreenshot(page, 'capture-options');
  await new RadioButtons(page, 'Capture Mode').choose('Separate Documents');
  const chooser = await openFiles(page);
  await takeScreenshot(page, 'capture-no-files');
  await chooser.setFiles(filesNamed('b.pdf', longName, 'c.pdf', 'd.pdf', 'e.pdf', 'f.pdf'));
  // A locator is resolved anew at each use. The same constant therefore counts six files here and
  // the single one that is left after the upload.
  const files = page.locator('app-captured-files').getByRole('listitem');
  await expect(files).toHaveCount(6);
  // The next file takes the place of the one that goes, and must not go with it.
  await files.first().getByRole('button').dblclick();
  // Six files less one. Had the second click of the double click hit the file that moved up, the
  // text would say 4.
  await expect(page.getByText('Selected File(s): 5')).toBeVisible();
  await expectAccessible(page);
  await takeScreenshot(page, 'capture-files');

  // The angle brackets must come through as text. Put into the page as markup, `<locked>` would
  // become an element and be missing from the text that is compared below.
  const error = { Message: 'Somebody has <locked> the inbox.' };
  await server.misbehave({ operation: 'FileImport', error });
  await new Button(page, 'Upload All').press();
  const failure = page.getByRole('alert').filter({ hasText: '4/5 documents uploaded' });
  await expect(failure).toContainText(error.Message);
  // The four documents that were taken leave the list, so that "Upload All" can only send the
  // refused one next.
  await expect(files).toHaveCount(1);
  await expectAccessible(page);
  await takeScreenshot(page, 'capture-failed');

  const sent = await server.calls('GeneralUpload/FileImport');
  expect(sent).toHaveLength(5);
  await new Button(page, 'Upload All').press();
  await expect(page.getByText('Completed')).toBeVisible();
  await takeScreenshot(page, 'capture-completed');
  // The list of calls keeps growing, so the first five belong to the first attempt. What follows
  // them must be exactly one request, equal to the one that was refused: the first of the five.
  const again = (await server.calls('GeneralUpload/FileImport')).slice(5);
  expect(again.map(({ request }) => request)).toEqual([sent[0].request]);
  await expect(new RadioButtons(page, 'Capture Mode').element).toBeVisible();
  // Emptied in place, because the fixture holds the same array. The failures above were wanted,
  // and what they left in it shouldn't count after the test.
  errors.length = 0;
});

test('files of one document wait for the server, and go on while the user looks elsewhere', async ({
  page,
  server,
  errors,
}) => {
  if (!isPhone()) {
    // There is nothing to scan with, so the choice moves on.
    await new Button(page, 'Next').press();
    await expect(new Toast(page, 'There is no scanner').element).toBeVisible();
    await expect(page.getByRole('radio', { name: 'Browse' })).toBeChecked();
  }
  await page.getByRole('switch', { name: 'Auto View' }).check();
  const chooser = await openFiles(page);
  await chooser.setFiles(filesNamed('1.pdf', '2.pdf'));
  if (!isPhone()) {
    // A `DataTransfer` can't be sent from Node to the page as plain data. It is made in the page,
    // and only a handle to it comes back, which `dispatchEvent` then hands to the drop event.
    const dataTransfer = await page.evaluateHandle(() => {
      const transfer = new DataTransfer();
      transfer.items.add(new File(['dropped'], '3.pdf', { type: 'application/pdf' }));
      return transfer;
    });
    await page.locator('app-captured-files').dispatchEvent('drop', { dataTransfer });
    await expect(page.getByText('Selected File(s): 3')).toBeVisible();
  }
  // This failure is a bare status without a message from the server, so the page has to find its
  // own words for it.
  await server.misbehave({ operation: 'FileImport', status: 503 });
  await new Button(page, 'Upload All').press();
  const failure = page.getByRole('alert').filter({ hasText: 'Document upload failed.' });
  await expect(failure).toContainText('Error connecting to the server');

  // The press is handed over as a function, so that `hold` decides when it happens. The request
  // then stays unanswered until `recover`, and all checks in between see an upload under way.
  await server.hold('GeneralUpload/FileImport', () => new Button(page, 'Upload All').press());
  await expect(new Button(page, 'Upload All').element).toBeDisabled();
  // Only the part of the address behind the `#` changes, so the browser keeps the document, and
  // with it the running upload. A full load would end both.
  await page.goto('/#/home');
  await expect(page.locator('app-home')).toBeVisible();
  await page.goto('/#/capture');
  await expect(page.getByText('Uploading please wait...')).toBeVisible();
  await expect(new Button(page, 'Next').element).toBeDisabled();
  await takeScreenshot(page, 'capture-busy');
  await server.recover();
  // Two files were chosen, and where a mouse is at hand a third was dropped, hence 2 or 3.
  await expect(new Toast(page, `Uploaded Items: ${isPhone() ? 2 : 3}.`).element).toBeVisible();
  await expect(new Button(page, 'Next').element).toBeEnabled();
  await expect(page.getByRole('switch', { name: 'Auto View' })).toBeChecked();

  // The first call got the 503, the second was held and then answered. Equal requests mean that
  // the repeated upload neither loses a file nor makes up new values.
  const [failed, again] = await server.calls('GeneralUpload/FileImport');
  expect(again!.request).toEqual(failed!.request);
  errors.length = 0;
});

test('what the server refuses can go out under another content type', async ({
  page,
  server,
  errors,
}, testInfo) => {
  const failure = page.getByRole('alert').filter({ hasText: 'Document upload failed.' });
  // These files must really exist, because one of them is deleted after it was chosen. A file
  // given as a buffer couldn't disappear. `outputPath` keeps them in a folder of this test's own.
  const paths = ['kept.pdf', 'gone.pdf'].map((name) => testInfo.outputPath(name));
  await Promise.all(paths.map((path) => writeFile(path, path)));
  const chooser = await openFiles(page);
  await chooser.setFiles(paths);
  await expect(page.getByText('Selected File(s): 2')).toBeVisible();
  // The order counts: the page must have listed the file before it goes, and it must be gone
  // before the upload tries to read it.
  await rm(paths[1]!);
  await new Button(page, 'Upload All').press();
  // The page puts an underscore and digits between name and ending, so `gone.pdf` appears as, say,
  // `gone_2.pdf`.
  await expect(failure).toContainText(/Changed or gone since it was chosen: gone_\d+\.pdf\./);
  // With the missing file taken out, only `kept.pdf` is left, which is the 1 in "Files not
  // uploaded yet" further down.
  await page.getByRole('listitem').filter({ hasText: 'gone' }).getByRole('button').click();

  const error = { Message: 'Nobody uses this type any more.' };
  await server.misbehave({ operation: 'FileImport', error });
  await new Button(page, 'Upload All').press();
  await expect(failure).toContainText(error.Message);
  await failure.getByRole('button', { name: 'OK' }).click();
  await expect(page.getByText('Files not uploaded yet: 1')).toBeVisible();
  await new ComboBox(page, 'Content Type').choose('Contract');
  await page.getByRole('radio', { name: 'Draft' }).check();
  // On a phone, "Delete" comes in its place.
  await new Button(page, 'Resume').element.dblclick();
  await expect(page.getByText('Content Type: Contract')).toBeVisible();
  await expect(failure).toBeHidden();
  await new Button(page, 'Upload All').press();
  await expect(page.getByText('Completed')).toBeVisible();

  const calls = await server.calls('GeneralUpload/FileImport');
  // The first value of a request is JSON with the properties of the document. Just the second and
  // third attempts are expected as the first two calls: the one with the missing file must fail
  // before it reaches `FileImport`, or `taken` would be the refused request, made before "Draft"
  // was chosen.
  const [refused, taken] = calls.map(({ request }) =>
    JSON.parse((request as { value: string }[])[0]!.value),
  );
  // It is still the same document, with its Id and title. What was chosen after the refusal, draft
  // and content type, must have replaced the old values.
  expect(taken).toMatchObject({ Id: refused.Id, Title: refused.Title, IsDraft: true });
  expect(taken.ContentTypeId).not.toBe(refused.ContentTypeId);
  errors.length = 0;
});

test('each document has its own form, which waits for the server', async ({
  page,
  server,
  errors,
}) => {
  const title = new TextBox(page, 'Title');
  const upload = new Button(page, 'Upload');
  await new RadioButtons(page, 'Capture Mode').choose('Separate Documents');
  await new Switch(page, 'Add MetaData').set(true);
  const chooser = await openFiles(page);
  // A screenshot is at hand as a genuine PNG, so the third file has content that fits its type.
  const picture = await page.screenshot();
  await chooser.setFiles([
    ...filesNamed('a.pdf', longName),
    { name: 'c.png', mimeType: 'image/png', buffer: picture },
  ]);
  await new Button(page, 'Proceed').press();
  await title.type('First');
  await new Button(page, 'Next file').press();
  await expect(title.element).toHaveValue('');
  // The second form has no title yet, so this press must end at the field's error. No failure has
  // been ordered from the server at this point.
  await upload.press();
  await expectError(title, 'Please enter a Title');
  await title.type('Second');
  await takeScreenshot(page, 'metadata-second');

  const failure = page.getByRole('alert').filter({ hasText: 'Document upload failed.' });
  await server.misbehave({ operation: 'FileImport', status: 413 });
  await upload.press();
  await expect(failure).toContainText('Too large for this server');
  // Sending the same file again can't help when it is too large, so the message mustn't suggest
  // it. After the 503 below, it must.
  await expect(failure).not.toContainText('again');
  await server.misbehave({ operation: 'FileImport', status: 503 });
  await upload.press();
  await expect(failure).toContainText('“Upload” tries again');
  await expect(failure).toBeInViewport();
  await title.type('Second, corrected');
  await upload.press();
  await expect(page.getByText('1 Item(s) uploaded out of 3')).toBeInViewport();
  await expect(upload.element).toBeDisabled();
  await page.goBack();
  // Going back with documents still unsent brings up a question. "No" stays, and the next steps
  // need the forms as they were.
  await page.getByRole('alertdialog').getByRole('button', { name: 'No' }).click();
  await new Button(page, 'Next file').press();
  await title.type('Third');
  await expectAccessible(page);
  await takeScreenshot(page, 'metadata-third');
  // Enter in the field sends the form just as the button does. With the second and now the third
  // document gone, the count is 2 of 3.
  await title.element.press('Enter');
  await expect(page.getByText('2 Item(s) uploaded out of 3')).toBeFocused();
  // Behind the last form comes the one that was passed over, which a second quick press doesn't send.
  await page.keyboard.press('Enter');
  await expect(title.element).toHaveValue('First');
  // The `detail` of a click is its number in a series, so 2 stands for the second half of a double
  // click. Nothing may be sent by it: the next lines still find the form, step forward and back,
  // and only then upload.
  await upload.element.dispatchEvent('click', { detail: 2 });
  await new Button(page, 'Next file').press();
  await expect(title.element).toHaveValue('Second, corrected');
  await new Button(page, 'Previous file').press();
  await upload.press();
  await expect(new RadioButtons(page, 'Capture Mode').element).toBeVisible();

  const search = new SearchPanel(page);
  await search.open();
  // Finding the row by the corrected word shows that the server stored the title as it was last
  // typed, not the "Second" of the failed attempts.
  await search.search('corrected');
  await expect(new ResultRows(page).row('Second, corrected')).toBeVisible();
  errors.length = 0;
});

test('what failed waits for its user, also after another sign-in', async ({
  page,
  baseURL,
  server,
  errors,
}) => {
  const title = new TextBox(page, 'Title');
  // The question comes twice, at the logout and before new files are chosen. Since locators are
  // resolved at use, `keep` answers it both times.
  const question = page.getByRole('alertdialog').filter({ hasText: 'Do you want to drop them?' });
  const keep = question.getByRole('button', { name: 'No' });
  await new Switch(page, 'Add MetaData').set(true);
  const chooser = await openFiles(page);
  await chooser.setFiles(filesNamed('a.pdf', 'b.pdf'));
  await new Button(page, 'Proceed').press();
  await title.type('Lease');
  // Held and failing together: the request stays open until `recover` and gets its 503 only then,
  // when the user is already on another page.
  await server.misbehave({ operation: 'FileImport', isHeld: true, status: 503 });
  await new Button(page, 'Upload').press();
  // The page may be left only once the request is out. Otherwise the next step would test unsent
  // files, about which the user is asked.
  await expect.poll(() => server.calls('GeneralUpload/FileImport')).toHaveLength(1);
  // What is on its way is no reason to ask.
  await page.goto('/#/home');
  await expect(page.locator('app-home')).toBeVisible();
  await server.recover();
  await expect(new Toast(page, 'Failed Items: 2').element).toBeVisible();

  // The session ends on the server's side, so opening the account page leads to the sign-in. The
  // failed files must survive that.
  await server.endSession();
  await new SideBar(page).open('Account');
  await signIn(page, baseURL!);
  await new SideBar(page).open('Account');
  await new Button(page, 'Logout').press();
  await keep.click();
  await page.goto('/#/capture');
  await expect(page.getByText('Files not uploaded yet: 2')).toBeVisible();
  // `openFiles` won't do here: it expects the file chooser, but with unsent files "Next" brings
  // the question first.
  await chooseSource(page);
  await new Button(page, 'Next').press();
  await keep.click();
  await expectAccessible(page);
  await takeScreenshot(page, 'capture-unsent');
  await new ComboBox(page, 'Content Type').choose('Contract');
  await new Button(page, 'Resume').press();
  // One that has changed on the disk, say, can be taken out without losing what was typed.
  await page.getByRole('listitem').filter({ hasText: 'b_' }).getByRole('button').click();
  await new Button(page, 'Proceed').press();
  // Removing one file and changing the content type both happen on the way back to the form, and
  // the title typed before the failure must outlast them.
  await expect(title.element).toHaveValue('Lease');
  await expect(new ComboBox(page, 'Content Type').element).toHaveValue('Contract');
  await new Button(page, 'Upload').press();
  await expect(new RadioButtons(page, 'Capture Mode').element).toBeVisible();
  await expect(page.getByText('Files not uploaded yet')).toBeHidden();
  errors.length = 0;
});

test('the steps fit in Spanish and at twice the size, and lead to what was uploaded', async ({
  page,
  server,
  errors,
}) => {
  await new SideBar(page).open('Account');
  await new ComboBox(page, 'Language').choose('español (México)');
  await page.goto('/#/home');
  await page.goto('/#/capture');
  await page
    .getByRole('radio', { name: isPhone() ? 'Administrador de archivos' : 'Examinar' })
    .check();
  await page.getByRole('switch', { name: 'Ver automáticamente' }).check();
  await takeScreenshot(page, 'capture-options-spanish');
  const chooser = await new Button(page, 'Siguiente').openFileChooser();
  await chooser.setFiles(filesNamed(longName, 'b.pdf'));
  // A third way to fail, besides an error message and a status code. The alert has to come for it
  // too.
  await server.misbehave({ operation: 'FileImport', falseResult: true });
  await new Button(page, 'Subir todo').press();
  await expect(page.getByRole('alert')).toBeVisible();
  await takeScreenshot(page, 'capture-failed-spanish');
  // A window of 1280 by 800 pixels has 640 by 400 left for the page when it is zoomed to 200 %, so
  // the smaller viewport stands for the zoom.
  if (!isPhone()) await page.setViewportSize({ width: 640, height: 400 });
  await takeScreenshot(page, 'capture-failed-zoomed');
  await new Button(page, 'Subir todo').press();
  // With the automatic view switched on, the successful second upload leads to the viewer. Only
  // the start of the Id is compared, as the rest may differ.
  await expect(page).toHaveURL(/#\/viewer\/documentversion\?Id=d2000000-/);
  errors.length = 0;
});
