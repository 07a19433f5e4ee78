import { expect, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';
import { password } from './sign-in.ts';

test('the platform signs in, renews and logs out at an identity provider', async ({ page }) => {
  const user = page.locator('output').first();
  const press = (name: string) => new Button(page, name).press();
  await page.goto('/#/test/access');
  await press('Identity provider');
  await page.getByLabel('User name').fill('anna.keller');
  await page.getByLabel('Password').fill(password);
  await page.getByRole('button', { name: 'Sign in' }).click();
  await expect(page).toHaveURL(/\/#\/test\/access$/);
  await expect(user).toHaveText('anna.keller@alderfinch.example');

  await page.reload();
  await press('Renew');
  await expect(page.getByText('Renewed: 1')).toBeVisible();
  await press('Log out');
  await expect(
    page.locator('#idpSignoutIframe').contentFrame().getByText('Signed out'),
  ).toHaveCount(1);

  await page.goto('/#/test/access');
  await expect(user).toHaveText('nobody');
  await press('Identity provider');
  // It has forgotten the user.
  await expect(page.getByLabel('User name')).toBeVisible();
});

test('the answer to a directory sign-in is brought to the main page', async ({ page }) => {
  await page.route('**/?state=1', (route) => route.fulfill({ contentType: 'text/html', body: '' }));
  await page.goto('/azuread-redirect.html?state=1#code=2');
  await expect(page).toHaveURL(/:\d+\/\?state=1#code=2$/);
});
