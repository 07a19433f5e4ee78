/*
 * Tests keyboard shortcuts and the dialog that lists them: opening and closing it, editing the
 * keys, and following the user to another screen. The hook puts the focus into the Name field,
 * waits until shortcuts work and opens the dialog, so every test starts with the list open. What a
 * shortcut has run is read from the status element.
 */
import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';

test.beforeEach(async ({ page }) => {
  await page.goto('/#/test/hot-keys');
  await page.getByLabel('Name').click();
  // The shortcuts are loaded behind the menu bar.
  await expect(async () => {
    // F2 can be pressed again and again until it works. Control+Alt+h could not be retried like
    // this, as a second press closes the list again.
    await page.keyboard.press('F2');
    await expect(page.getByRole('status')).toHaveText('Next page', { timeout: 500 });
  }).toPass();
  await page.keyboard.press('Control+Alt+h');
});

test('the list of shortcuts opens and closes by its own one', async ({ page }) => {
  const panel = page.getByRole('dialog', { name: 'Keyboard shortcuts' });
  for (let time = 0; time < 2; time++) {
    await expect(panel.getByRole('button', { name: 'Edit' })).toBeFocused();
    await takeScreenshot(page, 'hot-keys');
    await page.keyboard.press('Control+Alt+h');
    await expect(panel).toBeHidden();
    await expect(page.getByLabel('Name')).toBeFocused();
    // Opens the list for the next round, which proves that it opens properly after having been
    // closed.
    await page.keyboard.press('Control+Alt+h');
  }
});

test('users change shortcuts and give some to further actions', async ({ page }) => {
  const done = page.getByRole('status');
  const panel = page.getByRole('dialog');
  await new Button(panel, 'Edit').press();
  await panel.getByRole('button', { name: /Print/ }).click();
  await new Button(panel, 'Save').press();
  await expect(panel).not.toContainText('Print');
  await new Button(panel, 'Edit').press();
  await page.keyboard.press('Tab');
  await expect(panel.getByLabel('First key').first()).toBeFocused();
  const keys = panel.getByRole('group', { name: 'Save', exact: true }).getByLabel('Further keys');
  await keys.fill('shift+h');
  // Leaving the field brings up the complaint about the keys just written.
  await page.keyboard.press('Tab');
  await expect(page.getByRole('alert')).toHaveText(
    'This shortcut is being used by a global hotkey.',
  );
  await takeScreenshot(page, 'hot-keys-edited');
  // Only the further keys are written here, and CTRL comes in front of them: k is pressed as
  // Control+k below, and shift+f9 is listed as CTRL + SHIFT + F9.
  await keys.fill('k');
  await panel.getByRole('button', { name: /Print/ }).click();
  const keysOfPrint = panel.getByRole('group', { name: /Print/ }).getByLabel('Further keys');
  await expect(keysOfPrint).toBeFocused();
  await page.keyboard.type('shift+f9');
  await expectAccessible(page);
  await new Button(panel, 'Save').press();
  await expect(panel).toContainText('CTRL + SHIFT + F9');
  await page.keyboard.press('Escape');
  await expect(panel).toBeHidden();
  await page.keyboard.press('Control+k');
  await expect(done).toHaveText('Save');
  await page.keyboard.press('Control+Shift+F9');
  await expect(done).toHaveText('Print');
});

test('a list that was left while it was edited shows the next screen’s shortcuts', async ({
  page,
}) => {
  const panel = page.getByRole('dialog');
  await new Button(panel, 'Edit').press();
  // Closes the dialog in the middle of editing, with neither Save nor Escape.
  await page.keyboard.press('Control+Alt+h');
  await expect(panel).toBeHidden();
  await page.goto('/#/test/view');
  // Waits for the new screen to be there, so that the list is not opened while the old one is
  // still on show.
  await expect(page.getByRole('tab', { name: 'Details' })).toBeVisible();
  await page.keyboard.press('Control+Alt+h');
  await expect(panel).toContainText('Primary Button');
  await expect(panel).not.toContainText('Next page');
});
