/*
 * Browser tests of what a signed-in user sees while the server keeps its host data back. The
 * server fixture is told to fail or hold calls to GetHostData, the page is reloaded into that
 * state, and the checks run before and after the server recovers. The order matters: the
 * disturbance has to be in place before the reload that runs into it.
 */
import { expect, expectAccessible, isPhone, test } from './fixtures.ts';
import { Button } from './handles/fields.ts';
import { Grid } from './handles/grid.ts';
import { ResultRows, SearchPanel } from './handles/results.ts';
import { DocumentPages } from './handles/viewer.ts';
import { signIn } from './sign-in.ts';

test.beforeEach(async ({ page, baseURL }) => {
  await page.goto('/');
  await signIn(page, baseURL!);
});

test('preferences that come late are made up for, and never replaced', async ({
  page,
  server,
  errors,
}) => {
  const columns = ['Id', 'Title', 'Creator'].map((title) => ({
    title,
    field: title.toLowerCase(),
  }));
  await server.setPreference('wfItems', columns);
  // Two disturbances are queued: one GetHostData call fails with status 500, and the next one
  // hangs until recover() is called. Each reload below needs a fresh pair.
  const loseHostData = async () => {
    await server.misbehave({ operation: 'GetHostData', status: 500 });
    // The next try takes its time.
    await server.misbehave({ operation: 'GetHostData', isHeld: true });
  };
  await page.goto('/#/workflow');
  await loseHostData();
  await page.reload();
  const grid = new Grid(page, 'Workflow');
  // Counted before the column is widened. The same count at the end shows that a width set while
  // the preferences were still missing has not overwritten the saved columns.
  const saved = await server.calls('User/SetPreferences');
  if (!isPhone()) await grid.widen('Title', 60);
  await server.recover();
  await expect(new ResultRows(page).rows.first()).toBeVisible();
  if (!isPhone()) await expect(grid.headers).toHaveText(['', 'Id', 'Title', 'Creator']);
  expect(await server.calls('User/SetPreferences')).toHaveLength(saved.length);

  await page.goto('/#/retrieve');
  await loseHostData();
  await page.reload();
  const { searchBox } = new SearchPanel(page);
  await searchBox.type('invoice');
  await searchBox.element.press('Enter');
  await server.recover();
  const results = new ResultRows(page);
  await expect(results.row('invoice')).toBeVisible();

  await server.setPreference('zoomlevel', 'width');
  await results.open(results.row('invoice'));
  const pages = new DocumentPages(page);
  await expect(pages.picture(1)).toBeVisible();
  await loseHostData();
  await page.reload();
  // Without its preference the page settles at a height near 1, within 0.05. Once "width" arrives
  // the height passes 1.1, so a late zoom level still reaches a page that is already drawn.
  const height = async () => (await pages.relativeSize(1)).height;
  await expect.poll(height).toBeCloseTo(1, 1);
  await server.recover();
  await expect.poll(height).toBeGreaterThan(1.1);
  errors.length = 0;
});

test('whoever waits for the first screen is told, and may ask again', async ({ page, server }) => {
  // The callback causes the call that is to be held, here by reloading.
  await server.hold('BulkData/GetHostData', async () => void (await page.reload()));
  const notice = page.getByText("The server hasn't answered yet.");
  await expect(notice).toBeVisible();
  await expectAccessible(page);
  await new Button(page, 'Retry').press();
  await expect(page.locator('app-home')).toBeVisible();
  await expect(notice).toBeHidden();
});
