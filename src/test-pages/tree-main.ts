/*
 * Starts an application whose single wildcard route loads the tree page at whatever address is
 * opened, so the tree can be tried without the client's other routes. The bootstrapper takes the
 * start as a callback. Because the router keeps its address in the hash, the server has just one
 * page to deliver.
 */
import { provideHttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, provideZoneChangeDetection } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideRouter, withHashLocation } from '@angular/router';
import { OxAppRootComponent } from '@platform/app/app-root-component';
import { providePlatform } from '@platform/app/provide-platform';
import { OxBootstrapper } from '@platform/core/bootstrapper';

@Component({
  selector: 'app-root',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxAppRootComponent],
  template: `<ox-app-root style="display:block;height:100dvh" />`,
})
class Root {}

OxBootstrapper.initialize(() => {
  bootstrapApplication(Root, {
    providers: [
      provideZoneChangeDetection(),
      provideHttpClient(),
      provideRouter(
        [{ path: '**', loadComponent: async () => (await import('./tree-page')).TestTreePage }],
        withHashLocation(),
      ),
      providePlatform(),
    ],
  }).catch((error: unknown) => console.error(error));
});
