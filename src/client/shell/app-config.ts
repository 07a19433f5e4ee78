import { inject, provideEnvironmentInitializer, provideZoneChangeDetection } from '@angular/core';
import type { ApplicationConfig } from '@angular/core';
import {
  provideRouter,
  withHashLocation,
  withInMemoryScrolling,
  withRouterConfig,
} from '@angular/router';
import { providePlatform } from '@platform/app/provide-platform';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import { OxSysConfigLoader } from '@platform/core/start/sys-config-loader';
import { applyDeploymentSettings } from '@client/data/constants/deployment-settings';
import { OVERRIDABLE_EXCEPTION_PORT } from '@client/data/ports/overridable-exception-port';
import { provideServerAccess } from '@client/data/server/provide-server-access';
import { appStrings } from '@client/strings/app-strings';
import { appRoutes } from './app-routes';
import { OverridableExceptionPanelOpener } from './overridable-exception-panel-opener';

// The client's texts stand before those of the platform.
OxLocalizationService.registerStrings(appStrings);

export const appConfig: ApplicationConfig = {
  providers: [
    provideZoneChangeDetection(),
    provideServerAccess(),
    provideRouter(
      appRoutes,
      withHashLocation(),
      withRouterConfig({ onSameUrlNavigation: 'reload' }),
      withInMemoryScrolling({ anchorScrolling: 'enabled' }),
    ),
    provideEnvironmentInitializer(() =>
      inject(OxSysConfigLoader)
        .onLoaded()
        .subscribe((config) => applyDeploymentSettings(config['ox.appsettings'])),
    ),
    { provide: OVERRIDABLE_EXCEPTION_PORT, useExisting: OverridableExceptionPanelOpener },
    providePlatform(),
  ],
};
