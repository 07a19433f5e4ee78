import { provideHttpClient, withInterceptors } from '@angular/common/http';
import {
  ErrorHandler,
  inject,
  makeEnvironmentProviders,
  provideBrowserGlobalErrorListeners,
  provideEnvironmentInitializer,
} from '@angular/core';
import type { EnvironmentProviders } from '@angular/core';
import { RouteReuseStrategy } from '@angular/router';
import { ClientSession } from '@client/data/client-session';
import { ErrorInterceptor } from '@client/data/error-interceptor';
import { ExactJsonInterceptor } from '@client/data/exact-json-interceptor';
import { GlobalErrorHandler } from '@client/data/global-error-handler';
import { ResultInterceptor } from '@client/data/result-interceptor';
import { ClientRouteReuseStrategy } from '@client/data/route-reuse-strategy';

const resultInterceptor = new ResultInterceptor();
const exactJsonInterceptor = new ExactJsonInterceptor();

/** The client's road to the server: an answer passes the interceptors from the last to the first. */
export function provideServerAccess(): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideHttpClient(
      withInterceptors([
        (request, next) => inject(ErrorInterceptor).intercept(request, next),
        (request, next) => resultInterceptor.intercept(request, next),
        (request, next) => exactJsonInterceptor.intercept(request, next),
      ]),
    ),
    { provide: ErrorHandler, useExisting: GlobalErrorHandler },
    // For failures outside the framework's zone, such as in scroll handlers.
    provideBrowserGlobalErrorListeners(),
    { provide: RouteReuseStrategy, useExisting: ClientRouteReuseStrategy },
    // It listens for log-outs from the start.
    provideEnvironmentInitializer(() => inject(ClientSession)),
  ]);
}
