/*
 * Works the search panel with conditions, saved searches, lists and folders, and checks what the
 * page shows and what the server is asked. The hook signs in, and each test then opens the panel,
 * states its criteria and presses a button. It waits for a visible result before it reads the
 * calls, since they are counted at that moment. Handles are often made at the top, before their
 * element exists, and are used again after a reload. Failures are ordered from the server just
 * before the step that is to meet them.
 */
import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button, CheckBox, DatePicker, TextBox } from './handles/fields.ts';
import { ComboBox, Tree } from './handles/lists.ts';
import { MenuPanel, SideBar } from './handles/menus.ts';
import { MessagePanel, SlideOut, TabStrip, Toast } from './handles/panels.ts';
import { ResultRows, SearchCondition, SearchPanel } from './handles/results.ts';
import { signIn } from './sign-in.ts';

// This zone is six hours behind UTC, so midnight of a chosen day is 06:00 in the requests. With
// UTC, a forgotten conversion would go unnoticed.
test.use({ timezoneId: 'America/Mexico_City' });

test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  await signIn(page, baseURL!);
});

test('two conditions on fields are stated by keys alone, and both hold', async ({
  page,
  server,
}) => {
  const panel = new SearchPanel(page);
  // The second condition doesn't exist yet. Conditions are told apart by their position, counted
  // from 0.
  const [amount, paid] = [new SearchCondition(panel, 0), new SearchCondition(panel, 1)];
  const addCondition = new Button(panel.element, 'Search Fields').element;
  const { keyboard } = page;
  await panel.open();
  // Tab is pressed as often as it takes. If the button can't be reached by keys, the loop ends
  // with the timeout of the test.
  while (!(await addCondition.evaluate((button) => button === document.activeElement))) {
    await keyboard.press('Tab');
  }
  await keyboard.press('Enter');
  await expect(amount.field.element).toBeFocused();
  // The first letters are enough to find the field, and Enter takes it. Tab moves on to the
  // operator, where the same is done with its own first letters.
  await keyboard.type('Net A');
  await keyboard.press('Enter');
  await keyboard.press('Tab');
  await keyboard.type('Gr');
  await keyboard.press('Enter');
  await keyboard.press('Tab');
  await keyboard.type('a lot');
  await keyboard.press('Enter');
  await expect(amount.element.getByText('Decimal value is invalid')).toBeVisible();
  // The focus has stayed in the refused box, so selecting all lets the next text replace the old
  // one.
  await keyboard.press('ControlOrMeta+a');
  await keyboard.type('2,000');
  await expect(amount.element.getByText('invalid')).toBeHidden();

  await addCondition.press('Enter');
  await expect(paid.field.element).toBeFocused();
  // Enter in the search box starts the search, but the second condition is still empty and must
  // stop it.
  await panel.searchBox.element.press('Enter');
  await expect(paid.element.getByText('Please finish or delete these criteria')).toBeVisible();
  // Another operator begins with today, and the box must say so.
  await paid.field.choose('Invoice Date');
  const date = new DatePicker(paid.element, 'Value').element;
  // This text doesn't fit the pattern below, so a match proves that the new operator has put a
  // date in its place.
  await date.fill('31 March');
  await paid.operator.choose('Before');
  await expect(date).toHaveValue(/^\d+\/\d+\/\d+$/);
  await paid.field.choose('Paid');
  await new ComboBox(paid.element, 'Value').choose('False');
  await expectAccessible(page);
  await takeScreenshot(page, 'search-conditions');
  await new Button(panel.element, 'Search').press();
  await expect(new ResultRows(page).row('invoice')).toBeVisible();
  // This takes the first call, so the search that was stopped must not have sent one.
  const [{ request }] = await server.calls('Search/Search');
  // The number loses its separator, from 2,000 to 2000, and values travel as text, even False. A
  // list of another length would not match, so there are these two conditions and no more.
  expect(request).toMatchObject({
    FieldedCriteria: [
      { SearchOperator: 5, DatabaseFieldValue: '2000', Type: 'Decimal' },
      { SearchOperator: 1, DatabaseFieldValue: 'False', Type: 'Boolean' },
    ],
  });
});

