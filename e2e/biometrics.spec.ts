/*
 * Follows a biometric login on a phone from the offer after the first sign-in to its end by
 * log-out. The sensor is installed before the first page loads, and a refusal is set before each
 * reload that should stop at the login page. Without one, a reload leads straight home.
 */
import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Button, Switch } from './handles/fields.ts';
import { FingerprintSensor } from './handles/device.ts';
import { SideBar } from './handles/menus.ts';
import { Toast } from './handles/panels.ts';
import { enterPassword, enterUser } from './sign-in.ts';

test.skip(() => !isPhone(), 'the container runs on phones and tablets');

test('a user comes in by finger, until they log out', async ({ page, baseURL, server, errors }) => {
  const home = page.locator('app-home');
  const link = page.getByRole('link', { name: 'Biometric Login' });
  const sensor = new FingerprintSensor(page);
  await sensor.install();
  await page.goto('/');
  await enterUser(page, baseURL!, 'anna.keller');
  await enterPassword(page);
  await expect(page.getByText('Enable Biometric Authentication?')).toBeVisible();
  await expectAccessible(page);
  await takeScreenshot(page, 'biometric-offer');
  await new Button(page, 'Enable').press();
  await expect(new Toast(page, 'Biometric Login Enabled').element).toBeVisible();
  await expect(home).toBeVisible();

  const dismissed = -108;
  await sensor.refuse(dismissed);
  await page.reload();
  await expect(link).toBeVisible();
  await takeScreenshot(page, 'biometric-link');
  // The token is taken from a request the page has sent. It must not be readable in localStorage,
  // where any script of the page could find it.
  const token = (await server.calls('BulkData/Get'))[0]!.headers['qv-token'] as string;
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(token);
  await link.click();
  await expect(home).toBeVisible();
  await page.reload();
  await expect(home).toBeVisible();

  await new SideBar(page).open('Account');
  await new Button(page, 'Biometric Login').press();
  const choice = new Switch(page, 'Biometric Login');
  await expect(choice.element).toBeChecked();
  await expectAccessible(page);
  await takeScreenshot(page, 'biometric-settings');
  await choice.set(false);
  await new Toast(page, 'Biometric Login Disabled').element.click();
  // The page goes home at once, and takes the switch with it.
  await choice.element.click();
  await expect(home).toBeVisible();

  // The device still knows whose finger it is after somebody else has signed in.
  await sensor.refuse(dismissed);
  await page.reload();
  await enterUser(page, baseURL!, 'priya.nair');
  await enterPassword(page);
  await new Button(page, 'Not Now').press();
  await expect(home).toBeVisible();
  await page.reload();
  await expect(home).toBeVisible();
  await new SideBar(page).open('Account');
  // Priya signed in last, yet the finger brings back Anna, who registered it.
  await expect(page.getByText('anna.keller')).toBeVisible();
  await new Button(page, 'Logout').press();
  await link.click();
  // Logging out has made the registration useless, though the link was still offered. After this
  // failure the link goes too, and the password is needed.
  await expect(new Toast(page, 'Please register your biometrics again').element).toBeVisible();
  await expect(link).toBeHidden();
  await enterUser(page, baseURL!, 'anna.keller');
  await enterPassword(page);
  await expect(home).toBeVisible();
  errors.length = 0;
});
