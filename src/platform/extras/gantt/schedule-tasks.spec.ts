/*
 * Checks, case by case, which linked tasks get a new start and on which day, counting in plain
 * days.
 */
import type { OxChartLink, OxChartTask } from '@platform/extras/kit/gantt/chart-types';
import { addTime } from '@platform/extras/kit/gantt/working-time';
import { scheduleTasks } from './schedule-tasks';
import type { OxScheduleOptions } from './schedule-tasks';

/**
 * Days past 31 run into February: 36, expected in one case, is 5 February.
 */
const day = (date: number) => new Date(2027, 0, date);

/** A task from one day of January to another. */
function task(id: string, from: number, to: number, parent?: string): OxChartTask {
  return { id, parent, start_date: day(from), end_date: day(to), duration: to - from };
}

/**
 * By default a link leads from the end of its source to the start of its target, without a lag.
 */
const link = (source: string, target: string, type: OxChartLink['type'] = '0', lag = 0) => ({
  ...{ source, target, type, lag },
});

describe('scheduleTasks', () => {
  const tasks = [task('a', 4, 7), task('b', 5, 6), task('c', 20, 22), task('below b', 5, 6, 'b')];

  // In the second case b moves to 7 and, lasting one day, ends on 8; 15 days of lag then put c on
  // 23. From end to end, b has to end on 7 like a, so it begins on 6.
  it.each<[string, OxChartLink[], Partial<OxScheduleOptions>, Record<string, number>]>([
    ['a task waits for the end of another', [link('a', 'b')], {}, { b: 7 }],
    ['and for what waits itself', [link('a', 'b'), link('b', 'c', '0', 15)], {}, { b: 7, c: 23 }],
    ['later tasks stay', [link('a', 'c')], {}, {}],
    ['unless tasks move earlier as well', [link('a', 'c')], { isStrict: true }, { c: 7 }],
    ['from start to start', [link('a', 'b', '1', 2)], {}, { b: 6 }],
    ['from end to end', [link('a', 'b', '2')], {}, { b: 6 }],
    ['from start to end', [link('c', 'b', '3')], {}, { b: 19 }],
    ['tasks below move too', [link('a', 'b')], { movesProjects: true }, { b: 7, 'below b': 7 }],
    [
      'a circle is left out',
      [link('a', 'b'), link('b', 'a'), link('a', 'c', '0', 20)],
      {},
      { c: 27 },
    ],
    [
      'only what follows a task',
      [link('a', 'b'), link('b', 'c', '0', 30)],
      { fromId: 'b' },
      { c: 36 },
    ],
    ['links to nowhere', [link('a', 'gone'), link('gone', 'b')], {}, {}],
  ])('%s', (_name, links, options, expected) => {
    const moves = scheduleTasks(tasks, links, {
      addTime: (date, amount) => addTime(date, amount, 'day'),
      // Each date counts as a time to begin, so no day is skipped.
      startFrom: (date) => date,
      endOf: (one, start) => addTime(start, one.duration!, 'day'),
      ...options,
    });
    // Tasks that keep their start aren't among the moves, so an empty expectation means that
    // nothing moved.
    const starts = moves.map(({ task: { id }, start }) => [id, start] as const);
    expect(Object.fromEntries(starts)).toEqual(
      Object.fromEntries(Object.entries(expected).map(([id, date]) => [id, day(date)])),
    );
  });
});
