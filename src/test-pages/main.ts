import { mergeApplicationConfig } from '@angular/core';
import { ROUTES } from '@angular/router';
import { appConfig } from '@client/shell/app-config';
import { startClient } from '@client/shell/start-client';
import { testRoutes } from './test-routes';

// Starts the client as src/main.ts does, with the test pages among its addresses. They come first,
// before any address of the client that takes all the rest.
startClient(
  mergeApplicationConfig(
    { providers: [{ provide: ROUTES, multi: true, useValue: testRoutes }] },
    appConfig,
  ),
);
