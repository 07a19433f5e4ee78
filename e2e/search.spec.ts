/*
 * Drives search and its result list through a real browser, checking what is shown and, in many
 * tests, which requests reached the server. The hook below puts every test at the same start:
 * signed in, with the search panel open and nothing searched yet. From there the handles do the
 * typing and clicking, while the `server` fixture records calls and can hold or fail chosen
 * operations. A hold lasts until `recover()`, so assertions between the two see the page while it
 * waits. `isPhone()` splits the suite, since phones and desktops differ in sorting, paging and
 * layout, and some tests run on just one of them.
 */
import type { Locator } from '@playwright/test';
import { columnOf, fieldNamed } from '../sample-server/company/fields.ts';
import {
  expect,
  expectAccessible,
  isPhone,
  takeScreenshot,
  test,
  waitForDropped,
} from './fixtures.ts';
import { Button, CheckBox, SearchBox, TextBox } from './handles/fields.ts';
import { Finger, centreOf } from './handles/finger.ts';
import { stretchFirstMoments } from './handles/first-moments.ts';
import { Grid } from './handles/grid.ts';
import { ComboBox, DragDropList, DropDown } from './handles/lists.ts';
import { ActionMenu, ContextMenu, SideBar, Toolbar } from './handles/menus.ts';
import { SlideOut, Toast } from './handles/panels.ts';
import { DocumentPreview, ResultRows, SearchPanel } from './handles/results.ts';
import { FieldsPanel } from './handles/viewer.ts';
import { WorkflowQueue } from './handles/workflow.ts';
import { signIn } from './sign-in.ts';

test.beforeEach(async ({ page, baseURL }) => {
  // The order matters: signing in needs a loaded page, and the panel can be opened only by a
  // signed-in user.
  await page.goto('/');
  await signIn(page, baseURL!);
  await new SearchPanel(page).open();
});

