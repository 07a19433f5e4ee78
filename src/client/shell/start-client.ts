import type { ApplicationConfig } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { OxBootstrapper } from '@platform/core/start/bootstrapper';
import { isFramed } from '@platform/core/utils/window';
import { AppComponent } from './app-component';

/**
 * Starts the client. Only in the hidden frame to which an identity provider leads with its answer to
 * a silent sign-in, nothing starts: the page around it waits for that answer.
 */
export function startClient(config: ApplicationConfig): void {
  const { hash, href } = window.location;
  if (isFramed() && hash.startsWith('#/SilentRedirect')) {
    void import('@platform/session/identity-provider/oidc-client').then((file) =>
      file.returnSilentAnswer(href),
    );
    return;
  }
  OxBootstrapper.initialize(() => {
    bootstrapApplication(AppComponent, config).catch((error: unknown) => console.error(error));
  });
}
