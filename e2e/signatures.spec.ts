/*
 * One test follows envelopes through a signature service that is played by a route handler: it
 * checks the request and answers with a link back to the application. The link opens in a second
 * page, while the card in the first one must take note of the sign-in. A second user then shows
 * that the outside sign-in ended with the first one's session, and deletes an envelope without it.
 */
import type { Page } from '@playwright/test';
import { configure, expect, expectAccessible, takeScreenshot, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';
import { PanelCard, SlideOut } from './handles/panels.ts';
import { SearchPanel } from './handles/results.ts';
import { DocumentPages } from './handles/viewer.ts';
import { signIn } from './sign-in.ts';

const provider = 'https://account.sign.example';

async function openEnvelopes(page: Page, title: string): Promise<PanelCard> {
  await new SearchPanel(page).open();
  await new DocumentPages(page).find(title);
  const card = new PanelCard(page, 'eSignature Envelopes');
  await card.toggle();
  await expect(card.element).toContainText('Status: Sent');
  return card;
}

test('an envelope is refreshed after a sign-in outside, which ends with the session', async ({
  page,
  context,
  baseURL,
  server,
}) => {
  // The setting takes the bare host, while the route below needs the whole address.
  const { host } = new URL(provider);
  await configure(page, {
    'ox.appsettings': { docuSignTrialDomain: host, docuSignClientId: 'our-key' },
  });
  // The service sends the user back with a code, and with the state that it was given.
  await context.route(`${provider}/**`, async (route) => {
    const query = new URL(route.request().url()).searchParams;
    expect(query.get('client_id')).toBe('our-key');
    // No referrer goes along, so the service is not told in this way which page the user came
    // from.
    expect(route.request().headers()['referer']).toBeUndefined();
    const back = new URLSearchParams({ code: 'code', state: query.get('state')! });
    await route.fulfill({
      contentType: 'text/html',
      body: `<a href="${query.get('redirect_uri')}?${back}">Sign in</a>`,
    });
  });
  // The card is read when a button is pressed, not when this function is made. It must be called
  // after the first card is assigned, and it follows the later change to the second.
  const press = async (button: string) => {
    // The wait begins before the click, as a page that opens at once could otherwise be missed.
    const opening = context.waitForEvent('page');
    // One page is enough for who presses twice.
    await new Button(card.element, button).element.dblclick({ delay: 300 });
    const outside = await opening;
    // The application and one outside page make two. A page left open from an earlier press would
    // break this count, so each is closed before the next.
    expect(context.pages()).toHaveLength(2);
    return outside;
  };

  await page.goto('/');
  await signIn(page, baseURL!);
  let card = await openEnvelopes(page, 'Maintenance agreement, Stadtwerk Offices');
  await expectAccessible(page);
  await card.element.getByText('Olivia Hart').scrollIntoViewIfNeeded();
  await takeScreenshot(page, 'envelopes');
  let outside = await press('Refresh');
  await outside.getByRole('link', { name: 'Sign in' }).click();
  await expect(outside.getByText('You are signed in')).toBeVisible();
  await outside.close();
  // The test does not reload the first page; the card has to learn of the sign-in by itself.
  await expect(card.element).toContainText('Status: Completed');
  await expect(new Button(card.element, 'Refresh').element).toBeHidden();

  // Once signed in, the user gets there at once; the next one does not.
  outside = await press('Open DocuSign');
  await expect(outside.getByText('The signature service shows')).toBeVisible();
  await outside.close();
  await page.goto('/#/logout');
  await signIn(page, baseURL!, 'olivia.hart');
  card = await openEnvelopes(page, 'Framework agreement, Stadtwerk Offices');
  outside = await press('Open DocuSign');
  // The link shows that the service asks again. Following it would sign this user in, so the page
  // is closed instead.
  await expect(outside.getByRole('link', { name: 'Sign in' })).toBeVisible();
  await outside.close();

  await new Button(card.element, 'Delete').press();
  await new SlideOut(page, 'Delete Signatures').press('OK');
  await expect(card.element).toBeHidden();
  // This user never signed in at the service, and the envelope is not to be deleted there, so no
  // authorization is sent. Other fields of the request are not compared.
  expect((await server.calls('ESign/Delete'))[0].request).toMatchObject({
    DeleteInProvider: false,
    AuthData: null,
  });
});
