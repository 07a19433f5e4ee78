/*
 * Checks the limit for minutes at its very edge, where one millisecond decides.
 */
import { TestBed } from '@angular/core/testing';
import { OxGanttService } from './gantt-service';

describe('OxGanttService', () => {
  it('offers minutes for up to two days, with half an hour on both sides', () => {
    const service = TestBed.inject(OxGanttService);
    // Hours above 23 run on into the next day, so 47 means 23:00 on January 5.
    const isTooLong = (hours: number, milliseconds = 0) =>
      service.checkForMaxDurationForMinuteTimeLine(
        new Date(2027, 0, 4, hours, 0, 0, milliseconds),
        new Date(2027, 0, 4),
      );
    expect([isTooLong(47), isTooLong(47, 1)]).toEqual([false, true]);
  });
});
