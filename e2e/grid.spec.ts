/*
 * Puts the grid test page through selection, sorting, grouping, filtering, editing, loading,
 * copying and export as a user would do them. The rows parameter of the address picks the kind of
 * grid, and a Grid handle turns steps such as pressing or widening into pointer and key actions.
 * Most expectations read ARIA attributes, which count the header as a row: 10,000 documents give
 * an aria-rowcount of 10001, and the first document has index 2. Within a test, focus, selection
 * and scroll position carry over from step to step, so steps can't be reordered freely.
 */
import type { Route } from '@playwright/test';
import { strFromU8, unzipSync } from 'fflate';
import { expect, expectAccessible, isPhone, savedFile, takeScreenshot, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';
import { Grid } from './handles/grid.ts';
import { ContextMenu } from './handles/menus.ts';

test('rows are chosen by press, box and key, and all at once', async ({ page }) => {
  await page.goto('/#/test/grid');
  const grid = new Grid(page, 'Documents');

  await grid.press('Document 2');
  await grid.tick('Document 3');
  await expect(grid.row('Document 2')).toHaveAttribute('aria-selected', 'true');
  await expect(grid.row('Document 3')).toHaveAttribute('aria-selected', 'true');
  // The key starts from the box of Document 3, where the tick has left the focus. Space then adds
  // Document 4 without giving up the rows chosen before.
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Space');
  await expect(grid.row('Document 4')).toHaveAttribute('aria-selected', 'true');
  // A press chooses a row alone.
  await grid.press('Document 2');
  await expect(grid.element.getByRole('row', { selected: true })).toHaveCount(1);
  if (!isPhone()) {
    await grid.press('Document 6', ['Shift']);
    // The range runs from the row pressed last to this one, both included: 2, 3, 4, 5 and 6 make
    // five.
    await expect(grid.element.getByRole('row', { selected: true })).toHaveCount(5);
  }
  await takeScreenshot(page, 'grid');
  await expectAccessible(page);

  await grid.tickAll();
  await expect(page.getByText('Selected All records.')).toBeVisible();
  await grid.scrollToEnd();
  // This row was out of sight when all were ticked, so its state must come from the selection as a
  // whole and not from rows on the page.
  await expect(grid.row('Document 10000')).toHaveAttribute('aria-selected', 'true');
});

test('columns are sorted, widened and moved', async ({ page }) => {
  await page.goto('/#/test/grid');
  const grid = new Grid(page, 'Documents');

  await grid.sortBy('Number');
  await grid.sortBy('Number');
  // The first press sorts upwards and the second downwards, which brings the highest number to the
  // top.
  await grid.expectFirstRow('Document 10000');
  await expect(grid.header('Number')).toHaveAttribute('aria-sort', 'descending');

  const width = (column: string) => grid.header(column).evaluate((header) => header.clientWidth);
  // Made for its texts, which are out of sight at the start.
  expect(await width('Folder')).toBeGreaterThan(150);
  await grid.widen('Number', 60);
  // The column starts at 80 pixels, and 60 more make 140. The width is polled because it may
  // settle only after the pointer is released.
  await expect.poll(() => width('Number')).toBe(140);
  // The cells follow.
  await expect(grid.row('Document 10000').getByRole('gridcell', { name: '10,000' })).toHaveCSS(
    'width',
    '140px',
  );
  const number = grid.cell('10,000');
  await expect(number).toHaveCSS('overflow', 'visible');
  // Taking 90 from 140 leaves 50 pixels, too few for this number. Cells are clipped only when
  // their text doesn't fit, so the overflow must turn from visible to hidden.
  await grid.widen('Number', -90, () => expect(number).toHaveCSS('overflow', 'hidden'));
  await expect(number).toHaveCSS('overflow', 'hidden');
  const title = grid.cell('Document 10000');
  await expect(title).toHaveCSS('overflow', 'visible');
  const setTextSize = (size: string) =>
    page.evaluate((value) => (document.documentElement.style.fontSize = value), size);
  // Larger text makes the title too long although no column has changed its width, so the grid has
  // to measure again by itself. The size is taken back before the next drag.
  await setTextSize('300%');
  await expect(title).toHaveCSS('overflow', 'hidden');
  await setTextSize('');

  await grid.moveColumn('Title', 'Number');
  // An array demands exactly these 13 headers in this order. The first has no text, Title now
  // stands before Number, and the nine behind Kind may have any text as long as they have some.
  await expect(grid.headers).toHaveText([
    /^$/,
    'Title',
    'Number',
    'Kind',
    /./,
    /./,
    /./,
    /./,
    /./,
    /./,
    /./,
    /./,
    /./,
  ]);
  // The drag didn't sort.
  await expect(grid.header('Title')).toHaveAttribute('aria-sort', 'none');
});

test('groups are opened and closed, and rows show their details', async ({ page }) => {
  await page.goto('/#/test/grid?rows=groups');
  const grid = new Grid(page, 'Documents');

  await grid.expectFirstRow('Kind: Contract');
  await grid.toggleDetails('Document 2');
  await expect(page.getByText('7 pages in /Archive/2018/Zoë Müller')).toBeVisible();
  await grid.groupBy('Author');
  await takeScreenshot(page, 'grid-groups');
  await expectAccessible(page);

  // By keys alone: from the header of a group to the row below, and back to close the group.
  await grid.group('Author: John Smith').first().press('ArrowDown');
  await expect(grid.row('Document 6').getByRole('button', { name: 'Details' })).toBeFocused();
  await page.keyboard.press('ArrowUp');
  // The focus is on the header of the author's group again, so Enter closes that group. The press
  // two steps later closes the whole kind around it, which makes the next kind the second row.
  await page.keyboard.press('Enter');
  await expect(grid.row('Document 6')).toBeHidden();
  await grid.group('Kind: Contract').click();
  await grid.expectFirstRow('Kind: Contract');
  await expect(grid.rows.nth(1)).toContainText('Kind: Delivery note');
  // The grid opens the group of a row that it is to show.
  await page.getByRole('button', { name: 'First row' }).click();
  // Both groups around this row have been closed, the author's by key and the kind's by press, so
  // both must open again for it to come into view.
  await expect(grid.row('Document 6')).toBeInViewport();
  if (!isPhone()) {
    await grid
      .header('Pages')
      .dragTo(page.getByText('Kind', { exact: true }).first(), { steps: 5 });
    // Dropping the header on the place of Kind puts Pages before it, so the outermost groups are
    // now those of Pages.
    await expect(grid.rows.first()).toContainText('Pages: 0');
  }
});

test('rows are filtered below the headers and in menus, and summed', async ({ page }) => {
  await page.goto('/#/test/grid?rows=filters');
  const grid = new Grid(page, 'Documents');

  await grid.filter('Title').fill('document 12');
  // The matches are 12, the ten from 120 to 129 and the hundred from 1200 to 1299, which makes
  // 111. Typed in lower case, the filter still finds the titles.
  await expect(grid.foot).toContainText('Count 111');
  await grid.expectFirstRow('Document 12');
  const menu = await grid.openMenu('Kind');
  await menu.getByLabel('Contract').check();
  await menu.getByLabel('Letter').check();
  // Kinds ticked in one menu are alternatives to each other, but they narrow what the filter of
  // the title has left.
  await expect(grid.foot).toContainText('Count 54');
  await page.keyboard.press('Escape');
  await expectAccessible(page);

  await grid.compareBy('Number', 'Between');
  // Between gives the column two fields, the first for the lower bound and the last for the upper
  // one.
  await grid.filter('Number').first().fill('1200');
  await grid.filter('Number').last().fill('1203');
  // The range holds four documents, 1200 to 1203, and only two of them are of a kind that is
  // ticked. All three filters work together.
  await expect(grid.foot).toContainText('Count 2');
  await takeScreenshot(page, 'grid-filters');

  await grid.foot.getByRole('button', { name: 'Count' }).click();
  await page.getByRole('checkbox', { name: 'Average' }).check();
  await expect(grid.foot).toContainText('Average');
  await page.keyboard.press('Escape');

  await grid.filter('Title').fill('nothing like that');
  await expect(page.getByText('No records available.')).toBeInViewport();
});

test('a column stays in sight once it is locked', async ({ page }) => {
  await page.goto('/#/test/grid?rows=filters');
  const grid = new Grid(page, 'Documents');
  const menu = await grid.openMenu('Number');
  await menu.getByRole('button', { name: 'lock' }).click();
  // Scrolling to the last column would push Number out at the other side if it weren't locked. Its
  // cells and its filter have to stay alike.
  await grid.header('Id').scrollIntoViewIfNeeded();
  await expect(grid.cell('1')).toBeInViewport();
  await expect(grid.filter('Number')).toBeInViewport();
});

test('the values of a column are the selection', async ({ page }) => {
  await page.goto('/#/test/grid?rows=selector');
  const grid = new Grid(page, 'Documents');
  const all = grid.header('Approved').getByRole('checkbox');

  await expect(grid.row('Document 1')).toHaveAttribute('aria-selected', 'true');
  await grid.tick('Document 2');
  // Document 1 was selected from the start, so this tick takes it out again. The sort that follows
  // makes sure that both changes outlast a new arrangement of the rows.
  await grid.tick('Document 1');
  await grid.sortBy('Number');
  await expect(grid.row('Document 2')).toHaveAttribute('aria-selected', 'true');
  await expect(grid.row('Document 1')).toHaveAttribute('aria-selected', 'false');
  // On a phone the titles are out of sight now.
  const rows = (selected: boolean) => grid.rows.and(page.getByRole('row', { selected }));
  // Rules lock a row that is ticked and one that isn't.
  await all.click();
  // Ticking all passes over the locked row that isn't ticked, so one is left unselected. Unticking
  // all passes over the locked one that is ticked, so one stays selected.
  await expect(rows(false)).toHaveCount(1);
  await all.click();
  await expect(rows(true)).toHaveCount(1);
  await grid.tickAll();
  await expect(rows(false)).toHaveCount(0);
});

test('rows are edited by keys alone', async ({ page }) => {
  await page.goto('/#/test/grid?rows=edit');
  const grid = new Grid(page, 'Documents');
  const { keyboard } = page;

  // From the box of the first row, one step down and two to the right lead to the title of the
  // second, where Enter opens the editors.
  await grid.row('Document 1').getByRole('checkbox').press('ArrowDown');
  await keyboard.press('ArrowRight');
  await keyboard.press('ArrowRight');
  await keyboard.press('Enter');
  await expect(grid.editor('Title')).toBeFocused();
  await keyboard.type('Changed');
  await keyboard.press('Tab');
  await expect(grid.editor('Kind')).toBeFocused();
  // A single letter picks the entry that begins with it, here Letter, as the saved row shows
  // further down.
  await keyboard.press('l');
  await keyboard.press('Tab');
  await keyboard.press('Delete');
  // Nothing is lost or left behind while the row can't be saved.
  await keyboard.press('Enter');
  await expect(page.getByText('Author: Required')).toBeVisible();
  // The refused row stays open with the focus in the field at fault, so typing can go on at once.
  await expect(grid.editor('Author')).toBeFocused();
  await keyboard.type('Somebody');
  await takeScreenshot(page, 'grid-editor');
  await expectAccessible(page);
  await keyboard.press('Enter');
  await expect(grid.row('Changed')).toContainText(/Letter\s+Somebody/);
  // Enter has saved the row and opened the next one in the same column, so this is the author of
  // the third row.
  await expect(grid.editor('Author')).toHaveValue('Иван Петров');

  // The numbers lie out of sight on a phone; a date changes by the arrow keys, a number doesn't.
  await keyboard.press('Tab');
  await keyboard.press('ArrowUp');
  await keyboard.press('Tab');
  // Beside its button, all of the date can be read.
  const date = grid.editor('Changed');
  await expect(date).toBeFocused();
  // A field whose content is no wider than itself has nothing to scroll, so the difference is
  // zero.
  expect(await date.evaluate((field) => field.scrollWidth - field.clientWidth)).toBe(0);
  await keyboard.press('Tab');
  await keyboard.type('500');
  await keyboard.press('ArrowUp');
  // In a field of numbers the arrow leaves for the row above instead of counting up. The 7 is the
  // value of the second row, and the 500 stays behind in the third.
  await expect(grid.editor('Pages')).toHaveValue('7');
  await keyboard.type('9');
  // The fourth row is disabled, in the fifth only the kind can be changed.
  await keyboard.press('ArrowDown');
  await keyboard.press('ArrowDown');
  // The first arrow leads to the third row and the second skips the fourth. In the fifth, Pages
  // can't be edited, so the focus goes to its only open field.
  await expect(grid.editor('Kind')).toBeFocused();
  await keyboard.press('Escape');
  await expect(grid.cell('500')).toBeVisible();
});

test('an edited row survives scrolling, and is saved by a press elsewhere', async ({ page }) => {
  await page.goto('/#/test/grid?rows=edit');
  const grid = new Grid(page, 'Documents');

  await grid.press('Document 2');
  await grid.editor('Title').fill('Half typed');
  await grid.scrollToEnd();
  await expect(grid.row('Document 10000')).toBeVisible();
  // The row is far outside the visible range by now, yet its editor and the unsaved text must
  // still exist.
  await expect(grid.editor('Title')).toHaveValue('Half typed');
  await grid.press('Document 10000');
  await grid.editor('Title').press('Enter');
  // Behind the last row a new one begins, which goes again when nothing is entered.
  await expect(grid.editor('Title')).toHaveValue('');
  // The count is made up of the header, 10,000 documents and the new row that has just begun.
  await expect(grid.element).toHaveAttribute('aria-rowcount', '10002');
  // Any press outside the row would do here. It ends the editing, and the row without entries
  // goes, which brings the count back to 10001.
  await new Button(page, 'Break loader').press();
  await expect(grid.element).toHaveAttribute('aria-rowcount', '10001');
  // The parent of the grid element is the box that scrolls. Back at the top, the text typed
  // earlier must have been saved.
  await grid.element.locator('..').evaluate((box) => (box.scrollTop = 0));
  await expect(grid.row('Half typed')).toBeVisible();
});

test('a row is edited in a dialog', async ({ page }) => {
  await page.goto('/#/test/grid?rows=edit&mode=form');
  const grid = new Grid(page, 'Documents');
  const dialog = page.getByRole('dialog', { name: 'Edit' });

  await grid.press('Document 2');
  await expect(dialog.getByRole('textbox', { name: 'Title' })).toBeFocused();
  await dialog.getByRole('textbox', { name: 'Title' }).fill('From the dialog');
  await dialog.getByRole('textbox', { name: 'Author' }).fill('');
  await dialog.getByRole('button', { name: 'Save' }).click();
  // Saving without an author is refused, and the dialog stays open with its message, so the field
  // can be filled and saved by Enter.
  await expect(dialog.getByText('Required')).toBeVisible();
  await takeScreenshot(page, 'grid-form');
  await expectAccessible(page);
  await dialog.getByRole('textbox', { name: 'Author' }).fill('Somebody');
  await page.keyboard.press('Enter');
  await expect(grid.cell('From the dialog')).toBeFocused();

  // Somebody else removes all rows.
  await grid.press('Document 3');
  await expect(dialog).toBeVisible();
  // The event is dispatched directly because the button lies behind the open dialog, where an
  // ordinary click would wait for it to become reachable.
  await page.getByText('Clear', { exact: true }).dispatchEvent('click');
  await expect(page.getByText('This row is no longer there.')).toBeVisible();
  await expect(dialog).toBeHidden();
});

test('a grid over a data view shares its current row, and holds still while rows come', async ({
  page,
}) => {
  await page.goto('/#/test/grid?rows=view');
  const grid = new Grid(page, 'Documents');
  const current = grid.element.locator('.ox-grid-row-current');

  await grid.press('Document 3');
  await expect(current).toContainText('Document 3');
  await new Button(page.locator('.test-tools').first(), 'Next row').press();
  // One press leads from Document 3 to 103, a hundred rows on, so the grid has to scroll to keep
  // up with the view.
  await expect(current).toContainText('Document 103');
  await expect(current).toBeInViewport();
  const top = () => current.boundingBox().then((box) => box!.y);
  const before = await top();
  await new Button(page, 'Add row').press();
  await new Button(page, 'Add row').press();
  // Waiting for the count, 10,001 and two more, makes sure that both rows have arrived. Otherwise
  // the position below could be compared too early.
  await expect(grid.element).toHaveAttribute('aria-rowcount', '10003');
  expect(await top()).toBe(before);
  await grid.sortBy('Title');
  // Sorting by title moves the current row far from its old place, and the grid has to follow it.
  await expect(current).toBeInViewport();
});

test('a row navigator steps through the rows of a grid, and follows it', async ({ page }) => {
  await page.goto('/#/test/grid?rows=view');
  const grid = new Grid(page, 'Documents');
  const current = grid.element.locator('.ox-grid-row-current');
  const number = page.getByRole('combobox', { name: 'Document', exact: true });
  const title = page.getByRole('combobox', { name: 'By title' });

  await expect(page.getByText('Row 1 of 10000')).toBeVisible();
  await new Button(page.locator('ox-row-navigator').first(), 'Next row').press();
  await expect(current).toContainText('Document 2');
  await expect(title).toHaveValue('Document 2');
  await grid.press('Document 3');
  // The link works both ways: the navigator has moved the grid before, and now a press in the grid
  // changes the fields of the navigator.
  await expect(number).toHaveValue('3');
  await number.fill('500');
  await number.press('Enter');
  await expect(current).toContainText('Document 500');
  await expect(current).toBeInViewport();
  await title.press('ArrowDown');
  await expect(page.getByRole('option', { name: 'Document 501' })).toBeVisible();
  await takeScreenshot(page, 'row-navigator');
  await expectAccessible(page);
});

test('a row that a rule disables cannot be ticked', async ({ page }) => {
  await page.goto('/#/test/grid?rows=view');
  const grid = new Grid(page, 'Documents');

  await expect(grid.row('Document 4').getByRole('checkbox')).toBeDisabled();
  // Space selects a row from any of its cells, so the disabled box alone wouldn't prove that the
  // rule holds for keys.
  await grid.cell('Document 4').press('Space');
  await expect(grid.row('Document 4')).toHaveAttribute('aria-selected', 'false');
  await takeScreenshot(page, 'grid-rules');
  await expectAccessible(page);
});

test('a loader delivers the rows in sight, and keeps them when it fails', async ({
  page,
  errors,
}) => {
  await page.goto('/#/test/grid?rows=loader');
  const grid = new Grid(page, 'Documents');

  await expect(grid.row('Document 1')).toBeVisible();
  await grid.scrollToEnd();
  await expect(grid.row('Document 10000')).toBeVisible();
  await grid.row('Document 10000').getByRole('checkbox').press('Control+Home');
  // The first row may have to be loaded again before it can take the focus, so the key press must
  // not get lost on the way.
  await expect(grid.row('Document 1').getByRole('checkbox')).toBeFocused();
  await grid.scrollToEnd();
  await grid.tickAll();
  // A press closes the toast, which lies over the buttons of a phone.
  await page.getByText('Selected the first 500 Records.').click();
  await new Button(page, 'Break loader').press();
  await grid.sortBy('Number');
  await expect(page.getByText('The loader is broken.')).toBeVisible();
  // A sort that can't be loaded is taken back: the header shows none, the old rows stay, and the
  // scroll position is the same as before.
  await expect(grid.header('Number')).toHaveAttribute('aria-sort', 'none');
  await expect(grid.row('Document 10000')).toBeInViewport();
  errors.length = 0;
});

// Makes one test for each kind of grid, since rows held in memory, loaded rows and edited rows
// must all keep the focus while they are out of sight.
for (const rows of ['screen', 'loader', 'edit']) {
  test(`the focus stays in its row, however far those of the ${rows} are scrolled`, async ({
    page,
  }) => {
    await page.goto(`/#/test/grid?rows=${rows}`);
    const grid = new Grid(page, 'Documents');
    await grid.press('Document 2');
    await grid.scrollToEnd();
    await expect(grid.row('Document 10000')).toBeVisible();
    await grid.element.locator('..').evaluate((box) => (box.scrollTop = 0));
    await expect(grid.row('Document 1')).toBeVisible();
    // Screen readers find the rows in their order again.
    const places = () => grid.rows.evaluateAll((all) => all.map((row) => Number(row.ariaRowIndex)));
    // The places are read in the order of the document. A row kept for its focus may stand out of
    // order for a moment, so they are polled until they run from 2, the index after the header.
    await expect.poll(async () => (await places()).slice(0, 5)).toEqual([2, 3, 4, 5, 6]);
    if (rows === 'edit') {
      await page.keyboard.type('Typed');
      await expect(grid.editor('Title')).toHaveValue('Typed');
    } else {
      await page.keyboard.press('ArrowDown');
      await expect(grid.cell('Document 3')).toBeFocused();
    }
  });
}

test('rows are copied as they are shown, without what is masked', async ({ page, context }) => {
  // Reading the clipboard in the page further below needs this permission, or the browser would
  // refuse or ask.
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await page.goto('/#/test/grid?rows=pages');
  const grid = new Grid(page, 'Page by page');

  await grid.press('Document 2');
  const menu = new ContextMenu(grid.cell('Document 2'));
  await menu.choose('Copy Options');
  await menu.entries.getByText('Copy Selected with Labels', { exact: true }).click();
  await expect(page.getByText('Rows Copied With Labels')).toBeVisible();
  const text = await page.evaluate(() => navigator.clipboard.readText());
  // Cells are parted by tabs and rows by line breaks. The first column has no label and holds the
  // selection as true, dates look as on the screen, and the pin stays masked.
  expect(text.split('\n')).toEqual([
    '\tNumber\tTitle\tKind\tAuthor\tCreated\tChanged\tPages\tAmount\tApproved\tPin\tFolder\tId',
    'true\t2\tDocument 2\tContract\tZoë Müller\t1/2/2024\t1/2/2025\t7\t79.19\tfalse\t****\t/Archive/2018/Zoë Müller\tdoc-1',
  ]);
  await new Button(page, 'Last page').press();
  // The last of the pages of 50 rows begins 49 before the end: 10,000 less 49 is 9951.
  await grid.expectFirstRow('Document 9951');
  await takeScreenshot(page, 'grid-pages');
});

test('copied rows are pasted over others, or as new ones', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await page.goto('/#/test/grid?rows=edit');
  const grid = new Grid(page, 'Documents');

  await grid.tick('Document 2');
  const menu = new ContextMenu(grid.cell('Document 2'));
  await menu.choose('Copy Options');
  await menu.entries.getByText('Copy Selected', { exact: true }).click();
  await page.getByText('Rows Copied').click();
  await grid.tick('Document 3');
  await new ContextMenu(grid.cell('Document 3')).choose('Paste Update');
  // The copy of Document 2 has overwritten the row of Document 3, so the title now appears twice
  // while the number of rows is unchanged.
  await expect(grid.row('Document 2')).toHaveCount(2);
  await expect(grid.row('Document 2').nth(1)).toContainText('Zoë Müller');
  await new ContextMenu(grid.cell('Document 6')).choose('Paste New');
  // Pasting as new adds a row to the 10,000 and the header, and the row has to become current and
  // come into view.
  await expect(grid.element).toHaveAttribute('aria-rowcount', '10002');
  await expect(grid.element.locator('.ox-grid-row-current')).toBeInViewport();
  await takeScreenshot(page, 'grid-pasted');
});

