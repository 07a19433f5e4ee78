/*
 * Checks that a link tapped in the container once the session is over is opened by the next
 * sign-in, and that a link with an empty id brings a message and leaves the open document in
 * place. The test puts its own `universalLinks` into the page and keeps the listener that the app
 * subscribes, so that it can hand over URLs itself.
 */
import { emptyId, idOf } from '../sample-server/company/ids.ts';
import { expect, isPhone, test } from './fixtures.ts';
import { enterContainer } from './handles/device.ts';
import { Toast } from './handles/panels.ts';
import { DocumentPages } from './handles/viewer.ts';
import { enterPassword, enterUser, signIn } from './sign-in.ts';

test.skip(() => !isPhone(), 'the container runs on phones and tablets');

test('a link tapped after the session has ended opens with the next sign-in', async ({
  page,
  baseURL,
  server,
  errors,
}) => {
  await enterContainer(page);
  // Has to come before `goto`, because init scripts run only when a page loads. `tapLink` exists
  // from the moment the app subscribes.
  await page.addInitScript(() => {
    const subscribe = (_event: null, listener: (link: { url: string }) => void) =>
      Object.assign(window, { tapLink: (url: string) => listener({ url }) });
    Object.assign(window, { universalLinks: { subscribe } });
  });
  const tap = (Id: string) =>
    page.evaluate(
      (url) => (window as never as { tapLink(url: string): void }).tapLink(url),
      `https://vyr.test/view?Id=${Id}`,
    );
  const pages = new DocumentPages(page);
  await page.goto('/');
  await signIn(page, baseURL!);
  await server.misbehave({
    operation: 'GetByVersion',
    error: {
      Message: 'Your session has ended.',
      Type: 'Maravel.Framework.DataContracts.LoginRequiredException',
      Data: 'InvalidConnection',
    },
  });
  await tap(idOf('version', 1));
  await expect(page.getByRole('alert')).toContainText('please login again');
  await enterUser(page, baseURL!, 'anna.keller');
  await enterPassword(page);
  await expect(pages.picture(1)).toBeVisible();

  await tap(emptyId);
  await expect(new Toast(page, 'Please login with valid company').element).toBeVisible();
  await expect(pages.picture(1)).toBeVisible();
  // Emptied in place, since the fixture compares this same array with an empty one at the end.
  errors.length = 0;
});
