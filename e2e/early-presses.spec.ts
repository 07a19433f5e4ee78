/*
 * Checks that presses made too early or once too often do no harm. The guarded moments after
 * something appears are stretched, so that a press falls within them reliably, and ended again by
 * the function which the helper returns. The first test looks at a sign-in step and a question
 * before deletion, the second at closing a dialog or question by mouse and by keyboard.
 */
import { expect, test } from './fixtures.ts';
import { Button, TextBox } from './handles/fields.ts';
import { centreOf } from './handles/finger.ts';
import { pressPlaceOf, stretchFirstMoments } from './handles/first-moments.ts';
import { ActionMenu } from './handles/menus.ts';
import { SlideOut } from './handles/panels.ts';
import { SearchPanel } from './handles/results.ts';
import { DocumentPages } from './handles/viewer.ts';
import { enterUser, password } from './sign-in.ts';

test('what has just appeared takes no press, but all keys', async ({ page, baseURL, server }) => {
  await page.goto('/');
  await page.getByLabel('Username').click();
  let release = await stretchFirstMoments(page);
  await enterUser(page, baseURL!, 'anna.keller');
  await expect(new TextBox(page, 'Password').element).toBeFocused();
  // The link lies where the user may still be pressing. Had it taken the press, a mail would have
  // been sent, which the empty list below rules out.
  await pressPlaceOf(page.getByRole('link', { name: 'Forgot your password?' }));
  await page.keyboard.type(password);
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/#\/home$/);
  expect(await server.mails()).toEqual([]);
  await release();

  await new SearchPanel(page).open();
  await new DocumentPages(page).find('Yearly review');
  const actions = new ActionMenu(page, 'Actions');
  await actions.open();
  const entry = new Button(actions.element, 'Delete');
  // A trial click waits until the entry can be clicked but does not click it. The menu has thus
  // settled before the moments are stretched, and the real press is not ignored.
  await entry.element.click({ trial: true });
  release = await stretchFirstMoments(page);
  await entry.press();
  const question = new SlideOut(page, 'Delete');
  await expect(question.element).toBeInViewport({ ratio: 1 });
  await pressPlaceOf(new Button(question.element, 'OK').element);
  await page.keyboard.press('Escape');
  await expect(question.element).toBeHidden();
  // Escape closed the question, so any deletion here would stem from the early press on OK.
  expect((await server.calls()).filter(({ operation }) => /Delete/.test(operation))).toEqual([]);
  await release();
});

test('a second press on what has closed the last panel or dialog changes nothing beneath', async ({
  page,
}) => {
  await page.goto('/#/test/shell');
  for (const [opener, button] of [
    ['Open dialog', 'Save'],
    ['Put long question', 'No'],
  ]) {
    await new Button(page, opener).press();
    const closing = new Button(page, button).element;
    await closing.click({ trial: true });
    // The place is noted while the button is there, because the second click must hit the same
    // spot after it has gone.
    const place = await centreOf(closing);
    const pressTwice = async (press: () => Promise<void>) => {
      const release = await stretchFirstMoments(page);
      for (let time = 1; time <= 2; time++) {
        await press();
        await expect(closing).toBeHidden();
        // The focus returns to the opener, so a second Enter that took effect would open the
        // dialog again.
        await expect(new Button(page, opener).element).toBeFocused();
      }
      await release();
    };
    await pressTwice(() => page.mouse.click(place.x, place.y));
    // After the release the same key works once more and reopens the dialog for the round by
    // keyboard.
    await page.keyboard.press('Enter');
    // What has just appeared moves the focus, and covers nothing yet.
    await closing.click({ trial: true });
    await closing.focus();
    await pressTwice(() => page.keyboard.press('Enter'));
  }
});
