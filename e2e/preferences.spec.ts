import { expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { CheckBox, RadioButtons } from './handles/fields.ts';
import { PreferencesScreen } from './handles/preferences.ts';
import { signIn } from './sign-in.ts';

test('preferences are kept, and those that nobody changed stay as they were', async ({
  page,
  baseURL,
  server,
}) => {
  await page.goto('/');
  await signIn(page, baseURL!);
  const screen = new PreferencesScreen(page);
  await page.goto('/#/user-preferences');
  await screen.toggle('Capture');
  await expectAccessible(page);
  await takeScreenshot(page, 'preferences');
  await new RadioButtons(page, 'Preview Mode').choose('Thumbnail');
  await screen.save.press();
  await expect(page).toHaveURL(/#\/home$/);

  const saved = (await server.calls('User/SetPreferences')).at(-1);
  expect(saved?.request).toContainEqual({ Key: 'defaultLandingPage', Value: 'home' });
  await page.goto('/#/user-preferences');
  await page.reload();
  await screen.toggle('Capture');
  await expect(page.getByRole('radio', { name: 'Thumbnail' })).toBeChecked();
  await expect(new CheckBox(page, 'Show connected devices only').element).not.toBeChecked();
});
