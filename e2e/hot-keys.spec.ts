import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';

test('shortcuts run actions and can be changed', async ({ page }) => {
  const done = page.getByRole('status');
  const panel = page.getByRole('dialog');
  const press = (keys: string) => page.keyboard.press(keys);
  const openPanel = () =>
    expect(async () => {
      await press('Control+Alt+h');
      await expect(panel).toBeVisible({ timeout: 1000 });
    }).toPass();

  await page.goto('/#/test/hot-keys');
  await openPanel();
  await takeScreenshot(page, 'hot-keys');
  await press('Control+Alt+h');
  await expect(panel).toBeHidden();
  await page.getByLabel('Name').click();
  await press('F2');
  await expect(done).toHaveText('Next page');

  await openPanel();
  await panel.getByRole('button', { name: 'Edit' }).click();
  const keysOf = (title: string) =>
    panel.getByRole('group', { name: title, exact: true }).getByLabel('Further keys');
  await keysOf('Save').fill('shift+h');
  await press('Tab');
  await expect(page.getByRole('alert')).toHaveText(
    'This shortcut is being used by a global hotkey.',
  );
  await takeScreenshot(page, 'hot-keys-edited');
  await keysOf('Save').fill('k');
  await panel.getByRole('button', { name: /Print/ }).click();
  await page.keyboard.type('shift+f9');
  await expectAccessible(page);
  await panel.getByRole('button', { name: 'Save', exact: true }).click();
  await expect(panel).toContainText('CTRL + SHIFT + F9');
  await press('Escape');
  await expect(panel).toBeHidden();
  await press('Control+k');
  await expect(done).toHaveText('Save');
  await press('Control+Shift+F9');
  await expect(done).toHaveText('Print');
});