test('a search with a date is kept, changed, found after a reload and deleted in Spanish', async ({
  page,
  server,
  errors,
}) => {
  await new SideBar(page).open('Account');
  await new ComboBox(page, 'Language').choose('español (México)');
  await expect(page.getByRole('heading', { name: 'Inicio' })).toBeVisible();
  await page.goto('/#/retrieve');
  const panel = new SlideOut(page, 'Buscar').element;
  const name = new ComboBox(panel, 'Búsqueda guardada');
  const date = new DatePicker(panel, 'Valor');
  const save = new Button(panel, 'Guardar');
  // Gives undefined if the operation was never called, which then fails the comparison.
  const lastRequest = async (operation: string) =>
    (await server.calls(`Search/${operation}`)).at(-1)?.request;
  // The expected condition, where 8 is what the operator Antes de is sent as.
  const withDate = (DatabaseFieldValue: string) => ({
    FieldedCriteria: [{ SearchOperator: 8, DatabaseFieldValue }],
  });
  await new Button(panel, 'Campos de búsqueda').press();
  await new ComboBox(panel, 'Campo').choose('Created');
  await new ComboBox(panel, 'Operador').choose('Antes de');
  // The day comes first here, so this is 4 March. Its midnight in Mexico City is sent as
  // 2026-03-04T06:00:00.000Z.
  await date.type('04/03/2026');
  await name.element.click();
  const selected = () => page.evaluate(() => getSelection()!.toString());
  // The click selects the whole name. Typing before that would add to the old text instead of
  // replacing it.
  await expect.poll(selected).toBe('-- Nueva --');
  await page.keyboard.type('Antes de marzo');
  await save.press();
  // The button is off while nothing is left to save, which tells that the server has answered.
  await expect(save.element).toBeDisabled();
  await expect(name.element).toHaveValue('Antes de marzo');
  const first = withDate('2026-03-04T06:00:00.000Z');
  expect(await lastRequest('CreateSavedSearch')).toMatchObject(first);

  await date.type('05/03/2026');
  // A failed update must not count as saved: the button has to stay usable for the second press.
  await server.misbehave({
    operation: 'Search/UpdateSavedSearch',
    error: { Message: 'The disk is full.' },
  });
  await save.press();
  await new Toast(page, 'The disk is full.').element.click();
  await save.press();
  await expect(save.element).toBeDisabled();
  const changed = withDate('2026-03-05T06:00:00.000Z');
  expect(await lastRequest('UpdateSavedSearch')).toMatchObject(changed);
  await takeScreenshot(page, 'search-saved');

  await page.reload();
  await name.choose('Antes de marzo');
  // The stored instant must turn back into the same day, neither one off nor with day and month
  // exchanged.
  await expect(date.element).toHaveValue('05/03/2026');
  await new Button(panel, 'Buscar').press();
  await expect(new ResultRows(page).rows.first()).toBeVisible();
  expect(await lastRequest('Search')).toMatchObject(changed);

  await page.getByRole('link', { name: 'Editar búsqueda' }).click();
  await new Button(panel, 'Eliminar').press();
  await new Button(page, 'Sí').press();
  await expect(name.element).toHaveValue('-- Nueva --');
  await expect(date.element).toBeHidden();
  // The deleted search must be gone from the list as well, not just from the box.
  await name.element.fill('Antes');
  await expect(page.getByRole('option')).toHaveCount(0);
  errors.length = 0;
});

test('neither a typed name nor a look at saved searches costs what stands in the panel', async ({
  page,
  server,
}) => {
  const panel = new SearchPanel(page);
  const name = new ComboBox(panel.element, 'Saved Search').element;
  const save = new Button(panel.element, 'Save');
  await panel.open();
  await panel.searchBox.type('oak table');
  await name.focus();
  // The arrow keys show names of the list in the box. Escape and Tab after them take none of
  // these, so the box returns to its former name and the panel keeps its text.
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('ArrowDown');
  await expect(name).not.toHaveValue('-- New --');
  await page.keyboard.press('Escape');
  await page.keyboard.press('Tab');
  await expect(name).toHaveValue('-- New --');

  // It differs from the existing name by one capital only, and must be recognised as the same.
  await name.fill('new this month');
  await save.press();
  await expect(page.getByText('There is a saved search "New this month" already.')).toBeVisible();
  await takeScreenshot(page, 'search-replace');
  // No leaves everything as it was, so the same save can be tried again right away.
  await new Button(page, 'No').press();
  await expect(panel.searchBox.element).toHaveValue('oak table');
  await save.press();
  await new Button(page, 'Yes').press();
  await expect(save.element).toBeDisabled();
  // Yes replaces the search that has the name, in the new spelling. Hence there is an update and
  // no creation.
  const [{ request }] = await server.calls('Search/UpdateSavedSearch');
  expect(request).toMatchObject({ Name: 'new this month', TextCriteria: 'oak table' });
  expect(await server.calls('Search/CreateSavedSearch')).toEqual([]);
});

