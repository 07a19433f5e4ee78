/*
 * Wires the real service proxy, session and error handling to Angular's testing backend, so a test
 * plays the server while the client's own code runs in between. A test starts a call, receives an
 * array that fills as results arrive, and then answers the waiting request by its operation name.
 * Toasts and offers to override an exception are collected in arrays instead of being shown. Setup
 * must come first in each test and the teardown last.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import type { OxToastRequest } from '@platform/core/ports/toast-port';
import { OxSessionService } from '@platform/session/session-service';
import { OVERRIDABLE_EXCEPTION_PORT } from '@client/data/ports/overridable-exception-port';
import type { OverridableException } from '@client/data/server/overridable-exception';
import { provideServerAccess } from '@client/data/server/provide-server-access';
import { RestBaseService } from '@client/data/server/rest-base-service';
import type { InvokeOptions } from '@client/data/server/rest-base-service';

@Injectable({ providedIn: 'root' })
class UserProxy extends RestBaseService {
  override readonly logGroupingName = 'User';
}

/** Where the calls arrive. */
export const servicePath = 'https://server/User.svc/restssl/';

/** The client's whole road to the server, whose part the test plays. The clock is a fake one. */
export function setUpServerAccess() {
  // The clock and the storage are put in a known state before the injector creates any service, so
  // that a service reading them at its creation finds nothing of an earlier test.
  vi.useFakeTimers({ now: new Date('2027-01-01T00:00:00Z') });
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  localStorage.clear();
  const toasts: OxToastRequest[] = [];
  const offers: OverridableException[] = [];
  TestBed.configureTestingModule({
    providers: [
      provideServerAccess(),
      provideHttpClientTesting(),
      provideRouter([{ path: '**', children: [] }]),
      { provide: OX_TOAST_PORT, useValue: { show: (toast: OxToastRequest) => toasts.push(toast) } },
      {
        provide: OVERRIDABLE_EXCEPTION_PORT,
        useValue: { open: (exception: OverridableException) => offers.push(exception) },
      },
    ],
  });
  // The connection names the server before the first call; together with the service path given in
  // call, it has to lead to the address in servicePath, where answer looks for requests.
  TestBed.inject(OxSessionService).setConnection({ serverUrl: 'server', username: 'ann' });
  const proxy = TestBed.inject(UserProxy);
  const http = TestBed.inject(HttpTestingController);
  const navigate = vi.spyOn(TestBed.inject(Router), 'navigate');

  /** Calls an operation and collects what its caller hears. */
  const call = (operation: string, record?: unknown, options?: InvokeOptions) => {
    // The array is returned before any answer has come and is empty until then. Values and
    // failures land in it alike, in the order they arrive.
    const heard: unknown[] = [];
    proxy.invoke('User.svc/rest', operation, record, options).subscribe({
      next: (value) => heard.push(value),
      error: (failure) => heard.push(failure),
    });
    return heard;
  };
  const answer = (operation: string, body: object | string) => {
    // Throws unless exactly one request waits at this address, so two equal calls cannot be
    // answered by one answer.
    const request = http.expectOne(servicePath + operation);
    // A string goes out as it is, which lets a test send a body that is no valid JSON. The request
    // is returned so that its headers and body can be checked.
    request.flush(typeof body === 'string' ? body : JSON.stringify(body));
    return request.request;
  };
  return { proxy, http, navigate, toasts, offers, call, answer };
}

/** Ends what `setUpServerAccess` began; no request may be left. */
export function tearDownServerAccess(): void {
  TestBed.inject(HttpTestingController).verify();
  vi.useRealTimers();
  vi.restoreAllMocks();
}
