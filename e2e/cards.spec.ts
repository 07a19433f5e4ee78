/*
 * Checks two widgets on one test page: a stack of cards behind tabs, and a calendar for picking a
 * range. For the stack, what matters is the difference between a card that is hidden and one that
 * is folded away, and that the chosen tab stays within reach when there are many. The calendar is
 * used by mouse and then by keys, each time against the record that it writes to.
 */
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';
import { PanelCard, TabStrip } from './handles/panels.ts';

test.beforeEach(async ({ page }) => {
  await page.goto('/#/test/cards');
});

test('several cards share one place', async ({ page }) => {
  const stack = new PanelCard(page, 'Work Orders');
  const tabs = new TabStrip(stack.element);
  // The fields are told apart by a label made from the card's title, so this works for each card
  // of the stack.
  const content = (title: string) => page.getByLabel(`${title} of the order`);
  await content('Details').fill('For the harbour');
  await expectAccessible(page);
  await takeScreenshot(page, 'card-stack');

  await tabs.choose('Approvals');
  await expect(content('Approvals')).toBeVisible();
  // The other card is hidden but stays in the page, so its text is still there on return.
  await expect(content('Details')).toBeHidden();
  await tabs.choose('Details');
  await expect(content('Details')).toHaveValue('For the harbour');

  await stack.toggle();
  // Folding goes further than changing tabs: the content is taken out of the page, hence a count
  // of 0 in place of `toBeHidden`. Choosing a tab unfolds the stack again.
  await expect(content('Details')).toHaveCount(0);
  await expectAccessible(page);
  await tabs.choose('Details');
  await expect(content('Details')).toHaveValue('');

  // By keys: the focus stays on the tabs although folding replaces them.
  await stack.toggle();
  await page.keyboard.press('Tab');
  await page.keyboard.press('ArrowRight');
  await expect(content('Lines')).toBeVisible();
  // The order is Details, Lines, Approvals, so index 1 is "Lines", where one arrow key leads from
  // "Details".
  await expect(tabs.tabs.nth(1)).toBeFocused();

  await new Button(page, 'Remove card').press();
  // With "Lines" removed, the card behind it moves up and is shown.
  await expect(content('Approvals')).toBeVisible();
  await expect(tabs.tabs).toHaveText(['Details', 'Approvals']);
});

test('buttons scroll to the tabs that have no room', async ({ page }) => {
  const stack = new PanelCard(page, 'Work Orders');
  const { tabs } = new TabStrip(stack.element);
  // They are only for the mouse and for fingers.
  const buttons = stack.element.locator('.ox-tab-scroll');
  await expect(tabs).toHaveCount(3);
  await expect(buttons).toHaveCount(0);
  // Starts at the three cards that exist and presses 17 times, which makes 20.
  for (let count = 3; count < 20; count++) await new Button(page, 'Add card').press();
  await expect(buttons.first()).toBeDisabled();
  // One click may not reach the end, so click and check are repeated together. The short timeouts
  // matter: with the usual ones, a single failing step could use up the time for all rounds.
  await expect(async () => {
    await buttons.last().click({ timeout: 1000 });
    await expect(tabs.last()).toBeInViewport({ ratio: 1, timeout: 1000 });
  }).toPass();
  await expectAccessible(page);
  await takeScreenshot(page, 'card-stack-many');
  // Text that is cut off is wider than its box. This function runs in the page, so it can use
  // nothing but its argument.
  const isWhole = ({ clientWidth, scrollWidth }: Element) => scrollWidth <= clientWidth;
  expect(await tabs.last().locator('.tabTitle').evaluate(isWhole)).toBe(true);
  await tabs.last().click();
  await stack.toggle();
  await expect(tabs.last()).toBeInViewport({ ratio: 1 });
  await expect(buttons.last()).toBeDisabled();
});

test('a range is picked in a calendar of several months', async ({ page }) => {
  const calendar = page.getByRole('group', { name: 'Holiday' });
  const record = page.getByTestId('holiday');
  const day = (name: string) => calendar.getByRole('gridcell', { name, exact: true });
  await expect(day('Monday, July 27, 2026')).toHaveAttribute('aria-selected', 'true');
  // August 1 lies inside the range, neither its first day nor its last, and in another month than
  // the start.
  await expect(day('Saturday, August 1, 2026')).toHaveAttribute('aria-selected', 'true');
  await expect(record).toHaveText('2026-07-27 to 2026-08-07T00:00:00');
  await expectAccessible(page);
  await takeScreenshot(page, 'calendar-range');

  await day('Monday, August 10, 2026').click();
  await day('Friday, August 21, 2026').click();
  await expect(record).toHaveText('Mon Aug 10 2026 to Fri Aug 21 2026, changed');

  // By keys, into a month that was not shown.
  await page.keyboard.press('PageDown');
  // The focus was on August 21, and a month on is September 21, where this Enter starts the range.
  // One row down is a week later, so the second Enter ends it on September 28.
  await page.keyboard.press('Enter');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(record).toHaveText('Mon Sep 21 2026 to Mon Sep 28 2026, changed');
});