test('a text that no list has stops the search', async ({ page, server }) => {
  const panel = new SearchPanel(page);
  const { element, field } = new SearchCondition(panel, 0);
  await panel.open();
  await new Button(panel.element, 'Search Fields').press();
  await field.choose('Workflow Assignee');
  const value = new ComboBox(element, 'Value').element;
  const contentType = new ComboBox(panel.element, 'Content Type').element;
  await value.fill('zzz');
  await new Button(panel.element, 'Search').press();
  await expect(element.getByText('List value is invalid')).toBeVisible();
  // The refused text stays, so that it can be corrected.
  await expect(value).toHaveValue('zzz');
  // Empty is allowed where an unknown text is not: the last search goes through with this box left
  // empty.
  await value.fill('');
  await value.press('Tab');
  await new Button(panel.element, 'Content Type').press();
  await contentType.fill('zzz');
  await new Button(panel.element, 'Search').press();
  await expect(panel.element.getByText('Content Type value is invalid')).toBeVisible();
  await takeScreenshot(page, 'search-refused');
  await contentType.fill('');
  await contentType.press('Tab');
  await new Button(panel.element, 'Search').press();
  await expect(panel.element).toBeHidden();
  // Three presses, but one call: the two refused ones must stop before the server is asked.
  expect(await server.calls('Search/Search')).toHaveLength(1);
});

test('a saved search of another client shows what it asks for', async ({
  page,
  baseURL,
  server,
}) => {
  const panel = new SearchPanel(page);
  const { element, operator } = new SearchCondition(panel, 0);
  const name = new ComboBox(panel.element, 'Saved Search');
  const value = new ComboBox(element, 'Value');
  const contentType = new ComboBox(panel.element, 'Content Type');
  // Types the beginning of Not Available, expects no such option and empties the box again. The
  // words only stand for something the lists here lack, so nobody may choose them.
  const expectNotOffered = async () => {
    await new Button(panel.element, 'Content Type').press();
    await contentType.element.fill('Not');
    await expect(page.getByRole('option', { name: 'Not Available' })).toHaveCount(0);
    await contentType.element.fill('');
    await contentType.element.press('Tab');
  };
  await new SideBar(page).open('Account');
  // The saved searches used here are reached from another account than the one of the hook.
  await new Button(page, 'Logout').press();
  await signIn(page, baseURL!, 'lukas.brandt');
  await panel.open();
  await name.choose('From the old archive');
  // What has no entry in the lists is named as Not Available. Empty boxes would look as if the
  // search had no such limits.
  await expect(new TextBox(panel.element, 'Look In').element).toHaveValue('Not Available');
  await expect(value.element).toHaveValue('Not Available');
  await expect(operator.element).toBeHidden();
  await expect(contentType.element).toHaveValue('Not Available');

  await panel.element.getByRole('link', { name: 'Clear' }).click();
  await expectNotOffered();
  await name.choose('From the old archive');
  // This replaces the old search without clearing the panel first, so what was unavailable in it
  // must not linger.
  await name.choose('Not by Ben Ortiz');
  await expectNotOffered();
  await expect(operator.element).toHaveValue('Does Not Equal');
  await expect(value.element).toHaveValue('ben.ortiz');
  await takeScreenshot(page, 'search-not-by');
  // The operator of a loaded search can be changed like any other, and Equals is sent as 1.
  await operator.choose('Equals');
  await value.choose('ben.ortiz');
  await new Button(panel.element, 'Search').press();
  await expect(panel.element).toBeHidden();
  const [{ request }] = await server.calls('Search/Search');
  expect(request).toMatchObject({ FieldedCriteria: [{ SearchOperator: 1 }] });
});

