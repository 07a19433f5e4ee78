import { bootstrapApplication } from '@angular/platform-browser';
import { OxBootstrapper } from '@platform/core/bootstrapper';
import { appConfig } from '@client/shell/app-config';
import { AppComponent } from '@client/shell/app-component';

OxBootstrapper.initialize(() => {
  bootstrapApplication(AppComponent, appConfig).catch((error: unknown) => console.error(error));
});
