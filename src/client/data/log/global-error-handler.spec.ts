/*
 * Checks that an equal error reported again within a second from outside Angular's zone shows no
 * second toast.
 */
import { provideHttpClient } from '@angular/common/http';
import { NgZone } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { GlobalErrorHandler } from './global-error-handler';

describe('GlobalErrorHandler', () => {
  it('does not let a part of the page that cannot be drawn hang all of it', () => {
    // This fakes Date.now too, so the handler's time window moves only with advanceTimersByTime.
    vi.useFakeTimers();
    const show = vi.fn();
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), { provide: OX_TOAST_PORT, useValue: { show } }],
    });
    const handler = TestBed.inject(GlobalErrorHandler);
    // Inside the zone the handler never counts an error as repeated.
    const report = (message: string) =>
      TestBed.inject(NgZone).runOutsideAngular(() => handler.handleError(new Error(message)));
    report('The list is broken.');
    report('The list is broken.');
    expect(show).toHaveBeenCalledTimes(1);
    report('The picture is broken.');
    expect(show).toHaveBeenCalledTimes(2);
    // The window excludes its end: after exactly 1000 ms the same text counts as new.
    vi.advanceTimersByTime(1000);
    report('The picture is broken.');
    expect(show).toHaveBeenCalledTimes(3);
    vi.useRealTimers();
  });
});
