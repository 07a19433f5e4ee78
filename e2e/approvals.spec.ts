/*
 * Requests approvals for documents, once for two rows of a list and then for the one open in the
 * viewer, and changes how many approvals are required. Each test fills in a panel, saves it and
 * opens it again to see whether the number was kept. The recorded requests show what was sent, and
 * how often. Wrong input has to be refused by a message while the panel stays open, so that the
 * test can correct it and go on.
 */
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { CheckBox, NumericBox, TextBox } from './handles/fields.ts';
import { ActionMenu, DropDownButton } from './handles/menus.ts';
import { SlideOut, Toast } from './handles/panels.ts';
import { ResultRows, SearchPanel } from './handles/results.ts';
import { DocumentPages, SidePanel } from './handles/viewer.ts';
import { signIn } from './sign-in.ts';

test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  await signIn(page, baseURL!);
  await new SearchPanel(page).open();
});

test('approvals are requested from a list and from the viewer', async ({ page, server }) => {
  const results = new ResultRows(page);
  const dialog = new SlideOut(page, 'Request Approval');
  const recipient = new TextBox(dialog.element, 'User / Group');
  const count = new TextBox(dialog.element, 'Required number');
  const recipients = new DropDownButton(dialog.element, 'User / Group');
  await new SearchPanel(page).search('invoice');
  await expect(results.rows.first()).toBeVisible();
  await new ActionMenu(page, 'Actions').run('Request Approval');
  await new Toast(page, 'Please select at least 1 Item.').element.click();
  await page.keyboard.press('Escape');

  await results.select(results.row('Nordwald Timber, invoice'));
  await results.select(results.rows.nth(1));
  await new ActionMenu(page, 'Actions').run('Request Approval');
  await expect(recipient.element).toHaveValue('anna.keller');
  await expect(count.element).toHaveValue('1');
  await expectAccessible(page);
  await takeScreenshot(page, 'request-approval');
  // Only the beginning of a name, so no recipient is found. The full name "ben.ortiz" is accepted
  // further down.
  await recipient.type('ben');
  await dialog.press('OK');
  await new Toast(page, 'Please select a recipient.').element.click();
  await recipients.choose('Groups', 'Warehouse');
  await expect(recipient.element).toHaveValue('Warehouse');
  // A typed name replaces the group that was chosen from the menu.
  await recipient.type('ben.ortiz');
  // A fraction is a number but no possible count, so it is refused before anything is sent.
  await count.type('1.5');
  await dialog.press('OK');
  await new Toast(page, 'Approvals Required value is invalid.').element.click();
  await count.type('2');
  await dialog.press('OK');
  await expect(dialog.element).toBeHidden();
  await expect.poll(() => server.calls('Document/RequestApproval')).toHaveLength(1);
  const [{ request }] = await server.calls('Document/RequestApproval');
  // A single request covers both documents, with one entry for each.
  expect(request).toHaveLength(2);
  expect(request).toMatchObject([{ NumberRequired: 2 }, { NumberRequired: 2 }]);
  // expect.anything() matches all but null and undefined, and {} matches the second entry whatever
  // it holds. So this passes only if the first entry has no notification set, as the box was left
  // alone.
  expect(request).not.toMatchObject([{ SendNotification: expect.anything() }, {}]);

  // On phones, a tap only opens a document when none is selected.
  await page.reload();
  await new DocumentPages(page).find('Nordwald Timber, invoice');
  await new ActionMenu(page, 'Actions').run('Approvals', 'Request Approval');
  // This is the number saved from the list above, not the 1 of a first request.
  await expect(count.element).toHaveValue('2');
  await recipients.choose('Users', 'ben.ortiz');
  await new CheckBox(dialog.element, 'Notify User / Group').set(true);
  await count.type('3');
  // Listens before the press so that the answer can't be missed. Awaiting it ensures that the
  // server has replied before the panel is opened again and has to show 3.
  const answer = page.waitForResponse(/RequestApproval/);
  await dialog.press('OK');
  await answer;
  await expect(dialog.element).toBeHidden();
  await new ActionMenu(page, 'Actions').run('Approvals', 'Request Approval');
  await expect(count.element).toHaveValue('3');
  await takeScreenshot(page, 'request-approval-viewer');
});

test('the open document needs an approval, and more than one', async ({ page, server }) => {
  const dialog = new SlideOut(page, 'Set Required #');
  const count = new NumericBox(dialog.element, 'Required number');
  const { titles } = new SidePanel(page);
  await new DocumentPages(page).find('Safety handbook');
  await expect(titles).toHaveText(['Content Fields']);
  const request = async () => {
    await new ActionMenu(page, 'Actions').run('Approvals', 'Request Approval');
    await new SlideOut(page, 'Request Approval').press('OK');
    await new Toast(page, 'Changes were saved').element.click();
  };
  // A server may answer with nothing.
  await server.misbehave({ operation: 'RequestApproval', body: '{"Result":null}' });
  await request();
  await request();
  // What was asked for shows at once.
  await expect(titles).toHaveText(['Approvals', 'Content Fields', 'History']);
  await new ActionMenu(page, 'Actions').run('Approvals', 'Set Required');
  await count.type('4');
  await takeScreenshot(page, 'set-required');
  const answer = page.waitForResponse(/SetApprovalsRequired/);
  await dialog.press('OK');
  await answer;
  await expect(dialog.element).toBeHidden();
  await new ActionMenu(page, 'Actions').run('Approvals', 'Set Required');
  await expect(count.element).toHaveValue('4');
  // Saves the unchanged 4. The comparison below expects one request in all, so this press must not
  // cause another.
  await dialog.press('OK');
  await expect(dialog.element).toBeHidden();
  const calls = await server.calls('Document/SetApprovalsRequired');
  expect(calls.map(({ request }) => request)).toEqual([
    { DocumentId: expect.any(String), VersionId: expect.any(String), NumberRequired: 4 },
  ]);
});
