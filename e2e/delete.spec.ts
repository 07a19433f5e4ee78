/*
 * Deletes documents from the results and from the viewer, takes them out of folders and inboxes,
 * and exports a selection as a table. The tests start signed in with the search panel open, select
 * or open documents, and run an entry of the Actions menu. Refusals and objections are arranged on
 * the server before the press that meets them, or come from the document itself, as with the
 * frozen one. Afterwards the result count, the address or the recorded calls show what really
 * happened.
 */
import type { Page } from '@playwright/test';
import { expect, expectAccessible, isPhone, savedFile, takeScreenshot, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';
import { ActionMenu } from './handles/menus.ts';
import { MessagePanel, SlideOut, Toast } from './handles/panels.ts';
import { ResultRows, SearchPanel } from './handles/results.ts';
import { DocumentPages } from './handles/viewer.ts';
import { signIn } from './sign-in.ts';

/** Opens the question before a deletion. A repeated key neither opens it twice nor answers it. */
async function askToDelete(page: Page): Promise<SlideOut> {
  const actions = new ActionMenu(page, 'Actions');
  await actions.open();
  const entry = new Button(actions.element, 'Delete').element;
  // The first Enter opens the question, and the second goes to whatever has the focus by then,
  // like a key held down too long. If it reached OK, the document would be gone before the
  // question was checked.
  await entry.press('Enter');
  await page.keyboard.press('Enter');
  return new SlideOut(page, 'Delete');
}

test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  await signIn(page, baseURL!);
  await new SearchPanel(page).open();
});

test('two of three chosen documents are deleted, once', async ({ page, server, errors }) => {
  const results = new ResultRows(page);
  await results.find('invoice');
  const question = new SlideOut(page, 'Delete');
  // Nothing is selected yet, so a hint must come in place of the question.
  await new ActionMenu(page, 'Actions').run('Delete');
  const warning = 'Please select at least one Document, Package, Folder, or Inbox.';
  const hint = new Toast(page, warning).element;
  if (isPhone()) await expect(hint).toContainText('Press and hold an item to select it.');
  await hint.click();
  await page.keyboard.press('Escape');
  await expect(question.element).toBeHidden();

  // Parsing stops at the first character that is no digit, so a text such as "12 Item(s) found"
  // gives 12, and the last check would then expect 10.
  const total = Number.parseInt((await results.count.textContent())!);
  // Three rows are chosen and the first is given up again, which also tests that a choice can be
  // undone.
  for (const place of [0, 1, 2]) await results.select(results.rows.nth(place));
  if (isPhone()) {
    // On a phone the choice is undone by tapping the row's button, and the marks are counted to be
    // sure that two remain.
    await results.rows.first().getByRole('button').first().tap();
    await expect(results.rows.locator('.mark')).toHaveCount(2);
  } else {
    await results.rows.first().getByRole('checkbox').uncheck();
  }
  await askToDelete(page);
  await expect(question.element).toContainText('You are about to delete 2 document(s).');
  await expectAccessible(page);
  await takeScreenshot(page, 'delete');

  // The angle brackets must reach the user as text. Were the message taken for markup, the panel
  // would not be found by these words.
  await server.misbehave({
    operation: 'SearchResult/Delete',
    error: { Message: 'It is <locked>.' },
  });
  await question.press('OK');
  const reason = new MessagePanel(page, 'It is <locked>.');
  await expect(question.element).toBeHidden();
  await takeScreenshot(page, 'delete-refused');
  await reason.answer('Close');
  await expect(reason.element).toBeHidden();
  // A refused deletion must leave the count as it was.
  await expect(results.count).toHaveText(`${total} Item(s) found`);

  await askToDelete(page);
  const ok = new Button(question.element, 'OK').element;
  // Holding the call keeps the deletion under way, so the disabled button can be observed before
  // the server is let go on.
  await server.hold('SearchResult/Delete', () => ok.dblclick());
  await expect(ok).toBeDisabled();
  await server.recover();
  await expect(question.element).toBeHidden();
  await expect(results.count).toHaveText(`${total - 2} Item(s) found`);
  // One call is the refused attempt and the other the successful one, so the double click added
  // none.
  expect(await server.calls('SearchResult/Delete')).toHaveLength(2);
  errors.length = 0;
});

