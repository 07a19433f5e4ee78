/*
 * Pins down the order in which events of one type come back, and that ids which are also names of
 * object members work as plain keys.
 */
import { TestBed } from '@angular/core/testing';
import { provideHttpClient } from '@angular/common/http';
import { OxPluginEventService } from './plugin-event-service';

describe('OxPluginEventService', () => {
  it('lists events by number, then in the order in which they were first added', () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    const service = TestBed.inject(OxPluginEventService);
    // The second "b" replaces the first but keeps its place before "__proto__" and "a".
    for (const id of ['b', '10', '__proto__', '2', 'a', 'b']) {
      service.add({ id, eventType: 'Click', isNew: true });
    }
    // Types are compared with their letter case, so this event is left out of the list.
    service.add({ id: '1', eventType: 'click' });
    service.add({ id: 'a', eventType: 'Click', isNew: false });
    expect(service.getEventsByType('Click').map(({ id }) => id)).toEqual([
      '2',
      '10',
      'b',
      '__proto__',
      'a',
    ]);
    expect(service.get('a')!['isNew']).toBe(false);
    expect(service.get('constructor')).toBeUndefined();
  });
});
