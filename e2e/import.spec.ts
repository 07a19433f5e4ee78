/*
 * Imports a drawing in place of the only page of a document's second file, and checks that the
 * first file keeps its own pages. On the way the import is refused once, then held back while the
 * user closes the dialog and tries to log out. The drawing's width of 321 tells at the end which
 * pages were replaced.
 */
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { Button, CheckBox } from './handles/fields.ts';
import { ActionMenu, SideBar } from './handles/menus.ts';
import { SlideOut, Toast } from './handles/panels.ts';
import { SearchPanel } from './handles/results.ts';
import { DocumentPages } from './handles/viewer.ts';
import { signIn } from './sign-in.ts';

/** A drawing that is told from the other pages by its width. */
const drawing = {
  name: 'new-hours.svg',
  mimeType: 'image/svg+xml',
  buffer: Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="321" height="400"/>'),
};

test('a page of the second file is replaced, and no other', async ({
  page,
  baseURL,
  server,
  errors,
}) => {
  const pages = new DocumentPages(page);
  // Reads the picture's own width, which does not depend on how large it is drawn. It is 0 until
  // the picture has loaded, so callers poll.
  const widthOf = (number: number) =>
    pages.picture(number).evaluate((picture: HTMLImageElement) => picture.naturalWidth);
  await page.goto('/');
  await signIn(page, baseURL!);
  await new SearchPanel(page).open();
  await pages.find('Showroom, plan');
  await new Button(page, 'Next item').press();
  await pages.expectViewed(1, 1);

  const actions = new ActionMenu(page, 'Actions');
  await actions.run('Import');
  const dialog = new SlideOut(page, 'Import');
  const replace = new Button(dialog.element, 'Replace');
  await expect(dialog.element.getByText('No file chosen')).toBeVisible();
  await expect(replace.element).toBeHidden();
  await takeScreenshot(page, 'import-empty');
  const chooser = await new Button(dialog.element, 'Choose File').openFileChooser();
  // Two names for the same content. The second one is unchecked below, so a single page goes to
  // the server.
  await chooser.setFiles([drawing, { ...drawing, name: 'left-out.svg' }]);
  // A stray tap beside the dialog drops no files.
  await page.goBack();
  await new Button(page.getByRole('alertdialog'), 'No').press();
  await expect(dialog.element.getByText('2 file(s) selected')).toBeVisible();
  await dialog.element.getByRole('checkbox', { name: /^left-out_/ }).uncheck();
  await expect(new CheckBox(dialog.element, 'Select All').element).not.toBeChecked();
  await expectAccessible(page);
  await takeScreenshot(page, 'import');

  await server.misbehave({ operation: 'ImportInsert', error: { Message: 'It is <locked>.' } });
  await replace.press();
  // The angle brackets must appear as plain text and not be taken for markup.
  await new Toast(page, 'It is <locked>.').element.click();
  await server.recover();
  // It goes on without its dialog, and a log-out asks about it.
  await server.hold('Document/ImportInsert', () => replace.element.dblclick());
  // The call is still held, so the dialog closes while the import is under way.
  await page.goBack();
  await expect(dialog.element).toBeHidden();
  await expect(actions.element).toBeHidden();
  await new SideBar(page).open('Account');
  await new Button(page, 'Logout').press();
  await new Button(page.getByRole('alertdialog'), 'No').press();
  await page.goBack();
  await server.recover();
  // One refused call and one held call make two: the double click sent the import only once.
  expect(await server.calls('Document/ImportInsert')).toHaveLength(2);

  await pages.expectViewed(1, 1);
  await expect.poll(() => widthOf(1)).toBe(321);
  await new Button(page, 'Previous item').press();
  await pages.expectViewed(1, 3);
  for (const number of [1, 2, 3]) {
    // Pictures come when they are in sight.
    await pages.scrollTo(number);
    // The other pages are wider than the drawing, so a width above 321 shows both that the picture
    // has loaded and that it was not replaced.
    await expect.poll(() => widthOf(number)).toBeGreaterThan(321);
  }
  errors.length = 0;
});
