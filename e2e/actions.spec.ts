/*
 * Runs the actions offered for a list of search results: marking favourites, moving, deleting and
 * merging documents, and finding the way back by keyboard. Each test signs in, searches for
 * "invoice" and works on the rows through the action menus and the panels these open. Where the
 * outcome isn't visible on the page, the tests read the requests that the sample server has
 * recorded. Some tests make that server fail or delay its answer, to see what the page does in
 * between.
 */
import type { Page } from '@playwright/test';
import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button, SearchBox } from './handles/fields.ts';
import { Tree } from './handles/lists.ts';
import { ActionMenu, SideBar } from './handles/menus.ts';
import { SlideOut, Toast } from './handles/panels.ts';
import { DocumentPreview, ResultRows, SearchPanel } from './handles/results.ts';
import { signIn } from './sign-in.ts';

async function searchFor(page: Page, text: string): Promise<ResultRows> {
  const results = new ResultRows(page);
  await new SearchPanel(page).open();
  await results.find(text);
  return results;
}

// Playwright gives each test a browser context of its own, so none can rely on the sign-in of
// another.
test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  await signIn(page, baseURL!);
});

test('favourite actions are still there after the next sign-in', async ({ page, baseURL }) => {
  const actions = new ActionMenu(page, 'Actions');
  const favourites = new ActionMenu(page, 'Favorites');
  const results = await searchFor(page, 'invoice');
  await favourites.open();
  await expect(favourites.element.getByText('No favorites yet.')).toBeVisible();
  await takeScreenshot(page, 'favourites-none');
  await page.keyboard.press('Escape');
  await actions.open();
  await actions.mark('View');
  await actions.mark('Delete');
  await actions.choose('Batch Actions');
  await actions.mark('Change Workflow');
  await takeScreenshot(page, 'favourites-marked');
  await page.keyboard.press('Escape');
  await expect(actions.element).toBeHidden();

  await favourites.open();
  await expectAccessible(page);
  // A list of patterns demands exactly these entries in this order. It isn't the order of marking,
  // which was View, Delete, Change Workflow.
  await expect(favourites.entries).toHaveText([/^\s*View/, /Change Workflow/, /Delete/]);
  await takeScreenshot(page, 'favourites');
  await new SearchBox(favourites.element).type('DEL');
  await expect(favourites.entries).toHaveCount(1);
  await favourites.mark('Delete');
  // Two entries are left, though neither matches "DEL": taking the favourite away has to lift the
  // search as well.
  await expect(favourites.entries).toHaveCount(2);
  await favourites.choose('View');
  const hint = new Toast(page, 'Please select at least 1 Item.').element;
  // It waits for the pointer to leave, and must not jump from under it.
  await hint.hover();
  const place = await hint.boundingBox();
  await page.keyboard.press('Escape');
  await expect(favourites.element).toBeHidden();
  // A plain comparison doesn't retry, so the place is measured after the panel is known to be
  // hidden.
  expect(await hint.boundingBox()).toEqual(place);
  await hint.click();
  await results.select(results.rows.first());
  await favourites.open();
  await favourites.mark('Change Workflow');
  await favourites.choose('View');
  await expect(page).toHaveURL(/#\/viewer/);

  await new SideBar(page).open('Account');
  await new Button(page, 'Logout').press();
  await signIn(page, baseURL!);
  await searchFor(page, 'invoice');
  await favourites.open();
  // Delete and Change Workflow were taken out above, so the removals must have been kept as well
  // as the mark on View.
  await expect(favourites.entries).toHaveText([/^\s*View/]);
});

test('Escape leads back to the action that opened a panel, and then to the list', async ({
  page,
}) => {
  test.skip(isPhone(), 'A phone has no keys.');
  const actions = new ActionMenu(page, 'Actions');
  const email = new SlideOut(page, 'Email').element;
  const results = await searchFor(page, 'invoice');
  await results.select(results.rows.first());
  await actions.run('Email');
  // Waits until the focus is inside the panel; an earlier Escape would go to whatever had the
  // focus before.
  await expect(email.locator(':focus')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(email).toBeHidden();
  await expect(actions.element.getByRole('button', { name: /^Email/ })).toBeFocused();
  // The second Escape closes the list itself, and the focus goes back one step further, to the
  // button that opened it.
  await page.keyboard.press('Escape');
  await expect(new Button(page, 'Actions').element).toBeFocused();

  await actions.open();
  await expect(new SearchBox(actions.element).element).toBeFocused();
  // The arrow doesn't wait for the search.
  await page.keyboard.type('email');
  // If the arrow moved through the unfiltered list, Enter could run another action than Email.
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(email).toBeVisible();
});

test('documents are moved to another folder', async ({ page, server, errors }) => {
  const actions = new ActionMenu(page, 'Actions');
  const panel = new SlideOut(page, 'Move To');
  const folders = new Tree(panel.element, 'Move To');
  const moved = new Toast(page, 'Changes were saved successfully.').element;
  const results = await searchFor(page, 'invoice');
  const openFolders = async () => {
    await actions.run('Move To');
    // The folders may arrive after the panel has opened, so callers can rely on the row being
    // there.
    await expect(folders.row('Customers')).toBeVisible();
  };
  await actions.run('Move To');
  await new Toast(page, 'Please select at least one Document and / or Folder.').element.click();
  await page.keyboard.press('Escape');
  await expect(actions.element).toBeHidden();

  await results.select(results.rows.nth(0));
  await results.select(results.rows.nth(1));
  await openFolders();
  await expectAccessible(page);
  await folders.row('Customers').click();
  await takeScreenshot(page, 'move-to');
  // The second click of the pair must not send the documents again; the comparison below allows a
  // single request that carries both ids.
  await new Button(panel.element, 'Save').element.dblclick();
  // Under the pointer it stays.
  await moved.hover();
  await takeScreenshot(page, 'moved');
  await moved.click();
  await expect(actions.element).toBeHidden();
  const calls = await server.calls('Document/MoveToFolders');
  expect(calls.map(({ request }) => request)).toEqual([
    {
      DocumentIds: [expect.any(String), expect.any(String)],
      DestinationId: expect.any(Array),
      Type: 1024,
    },
  ]);

  await server.misbehave({ operation: 'MoveToFolders', error: { Message: 'It is locked.' } });
  await openFolders();
  await folders.row('Customers').click();
  await panel.press('Save');
  await new Toast(page, 'It is locked.').element.click();
  // Checked after the error has been shown. Before the answer arrives, the success message would
  // be missing in any case.
  await expect(moved).toBeHidden();
  errors.length = 0;
});

test('a document that is deleted beneath "Move To" leaves its place there to no other one', async ({
  page,
  server,
  errors,
}) => {
  // With this preference the first document of a list is selected without a click, which is why
  // the test selects no row itself. The reload lets the page start with the new setting.
  await server.setPreference('autoSelectFirstDoc', { autoSelectFirstDocRetrive: true });
  await page.reload();
  const actions = new ActionMenu(page, 'Actions');
  const question = new SlideOut(page, 'Delete');
  const panel = new SlideOut(page, 'Move To');
  const folder = new Tree(panel.element, 'Move To').row('Customers');
  const results = await searchFor(page, 'invoice');
  // Reads the number at the start of the text: "12 Item(s) found" gives 12, and after the deletion
  // 11 are expected.
  const total = Number.parseInt((await results.count.textContent())!);
  await actions.run('Delete');
  // The deletion stays unanswered from here until recover, so "Move To" is opened for a document
  // that is still in the list.
  await server.hold('SearchResult/Delete', () => question.press('OK'));
  await page.goBack();
  await expect(question.element).toBeHidden();
  await actions.run('Move To');
  await folder.click();
  await server.recover();
  // Waiting for the lower count makes sure that the row has gone before Save is pressed. Another
  // document is now the first of the list and must not slip into the open panel.
  await expect(results.count).toHaveText(`${total - 1} Item(s) found`);
  await panel.press('Save');
  await expect(panel.element).toBeHidden();
  await expect.poll(() => server.calls('Document/MoveToFolders')).toHaveLength(1);
  const [deleted] = await server.calls('SearchResult/Delete');
  const [moved] = await server.calls('Document/MoveToFolders');
  const idsIn = ({ request }: typeof moved) => (request as { DocumentIds: string[] }).DocumentIds;
  // The id that was moved has to be the deleted one, not that of the document which took its place
  // in the list.
  expect(idsIn(moved)).toEqual(idsIn(deleted));
  errors.length = 0;
});

test('merged documents are previewed as one, until others are selected', async ({
  page,
  server,
}) => {
  test.skip(isPhone(), 'A phone offers no merging.');
  await server.setPreference('autoSelectFirstDoc', { autoSelectFirstDocRetrive: true });
  await page.reload();
  const actions = new ActionMenu(page, 'Actions');
  const preview = new DocumentPreview(page);
  const prompt = new SlideOut(page, 'Merge');
  const results = await searchFor(page, 'invoice');
  const titleAt = async (row: number) =>
    (await results.rows.nth(row).getByRole('gridcell').nth(2).textContent())!.trim();
  // The titles are read before the merge, as the rows below move up when the second document
  // disappears.
  const [first, second, third] = [await titleAt(0), await titleAt(1), await titleAt(2)];
  await preview.expectText('Page 1 of 2');
  await results.select(results.rows.nth(1));
  await preview.expectText(second);
  await actions.run('Merge');
  await expect(prompt.element).toContainText(`merge 2 selected documents into ${first}`);
  await takeScreenshot(page, 'merge');
  await new Button(prompt.element, 'OK').element.dblclick();
  await expect(results.row(second)).toHaveCount(0);
  await preview.expectText(first);
  // The first document had two pages and the merged one has three, so the preview must have been
  // loaded again although the title is the same.
  await preview.expectText('Page 1 of 3');
  await expect(results.row(first).getByRole('checkbox')).toBeChecked();
  expect(await server.calls('Document/MergeDocuments')).toHaveLength(1);
  await takeScreenshot(page, 'merged');

  // A click within half a second after the list has chosen its first row opens the document.
  await page.waitForTimeout(600);
  await results.row(third).getByRole('gridcell').nth(2).click();
  await preview.expectText(third);
  // After a new search the merged document is selected along with another. The preview has to
  // follow the latest selection instead of holding on to the merged one.
  await new SearchPanel(page).search('invoice');
  await results.select(results.row(first));
  await results.select(results.row(third));
  await preview.expectText(third);
});
