import { mergeApplicationConfig } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { ROUTES } from '@angular/router';
import { OxBootstrapper } from '@platform/core/start/bootstrapper';
import { AppComponent } from '@client/shell/app-component';
import { appConfig } from '@client/shell/app-config';
import { testRoutes } from './test-routes';

// Starts the client as src/main.ts does, with the test pages among its addresses. They come first,
// before any address of the client that takes all the rest.
const config = mergeApplicationConfig(
  { providers: [{ provide: ROUTES, multi: true, useValue: testRoutes }] },
  appConfig,
);

OxBootstrapper.initialize(() => {
  bootstrapApplication(AppComponent, config).catch((error: unknown) => console.error(error));
});
