/*
 * Plays a server that fails the first request and answers the next, to show that the kind of lost
 * part decides between waiting for the server and reporting the failure at once.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { OxDialogService } from './dialogs/dialog-service';
import { OxNewVersion } from './new-version';

describe('OxNewVersion while the server is silent', () => {
  it.each([
    ['a part that the next press asks for again', 'Failed to fetch dynamically imported module', 0],
    ['a part within a screen, which nobody asks for again', 'NG0750: Loading failed', 1],
  ])(
    'offers a reload once it answers, or says at once what failed: %s',
    async (_part, message, offers) => {
      vi.useFakeTimers();
      vi.spyOn(window, 'fetch')
        .mockRejectedValueOnce(new TypeError('Failed to fetch'))
        .mockResolvedValue(new Response('the start page'));
      const confirm = vi.fn();
      TestBed.configureTestingModule({
        providers: [
          { provide: OxDialogService, useValue: { confirm } },
          { provide: Router, useValue: { navigated: true } },
        ],
      });
      const tell = vi.fn();
      TestBed.inject(OxNewVersion).report(new Error(message), tell);
      // The second request goes out after a pause of 5 seconds, well within these 10. Only the
      // NG0750 case gets that far; with `navigated` true, the other gives up after the first
      // request and calls `tell`.
      await vi.advanceTimersByTimeAsync(10_000);
      expect([confirm.mock.calls.length, tell.mock.calls.length]).toEqual([offers, 1 - offers]);
      vi.useRealTimers();
    },
  );
});
