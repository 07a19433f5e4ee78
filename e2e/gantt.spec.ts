/*
 * Drives the gantt test page in a real browser and checks what comes of mouse, finger and keys.
 * Each test loads the page afresh and wraps it in a Gantt handle that finds rows, bars and layers.
 * What a move has done is read from the log element of the page, from the geometry of bars or from
 * ARIA states. Steps within a test build on one another, so their order matters. Tests that need a
 * mouse or keys are skipped on phones.
 */
import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { DatePicker } from './handles/fields.ts';
import { DropDown } from './handles/lists.ts';
import { Gantt } from './handles/gantt.ts';
import { Toolbar } from './handles/menus.ts';
import { PanelCard } from './handles/panels.ts';

// The library's style sheet names fonts of another host. Nothing uses them, yet browsers report it.
test.use({ withoutPolicy: true });

/** The width of a day on the scale. */
const day = 80;

test('tasks of a data view are moved by mouse and finger, and their records stay', async ({
  page,
}) => {
  await page.goto('/#/test/gantt');
  const gantt = new Gantt(page);
  const log = page.getByTestId('log');
  // The bar is looked up anew at each call, and days become pixels: -1 day gives -80, a drag to
  // the left, which the log must report as a move from 4 to 3.
  const drag = (name: string, days: number) =>
    gantt
      .bar(name)
      .then((bar) =>
        isPhone() ? gantt.dragByFinger(bar, days * day) : gantt.drag(bar, days * day),
      );

  await drag('Foundation', -1);
  await expect(log).toHaveText('Foundation moved to 3 from 4');
  await expectAccessible(page);
  await takeScreenshot(page, 'gantt');
});

test('what may not be moved stays, and a link that is drawn becomes a row', async ({ page }) => {
  test.skip(isPhone(), 'the ends of bars are drawn for a mouse');
  await page.goto('/#/test/gantt');
  const gantt = new Gantt(page);
  const log = page.getByTestId('log');

  const roof = await gantt.bar('Roof');
  const place = await roof.boundingBox();
  await gantt.drag(roof, -2 * day);
  // Both position and size are compared with the box taken before the drag. The empty log shows in
  // addition that no move was even reported.
  expect(await roof.boundingBox()).toEqual(place);
  await expect(log).toBeEmpty();

  const walls = await gantt.bar('Walls');
  // The end point of the link is measured only after this hover. An element that isn't displayed
  // has no bounding box, and the next steps rely on having one.
  await walls.hover();
  const end = walls.locator('.task_end_date .gantt_link_point');
  const target = (await roof.boundingBox())!;
  const from = (await end.boundingBox())!;
  // The distance runs from the left edge of the point to 8 pixels before the left edge of the Roof
  // bar. With the point at 400 and the bar at 480, the pointer goes 72 to the right and 30 down.
  await gantt.drag(end, target.x - from.x - 8, 30);
  await expect(log).toHaveText('2 links');
  await expect(gantt.element.locator('.gantt_task_link')).toHaveCount(2);
});

test('tasks that are selected together move together, and linked ones follow', async ({ page }) => {
  test.skip(isPhone(), 'several are selected by a key');
  await page.goto('/#/test/gantt');
  const gantt = new Gantt(page, page.getByRole('region', { name: 'Plan' }));
  const log = page.getByTestId('log');

  // The columns of so short a plan are wider.
  const bar = await gantt.bar('Measure');
  // One day is measured here instead of taken from the constant of 80, which would not match one
  // column of this plan.
  const column = (await gantt.scale.last().locator('> *').first().boundingBox())!.width;
  await gantt.drag(bar, column);
  await expect(log).toHaveText('Measure 5 and Draw 6');

  await gantt.row('Order').click();
  // Control adds Pay to the selection that the press on Order began, so that dragging the bar of
  // Order takes both along.
  await gantt.row('Pay').click({ modifiers: ['Control'] });
  await gantt.drag(await gantt.bar('Order'), column);
  // The two tasks may be reported in either order. Only the end of the log is matched, since the
  // earlier move may still stand before it.
  await expect(log).toContainText(/(Order 5 and Pay 6|Pay 6 and Order 5)$/);
});

test('keys walk through the tasks, move them and open their menus', async ({ page }) => {
  test.skip(isPhone(), 'phones have no such keys');
  await page.goto('/#/test/gantt');
  const gantt = new Gantt(page);
  const log = page.getByTestId('log');

  await gantt.row('House 1').locator('[data-column-name="text"]').click();
  await page.keyboard.press('ArrowDown');
  await expect(gantt.row('Foundation').locator(':focus')).toHaveText('Foundation');
  await page.keyboard.press('Shift+ArrowRight');
  await expect(log).toHaveText('Foundation moved to 5 from 4');
  // Two steps to the right lead from the text to the cell of the menu, where Enter opens it. After
  // Escape the focus has to be back on that same cell.
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('menuitem', { name: 'Open' })).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(gantt.row('Foundation').locator(':focus')).toHaveText('⋮');
});

