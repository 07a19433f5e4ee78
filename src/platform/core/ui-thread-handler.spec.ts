/*
 * Takes a handler through a start that its owner declines, one that it accepts, an end that does
 * not match, the matching end, and a start after `destroy`. Both starts and the first end arrive
 * as events and the matching end as an activity, which shows that the two channels change the same
 * state.
 */
import { TestBed } from '@angular/core/testing';
import { OxGenericActivityId } from './activities/generic-activity-id';
import { OxGenericActivityService } from './activities/generic-activity-service';
import { OxActivityPhase } from './enums/object-enums';
import { OxEventService } from './event-service';
import { OxEvents } from './events';
import { OxUIThreadHandler, OxUIThreadType } from './ui-thread-handler';

it('follows one long operation, announced by an event or an activity', () => {
  const activities = TestBed.inject(OxGenericActivityService);
  const events = TestBed.inject(OxEventService);
  const log: string[] = [];
  const handler = new OxUIThreadHandler(activities, events, {
    onStart: ({ type }) => type === OxUIThreadType.MultiRowMod,
    onEnd: ({ dv }) => log.push(`${dv} ${handler.isActive} ${handler.hasChanges}`),
  });
  const paste = { type: OxUIThreadType.MultiRowMod, dv: 'lines' };

  events.broadcast(OxEvents.OxUIThreadStart, { type: OxUIThreadType.ProcessingRest });
  expect(handler.isActive).toBe(false);
  events.broadcast(OxEvents.OxUIThreadStart, paste);
  handler.hasChanges = true;
  // An end counts only for the very object that started the thread, so an equal copy leaves it
  // active.
  events.broadcast(OxEvents.OxUIThreadEnd, { ...paste });
  expect(handler.isActive).toBe(true);
  activities
    .performActivity(paste, OxActivityPhase.onActivity, OxGenericActivityId.EndUIThread)
    .subscribe();
  expect(log).toEqual(['lines false true']);
  expect(handler.hasChanges).toBe(false);

  handler.destroy();
  events.broadcast(OxEvents.OxUIThreadStart, paste);
  expect(handler.isActive).toBe(false);
});
