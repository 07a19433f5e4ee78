/*
 * Runs actions of the menu on found or opened documents, fills in their dialogs and compares the
 * requests that result. The hook signs in and opens the search panel. The tests then search and
 * select rows, or open a document by its name, before they call the menu, as the actions apply to
 * what is selected or shown. The server counts its calls from the start of each test, so exact
 * numbers of them can be expected.
 */
import { configure, expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { TextBox, expectError } from './handles/fields.ts';
import { ComboBox, DropDown } from './handles/lists.ts';
import { ActionMenu } from './handles/menus.ts';
import { SlideOut, Toast } from './handles/panels.ts';
import { ResultRows, SearchPanel } from './handles/results.ts';
import { DocumentPages } from './handles/viewer.ts';
import { signIn } from './sign-in.ts';

test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  await signIn(page, baseURL!);
  await new SearchPanel(page).open();
});

test('one document gets another security class', async ({ page, server }) => {
  const results = new ResultRows(page);
  const dialog = new SlideOut(page, 'Modify Security');
  // This name looks like a point in time. It must come back as the very same text in the Name box
  // and in the request, not rewritten as a date.
  const Title = '2024-05-01T10:00:00Z';
  await new SearchPanel(page).search('Hollerbach');
  await results.select(results.rows.first());
  // Two rows are selected on purpose: the action takes a single document and has to refuse with a
  // message instead of opening its dialog.
  await results.select(results.row(Title));
  await new ActionMenu(page, 'Actions').run('Modify Security');
  await new Toast(page, 'Please select a single Folder, Inbox, Package').element.click();
  await expect(new ActionMenu(page, 'Actions').element).toBeHidden();

  // Taking the first row out leaves just the one with the odd title. A phone has a button in the
  // row for this, a desktop a checkbox.
  if (isPhone()) {
    await results.rows.first().getByRole('button').first().tap();
  } else {
    await results.rows.first().getByRole('checkbox').uncheck();
  }
  await new ActionMenu(page, 'Actions').run('Modify Security');
  await expect(new TextBox(dialog.element, 'Name').element).toHaveValue(Title);
  await expectAccessible(page);
  await new ComboBox(dialog.element, 'Security Class').choose('Personnel');
  await takeScreenshot(page, 'modify-security');
  await dialog.press('Save');
  await new Toast(page, 'Security Changed Successfully.').element.click();
  await expect(dialog.element).toBeHidden();
  await new ActionMenu(page, 'Actions').run('Modify Security');
  const box = new ComboBox(dialog.element, 'Security Class').element;
  await expect(box).toHaveValue('Personnel');
  // An empty box takes the class away again. Tab leaves the box before the save.
  await box.fill('');
  await box.press('Tab');
  await dialog.press('Save');
  await expect(new Toast(page, 'Security Changed Successfully.').element).toBeVisible();
  // The first call set the class and is skipped. The second must leave the property out
  // altogether, so an empty text or null in it would fail here.
  const [, { request }] = await server.calls('Document/SetSecurityInformation');
  expect(request).not.toHaveProperty('SecurityClassId');
  expect(request).toMatchObject({ Title });
});