test('a search that is stopped shows why, wherever that stands', async ({ page }) => {
  const panel = new SearchPanel(page);
  const reason = panel.element.getByText('Please finish or delete these criteria').first();
  const search = new Button(panel.element, 'Search');
  await panel.open();
  // Five unfinished conditions make the panel long, so the page has to scroll to show the reason.
  for (let count = 0; count < 5; count++) {
    await new Button(panel.element, 'Search Fields').press();
  }
  await search.press();
  await expect(reason).toBeInViewport();
  // This folds away the part with the reason in it. The next search has to unfold it again, or
  // nobody would see why it stopped.
  await panel.element.getByText('Advanced', { exact: true }).click();
  await expect(reason).toBeHidden();
  await search.press();
  await expect(reason).toBeInViewport();
});

test('the panel opens from the favourites, and with the search that found the rows', async ({
  page,
}) => {
  const panel = new SearchPanel(page);
  const menu = new MenuPanel(page);
  await menu.open();
  await new Button(page, 'Favorite Search').press();
  await new TabStrip(page).choose('Favorites');
  await menu.choose('Search');
  await expect(panel.searchBox.element).toBeFocused();
  // The panel opens over the home page and leaves its address alone.
  await expect(page).toHaveURL(/#\/home$/);
  await panel.search('contract');
  await expect(new ResultRows(page).row('contract')).toBeVisible();
  await page.reload();
  await page.getByRole('link', { name: 'Edit Search' }).click();
  // The text comes back with the star that the search has given it.
  await expect(panel.searchBox.element).toHaveValue('contract*');
  await expect(panel.searchBox.element).toBeFocused();
  // Typing at once replaces the old text, so it must be selected along with getting the focus.
  await page.keyboard.type('supply');
  await expect(panel.searchBox.element).toHaveValue('supply');
});

test('a search looks into a folder, which is opened again after a failure', async ({
  page,
  server,
  errors,
}) => {
  const panel = new SearchPanel(page);
  const folders = new SlideOut(page, 'Folder Filter');
  const tree = new Tree(folders.element, 'Folder Filter');
  await page.goto('/#/retrieve');
  // The first failure meets the loading of the tree itself, the second one below the opening of a
  // single folder.
  await server.misbehave({ operation: 'Folder/GetChildren', error: { Message: 'Not yet.' } });
  await new Button(panel.element, 'Folder Filter').press();
  await new Toast(page, 'Not yet.').element.click();
  await tree.toggle('Folders');
  await server.misbehave({ operation: 'Folder/GetChildren', error: { Message: 'No answer.' } });
  await tree.toggle('Customers');
  await new Toast(page, 'No answer.').element.click();
  // The folder has to close again after the failure. Otherwise the next toggle would close it
  // instead of asking once more.
  await expect(tree.row('Customers')).toHaveAttribute('aria-expanded', 'false');
  await tree.toggle('Customers');
  await tree.row('Café Morgenrot').click();
  // The top node can't be chosen. The refusal must leave the earlier choice in place.
  await tree.row('Folders').click();
  await new Toast(page, 'Please select any other child node').element.click();
  await expect(tree.row('Café Morgenrot')).toHaveAttribute('aria-selected', 'true');
  await expectAccessible(page);
  await takeScreenshot(page, 'folder-filter');
  await folders.press('OK');

  await expect(new TextBox(panel.element, 'Look In').element).toHaveValue('Café Morgenrot');
  await new CheckBox(panel.element, 'Include Sub-folders').set(true);
  await takeScreenshot(page, 'search-folder');
  await new Button(panel.element, 'Search').press();
  await expect(new ResultRows(page).row('Café Morgenrot')).toBeVisible();
  const [{ request }] = await server.calls('Search/Search');
  // The name is for people and the identifier for the server. Its value doesn't matter here, only
  // that there is one.
  expect(request).toMatchObject({
    ContainerName: 'Café Morgenrot',
    FolderId: expect.any(String),
    IncludeSubFolders: true,
  });
  errors.length = 0;
});

test('a saved search runs at the start, and recent ones are taken up again', async ({
  page,
  server,
  errors,
}) => {
  const panel = new SearchPanel(page);
  const results = new ResultRows(page);
  const recent = panel.element.getByRole('list', { name: 'Recent Searches' });
  const name = new ComboBox(panel.element, 'Saved Search').element;
  // Stores which search is to run at the start. The page reads that when it loads, and a new hash
  // alone doesn't load it, hence the reload.
  const begin = async (id: string) => {
    await server.setPreference('searchDefault', id);
    await page.goto('/#/retrieve');
    await page.reload();
  };
  await begin('f9000000-0000-4000-8000-000000000005');
  await expect(results.row('invoice')).toBeVisible();
  const [{ request }] = await server.calls('Search/Search');
  // Nobody pressed Search: the first call comes from the start itself.
  expect(request).toMatchObject({ Name: 'Invoices of three months' });

  await page.getByRole('link', { name: 'Edit Search' }).click();
  await expect(name).toHaveValue('Invoices of three months');
  await page.getByRole('link', { name: 'Clear' }).click();
  await panel.search('delivery');
  await page.getByRole('link', { name: 'Edit Search' }).click();
  // The search that was run last stands on top.
  await expect(recent.getByRole('listitem').first()).toHaveText('delivery*');
  await recent.getByText('oak*').click();
  await expect(panel.searchBox.element).toHaveValue('oak*');
  // Under a name it becomes another search, beside the recent one.
  await new CheckBox(panel.element, 'Incl. Cols.').set(true);
  await name.fill('Oak');
  // With this type the page asks whether to go on, and OK carries the operation out after all.
  // Other failures only show a toast. Saving, changing and deleting are each met by it once.
  const error = {
    Message: 'Somebody else has one of this name. Save it all the same?',
    Type: 'Maravel.Framework.DataContracts.OverridableException',
  };
  await server.misbehave({ operation: 'CreateSavedSearch', error });
  await name.press('Enter');
  await name.press('Enter');
  await new MessagePanel(page, error.Message).answer('OK');
  await expect(new Button(panel.element, 'Delete').element).toBeEnabled();
  const [created] = await server.calls('Search/CreateSavedSearch');
  // The columns are sent as one text of JSON, so a part of it is looked for.
  expect(created.request).toMatchObject({
    Name: 'Oak',
    TextCriteria: 'oak*',
    SavedSearchType: 0,
    Columns: expect.stringContaining('"field":"keywords"'),
  });
  // The recent search only lent its criteria. Its identifier in the request would tie the new one
  // to it.
  expect(created.request).not.toHaveProperty('Id');
  await panel.searchBox.type('elm');
  await server.misbehave({ operation: 'UpdateSavedSearch', error });
  await new Button(panel.element, 'Save').press();
  await new MessagePanel(page, error.Message).answer('OK');
  await server.misbehave({ operation: 'DeleteSavedSearch', error });
  await new Button(panel.element, 'Delete').press();
  await new Button(page, 'Yes').press();
  await new MessagePanel(page, error.Message).answer('OK');
  await expect(name).toHaveValue('-- New --');

  // Somebody may have deleted it.
  await begin('f9000000-0000-4000-8000-000000000099');
  await expect(panel.searchBox.element).toBeFocused();
  if (isPhone()) {
    // Twice the size leaves half the room.
    await page.setViewportSize({ width: 195, height: 422 });
    await new ComboBox(panel.element, 'Saved Search').choose('New this month');
    await takeScreenshot(page, 'search-panel-large');
    // The difference is what sticks out sideways: 0 means that nobody has to scroll across.
    const width = await panel.element.evaluate(
      ({ scrollWidth, clientWidth }) => scrollWidth - clientWidth,
    );
    expect(width).toBe(0);
    // The button that stays in sight doesn't cover what gets the focus.
    const search = new Button(panel.element, 'Search').element;
    await panel.searchBox.element.focus();
    // Compares the lower edge of what has the focus with the upper edge of the button. An end at
    // 400 with the button from 380 counts as covered. The button itself is left out, as it would
    // always cover itself.
    const isCovered = () =>
      search.evaluate((button) => {
        const { bottom } = document.activeElement!.getBoundingClientRect();
        return document.activeElement !== button && bottom > button.getBoundingClientRect().top;
      });
    // Goes through every stop up to the button and checks each one, since a single covered field
    // would be enough to lose sight of the focus.
    while (!(await search.evaluate((button) => button === document.activeElement))) {
      await page.keyboard.press('Tab');
      expect(await isCovered()).toBe(false);
    }
  }
  errors.length = 0;
});
