/*
 * Takes one session through loss, log-out and a new token, and sends a real beforeunload event
 * after each step. The steps build on each other, so their order matters.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { ClientSession } from '@client/data/session/client-session';
import { askBeforeReload } from './ask-before-leaving';

describe('askBeforeReload', () => {
  it('lets the browser ask for as long as something would be lost, but not after a log-out', () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideRouter([])] });
    const session = TestBed.inject(ClientSession);
    let hasUnsent = false;
    // dispatchEvent returns false once a listener has called preventDefault, hence the negation;
    // an event that isn't cancelable would ignore that call.
    const isAsked = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
    TestBed.runInInjectionContext(() => askBeforeReload(() => hasUnsent));
    expect(isAsked()).toBe(false);
    hasUnsent = true;
    expect(isAsked()).toBe(true);
    // The server has ended the session.
    session.dropToken();
    expect(isAsked()).toBe(true);
    // The user has given up waiting for the server.
    TestBed.inject(OxEventService).broadcast(OxEvents.OxSessionLogout);
    expect(isAsked()).toBe(true);
    session.logOut();
    expect(isAsked()).toBe(false);
    // hasUnsent is still true, so only the new token brings the question back.
    session.setToken('next');
    expect(isAsked()).toBe(true);
  });
});