test('the layer of a task is moved to another, and a press on it selects its job', async ({
  page,
}) => {
  await page.goto('/#/test/gantt');
  const gantt = new Gantt(page);
  const layer = gantt.layer('House 1');
  const log = page.getByTestId('log');
  // The handle gives the layer without waiting, unlike a bar, so a visible row is awaited before
  // anything is dragged.
  await expect(gantt.row('House 1')).toBeVisible();
  // Five rows further down.
  if (isPhone()) {
    // Half a day's width suffices for the finger: 40 pixels must end on the same day 4 as the 80
    // of the mouse.
    await gantt.dragByFinger(layer, -40, 150);
    await expect(log).toHaveText('delivery to 1 on 4');
  } else {
    await gantt.drag(layer, -day, 150);
    await expect(log).toHaveText('delivery to 1 on 4');
    await gantt.drag(gantt.layer('House 2'), day);
    await expect(log).toContainText(', delivery to 1 on 8');
    await gantt.layer('House 2').click();
    await expect(page.getByTestId('job')).toHaveText('Delivery 2');
  }
});

test('the card scrolls to a date and zooms, and its menu acts on a task', async ({ page }) => {
  test.skip(isPhone(), 'the column of menus is out of sight');
  let sendStyles!: () => void;
  const wait = new Promise<void>((resolve) => (sendStyles = resolve));
  // The style sheet is held back until sendStyles is called. The first date is thus entered before
  // the chart has its styles, and the chart must still scroll there once they arrive.
  await page.route('**/gantt.css', (route) => wait.then(() => route.continue()));
  await page.goto('/#/test/gantt');
  const gantt = new Gantt(page);
  const log = page.getByTestId('log');
  const date = new DatePicker(page, 'Go to date');
  const february = gantt.scale.getByText('15 Feb', { exact: true });
  await date.type('2/15/2027');
  await date.element.press('Tab');
  sendStyles();
  await expect(february).toBeInViewport();
  await date.type('1/6/2027');
  await date.element.press('Tab');
  await expect(february).not.toBeInViewport();

  const actions = (name: string) => gantt.row(name).locator('[data-column-name="menu"]');

  await actions('House 1').click();
  await expect(page.getByRole('menuitem')).toHaveText(['Open']);
  await actions('House 1').click();
  await expect(page.getByRole('menuitem')).toHaveCount(0);
  await actions('Walls').click();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(log).toHaveText('Finish 0-1');

  const walls = await gantt.bar('Walls');
  const { width } = (await walls.boundingBox())!;
  await new DropDown(page, 'Timescale').choose('Weeks');
  // The chart redraws after the choice, hence the polling. A bar that was 240 pixels wide, for
  // example, has to shrink below 60.
  await expect.poll(async () => (await walls.boundingBox())!.width).toBeLessThan(width / 4);
  await walls.hover();
  await page.keyboard.down('Control');
  await page.mouse.wheel(0, 100);
  // Without this release Control would stay down and change the meaning of the later presses.
  await page.keyboard.up('Control');
  await expect(gantt.scale).toContainText(['2027']);

  await page.getByRole('button', { name: 'Zoom in' }).click();
  await expect(gantt.row('Walls')).toHaveCSS('height', '40px');
  await takeScreenshot(page, 'gantt-zoomed');
});

test('a gantt is sent whole to be printed, and looks as before', async ({
  page,
  baseURL,
  errors,
}) => {
  test.skip(isPhone(), 'it is the same there');
  const url = `${baseURL}/assets/terms.html`;
  await page.route('**/export', (route) => route.fulfill({ json: { url } }));
  await page.goto('/#/test/gantt');
  const gantt = new Gantt(page);
  await gantt.row('Walls').click();
  const { width } = (await (await gantt.bar('Walls')).boundingBox())!;

  const toolbar = new Toolbar(page, new PanelCard(page, 'Street'));
  // Both waits begin before Print is chosen, because a request or popup that comes earlier than
  // its wait would be missed.
  const sending = page.waitForRequest('**/export');
  const file = page.waitForEvent('popup');
  await toolbar.choose('Print');
  await expect(await file).toHaveURL(url);
  const body = new URLSearchParams((await sending).postData()!);
  const { name, data } = JSON.parse(body.get('data')!) as Record<string, string>;
  expect(name).toMatch(/^Street-[\d-]+\.pdf$/);
  expect(data).toContain('House 40');
  await expect(gantt.row('Walls')).toHaveAttribute('aria-selected', 'true');
  expect((await (await gantt.bar('Walls')).boundingBox())!.width).toBe(width);

  // Playwright asks the route added last first, so this failure takes the place of the successful
  // answer above.
  await page.route('**/export', (route) => route.fulfill({ status: 503 }));
  await toolbar.choose('Print');
  await expect(page.getByText('The chart could not be made into a file.')).toBeVisible();
  // Empties the list in place, so that the fixture's own array loses the errors which the intended
  // failure has left.
  errors.length = 0;
});

test('tasks are filtered and sorted by their columns', async ({ page }) => {
  await page.goto('/#/test/gantt');
  const gantt = new Gantt(page);

  const filter = gantt.element.getByRole('textbox', { name: 'Filter Task' });
  await filter.pressSequentially('house 1');
  await expect(gantt.names.nth(1)).toHaveText('House 10');
  await expect(filter).toBeFocused();
  // The x must land before the text that is already there. This fails if filtering replaces the
  // field or moves its caret while somebody types.
  await filter.press('Home');
  await filter.pressSequentially('x');
  await expect(gantt.names).toHaveCount(0);
  await expect(filter).toHaveValue('xhouse 1');
  await filter.fill('house');

  await gantt.header('Task').click({ position: { x: 40, y: 16 } });
  await gantt.header('Task').click({ position: { x: 40, y: 16 } });
  // Names compare as text, so House 9 comes before House 40 in descending order.
  await expect(gantt.names.first()).toHaveText('House 9');
  await expect(gantt.header('Task')).toHaveAttribute('aria-sort', 'descending');
});
