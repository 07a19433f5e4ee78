/*
 * One test folds one card of a document's side panel, unfolds another and swaps them, then reloads
 * to see that both order and state come back. The reload has to follow the move and precede the
 * last key press, which restores the first order. Fold states are read from whether the cards'
 * contents are visible.
 */
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { PanelCard } from './handles/panels.ts';
import { SearchPanel } from './handles/results.ts';
import { DocumentPages, SidePanel } from './handles/viewer.ts';
import { signIn } from './sign-in.ts';

test('cards stay in the order and the state in which their user leaves them', async ({
  page,
  baseURL,
}) => {
  const panel = new SidePanel(page);
  const related = new PanelCard(page, 'Related Documents');
  await page.goto('/');
  await signIn(page, baseURL!);
  await new SearchPanel(page).open();
  await new DocumentPages(page).find('Yearly review');
  await new PanelCard(page, 'Content Fields').toggle();
  // What is focused while a card unfolds would scroll it, and slide away from under the finger.
  const fold = page.locator('.ox-panel-card-content', { has: page.locator('app-content-field') });
  // Tries to scroll the element and returns the position that the browser settled on. An element
  // that cannot scroll stays at 0, which is what the folded card must answer.
  const scroll = (element: Element) => ((element.scrollTop = 50), element.scrollTop);
  expect(await fold.evaluate(scroll)).toBe(0);
  await related.toggle();
  await expect(related.element.getByRole('link').first()).toBeVisible();
  await expect(panel.titles).toHaveText(['Content Fields', 'Related Documents']);
  await expectAccessible(page);

  await panel.move('Related Documents', 'Content Fields');
  await expect(panel.titles).toHaveText(['Related Documents', 'Content Fields']);
  await page.reload();
  await expect(panel.titles).toHaveText(['Related Documents', 'Content Fields']);
  await expect(related.element.getByRole('link').first()).toBeVisible();
  await expect(page.locator('app-content-field')).toBeHidden();
  await takeScreenshot(page, 'side-panel');

  // The key moves the lower card up one place. The focus has to go with the handle, or the next
  // key press would miss it.
  await panel.handle('Content Fields').press('ArrowUp');
  await expect(panel.titles).toHaveText(['Content Fields', 'Related Documents']);
  await expect(panel.handle('Content Fields')).toBeFocused();
});
