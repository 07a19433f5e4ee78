import { expect, expectAccessible, isPhone, takeScreenshot, test } from './fixtures.ts';
import { Gantt } from './handles/gantt.ts';

/** The width of a day on the scale. */
const day = 80;

test('tasks of a data view are moved by mouse and finger, and their records stay', async ({
  page,
}) => {
  await page.goto('/#/test/gantt');
  const gantt = new Gantt(page);
  const log = page.getByTestId('log');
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
  expect(await roof.boundingBox()).toEqual(place);
  await expect(log).toBeEmpty();

  const walls = await gantt.bar('Walls');
  await walls.hover();
  const end = walls.locator('.task_end_date .gantt_link_point');
  const target = (await roof.boundingBox())!;
  const from = (await end.boundingBox())!;
  await gantt.drag(end, target.x - from.x - 8, 30);
  await expect(log).toHaveText('2 links');
  await expect(gantt.element.locator('.gantt_task_link')).toHaveCount(2);
});

test('tasks are filtered and sorted by their columns', async ({ page }) => {
  await page.goto('/#/test/gantt');
  const gantt = new Gantt(page);

  const filter = gantt.element.getByRole('textbox', { name: 'Filter Task' });
  await filter.pressSequentially('house 1');
  await expect(gantt.names.nth(1)).toHaveText('House 10');
  await expect(filter).toBeFocused();
  await filter.press('Home');
  await filter.pressSequentially('x');
  await expect(gantt.names).toHaveCount(0);
  await expect(filter).toHaveValue('xhouse 1');
  await filter.fill('house');

  await gantt.header('Task').click({ position: { x: 40, y: 16 } });
  await gantt.header('Task').click({ position: { x: 40, y: 16 } });
  await expect(gantt.names.first()).toHaveText('House 9');
  await expect(gantt.header('Task')).toHaveAttribute('aria-sort', 'descending');
});
