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
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { ClientRouteReuseStrategy } from '@client/data/route-reuse-strategy';
import { ErrorInterceptor } from '@client/data/server/error-interceptor';
import { ExactJsonInterceptor } from '@client/data/server/exact-json-interceptor';
import { fileErrorInterceptor } from '@client/data/server/file-error-interceptor';
import { ResultInterceptor } from '@client/data/server/result-interceptor';
import { ClientSession } from '@client/data/session/client-session';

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
        fileErrorInterceptor,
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