test('rows are exported to a spreadsheet, and a page to a document', async ({ page, errors }) => {
  const save = (button: string) => savedFile(page, () => new Button(page, button).press());
  // The page reads its address once.
  const open = async (rows: string) => {
    // Only the part behind the # differs between these addresses, and browsers don't load a page
    // again for that, hence the reload.
    await page.goto(`/#/test/grid?rows=${rows}`);
    await page.reload();
  };
  await open('groups');
  const grid = new Grid(page, 'Documents');
  await grid.tick('Document 6');
  // Ticked in reverse on purpose of order: the sheet must list Document 2 before Document 6, as
  // the grid does.
  await grid.tick('Document 2');
  const sheet = await save('Export selected to Excel');
  expect(sheet.name).toBe('Export.xlsx');
  const texts = strFromU8(unzipSync(sheet.content)['xl/sharedStrings.xml']).match(
    /[^<>]+(?=<\/t>)/g,
  );
  // The first twelve texts are the labels of the columns. The shared table holds each text once,
  // so Contract and the masked pin appear for Document 2 and aren't repeated for Document 6.
  expect(texts!.slice(12)).toEqual([
    'Kind: Contract',
    'Document 2',
    'Contract',
    'Zoë Müller',
    expect.stringContaining('1/2/2024'),
    '****',
    '/Archive/2018/Zoë Müller',
    'doc-1',
    'Document 6',
    'John Smith',
    expect.stringContaining('1/6/2024'),
    '/Archive/2022/John Smith',
    'doc-5',
  ]);

  await open('pages');
  const document = await save('Export to PDF');
  expect(document.name).toBe('Documents.pdf');
  expect(document.content.subarray(0, 4).toString()).toBe('%PDF');
  // A name in letters that the font lacks is a picture; there is one for all rows that have it.
  expect(document.content.toString('latin1').match(/Subtype \/Image/g)).toHaveLength(6);

  await open('pages&paper=None');
  await new Button(page, 'Export to PDF').press();
  await expect(page.getByText('Page size None not recognized')).toBeVisible();
  // A failed export must also end its progress, or the bar would stay over the page.
  await expect(page.getByRole('progressbar')).toBeHidden();

  // Begun while a worker ends, this would now and then never come to an end.
  let answerWorker = (route: Route) => route.continue();
  // The route calls whatever function the variable holds at that moment, so later steps change the
  // answer by assigning another one, without a new route.
  await page.context().route('**/worker-*.js', (route) => answerWorker(route));
  await open('loader');
  await new Button(page, 'Break loader').press();
  await new Button(page, 'Export to Excel').press();
  await expect(page.getByText('The loader is broken.')).toBeVisible();
  errors.length = 0;
  await page.reload();
  const allRows = unzipSync((await save('Export to Excel')).content)['xl/worksheets/sheet1.xml'];
  // One row for the labels and 5000 for the records, at which the export stops and says so.
  expect(strFromU8(allRows).match(/<row/g)).toHaveLength(5001);
  await expect(page.getByText('Exported the first 5000 records')).toBeVisible();
  // Large sheets need workers that not every site allows.
  answerWorker = async (route) => {
    // A worker follows the policy sent with its own script. The real answer is therefore fetched
    // and passed on with a stricter header, while the page itself keeps its policy.
    const response = await route.fetch();
    const headers = { ...response.headers(), 'content-security-policy': "script-src 'self'" };
    await route.fulfill({ response, headers });
  };
  await page.reload();
  await new Button(page, 'Export to Excel').press();
  await expect(page.getByText('The content security policy of this site blocks')).toBeVisible();
  // The message of success must not appear beside the failure, and the progress has to end here as
  // well.
  await expect(page.getByText('Exported the first')).toBeHidden();
  await expect(page.getByRole('progressbar')).toBeHidden();
  // An update has taken them away.
  answerWorker = (route) => route.fulfill({ status: 404 });
  await page.reload();
  await new Button(page, 'Export to Excel').press();
  await expect(page.getByText('A part of the application could not be loaded.')).toBeVisible();
  errors.length = 0;
});

