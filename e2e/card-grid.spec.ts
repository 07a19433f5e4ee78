/*
 * Tries out a card with a grid on a test page: choosing, ordering and locking columns in the side
 * panel, filtering rows, and limiting how many may be loaded. The steps of a test build on each
 * other, since a saved choice of columns outlasts a reload and is the starting point for what
 * follows. The toolbar is looked up within the card, so its actions are those of this card.
 */
import type { Page } from '@playwright/test';
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { Button, NumericBox, SearchBox } from './handles/fields.ts';
import { Grid } from './handles/grid.ts';
import { SelectionList } from './handles/lists.ts';
import { Toolbar } from './handles/menus.ts';
import { MessagePanel, PanelCard, SlideOut } from './handles/panels.ts';

async function open(page: Page): Promise<void> {
  await page.goto('/#/test/card-grid');
  // It moves the card down when it comes.
  await expect(page.getByRole('heading', { name: 'Test page' })).toBeVisible();
}

test('users choose the columns of a grid, and put them in order', async ({ page }) => {
  await open(page);
  const actions = new Toolbar(page, new PanelCard(page, 'Documents'));
  const grid = new Grid(page, 'Documents');
  const panel = new SlideOut(page, 'Personalize Columns');
  const columns = new SelectionList(panel.element, 'Items');
  const search = new SearchBox(panel.element);

  await actions.choose('Personalize Columns');
  // Capitals on purpose: the search has to find "Kind" whatever the case.
  await search.type('KIN');
  await expect(columns.rows).toHaveText(['Kind']);
  await columns.press('Kind');
  // While the search is on, "Kind" is the only row, so there is nothing to move. It must be
  // cleared before "Author" can go in front of "Number".
  await search.type('');
  await columns.move('Author', 'Number');
  await expect(columns.rows).toContainText(['Author', 'Number', 'Title', 'Kind']);
  await takeScreenshot(page, 'card-grid-columns');
  await expectAccessible(page);
  await panel.press('Save');
  await expect(grid.headers).toContainText(['', 'Author', 'Number', 'Title', 'Created']);

  // The reload throws away all that the page holds in memory, so the order can only come back if
  // saving put it somewhere lasting.
  await page.reload();
  await expect(grid.headers).toContainText(['', 'Author', 'Number', 'Title', 'Created']);
  await actions.choose('Personalize Columns');
  // Locking moves "Title" to the front of the grid at once, before anything is saved. "Cancel"
  // must therefore put the grid back as well as close the panel.
  await new Button(panel.element, 'lock Title').press();
  await expect(grid.headers).toContainText(['', 'Title', 'Author']);
  await panel.press('Cancel');
  await expect(grid.headers).toContainText(['', 'Author', 'Number']);
  // The panel must be gone before it is opened again, or the next step could act on the one that
  // is closing.
  await expect(panel.element).toBeHidden();

  await actions.choose('Personalize Columns');
  await new Button(panel.element, 'Reset To Default').press();
  await panel.press('Save');
  await expect(grid.headers).toContainText(['', 'Number', 'Title', 'Kind', 'Author']);
  await expect(panel.element).toBeHidden();

  await actions.choose('Personalize Columns');
  // This finds only switches that are on. Each click takes one out, so `first()` is the next one
  // in every round.
  const shown = columns.rows.getByRole('switch', { checked: true });
  // From eleven down to one. The count is checked before each click, which waits until the last
  // click has taken effect; without that, the same switch might be hit twice.
  for (let count = 11; count > 0; count--) {
    await expect(shown).toHaveCount(count);
    await shown.first().click();
  }
  await panel.press('Save');
  await new MessagePanel(page, 'At least one column should be marked as Active').answer('Ok');
  // The refusal leaves the panel open, so that the user can switch a column on again.
  await expect(columns.element).toBeVisible();
});

test('a card tells how many rows its grid has, and what can be done with them', async ({
  page,
}) => {
  await open(page);
  const card = new PanelCard(page, 'Documents');
  const actions = new Toolbar(page, card);
  const grid = new Grid(page, 'Documents');

  await expect(card.element).toContainText('1,000 Records');
  await new Button(card.element, 'Filter').press();
  await grid.filter('Title').fill('Document 1000');
  // "1,000 Records" doesn't contain "1 Record", so this can't pass before the filter has worked.
  await expect(card.element).toContainText('1 Record');
  await takeScreenshot(page, 'card-grid');
  await expectAccessible(page);
  await actions.choose('Clear All');
  await expect(card.element).toContainText('1,000 Records');
  await expect(grid.filter('Title')).toHaveValue('');

  await actions.choose('Options');
  const options = new SlideOut(page, 'Select All Maximum');
  const maximum = new NumericBox(
    options.element,
    'Maximum records to load when preloading or selecting all data',
  );
  await maximum.type('9000');
  await maximum.element.press('Enter');
  await actions.choose('Options');
  // 9000 is above the limit and becomes 5000. It is read after opening the panel anew, so this is
  // the value that was kept.
  await expect(maximum.element).toHaveValue('5000');
});
