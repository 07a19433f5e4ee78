/*
 * Drives the client in a browser to see which language it speaks, how dates follow that language,
 * and what is left of the choice after a reload. Preparations go in before the page is opened:
 * configure and store lay down settings, while routes and init scripts make loading or storage
 * fail. The checks then look at what a user sees, such as the language box, labels, the title and
 * the text of a date. A choice reaches the next load through the page's own storage, so the order
 * of the steps matters.
 */
import type { Page } from '@playwright/test';
import { configure, expect, takeScreenshot, test } from './fixtures.ts';
import { ComboBox } from './handles/lists.ts';
import { Toast } from './handles/panels.ts';
import { signIn } from './sign-in.ts';

const inSpanish = { languageLocaleId: 'es-MX' };
const inFrench = { languageLocaleId: 'fr-CA' };

/** What an earlier visit left on the device. */
async function store(page: Page, settings: object): Promise<void> {
  // Init scripts run again at every load, so the text goes in only where 'appData' is still
  // missing. Without the ?? a reload would overwrite what the client has saved since.
  await page.addInitScript(
    (text) => localStorage.getItem('appData') ?? localStorage.setItem('appData', text),
    JSON.stringify(settings),
  );
}

// The cases rise in rank, and each later source has to beat another language below it. In the
// third, stored French wins over configured Spanish; in the fourth, 'es-mx' in the address wins
// over French in both other places, though it is written in lower case.
for (const { by, configured, stored, address, language } of [
  { by: 'default', address: '/', language: 'English (United States)' },
  { by: 'configuration', configured: inSpanish, address: '/', language: 'español (México)' },
  {
    by: 'setting',
    configured: inSpanish,
    stored: inFrench,
    address: '/',
    language: 'français (Canada)',
  },
  {
    by: 'address',
    configured: inFrench,
    stored: inFrench,
    address: '/?languageLocaleId=es-mx',
    language: 'español (México)',
  },
]) {
  test(`the ${by} chooses the language of the sign-in page`, async ({ page }) => {
    await configure(page, { 'ox.intl': configured });
    if (stored) await store(page, stored);
    await page.goto(address);
    const box = page.locator('app-language-selection input');
    await expect(box).toHaveValue(language);
    await page.reload();
    await expect(box).toHaveValue(language);
  });
}

test('a language comes with its dates, or not at all', async ({ page, errors }) => {
  const texts = '**/locales/**';
  await page.route(texts, (route) => route.abort());
  await page.goto('/');
  await new ComboBox(page, 'Language').choose('español (México)');
  await expect(new Toast(page, 'could not be loaded').element).toBeVisible();
  await takeScreenshot(page, 'language-not-loaded');
  await expect(page.getByLabel('Language')).toHaveValue('English (United States)');
  const due = page.getByLabel('Due');
  // Only the part after # changes, so the same client goes on running after the failed choice, and
  // its dates must still begin with the month.
  await page.goto('/#/test/controls');
  await expect(due).toHaveValue('5/1/2026');

  await page.unroute(texts);
  await page.goto('/#/login');
  await new ComboBox(page, 'Language').choose('español (México)');
  await expect(page.getByLabel('Idioma')).toHaveValue('español (México)');
  await page.goto('/#/test/controls');
  await expect(due).toHaveValue('01/05/2026');
  await page.reload();
  await expect(due).toHaveValue('01/05/2026');
  // Spanish is still the stored choice, but its texts can't be loaded, so the first of May goes
  // from 01/05/2026 back to 5/1/2026.
  await page.route(texts, (route) => route.abort());
  await page.reload();
  await expect(due).toHaveValue('5/1/2026');
  errors.length = 0;
});

test('an installation beside another one finds its own language at every start', async ({
  page,
}) => {
  const box = page.getByLabel('Idioma');
  await configure(page, { 'ox.local.storage': { settingsId: 'second' } });
  await page.goto('/');
  await new ComboBox(page, 'Language').choose('español (México)');
  await expect(box).toHaveValue('español (México)');
  await expect(page).toHaveTitle('Iniciar sesión - Oxbrel');
  await page.reload();
  await expect(box).toHaveValue('español (México)');
  // Also when it can't read what tells it from the other one.
  await page.route('**/sysconfig.json', (route) => route.fulfill({ body: '{' }));
  await page.reload();
  await expect(box).toHaveValue('español (México)');
});

test('a date typed in Spanish begins with the day, and is kept as ever', async ({ page }) => {
  // The language decides the order of day and month, even with 'en-US' stored beside it as
  // currentLocaleId.
  await store(page, { ...inSpanish, currentLocaleId: 'en-US' });
  await page.goto('/#/test/controls');
  const due = page.getByLabel('Due');
  await expect(due).toHaveValue('01/05/2026');
  await due.fill('5/3');
  await due.press('Tab');
  const year = new Date().getFullYear();
  await expect(due).toHaveValue(`05/03/${year}`);
  // Typed 5/3 is the fifth of March: shown as 05/03, but kept as 03-05 at midnight UTC, so the
  // kept form doesn't depend on the language.
  await expect(page.locator('#order')).toContainText(`"due":"${year}-03-05T00:00:00.000Z"`);
  await due.press('Alt+ArrowDown');
  // The leading space keeps a name with 15 or 25 de marzo from matching.
  await expect(page.getByRole('gridcell', { selected: true })).toHaveAccessibleName(
    new RegExp(` 5 de marzo de ${year}$`),
  );
  await takeScreenshot(page, 'spanish-date');
});

for (const state of ['full', 'blocked']) {
  test(`the client works while storage is ${state}`, async ({ page, baseURL }) => {
    const warnings: string[] = [];
    page.on('console', (message) => {
      if (message.text().startsWith('Settings can not')) warnings.push(message.text());
    });
    await page.addInitScript((isBlocked) => {
      const refuse = () => {
        throw new DOMException('Refused', isBlocked ? 'SecurityError' : 'QuotaExceededError');
      };
      if (isBlocked) {
        // Blocked storage throws as soon as the property is read; full storage, below, can be read
        // and throws only on writing.
        for (const name of ['localStorage', 'sessionStorage', 'indexedDB']) {
          Object.defineProperty(window, name, { get: refuse });
        }
      } else {
        Storage.prototype.setItem = refuse;
      }
    }, state === 'blocked');
    await page.goto('/');
    await new ComboBox(page, 'Language').choose('français (Canada)');
    await expect(page.getByRole('heading', { name: 'Ouvrir une session' })).toBeVisible();
    await new ComboBox(page, 'Langue').choose('English (United States)');
    await signIn(page, baseURL!);
    await expect(page.locator('app-home')).toBeVisible();
    // Two changes of language and a sign-in have passed by now, and still there is a single
    // warning.
    expect(warnings).toHaveLength(1);
  });
}
