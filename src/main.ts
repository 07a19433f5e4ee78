import { bootstrapApplication } from '@angular/platform-browser';
import { OxBootstrapper } from '@platform/core/start/bootstrapper';
import { AppComponent } from '@client/shell/app-component';
import { appConfig } from '@client/shell/app-config';

OxBootstrapper.initialize(() => {
  bootstrapApplication(AppComponent, appConfig).catch((error: unknown) => console.error(error));
});
