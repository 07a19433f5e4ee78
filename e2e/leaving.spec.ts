/*
 * Checks what happens when a screen is left by Back or Forward, by a changed address or by a link.
 * The tests move between routes behind the #, so one running client sees the whole history, and
 * they look at the address as well as at the dialogs. Where work is running or edits are open, a
 * question comes first: No keeps screen and address, Yes lets the step go through. The order of
 * visits matters, since later steps rely on the history entries that earlier ones left.
 */
import type { Page } from '@playwright/test';
import { expect, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button, Switch } from './handles/fields.ts';
import { SideBar, Toolbar } from './handles/menus.ts';
import { SlideOut, ViewLock } from './handles/panels.ts';

/** Takes the second step before the page can answer the first. */
const stepBackTwice = (page: Page) =>
  page.evaluate(() => {
    // history.back() only asks for the step and returns at once, so both requests go out in one
    // turn. Two calls of page.goBack() would each wait for the navigation.
    history.back();
    history.back();
  });

/**
 * Finds only the role alertdialog; ordinary dialogs have the role dialog and need a locator of
 * their own.
 */
const question = (page: Page) => page.getByRole('alertdialog');

test('Back closes what lies on top, from the first screen on, and leaves the way forward', async ({
  page,
}) => {
  const dialog = new SlideOut(page, 'Dialog');
  const prompt = new SlideOut(page, 'Question');
  await page.goto('/#/test/shell');
  await new Button(page, 'Open dialog').press();
  await page.getByLabel('Name').fill('typed');
  await dialog.press('Ask');
  await expect(prompt.element).toBeVisible();
  await page.goBack();
  await expect(prompt.element).toBeHidden();
  await expect(page.getByLabel('Name')).toHaveValue('typed');
  await page.goBack();
  await expect(dialog.element).toBeHidden();

  // Lays down view and then shell, so that one step back from shell has a known goal.
  await page.goto('/#/test/view');
  await page.goto('/#/test/shell');
  await expect(page.getByRole('button', { name: 'Open dialog' })).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL(/view$/);
  const more = new Button(page, 'More actions');
  await more.press();
  await page.goBack();
  await expect(page.getByRole('menuitem')).toHaveCount(0);
  await new SideBar(page).open('Menu');
  await expect(page.getByRole('searchbox')).toBeInViewport();
  await page.goBack();
  await expect(page.getByRole('searchbox')).not.toBeInViewport();
  await expect(page).toHaveURL(/view$/);
  // The menu and the side bar were opened and closed on view, with shell lying ahead. Had they cut
  // off the forward entries, this step would lead nowhere.
  await page.goForward();
  await expect(page).toHaveURL(/shell$/);

  // Both dialogs close, and the screen stays.
  await new Button(page, 'Open dialog').press();
  await dialog.press('Ask');
  await expect(prompt.element).toBeVisible();
  await stepBackTwice(page);
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page).toHaveURL(/shell$/);
  // One step is enough to reach view, so the closed dialogs have left no entries behind.
  await page.goBack();
  await expect(page).toHaveURL(/view$/);
});

test('running work is asked about, unless the way leads to the sign-in', async ({ page }) => {
  const lock = new ViewLock(page);
  const work = async () => {
    await new Button(page, 'Work for ever').press();
    // Back must not come before the lock is up, or there would be nothing to ask about yet.
    await expect(lock.element).toBeVisible();
  };
  await page.goto('/#/test/view');
  await page.getByRole('tab').first().click();
  await page.goto('/#/test/shell');
  await work();
  await page.goBack();
  await expect(question(page)).toContainText('There is an activity running');
  await takeScreenshot(page, 'leave-locked');
  // Another step back means "No".
  await page.goBack();
  await expect(question(page)).toBeHidden();
  await expect(page).toHaveURL(/shell$/);

  // An address typed by hand is taken back, too.
  await page.evaluate(() => (location.hash = '#/test/tree'));
  await question(page).getByRole('button', { name: 'No' }).click();
  await expect(page).toHaveURL(/shell$/);
  await expect(lock.element).toBeVisible();
  // The refused address has left no entry: the next step back leads from shell to view, and not to
  // tree.
  await page.goBack();
  await question(page).getByRole('button', { name: 'Yes' }).click();
  await expect(page).toHaveURL(/view$/);
  await expect(lock.element).toBeHidden();
  await new Toolbar(page).choose('Print');
  await expect(page.getByText('print', { exact: true })).toBeAttached();

  await page.goForward();
  await work();
  await page.goBack();
  await expect(question(page)).toBeVisible();
  // Going to the sign-in closes the open question without an answer, and the running work doesn't
  // hold the user back.
  await page.evaluate(() => (location.hash = '#/login'));
  await expect(page.getByLabel('Username')).toBeVisible();
  await expect(question(page)).toBeHidden();
});

test('edits are asked about once, also before another document', async ({ page }) => {
  const edited = new Switch(page, 'Edited');
  const next = page.getByRole('link', { name: 'Next document' });
  await page.goto('/#/test/document?Id=1');
  await edited.set(true);
  await next.click();
  await question(page).getByRole('button', { name: 'No' }).click();
  await expect(page).toHaveURL(/Id=1$/);
  await expect(page.getByText('Document 1')).toBeVisible();
  await next.click();
  await question(page).getByRole('button', { name: 'Yes' }).click();
  await expect(page.getByText('Document 2')).toBeVisible();
  await expect(question(page)).toBeHidden();
  // The same address again leaves nothing.
  await next.click();
  await expect(question(page)).toBeHidden();
  // This time the address really changes, from document 2 to document 1, so the question is asked
  // again.
  await new Button(page, 'Go back').press();
  await question(page).getByRole('button', { name: 'Yes' }).click();
  await expect(page.getByText('Document 1')).toBeVisible();
});

test('a screen takes what it opened with it, before the next one opens something', async ({
  page,
}) => {
  const panel = new SlideOut(page, 'Panel');
  const dialogs = page.getByRole('dialog').or(question(page));
  await page.goto('/#/test/shell');
  await new Button(page, 'Open dialog').press();
  await expect(new SlideOut(page, 'Dialog').element).toBeVisible();
  await page.goto('/#/test/document?Id=1&panel');
  await expect(panel.element).toBeVisible();
  // The panel itself is the one that counts; the dialog of the screen before must be gone.
  await expect(dialogs).toHaveCount(1);
  // A reload of the same address closes nothing.
  await page.evaluate(() => (location.hash = '#/test/document?Id=1&panel#top'));
  await expect(panel.element).toBeVisible();

  await page.goto('/#/test/view');
  await expect(dialogs).toHaveCount(0);
  const more = new Button(page, 'More actions');
  if (isPhone()) await more.press();
  // If the next screen took over this scroll position, its button could lie out of view.
  await page.locator('main').evaluate((main) => (main.scrollTop = 500));
  await page.goto('/#/test/shell');
  await expect(page.getByRole('button', { name: 'Open dialog' })).toBeInViewport();
  await expect(page.getByRole('menuitem')).toHaveCount(0);
});
