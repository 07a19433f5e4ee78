/*
 * Tests how the layout is shared, refreshed and recovered after a failure, with stubs for both
 * proxies and the error handler. The stubs answer synchronously through of and throwError, so a
 * follower's list can be compared right after a subscription or an event, without waiting.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { OxEventService } from '@platform/core/event-service';
import { UiLayoutEvents } from '@client/data/client-events';
import { SecurityPermission } from '@client/data/enums/entity-enums';
import { VyrEventService } from '@client/data/event-service';
import { ContentTypeService } from '@client/data/proxies/content-type-service';
import { UserService } from '@client/data/proxies/user-service';
import type { MainLayout } from './main-entries';
import { MainLayoutService } from './main-layout-service';

describe('MainLayoutService', () => {
  const getContentTypes = vi.fn();
  const getPreferenceByName = vi.fn();
  const handleError = vi.fn();
  // Though sent on OxEventService, it reaches the service, because VyrEventService is provided
  // below as an alias for the same instance.
  const refresh = (text?: string) =>
    TestBed.inject(OxEventService).broadcast(UiLayoutEvents.RefreshUiLayoutSettings, text);

  // Collects what one follower receives. Leaving matters, as the shared layout is dropped with its
  // last follower.
  function follow(): { layouts: MainLayout[]; leave: () => void } {
    const layouts: MainLayout[] = [];
    const following = TestBed.inject(MainLayoutService).layout.subscribe((layout) =>
      layouts.push(layout),
    );
    return { layouts, leave: () => following.unsubscribe() };
  }

  beforeEach(() => {
    // The reset also wipes return values, so it has to come before the stubs get theirs.
    vi.resetAllMocks();
    getContentTypes.mockReturnValue(of([{ Permissions: SecurityPermission.Full }]));
    getPreferenceByName.mockReturnValue(of('{"search":"hide"}'));
    TestBed.configureTestingModule({
      providers: [
        { provide: ContentTypeService, useValue: { getContentTypes } },
        { provide: ErrorHandler, useValue: { handleError } },
        { provide: UserService, useValue: { getPreferenceByName } },
        { provide: VyrEventService, useExisting: OxEventService },
      ],
    });
  });

  it('asks once for all its followers, and anew for the next user', () => {
    const menu = follow();
    const home = follow();
    expect(home.layouts).toEqual([{ tabs: { search: 'hide' }, canCapture: true }]);
    expect(getPreferenceByName).toHaveBeenCalledTimes(1);

    // The event brings the new text along, so only the content types are asked for again, not the
    // preference.
    refresh('{"home":"hide"}');
    expect(menu.layouts.at(-1)).toEqual({ tabs: { home: 'hide' }, canCapture: true });
    expect(getPreferenceByName).toHaveBeenCalledTimes(1);

    menu.leave();
    home.leave();
    // Both followers have left, so the next one asks anew and gets these answers instead of the
    // replayed layout.
    getContentTypes.mockReturnValue(of([{ Permissions: SecurityPermission.View }]));
    getPreferenceByName.mockReturnValue(of({ Result: null }));
    expect(follow().layouts).toEqual([{ tabs: undefined, canCapture: false }]);
  });

  it('offers everything after a failure, reported once, until the server is back', () => {
    getPreferenceByName.mockReturnValue(throwError(() => new Error('away')));
    const { layouts } = follow();
    // The server is still away: this attempt fails too, but adds neither a layout nor a second
    // report, and the wait for the next event goes on.
    window.dispatchEvent(new Event('online'));
    expect(layouts).toEqual([{ tabs: undefined, canCapture: true }]);
    expect(handleError).toHaveBeenCalledTimes(1);

    getPreferenceByName.mockReturnValue(of('{"search":"hide"}'));
    window.dispatchEvent(new Event('online'));
    expect(layouts.slice(1)).toEqual([{ tabs: { search: 'hide' }, canCapture: true }]);
    refresh('{}');
    expect(layouts.at(-1)).toEqual({ tabs: {}, canCapture: true });
  });
});
