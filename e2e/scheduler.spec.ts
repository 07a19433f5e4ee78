/*
 * Tries the scheduler on its test page: appointments are dragged, edited by keys, repeated and
 * shown in every view. The hook stops the clock before it opens the page, so all dates and times
 * in the checks are known. Appointments are found by their title, and drags go through one helper
 * that chooses between mouse and finger. The page writes the events of the component into its
 * output element, where two of the tests read them.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, expectAccessible, isPhone, savedFile, takeScreenshot, test } from './fixtures.ts';
import { Button, TextBox } from './handles/fields.ts';
import { Finger, centreOf } from './handles/finger.ts';
import { DropDown } from './handles/lists.ts';

/**
 * The pixels that an hour takes on the page. Drags are computed from it, so it has to follow when
 * the height of the rows changes.
 */
const hourHeight = 100;
/** The library's table lacks a few roles. */
const tableRules = ['aria-required-children', 'aria-required-parent'];

test.beforeEach(async ({ page }) => {
  // A Wednesday.
  await page.clock.setFixedTime(new Date('2026-11-04T12:00:00Z'));
  // The clock must stand still before this, since the page picks the day to show when it starts.
  await page.goto('/#/test/scheduler');
  await expect(eventOf(page, 'Interview')).toBeVisible();
});

function eventOf(page: Page, title: string): Locator {
  // The text may stand anywhere in the event, in capitals or not. If several match, Playwright
  // refuses to act until one is picked, as with first() or nth().
  return page.locator('.ec-event', { hasText: title });
}

/** Drags an event down by some hours, by mouse or finger. */
async function dragDown(page: Page, event: Locator, hours: number): Promise<void> {
  const { x, y } = await centreOf(event);
  const target = { x, y: y + hours * hourHeight };
  if (isPhone()) {
    const finger = await Finger.on(page);
    await finger.touch({ x, y });
    // The preview shows that the touch has become a drag. A finger that moves before that would
    // not take the event along.
    await expect(page.locator('.ec-preview, .ec-ghost').first()).toBeAttached();
    await finger.move({ x, y: y + 20 }, target);
    await finger.lift();
  } else {
    await page.mouse.move(x, y);
    await page.mouse.down();
    // Several steps give the page moves on the way, as a hand would, instead of a single jump.
    await page.mouse.move(target.x, target.y, { steps: 5 });
    await page.mouse.up();
  }
}

test('an appointment is moved by mouse or finger, and its row with it', async ({ page }) => {
  await dragDown(page, eventOf(page, 'Interview'), 1);
  // One hour is 100 pixels down, which takes the start from 9:00 to 10:00. The end moves along, so
  // the length stays an hour.
  await expect(page.locator('output')).toHaveText('oxOnDragEnd Interview 2026-11-04T10:00');
  await expect(eventOf(page, 'Interview')).toContainText('10:00 – 11:00');
});

test('appointments are made, changed and removed by keys', async ({ page }) => {
  const told = page.locator('output');
  await new Button(page, 'Event').element.press('Enter');
  const editor = page.getByRole('dialog', { name: 'Event' });
  const [title, end] = [new TextBox(editor, 'Title'), new TextBox(editor, 'End')];
  await title.type('Stand-up');
  await expect(new DropDown(editor, 'Time Zone').element).toHaveText('UTC');
  // The start is left at 8:00, so this end equals it. Equal is refused like earlier; 8:30 is
  // accepted below.
  await end.type('11/4/2026 8:00 AM');
  await title.element.press('Enter');
  await expect(editor.getByRole('alert')).toHaveText('End date must be greater than Start date');
  await takeScreenshot(page, 'scheduler-editor');
  await expectAccessible(page, { rules: tableRules });
  await end.type('11/4/2026 8:30 AM');
  await title.element.press('Enter');
  await expect(told).toHaveText('oxOnSave Stand-up 2026-11-04T08:00');

  const standUp = eventOf(page, 'Stand-up');
  // A second Enter right after the first would be one press too many.
  await standUp.click({ trial: true });
  await standUp.press('Enter');
  // The tag must appear as typed. If the title were inserted as markup, it would be missing from
  // the text.
  await title.type('Stand-up <b>');
  await title.element.press('Enter');
  await expect(standUp).toContainText('Stand-up <b>');
  await expect(standUp).toBeFocused();
  await standUp.press('Delete');
  // Delete alone doesn't finish it: this Enter confirms.
  await page.keyboard.press('Enter');
  await expect(standUp).toBeHidden();
});

test('one appointment of a series is moved, and then all of them are removed', async ({ page }) => {
  await new Button(page, 'Event').press();
  const editor = page.getByRole('dialog', { name: 'Event' });
  await new TextBox(editor, 'Title').type('Stand-up');
  await new DropDown(editor, 'Repeat').choose('Daily');
  await new Button(editor, 'Save').press();

  const standUp = eventOf(page, 'Stand-up');
  const [previous, next] = [new Button(page, 'Previous'), new Button(page, 'Next')];
  await next.press();
  await expect(page.getByText('November 5, 2026')).toBeVisible();
  await dragDown(page, standUp, 1);
  await new Button(page, 'Edit current occurrence').press();
  // Only the occurrence of 5 November moves by an hour. The day after must still begin at 8:00.
  await expect(standUp).toContainText('9:00 – 10:00');
  await next.press();
  await expect(standUp).toContainText('8:00 – 9:00');

  await standUp.press('Delete');
  await new Button(page, 'Delete the series').press();
  await expect(standUp).toBeHidden();
  await previous.press();
  // The date is awaited first, because the check for absence would pass too early while the day is
  // still changing.
  await expect(page.getByText('November 5, 2026')).toBeVisible();
  await expect(standUp).toBeHidden();
});

test('every view shows the appointments of its period', async ({ page }) => {
  const period = page.locator('.ox-scheduler-period');
  await new Button(page, 'Next').press();
  await expect(period).toHaveText('November 5, 2026');
  const views = ['Multi-Day', 'Week', 'Work Week', 'Month', 'Timeline', 'Timeline Week', 'Agenda'];
  for (const view of views) {
    await (isPhone() ? new DropDown(page, 'View').choose(view) : new Button(page, view).press());
    await expect(eventOf(page, 'Interview').first()).toBeVisible();
    await takeScreenshot(page, `scheduler-${view}`);
    await expectAccessible(page, { rules: tableRules });
    if (view === 'Work Week') {
      // The day shown before was Thursday the 5th, so its work week runs from Monday the 2nd to
      // Friday the 6th.
      await expect(period).toHaveText('Nov 2 – 6, 2026');
    } else if (view === 'Timeline Week') {
      // Being visible isn't enough here, as that also holds for what is scrolled out of sight.
      await expect(eventOf(page, 'Budget').nth(2)).toBeInViewport();
    }
  }
  const save = new Button(page, 'Export PDF');
  expect((await savedFile(page, () => save.press())).name).toBe('Export.pdf');
});