test('documents are frozen, released and put into a category', async ({ page, server, errors }) => {
  test.skip(isPhone(), 'A phone offers no records management.');
  const results = new ResultRows(page);
  const freeze = new SlideOut(page, 'Freeze');
  const unfreeze = new SlideOut(page, 'UnFreeze');
  const category = new SlideOut(page, 'Record Category');
  const cutoff = new SlideOut(page, 'Set Cutoff Date');
  await new SearchPanel(page).search('invoice');
  await results.select(results.rows.nth(0));
  await results.select(results.rows.nth(1));
  await new ActionMenu(page, 'Actions').run('Records Management', 'UnFreeze');
  await expect(unfreeze.element).toContainText('Document(s) are not frozen');
  await takeScreenshot(page, 'unfreeze-none');
  await unfreeze.press('Close');

  await new ActionMenu(page, 'Actions').run('Records Management', 'Freeze');
  // Name is a list while an existing freeze is to be used, and a text box once New Freeze is
  // chosen. Hence the two kinds of handle for one label.
  await expect(new DropDown(freeze.element, 'Name').element).toHaveText(/Claim against/);
  await expectAccessible(page);
  await freeze.element.getByRole('radio', { name: 'New Freeze' }).check();
  await new TextBox(freeze.element, 'Name').type('Water damage');
  await freeze.press('Save');
  await expectError(new TextBox(freeze.element, 'Reason'), 'Reason cannot be empty');
  await takeScreenshot(page, 'freeze');
  await new TextBox(freeze.element, 'Reason').type('Insurance');
  // Only the second half of the save fails: the freeze has been created by then, but the documents
  // are not in it yet.
  await server.misbehave({ operation: 'FreezeDocuments', error: { Message: 'One is locked.' } });
  await freeze.press('Save');
  await new Toast(page, 'One is locked.').element.click();
  await freeze.press('Save');
  await expect(freeze.element).toBeHidden();
  // The repeated save must go on with the freeze that exists already. Two calls here would mean
  // two freezes called Water damage.
  expect(await server.calls('Administration/CreateFreeze')).toHaveLength(1);

  await new ActionMenu(page, 'Actions').run('Records Management', 'UnFreeze');
  await expect(new DropDown(unfreeze.element, 'Name').element).toHaveText(/Water damage/);
  await takeScreenshot(page, 'unfreeze');
  await unfreeze.press('Save');

  await new ActionMenu(page, 'Actions').run('Records Management', 'Record Category');
  await category.press('Save');
  const box = new ComboBox(category.element, 'Record Category');
  await expectError(box, 'Please select at least 1 Record Category');
  await box.choose('Business letters, six years');
  await category.press('Save');
  await expect(category.element).toBeHidden();
  await expect.poll(() => server.calls('Document/UpdateManySlim')).toHaveLength(1);

  // The list hears of that while the next dialog is open.
  const refresh = page.waitForResponse((response) => response.url().endsWith('/Search'));
  // Opening the dialog right away lets the new search results arrive behind it. The test waits for
  // their whole answer before it saves.
  await new ActionMenu(page, 'Actions').run('Records Management', 'Set Cutoff Date');
  await (await refresh).finished();
  const save = page.waitForResponse((response) => response.url().endsWith('/UpdateManySlim'));
  await cutoff.press('Save');
  // Both documents must still be selected after the list was refreshed, so the answer has two
  // results.
  expect((await (await save).json()).Result.ResultByVerId).toHaveLength(2);
  errors.length = 0;
});

// Both texts mean 5 March 2024. Read with the month first, 05/03/2024 would become 3 May, and the
// request at the end would differ.
for (const [formats, typedDate] of [
  ['fr-CA', '2024-03-05'],
  ['en-GB', '05/03/2024'],
] as const) {
  test(`a cut-off date that is set in French by ${formats} reaches the server as ever`, async ({
    page,
    server,
  }) => {
    test.skip(isPhone(), 'A phone offers no records management.');
    const dialog = new SlideOut(page, 'Définir la date de fermeture');
    await new DocumentPages(page).find('Safety handbook');
    // The language goes into the stored settings, whose other entries are kept, while the formats
    // are configured apart from it. So the labels are French in both runs, and only the way to
    // write a date varies.
    await page.evaluate(() => {
      const settings = JSON.parse(localStorage.getItem('appData')!);
      localStorage.setItem('appData', JSON.stringify({ ...settings, languageLocaleId: 'fr-CA' }));
    });
    await configure(page, { 'ox.intl': { currentLocaleId: formats } });
    // The page has to start again to take up both settings.
    await page.reload();
    await new ActionMenu(page, 'Actions').run(
      'Gestion des archives',
      'Définir la date de fermeture',
    );
    const date = new TextBox(dialog.element, 'Date');
    const time = new TextBox(dialog.element, 'Heure');
    await date.type(typedDate);
    await date.element.press('Tab');
    await time.type('14:07:03');
    await time.element.press('Tab');
    await takeScreenshot(page, 'cutoff-date');
    await dialog.press('Enregistrer');
    await expect(dialog.element).toBeHidden();
    await expect.poll(() => server.calls('Document/UpdateManySlim')).toHaveLength(1);
    const [{ request }] = await server.calls('Document/UpdateManySlim');
    // The server gets one fixed form, whatever was typed: 14:07:03 turns into 2:07:3 PM, where the
    // seconds lose their zero, and the date has the month first, as 3/05/2024.
    expect(request).toMatchObject([{ CutoffDate: '3/05/2024 2:07:3 PM' }]);
  });
}