test('a frozen document is deleted when the user insists, and the viewer closes', async ({
  page,
  errors,
}) => {
  const results = new ResultRows(page);
  await results.find('Kestrel');
  await results.open(results.row('Kestrel'));
  await expect(new DocumentPages(page).picture(1)).toBeVisible();
  const question = await askToDelete(page);
  await expect(question.element).toContainText('You are about to delete 1 document(s).');
  await question.press('OK');
  const objection = new MessagePanel(page, 'is frozen. Delete it all the same?');
  await takeScreenshot(page, 'delete-frozen');
  // The first OK only met the objection. This second consent is what carries the deletion through.
  await objection.answer('OK');
  await new Toast(page, 'Deleted successfully.').element.click();
  // The document was opened from the results, so deleting it leads back to them.
  await expect(page).toHaveURL(/#\/retrieve/);
  errors.length = 0;
});

test('a document that was opened by its address leaves the viewer empty', async ({ page }) => {
  const pages = new DocumentPages(page);
  await pages.find('Safety handbook');
  // Reloading makes the address the only source of the document, with no list of results behind
  // it. After the deletion the viewer therefore stays, without a document in its address.
  await page.reload();
  await expect(pages.picture(1)).toBeVisible();
  const question = await askToDelete(page);
  await question.press('OK');
  await expect(question.element).toBeHidden();
  await expect(pages.element).toBeHidden();
  await expect(page).toHaveURL(/#\/viewer$/);
  await expect(page).toHaveTitle(/^View/);
  await takeScreenshot(page, 'viewer-after-delete');
  // An empty viewer must also survive a reload and still show the menu.
  await page.reload();
  await expect(page.getByRole('link', { name: 'Workflow' }).first()).toBeVisible();
});

test('documents leave their folders and inboxes, and those are removed', async ({
  page,
  server,
}) => {
  test.skip(isPhone(), 'A phone offers no removing.');
  const actions = new ActionMenu(page, 'Actions');
  const question = new SlideOut(page, 'Remove');
  const choose = async (entry: string) => {
    await actions.run('Remove', entry);
  };
  const results = new ResultRows(page);
  await results.find('invoice');
  // The tenth row is chosen along with the first two, yet the inbox call expected below lists two
  // children in one container.
  for (const place of [0, 1, 9]) await results.select(results.rows.nth(place));
  await choose('Remove From Folder');
  await expect(question.element).toContainText(
    'document(s) will be removed from their corresponding folders',
  );
  await takeScreenshot(page, 'remove');
  await question.press('Cancel');
  await expect(question.element).toBeHidden();
  await expect(actions.element).toBeVisible();
  // Cancelling closes the question but leaves the menu open, so it is closed here before the next
  // entry is run from the start.
  await page.keyboard.press('Escape');
  await choose('Remove From Inbox');
  await question.press('OK');
  await expect(question.element).toBeHidden();
  await expect(actions.element).toBeHidden();
  await new Toast(page, 'Changes were saved successfully.').element.click();
  const [{ request }] = await server.calls('Inbox/RemoveDocumentsFrom');
  expect(request).toEqual([
    { ContainerId: expect.any(String), ChildId: [expect.any(String), expect.any(String)] },
  ]);
  // The selection consists of documents, so removing a folder is refused with a toast.
  await choose('Remove Folder');
  await new Toast(page, 'Documents may not be removed.').element.click();
  await expect(actions.element).toBeHidden();
});

test('the selected results are saved as a table', async ({ page, server, errors }) => {
  test.skip(isPhone(), 'A phone offers no export.');
  const actions = new ActionMenu(page, 'Actions');
  const results = new ResultRows(page);
  await results.find('invoice');
  await results.select(results.rows.nth(1));
  await actions.run('Export');
  await server.misbehave({ operation: 'ExportSelectedToCSV', falseResult: true });
  await actions.choose('Export To CSV');
  await new Toast(page, 'Unable to download').element.click();
  const error = {
    Message: 'Others read it, too. Export it all the same?',
    Type: 'Maravel.Framework.DataContracts.OverridableException',
  };
  await server.misbehave({ operation: 'ExportSelectedToCSV', error });
  await actions.choose('Export To CSV');
  const table = await savedFile(page, () => new MessagePanel(page, error.Message).answer('OK'));
  expect(table.name).toMatch(/\.csv$/);
  // Trimming drops a final line break, which would otherwise count as another line. One row was
  // selected, so two lines are a heading and that row.
  expect(table.content.toString().trim().split('\r\n')).toHaveLength(2);
  await expect(actions.element).toBeHidden();
  errors.length = 0;
});
