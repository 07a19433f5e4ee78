/*
 * Checks that the chart's copies and the owner's records stay apart. The first test takes records
 * with circular, missing and unreadable values; the second changes a record and its copy in turn
 * and looks at what update carries over. The readDate used here accepts Date objects only, so
 * 'soon' counts as no date.
 */
import type { OxGanttTask } from './gantt-model';
import { OxGanttTasks } from './gantt-tasks';

describe('OxGanttTasks', () => {
  const [monday, tuesday] = [4, 5].map((day) => new Date(2027, 0, day));
  const readDate = (value: Date | string | undefined) =>
    value instanceof Date ? value : undefined;

  it('gives the chart what it can draw, and changes no record', () => {
    const records: OxGanttTask[] = [
      { id: 'a', start_date: tuesday, end_date: tuesday, parent: 'b' },
      { id: 'b', start_date: tuesday, parent: 'a' },
      { id: 'below a', start_date: 'soon', parent: 'a' },
      { id: 'c', start_date: monday, duration: 5, parent: 'gone' },
    ];
    const before = structuredClone(records);
    const tasks = new OxGanttTasks(readDate);
    const copies = tasks.take(records);
    // The first two name each other and 'gone' is no record, so these three lose their parents;
    // 'below a' is outside the circle and keeps its own.
    expect(copies.map(({ parent }) => parent)).toEqual([undefined, undefined, 'a', undefined]);
    expect(copies[1].end_date).toEqual(tuesday);
    // Monday is the earliest start among the records, so it stands in for the unreadable one.
    expect(copies[2]).toMatchObject({ start_date: monday, hide_bar: true });
    const none = { start_date: undefined, end_date: undefined };
    expect(tasks.withOwnDates(copies[2])).toMatchObject({ id: 'below a', ...none });
    expect(tasks.withOwnDates(copies[3])).toBe(copies[3]);
    expect(copies[3].end_date).toBeUndefined();
    expect(records).toEqual(before);
  });

  it('takes over only what the owner changed since', () => {
    const record: OxGanttTask = { id: 1, text: 'Wall', start_date: monday, end_date: tuesday };
    const tasks = new OxGanttTasks(readDate);
    const [copy] = tasks.take([record]);
    // Stands for a move made by the chart; update must keep it, as the record's own start has not
    // changed.
    copy.start_date = tuesday;
    record.text = 'High wall';
    tasks.update(copy);
    expect(copy).toMatchObject({ text: 'High wall', start_date: tuesday });
    record.start_date = undefined;
    tasks.update(copy);
    expect(copy).toMatchObject({ start_date: tuesday, hide_bar: true });
    expect(tasks.withOwnDates(copy).start_date).toBeUndefined();
    record.start_date = monday;
    tasks.update(copy);
    expect(tasks.withOwnDates(copy).start_date).toBe(monday);
    // The chart reckons when it begins.
    Object.assign(record, { start_date: undefined, duration: 5 });
    tasks.update(copy);
    expect(copy).toMatchObject({ start_date: undefined, end_date: tuesday, hide_bar: undefined });
  });
});
