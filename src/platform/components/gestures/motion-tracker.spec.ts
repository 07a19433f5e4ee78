import { TestBed } from '@angular/core/testing';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxMotionTracker } from './motion-tracker';

describe('OxMotionTracker', () => {
  it.each([
    { deltaX: -60, deltaY: 10, direction: OxEvents.PanLeft },
    { deltaX: 60, deltaY: 10, direction: OxEvents.PanRight },
    { deltaX: -3, deltaY: 40, direction: OxEvents.PanDown },
    { deltaX: 20, deltaY: -20, direction: OxEvents.PanUp },
    { deltaX: 0, deltaY: 0, direction: undefined },
  ])('tells the direction of a pan: %o', ({ deltaX, deltaY, direction }) => {
    const events = TestBed.inject(OxEventService);
    const broadcast = vi.spyOn(events, 'broadcast');
    const tracker = new OxMotionTracker(events);
    const center = { x: 100, y: 100 };
    tracker.track({ type: 'panstart', center, deltaX: 0, deltaY: 0 });
    tracker.track({ type: 'panmove', center, deltaX, deltaY });
    tracker.track({ type: 'panend', center, deltaX, deltaY });
    const names = [OxEvents.PanMotion, direction].filter(Boolean);
    expect(broadcast.mock.calls).toEqual(names.map((name) => [name, tracker.motionDelta]));
  });
});
