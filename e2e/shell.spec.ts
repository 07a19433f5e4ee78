/*
 * Four tests drive the dialogs, the lock, the long question and the phone menu of one test page,
 * loaded anew before each. They watch where the focus goes, whether typed text survives, and which
 * of several open layers a key, click or swipe closes. Steps within a test depend on each other: a
 * dialog closed in one step is opened again by the next, or must still be there for it.
 */
import type { Page } from '@playwright/test';
import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';
import { Finger } from './handles/finger.ts';
import { SlideOut, ViewLock } from './handles/panels.ts';

function openDialog(page: Page): Promise<void> {
  return new Button(page, 'Open dialog').press();
}

test.beforeEach(({ page }) => page.goto('/#/test/shell'));

test('dialogs close one at a time and give the focus back', async ({ page }) => {
  const dialog = new SlideOut(page, 'Dialog');
  const prompt = new SlideOut(page, 'Question');
  const name = page.getByLabel('Name');
  const beside = { x: 10, y: 400 };
  // Like Safari, which gives the focus to no other buttons.
  await page.evaluate(() =>
    addEventListener('mousedown', (event) => {
      // Cancelling mousedown keeps the browser from focusing the pressed button, and the blur
      // takes the focus from whatever had it. At the click, the active element therefore says
      // nothing about which button opened the dialog.
      if ((event.target as Element).closest('button:not([tabindex])')) {
        event.preventDefault();
        (document.activeElement as HTMLElement).blur();
      }
    }),
  );

  await openDialog(page);
  await expect(name).toBeFocused();
  await name.fill('typed');
  await expectAccessible(page);
  // Four ways to close the inner dialog are tried: its button, its own close, Escape, and a click
  // near the left edge. Each round opens it again from the outer dialog, which must have stayed
  // open for that.
  for (const close of [
    () => prompt.press('Ok'),
    () => prompt.close(),
    () => page.keyboard.press('Escape'),
    () => page.mouse.click(beside.x, beside.y),
  ]) {
    await dialog.press('Ask');
    await expect(prompt.element.getByRole('button', { name: 'Ok' })).toBeFocused();
    await close();
    await expect(prompt.element).toBeHidden();
    // Had the close reached the outer dialog too, its box would be gone or would have lost the
    // text.
    await expect(name).toHaveValue('typed');
  }
  await new Button(dialog.element, 'Save').element.hover();
  await takeScreenshot(page, 'dialog');
  await dialog.press('Save');
  // The outer dialog was opened with the focus taken off its button, yet the focus must return to
  // that button.
  await expect(page.getByRole('button', { name: 'Open dialog' })).toBeFocused();

  await new Button(page, 'Open next dialog').press();
  await expect(page.getByRole('dialog')).toHaveCount(1);
});

test('a dialog that is locked for very long keeps what was typed', async ({ page }) => {
  // Timers that began before the clock was set could not be stopped any more.
  await page.clock.install();
  await page.reload();
  await openDialog(page);
  await page.getByLabel('Name').fill('typed');
  await new SlideOut(page, 'Dialog').press('Save for ever');
  await page.clock.runFor(1000);
  await expect(new ViewLock(page).element).toBeVisible();
  // Escape must not get through the lock. If it closed the dialog, the check of the typed text at
  // the end would fail.
  await page.keyboard.press('Escape');
  // With the second before, 291 seconds pass on the page's clock without the test waiting for
  // them. By then the question must have come.
  await page.clock.runFor(290_000);
  const question = page.getByRole('dialog', { name: 'Long Running Process' });
  await expect(question).toBeVisible();
  // The event goes straight to the button, without the waiting for a still and uncovered target
  // that click() does.
  await question.getByRole('button', { name: 'Unlock' }).dispatchEvent('click');
  await page.clock.runFor(1000);
  await expect(question).toBeHidden();
  await expect(new ViewLock(page).element).toBeHidden();
  await expect(page.getByLabel('Name')).toHaveValue('typed');
});

test('a long question can be read and answered, when zoomed in too', async ({ page }) => {
  await page.getByRole('button', { name: 'Put long question' }).click();
  const question = page.getByRole('alertdialog');
  const topOf = async (text: string) => (await question.getByText(text).boundingBox())!.y;
  for (const zoomed of [false, true]) {
    const { width, height } = page.viewportSize()!;
    // Zooming to 200% halves the page's size in CSS pixels, so 1280 by 720 would become 640 by
    // 360. The first round keeps the size as it is.
    if (zoomed) await page.setViewportSize({ width: width / 2, height: height / 2 });
    const title = (await question.getByRole('heading').boundingBox())!;
    // Positions count from the top of the viewport, so a value of 0 or less would mean a title
    // that touches or crosses the upper edge.
    expect(title.y).toBeGreaterThan(0);
    // The text must begin below the title: with a title at 20 that is 30 high, it has to start
    // beyond 50.
    expect(await topOf('These copies')).toBeGreaterThan(title.y + title.height);
    await takeScreenshot(page, zoomed ? 'long-question-zoomed' : 'long-question');
  }
  await question.getByText('Copy 40').scrollIntoViewIfNeeded();
  await question.getByRole('button', { name: 'Yes' }).click();
  await expect(question).toBeHidden();
});

test('swipes on a phone open the menu from the edge and close panels', async ({ page }) => {
  test.skip(!isPhone(), 'a desktop shows the menu bar');
  const home = page.getByRole('button', { name: 'Home' });
  const menu = page.getByRole('button', { name: 'Menu', exact: true }).first();
  const closeMenu = async () => {
    await page.touchscreen.tap(380, 500);
    await expect(home).toBeHidden();
  };
  await menu.click();
  await expect(home).toBeVisible();
  await takeScreenshot(page, 'phone-menu');
  await closeMenu();

  const finger = await Finger.on(page);
  // A swipe goes to the right at one height, in four steps of 40. From 30 it passes 70, 110 and
  // 150 and ends at 190.
  const swipe = async (from: number, y = 600) => {
    await finger.touch({ x: from, y });
    await finger.move(...[40, 80, 120, 160].map((distance) => ({ x: from + distance, y })));
    await finger.lift();
  };
  await openDialog(page);
  // A click waits until the dialog has its place.
  const field = page.getByLabel('Name');
  await field.click();
  // Over a text, a swipe moves the cursor.
  await swipe(150, (await field.boundingBox())!.y + 20);
  // The focus is still in the field, so the swipe over it has not closed the dialog.
  await expect(field).toBeFocused();
  // From the same x, but at the default height of 600 and so away from the field, the swipe closes
  // the dialog.
  await swipe(150);
  await expect(page.getByRole('dialog')).toBeHidden();
  // The browser has not taken the swipe for its way back. The closed dialog keeps fingers off for a moment.
  await page.getByRole('button', { name: 'Open dialog' }).click({ trial: true });
  // The two starts enclose the limit of the edge: from 60 the menu stays shut, from 30 it opens.
  await swipe(60);
  await expect(home).toBeHidden();
  await swipe(30);
  await expect(home).toBeVisible();
});