test('fast scrolling and many sorts leave the page light', async ({ page }) => {
  await page.goto('/#/test/grid');
  const grid = new Grid(page, 'Documents');
  await expect(grid.row('Document 1')).toBeVisible();

  const mostRows = await grid.element.locator('..').evaluate(async (box) => {
    let most = 0;
    for (let step = 0; step < 100; step++) {
      // The jumps grow from 0 to 4950 pixels and add up to 247,500. After each one a frame is
      // awaited, so that the grid can draw and the rows of the table can be counted at their most.
      box.scrollTop += 50 * step;
      await new Promise(requestAnimationFrame);
      most = Math.max(most, box.querySelectorAll('tbody tr').length);
    }
    return most;
  });
  expect(mostRows).toBeLessThan(100);

  // Such a session speaks the DevTools protocol, which only browsers built on Chromium offer.
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');
  const sort = async (count: number) => {
    // The buttons are pressed in turn, beginning again after the last, with a frame for each sort
    // to be drawn.
    await grid.headers.getByRole('button').evaluateAll(async (buttons, times) => {
      for (let index = 0; index < times; index++) {
        (buttons[index % buttons.length] as HTMLElement).click();
        await new Promise(requestAnimationFrame);
      }
    }, count);
    // Garbage is collected before measuring, so that the figure shows only memory that is still
    // held.
    await session.send('HeapProfiler.collectGarbage');
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'JSHeapUsedSize')!.value;
  };
  const before = await sort(10);
  // The first ten sorts warm the page up and give the base. Ninety more may add less than a tenth:
  // from 20 MB, the heap must stay below 22.
  expect(await sort(90)).toBeLessThan(before * 1.1);
});