test('a word brings rows, and the way back from a document the same ones', async ({
  page,
  server,
}) => {
  const results = new ResultRows(page);
  await expectAccessible(page);
  await takeScreenshot(page, 'search-panel');
  await results.find('invoice');
  // Read before leaving the list, so that the count after coming back can be compared with it.
  const count = await results.count.textContent();
  // Takes the first recorded call. The typed word `invoice` is expected to go out as `invoice*`, a
  // search for words that begin with it.
  const [{ request }] = await server.calls('Search/Search');
  expect(request).toMatchObject({ TextCriteria: 'invoice*', SaveAsRecent: true, Start: 0 });
  await expectAccessible(page);
  await takeScreenshot(page, 'results');

  await results.scrollFar();
  // A negative index counts from the end, so this is the fifth row from the bottom. Only a row far
  // down can show that the scroll position is restored; a row at the top would be in view anyway.
  const title = (await results.rows.nth(-5).textContent())!;
  await results.open(results.row(title));
  await expect(page).toHaveURL(/#\/viewer\/documentversion\?Id=/);
  await page.goBack();
  await expect(results.row(title)).toBeInViewport();
  await expect(results.count).toHaveText(count!);
  // Still one call after going back: the list was kept, not fetched a second time.
  expect(await server.calls('Search/Search')).toHaveLength(1);
});

test('the newest search wins, and one that fails leaves the rows', async ({
  page,
  server,
  errors,
}) => {
  const results = new ResultRows(page);
  const panel = new SearchPanel(page);
  await results.find('invoice');

  // Not awaited here on purpose. The listener has to be in place before the request it waits for
  // is superseded; the promise is awaited once the second search has been sent.
  const dropped = waitForDropped(page, 'Search');
  await server.hold('Search/Search', () => panel.search('zzz'));
  await panel.search('contract');
  await dropped;
  // This is checked before `recover()`, so `contract` must get its answer while `zzz` is still
  // held.
  await expect(results.row('contract')).toBeVisible();
  const count = await results.count.textContent();
  await server.recover();

  // Two kinds of failure follow. An error with a message shows that message in the toast, whereas
  // a false result further down shows the general text. Both must leave the `contract` rows and
  // their count alone.
  await server.misbehave({ operation: 'Search/Search', error: { Message: 'The index is gone.' } });
  await panel.search('oak');
  // It lies over the top of a phone until it is tapped.
  await new Toast(page, 'The index is gone.').element.click();
  await page.getByRole('link', { name: 'Edit Search' }).click();
  // The box keeps the word of the failed search, so the user can correct or repeat it.
  await expect(panel.searchBox.element).toHaveValue('oak');
  await server.misbehave({ operation: 'Search/Search', falseResult: true });
  await panel.search('oak');
  await new Toast(page, 'An error has occurred.').element.click();
  await expect(results.row('contract')).toBeVisible();
  await expect(results.count).toHaveText(count!);

  // Who leaves before the answer is there finds it on coming back.
  await server.hold('Search/Search', () => panel.search('invoice'));
  await takeScreenshot(page, 'results-outdated');
  await page.goto('/#/home');
  // Leaving has to be complete before the server is released, or the answer might still arrive
  // while the results are on screen.
  await expect(results.element).toBeHidden();
  await server.recover();
  await page.goto('/#/retrieve');
  await expect(results.row('invoice')).toBeVisible();

  // An empty answer is a proper answer: it shows `Nothing found` and a count of 0. It also clears
  // the rows, so the failure that follows has no older rows to fall back on.
  await panel.search('zzz');
  await expect(results.element.getByText('Nothing found')).toBeVisible();
  await expect(results.count).toHaveText('0 Item(s) found');
  await expect(results.rows).toHaveCount(0);
  await takeScreenshot(page, 'results-none');
  // Whoever sees no rows must be able to tell a failure from an answer.
  await server.misbehave({ operation: 'Search/Search', status: 500 });
  await panel.search('contract');
  const tryAgain = new Button(results.element, 'Try again');
  await expect(tryAgain.element).toBeVisible();
  // A count of 0 here would pass the failure off as an answer. It must also stay hidden while the
  // retry is under way, which is why the retry is held below.
  await expect(results.count).toBeHidden();
  await takeScreenshot(page, 'results-missing');
  await server.hold('Search/Search', () => tryAgain.press());
  await expect(results.count).toBeHidden();
  await server.recover();
  await expect(results.row('contract')).toBeVisible();
  // Makes `zzz` the last search, so that the count of 0 after the reload can come only from
  // repeating it, not from the `contract` search before.
  await panel.search('zzz');
  await expect(results.count).toHaveText('0 Item(s) found');
  // The page starts anew with the last search.
  await page.reload();
  await expect(results.count).toHaveText('0 Item(s) found');
  // Setting the length empties the shared array in place; the fixture keeps its reference to it.
  // The failures collected there were provoked by this test.
  errors.length = 0;
});

// Edits and then deletes a document, the first from another screen and the second from the list
// itself. After each, the test returns to the results without searching again, so a stale list
// would show the old title or the old count.
test('what has changed while the results were out of sight is right when they are back', async ({
  page,
}) => {
  const results = new ResultRows(page);
  const queue = new WorkflowQueue(page);
  const fields = new FieldsPanel(page);
  await results.find('Nordwald Timber');
  // `parseInt` reads the leading digits and stops at the first other character, so `12 Item(s)
  // found` gives 12.
  const total = Number.parseInt((await results.count.textContent())!);
  await page.goto('/#/workflow');
  await expect(queue.workflow).toHaveText('All');
  await queue.list.open(queue.list.row('Nordwald Timber'));
  await new TextBox(fields.element, 'Title').type('Nordwald Timber, corrected');
  await fields.save.press();
  // The button going disabled tells that the save is done. Navigating earlier could leave before
  // the change is stored.
  await expect(fields.save.element).toBeDisabled();
  await page.goto('/#/retrieve');
  await expect(results.row('corrected')).toBeVisible();

  await results.select(results.row('corrected'));
  await new ActionMenu(page, 'Actions').run('Delete');
  await new SlideOut(page, 'Delete').press('OK');
  // Waits for the question to close, so that the navigation does not overtake the deletion.
  await expect(new SlideOut(page, 'Delete').element).toBeHidden();
  await page.goto('/#/home');
  await expect(results.element).toBeHidden();
  await page.goto('/#/retrieve');
  await expect(results.count).toHaveText(`${total - 1} Item(s) found`);
  await expect(results.row('corrected')).toBeHidden();
});

test('the keys go on in the found rows, and open one of them', async ({ page }) => {
  test.skip(isPhone(), 'A phone has no keys.');
  const results = new ResultRows(page);
  const { keyboard } = page;
  // A locator is evaluated anew at each use, so this one follows the focus from row to row.
  const active = results.rows.filter({ has: page.locator(':focus') });
  await results.find('invoice');
  // Row indexes in ARIA start at 1 and the header row takes that one, so 2 is the first found row.
  // One `ArrowDown` leads to 3, the index expected again after coming back.
  await expect(active).toHaveAttribute('aria-rowindex', '2');
  await takeScreenshot(page, 'results-keys');
  await keyboard.press('ArrowDown');
  // The third cell holds the title, after the checkbox and the type. It has to be read before
  // Enter, because the focus then leaves the row and `active` matches nothing.
  const title = await active.getByRole('gridcell').nth(2).textContent();
  await keyboard.press('Enter');
  await expect(page).toHaveURL(/#\/viewer\/documentversion\?Id=/);
  // Screen readers tell this, and go on in the new screen.
  const announcement = page.locator('.cdk-live-announcer-element');
  await expect(announcement).toHaveText(title!.trim());
  // One pixel wide: present for screen readers, but not to be seen.
  await expect(announcement).toHaveCSS('width', '1px');
  await expect(page.locator('app-viewer :focus')).toBeAttached();
  await page.goBack();
  await expect(active).toHaveAttribute('aria-rowindex', '3');
  await new SearchPanel(page).search('zzz');
  // With no rows to go to, the focus lands inside the first named column header instead of getting
  // lost.
  await expect(page.getByRole('columnheader', { name: 'Type' }).locator(':focus')).toBeVisible();
  await results.find('invoice');
  await expect(active).toHaveAttribute('aria-rowindex', '2');
});

test('selected rows are opened by an action', async ({ page }) => {
  const results = new ResultRows(page);
  const actions = new SlideOut(page, 'Actions').element;
  await results.find('invoice');
  await results.select(results.rows.first());
  if (isPhone()) {
    await results.select(results.rows.nth(1));
  }
  await takeScreenshot(page, 'results-selected');
  await new Toolbar(page).choose('Actions');
  await expect(actions.getByText('Column Chooser')).toBeVisible();
  await takeScreenshot(page, 'results-actions');
  // Without `exact`, the text would also match longer entries that contain "view", in any case.
  await actions.getByText('View', { exact: true }).click();
  await expect(page).toHaveURL(/#\/viewer\/documentversion\?Id=/);
  await expect(actions).toBeHidden();
});

test('a list is sorted, and read to its end, in the language of its user', async ({
  page,
  server,
}) => {
  const results = new ResultRows(page);
  // Browsers and the server have their own ideas of where accents belong.
  const first = isPhone() ? 'Anna Keller' : 'Árajánlat';
  await new SearchPanel(page).search('a');
  await expect(results.rows.first()).toBeVisible();
  // A desktop loads at most 500 rows and says so, as in `500 of 1234 Item(s)`. A phone shows just
  // the total, because it fetches further rows while scrolling.
  await expect(results.count).toHaveText(isPhone() ? /^\d+ Item/ : /^500 of \d+ Item/);
  if (isPhone()) {
    // The first of them stands in the upper quarter of the screen.
    expect((await results.rows.first().boundingBox())!.y).toBeLessThan(844 / 4);
    // Choosing a column sorts in descending order at first; pressing `Descending` then flips it.
    // That makes two requests, both listed below.
    await new DropDown(page, 'Sort By').choose('Title');
    await new Button(page, 'Descending').press();
    await expect(new Button(page, 'Ascending').element).toBeVisible();
    await expect(results.rows.first()).toContainText(first);
    const tryAgain = new Button(results.element, 'Try again');
    // Scrolls a step and reports whether the button has come into being. Polling repeats it until
    // the end of the loaded rows is reached and the next page has failed.
    const findEnd = async () => {
      await page.locator('main').evaluate((element) => element.scrollBy(0, 3000));
      return tryAgain.element.isVisible();
    };
    // Set only after the ascending list is there, so that the failure hits the request for the
    // next page and not the first one.
    await server.misbehave({ operation: 'Search/Search', falseResult: true });
    await expect.poll(findEnd, { intervals: [100] }).toBe(true);
    await tryAgain.press();
    // Five calls: the first search, title descending, title ascending, the failed page from 500,
    // and the same page again. The retry must ask for `Start: 500` once more, neither skipping
    // rows nor starting over. Polling is needed because the press returns before the request is
    // recorded.
    await expect.poll(() => server.calls('Search/Search')).toHaveLength(5);
    const calls = await server.calls('Search/Search');
    expect(calls.map(({ request }) => request)).toMatchObject([
      { Start: 0, SortBy: 'modified' },
      { Start: 0, SortBy: 'title', SortOrder: 'desc' },
      { Start: 0, SortBy: 'title', SortOrder: 'asc' },
      { Start: 500, SortBy: 'title', SortOrder: 'asc' },
      { Start: 500, SortBy: 'title', SortOrder: 'asc' },
    ]);
  } else {
    const grid = new Grid(page, 'Search');
    await grid.sortBy('Title');
    await expect(results.rows.first()).toContainText(first);
    await grid.tickAll();
    // Ticking all covers the loaded rows, not everything found, and the user is told so.
    await expect(page.getByText('Selected the first 500 Records.')).toBeVisible();
  }
  await new SideBar(page).open('Account');
  await new ComboBox(page, 'Language').choose('español (México)');
  // Waits until the new language is in use before the side bar is closed. Being attached is
  // enough, since the text need not be visible at that moment.
  await expect(page.getByText('Editar búsqueda')).toBeAttached();
  await page.keyboard.press('Escape');
  await expect(results.rows.first()).toContainText(first);
  await takeScreenshot(page, 'results-spanish');
});

test('titles, amounts and dates are shown, sorted and copied as what they are', async ({
  context,
  page,
  server,
}) => {
  const fieldOf = (name: string) => columnOf(fieldNamed(name));
  // Clients have stored what the first row looked like, and sometimes nothing.
  const columns = [
    { field: 'Id', title: 'Id', hidden: true },
    { field: 'title', title: 'Title', filter: 'date' },
    null,
    { field: fieldOf('Net Amount'), title: 'Net Amount', width: 120 },
    { field: fieldOf('Delivery Dates'), title: 'Delivery Dates', width: 160 },
    { field: 'appDisplay', title: 'Approvals', width: 120 },
  ];
  // Stored before the reload, so that the page starts with these columns. They include a null
  // entry and a date filter on the title, both of which the list must survive.
  await server.setPreference('search', columns);
  await page.reload();
  await new SearchPanel(page).open();
  const results = new ResultRows(page);
  await new SearchPanel(page).search('Hollerbach');
  // Two dates have to appear in one cell, while the title that looks like a timestamp stays as it
  // is.
  await expect(results.row('2024-05-01T10:00:00Z')).toContainText(
    /\d+\/\d+\/\d{4}, ?\d+\/\d+\/\d{4}/,
  );
  await takeScreenshot(page, 'results-untidy');
  if (isPhone()) return;

  const grid = new Grid(page, 'Search');
  await grid.sortBy('Net Amount');
  const titles = [
    'Sawn boards, price list',
    '2024-05-01T10:00:00Z',
    '2024-05-01',
    '3/4/2024',
    'Offer "Elm & Birch" second round',
  ];
  // Given an array, the assertion demands exactly this many rows in exactly this order.
  await expect(results.rows).toContainText(titles);
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  const menu = new ContextMenu(grid.cell('3/4/2024'));
  await menu.choose('Copy Options');
  await menu.entries.getByText('Copy All', { exact: true }).click();
  await expect(page.getByText('All Rows Copied')).toBeVisible();
  const text = await page.evaluate(() => navigator.clipboard.readText());
  const lines = text.split('\n').map((line) => line.split('\t'));
  // Takes the second cell of each line. Equality also proves that the copied text has neither a
  // heading line nor an empty line at its end.
  expect(lines.map(([, title]) => title)).toEqual(titles);
  const dates = expect.stringMatching(/^\d+\/\d+\/\d{4},\d+\/\d+\/\d{4}$/);
  expect(lines[3].slice(1)).toEqual(['3/4/2024', '1,234.50', dates, '0 of 1']);
});

test('rows are sorted by folder also when its names come late', async ({ page, server }) => {
  test.skip(isPhone(), 'The server sorts for phones.');
  const columns = ['Id', 'title', 'DFFolderId'].map((field) => ({ field, title: field }));
  await server.setPreference('search', columns);
  await page.reload();
  await new SearchPanel(page).open();
  const results = new ResultRows(page);
  // Holds only the folder names; the rows themselves arrive and show `Loading...` in that column.
  await server.hold('Folder/GetFolders', () => results.find('delivery'));
  const grid = new Grid(page, 'Search');
  await expect(grid.cell('Loading...').first()).toBeVisible();
  // Sorting happens while the names are still unknown, so the order has to be worked out again
  // when they come in.
  await grid.sortBy('Folder');
  await server.recover();
  await expect(grid.cell('Loading...')).toHaveCount(0);
  // The folder is the last of the stored columns, hence the last cell. All rows are read in one
  // go, which avoids mixing two states of the list.
  const folders = await grid.rows.evaluateAll((rows) =>
    rows.map(({ lastElementChild }) => lastElementChild!.textContent),
  );
  // With a single folder any order would count as sorted, and the next check would prove nothing.
  expect(new Set(folders).size).toBeGreaterThan(1);
  // `toSorted` returns a copy, so the order on screen is compared with a sorted version and not
  // with itself.
  expect(folders).toEqual(folders.toSorted(new Intl.Collator('en-US').compare));
});

test('folders that could not be loaded say so, and come once the server is back', async ({
  context,
  page,
  server,
  errors,
}) => {
  const columns = ['Id', 'title', 'DFFolderId'].map((field) => ({ field, title: field }));
  await server.setPreference('search', columns);
  await page.reload();
  await new SearchPanel(page).open();
  const results = new ResultRows(page);
  const failed = results.rows.getByText("This couldn't be loaded.");
  await server.misbehave({ operation: 'Folder/GetFolders', error: { Message: 'No folders.' } });
  await results.find('Riverside Library');
  await expect(failed.first()).toBeVisible();
  // Losing and regaining the connection makes the browser fire its `offline` and `online` events.
  // No reload or new search follows, so the names must be asked for again on their own.
  await context.setOffline(true);
  await context.setOffline(false);
  await expect(results.rows.getByText('Deliveries').first()).toBeVisible();
  await expect(failed).toHaveCount(0);
  errors.length = 0;
});

test('columns are chosen and put in order, and stay after a reload', async ({ page, server }) => {
  const results = new ResultRows(page);
  const chooser = new SlideOut(page, 'Column Chooser');
  const current = new DragDropList(chooser.element, 'Current Selection');
  const open = async () => {
    await new Toolbar(page).choose('Actions');
    await new SlideOut(page, 'Actions').element.getByText('Column Chooser').click();
    // The focus shows that the panel is ready; keys pressed earlier could go elsewhere.
    await expect(new SearchBox(chooser.element).element).toBeFocused();
  };
  await results.find('invoice');
  await open();
  await expect(current.rows).toHaveText(['Title', 'Created', 'Modified', 'Keywords']);
  await takeScreenshot(page, 'columns');
  await expectAccessible(page);

  await new SearchBox(chooser.element).type('invoice n');
  // The filter applies to the chosen columns too, and none of the four contains `invoice n`.
  await expect(current.rows).toHaveCount(0);
  await takeScreenshot(page, 'columns-filtered');
  await new CheckBox(chooser.element, 'Invoice Number').element.press('Space');
  // Choosing a field clears the filter, which brings the whole selection back. The new column is
  // added at its end.
  await expect(new SearchBox(chooser.element).element).toHaveValue('');
  await new CheckBox(chooser.element, 'Modified').set(false);
  await expect(current.rows).toHaveText(['Title', 'Created', 'Keywords', 'Invoice Number']);
  // The column changes places with the one that it is dropped on.
  await current.move('Title', 'Keywords');
  await expect(current.rows).toHaveText(['Keywords', 'Created', 'Title', 'Invoice Number']);
  await current.row('Invoice Number').focus();
  // Moves the column up one place, from fourth to third, and the focus must travel with it so that
  // the key can be pressed again.
  await page.keyboard.press('Alt+ArrowUp');
  const order = ['Keywords', 'Created', 'Invoice Number', 'Title'];
  await expect(current.rows).toHaveText(order);
  await expect(current.row('Invoice Number')).toBeFocused();
  await takeScreenshot(page, 'columns-chosen');
  await chooser.press('Save');
  await expect(chooser.element).toBeHidden();
  await expect(results.row('invoice')).toBeVisible();
  await takeScreenshot(page, 'columns-results');
  // Changing the columns redraws the rows at hand without another search.
  expect(await server.calls('Search/Search')).toHaveLength(1);

  const grid = new Grid(page, 'Search');
  const measure = async (column = 'Created') => (await grid.header(column).boundingBox())!.width;
  // Stays 0 on a phone, where no widths are measured or compared.
  let width = 0;
  if (!isPhone()) {
    expect(await measure('Title')).toBeGreaterThanOrEqual(300);
    width = await measure();
    await grid.widen('Created', 60);
    await expect.poll(() => measure()).toBe(width + 60);
  }
  await page.reload();
  await expect(results.row('invoice')).toBeVisible();
  if (!isPhone()) {
    expect(await measure()).toBe(width + 60);
    // The checkbox column and `Type` stand in front of the chosen columns and are not part of the
    // selection.
    await expect(grid.headers).toHaveText(['', 'Type', ...order]);
    await grid.moveColumn('Keywords', 'Invoice Number');
    // Swaps the first and third names to match the move just made: `Invoice Number, Created,
    // Keywords, Title`. The chooser, opened next, must show the order set in the grid.
    [order[0], order[2]] = [order[2], order[0]];
    await expect(grid.headers).toHaveText(['', 'Type', ...order]);
  }
  await open();
  await expect(current.rows).toHaveText(order);
});

test('a phone searches everything once it is told in which order', async ({ page, server }) => {
  test.skip(!isPhone(), 'Others sort by the captions of the columns.');
  const results = new ResultRows(page);
  await page.keyboard.press('Escape');
  await expect(new SearchPanel(page).element).toBeHidden();
  await new Button(page, 'Descending').press();
  await new Toast(page, 'Please select Sort by preference from dropdown').element.click();
  await new DropDown(page, 'Sort By').choose('Title');
  await expect(results.rows.first()).toBeVisible();
  // The first recorded call already carries the title order, so neither closing the panel nor
  // pressing `Descending` sent a search. `desc` also shows that the refused press did not flip the
  // direction.
  const [{ request }] = await server.calls('Search/Search');
  expect(request).toMatchObject({ SortBy: 'title', SortOrder: 'desc', Start: 0, MaxRows: 500 });
});

test('the second of two quick taps reaches nothing that has only just come under the finger', async ({
  page,
  server,
}) => {
  test.skip(!isPhone(), 'A mouse clicks on what is seen.');
  // Taps one spot twice, the second time as soon as `coming` is visible. The position is taken
  // once, beforehand, because `element` may be gone by then. `release` has to wait until after the
  // second tap, which is meant to fall within the stretched moments.
  const tapTwice = async (element: Locator, coming: Locator) => {
    // What is sliding away may still cover it.
    await element.click({ trial: true });
    const { x, y } = await centreOf(element);
    const release = await stretchFirstMoments(page);
    await page.touchscreen.tap(x, y);
    await expect(coming).toBeVisible();
    await page.touchscreen.tap(x, y);
    await release();
  };
  const panel = new SearchPanel(page);
  const results = new ResultRows(page);
  await panel.searchBox.type('invoice');
  await tapTwice(new Button(panel.element, 'Search').element, results.row('invoice'));
  // Only the list of results leads back to the panel.
  await page.getByRole('link', { name: 'Edit Search' }).tap();
  await expect(panel.searchBox.element).toBeVisible();

  await page.goto('/#/home');
  const workflow = page.getByRole('main').getByRole('heading', { name: 'Workflow' });
  await tapTwice(workflow, results.rows.first());
  await new WorkflowQueue(page).queueBox.element.tap();
  // The pattern ends at `workflow`, so an address with anything after it, or that of the viewer,
  // would fail.
  await expect(page).toHaveURL(/#\/workflow$/);

  // The tiles reckon by the clock.
  await page.clock.setFixedTime(new Date());
  const more = { name: 'Details', exact: true };
  const expanded = page.getByRole('button', { ...more, expanded: true });
  await tapTwice(page.getByRole('button', more).first(), expanded);
  // A second tap that got through would have closed the details again.
  await expect(expanded).toBeVisible();
  // Covers all three double taps: none of them may have loaded a document.
  expect(await server.calls('Document/Get')).toHaveLength(0);
});

test('a phone keeps its place among refreshed rows, and begins another search at the top', async ({
  page,
}) => {
  test.skip(!isPhone(), 'A desktop has all rows from the start.');
  const results = new ResultRows(page);
  const question = new SlideOut(page, 'Delete');
  const panel = new SearchPanel(page);
  await panel.search('a');
  await expect(results.rows.first()).toBeVisible();
  const total = Number.parseInt((await results.count.textContent())!);
  const scroll = async () => {
    await results.scrollFar();
    return results.rows.count();
  };
  // More than 600 rows means that a second page of 500 has been fetched, so row 580 lies beyond
  // what a plain refresh from the start would bring.
  await expect.poll(scroll, { intervals: [0] }).toBeGreaterThan(600);
  await results.select(results.rows.nth(580));
  // The title is noted before the deletion, since indexes shift by one afterwards.
  const neighbour = results.row((await results.rows.nth(581).locator('.title').textContent())!);
  await new ActionMenu(page, 'Actions').run('Delete');
  await question.press('OK');
  await expect(results.count).toHaveText(`${total - 1} Item(s) found`);
  await expect(neighbour).toBeInViewport();

  await new Button(page, 'Descending').press();
  await expect(results.rows.first()).toBeInViewport();
});

test('a pull asks again, also in the free space below the last row', async ({ page, server }) => {
  test.skip(!isPhone(), 'A mouse scrolls by its wheel.');
  const sign = page.getByText('Refreshing...!');
  await new SearchPanel(page).search('zzz');
  const { count } = new ResultRows(page);
  await expect(count).toHaveText(/^0 /);
  // The closed panel keeps fingers off for a moment.
  await count.click({ trial: true });
  const finger = await Finger.on(page);
  await finger.touch({ x: 200, y: 500 });
  // Two steps, 20 and then 40 pixels further down, make it a drag rather than a jump.
  await finger.move({ x: 200, y: 520 }, { x: 200, y: 560 });
  await expect(sign).toBeInViewport();
  await takeScreenshot(page, 'results-pulled');
  await finger.lift();
  await expect(sign).toBeHidden();
  // One call from the search and one from the pull; the pull must not ask twice.
  await expect.poll(() => server.calls('Search/Search')).toHaveLength(2);
});

test('a page picture stands beside the rows and follows the selected one', async ({
  page,
  server,
  errors,
}) => {
  test.skip(isPhone(), 'A phone has no room for it.');
  const results = new ResultRows(page);
  const preview = new DocumentPreview(page);
  const cell = (index: number) => results.rows.nth(index).getByRole('gridcell').nth(2);
  const titleAt = async (index: number) => (await cell(index).textContent())!.trim();
  await results.find('invoice');
  await expect(preview.noPreview).toBeVisible();
  await takeScreenshot(page, 'preview-none');

  // A long title, shown as a whole above its row, lets presses of other rows through.
  await cell(6).hover();
  await expect(page.getByRole('tooltip')).toBeVisible();
  // Row 5 lies beneath the tooltip of row 6. The click only succeeds if the tooltip does not catch
  // it.
  await cell(5).click();
  await preview.expectText(await titleAt(5));
  await cell(0).click();
  await preview.expectText(await titleAt(0));
  await page.keyboard.press('ArrowDown');
  await preview.expectText(await titleAt(1));
  await expect(results.rows.nth(1).getByRole('checkbox')).toBeChecked();
  await expectAccessible(page);
  await takeScreenshot(page, 'preview');

  const dropped = waitForDropped(page, 'GetViewerDataWithCache');
  // Row 2 is asked for and held, then the next key moves on to row 3. The preview must show row 3,
  // and the request for row 2 must be dropped.
  await server.hold('BulkData/GetViewerDataWithCache', () => page.keyboard.press('ArrowDown'));
  await page.keyboard.press('ArrowDown');
  await preview.expectText(await titleAt(3));
  await dropped;

  // A valid answer for a document without any pages. It is met at row 4; going back up to row 3
  // must bring a picture again, and the failing image then hits row 2.
  const withoutPages = { Result: { DocumentPackage: { Version: { Id: 'v' }, Pages: [] } } };
  const operation = 'GetViewerDataWithCache';
  await server.misbehave({ operation, body: JSON.stringify(withoutPages) });
  await page.keyboard.press('ArrowDown');
  await expect(preview.noPreview).toBeVisible();
  await page.keyboard.press('ArrowUp');
  await preview.expectText(await titleAt(3));
  await server.misbehave({ operation: 'GetImage', status: 500 });
  await page.keyboard.press('ArrowUp');
  await expect(preview.noPreview).toBeVisible();
  await takeScreenshot(page, 'preview-failed');

  await page.setViewportSize({ width: 900, height: 700 });
  await expect(preview.element).toBeHidden();
  await takeScreenshot(page, 'preview-narrow');
  errors.length = 0;
});

test('the preview turns pages, and opens by itself at the first row if its user wishes', async ({
  page,
  server,
}) => {
  test.skip(isPhone(), 'A phone has no room for it.');
  const results = new ResultRows(page);
  const preview = new DocumentPreview(page);
  const { pageBox } = preview;
  const title = 'Supply contract';
  await new SearchPanel(page).search(title);
  await results.row(title).getByRole('gridcell').nth(2).click();
  await preview.expectText('Page 1 of 8');
  await new Button(preview.element, 'Last page').press();
  await preview.expectText('Page 8 of 8');
  await expect(new Button(preview.element, 'Next page').element).toBeDisabled();
  // Runs from page 8 of 8. Text that is no number gives 1 and not the former page, 0 is raised to
  // 1, 9999 is lowered to 8, and 3 is taken as it is.
  for (const [typed, shown] of [
    ['abc', '1'],
    ['0', '1'],
    ['9999', '8'],
    ['3', '3'],
  ]) {
    await pageBox.fill(typed);
    await pageBox.press('Enter');
    await expect(pageBox).toHaveValue(shown);
  }
  await preview.expectText('Page 3 of 8');

  // The key inside must keep this spelling, as it is the name under which the preference is
  // stored.
  await server.setPreference('autoSelectFirstDoc', { autoSelectFirstDocRetrive: true });
  await page.reload();
  // Nothing is clicked after the reload: the last search runs again and its first row is previewed
  // by itself.
  await preview.expectText('Page 1 of');
  // Another load right after the first one is no second click.
  await new SearchPanel(page).search('invoice');
  await new SearchPanel(page).search(title);
  await preview.expectText(title);
  await expect(results.rows.first().getByRole('checkbox')).toBeChecked();
  // Selecting the row automatically twice in a row must not count as a double click, which would
  // have led to the viewer.
  await expect(page).toHaveURL(/#\/retrieve/);
});
