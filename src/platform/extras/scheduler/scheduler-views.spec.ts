/*
 * Checks how a view's height and hours follow from the model and from the user's own choice
 * between business hours and the full day.
 */
import { createViews, heightOf, hoursOf } from './scheduler-views';

describe('scheduler views', () => {
  const workDay = { showWorkHours: true, workDayStart: '08:00', workDayEnd: '17:00' };
  const fullDay = { startTime: '07:30', endTime: '19:00' };
  const viewOf = (name: string) => createViews().find((view) => view.name === name)!;

  // The height is 201 plus 100 for each hour: 08:00 to 17:00 caps 10 hours at 9, hence 1101.
  // Minutes are dropped, so 07:30 to 19:00 counts as 12. A negative span or an unreadable time
  // gives "inherit".
  it.each([
    ['day', { numberOfHours: 10, ...workDay }, '1101px'],
    ['workWeek', { numberOfHours: 6, ...workDay }, '801px'],
    ['month', { numberOfHours: 10, ...workDay }, 'inherit'],
    ['week', { numberOfHours: 24, ...fullDay }, '1401px'],
    ['week', { numberOfHours: 24 }, '2601px'],
    ['day', workDay, 'inherit'],
    ['day', { numberOfHours: 8, ...workDay, workDayEnd: '06:00' }, 'inherit'],
    ['day', { numberOfHours: 8, ...workDay, workDayEnd: 'late' }, 'inherit'],
  ])('is as high as its hours: %s with %o', (name, model, height) => {
    expect(heightOf(viewOf(name), model)).toBe(height);
  });

  it('follows the choice between business hours and the full day', () => {
    const view = viewOf('day');
    const model = { numberOfHours: 24, ...workDay, ...fullDay };
    // The view's own false outranks the model's true; with business hours the height would be
    // 1101px.
    view.showWorkHours = false;
    expect([heightOf(view, model), hoursOf(view, model)]).toEqual([
      '1401px',
      { from: '07:30', to: '19:00' },
    ]);
  });
});
