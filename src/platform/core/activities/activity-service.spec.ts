/*
 * Checks the activity services through `OxGenericActivityService`, which passes its calls on to
 * the `OxActivityService` that stores the handlers. Each case registers handlers, performs an
 * activity of the same name and phase, and compares the list of results. The cases cover
 * cancelling, handlers that answer late, fail or stay silent, and ids that collide.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { EMPTY, firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxActivityService } from './activity-service';
import type { OxActivityResult } from './activity-service';
import { OxCancelObject } from './cancel-object';
import { OxGenericActivityService } from './generic-activity-service';

/**
 * Gives undefined unless the list arrives during `subscribe`, so a list here also proves that no
 * answer was late.
 */
function resultsOf(activity: Observable<OxActivityResult[]>): OxActivityResult[] | undefined {
  let results: OxActivityResult[] | undefined;
  activity.subscribe((list) => (results = list));
  return results;
}

describe('activities', () => {
  let activities: OxGenericActivityService;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    activities = TestBed.inject(OxGenericActivityService);
  });

  it('deliver all results at once, or only the cancelling ones', () => {
    expect(resultsOf(activities.performActivity(1, 'phase', 'A'))).toEqual([]);
    // Without an id each handler gets a generated one, so both handlers of `A-phase` stay; the one
    // of `A-other` is not asked.
    activities.registerHandler('phase', (args: number) => args + 1, undefined, 'A');
    activities.registerHandler('phase', () => OxCancelObject.CancelObject, undefined, 'A');
    activities.registerHandler('other', () => 'unasked', undefined, 'A');

    const all = resultsOf(activities.performActivity(1, 'phase', 'A'))!;
    // This activity is not cancellable, so even the cancel object is flagged false;
    // `activityCancelled` looks only at the first result, which is 2 here.
    expect(all.map(({ cancel }) => cancel)).toEqual([false, false]);
    expect(all[0]).toEqual({ type: 'A-phase', result: 2, cancel: false });
    expect(activities.activityCancelled(all)).toBe(false);

    const cancelling = resultsOf(activities.performCancellableActivity(1, 'phase', 'A'))!;
    expect(cancelling).toHaveLength(1);
    expect(activities.activityCancelled(cancelling)).toBe(true);
    expect(activities.getCancelObjects(cancelling)).toEqual([OxCancelObject.CancelObject]);
  });

  it('wait for late answers and leave out handlers that fail or stay silent', async () => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    activities.registerHandler('phase', () => Promise.resolve(5));
    activities.registerHandler('phase', () => Promise.reject(new Error('late')));
    activities.registerHandler('phase', () => EMPTY);
    activities.registerHandler('phase', () => {
      throw new Error('early');
    });
    // The throw happens inside `defer` and so becomes a stream error like the rejection; both are
    // logged, while `EMPTY` merely adds no result.
    const results = await firstValueFrom(activities.performActivity(undefined, 'phase'));
    expect(results.map(({ result }) => result)).toEqual([5]);
    expect(error).toHaveBeenCalledTimes(2);
  });

  it('replace a handler of the same id or stand beside it', () => {
    const answer = () => 1;
    activities.registerHandler('phase', answer, 'h');
    activities.registerHandler('phase', answer, 'h');
    expect(resultsOf(activities.performActivity(0, 'phase'))).toHaveLength(1);
    // The id `h` is taken, so the key becomes `h` and a counter; that counter is static and grows
    // across tests, hence the pattern.
    const key = activities.addAndRegisterHandler('phase', answer, 'h');
    expect(key).toMatch(/^h\d+$/);
    expect(resultsOf(activities.performActivity(0, 'phase'))).toHaveLength(2);
    TestBed.inject(OxActivityService).unregister(key);
    expect(resultsOf(activities.performActivity(0, 'phase'))).toHaveLength(1);
  });
});
