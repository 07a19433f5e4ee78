/*
 * Puts together the providers that the client starts with: change detection, server access,
 * routing, deployment settings and the platform. The client's texts are registered as soon as this
 * module is loaded, before the configuration below is used. The deployment settings arrive later,
 * when the system configuration has been loaded.
 */
import { LocationStrategy } from '@angular/common';
import { inject, provideEnvironmentInitializer, provideZoneChangeDetection } from '@angular/core';
import type { ApplicationConfig } from '@angular/core';
import { provideRouter, withInMemoryScrolling, withRouterConfig } from '@angular/router';
import { providePlatform } from '@platform/app/provide-platform';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import { OxSysConfigLoader } from '@platform/core/start/sys-config-loader';
import { OxHashLocationStrategy } from '@platform/shell/hash-location-strategy';
import { applyDeploymentSettings } from '@client/data/constants/deployment-settings';
import { OVERRIDABLE_EXCEPTION_PORT } from '@client/data/ports/overridable-exception-port';
import { provideServerAccess } from '@client/data/server/provide-server-access';
import { appStrings } from '@client/strings/app-strings';
import { appRoutes } from './app-routes';
import { OverridableExceptionPanelOpener } from './overridable-exception-panel-opener';

// The client's texts stand before those of the platform.
OxLocalizationService.registerStrings(appStrings);

/**
 * Where two providers share a token, the later one wins, so the order matters, above all for
 * providePlatform at the end. The initializer subscribes when the injector is created. The
 * exception port uses useExisting, so it yields the same instance as injecting
 * OverridableExceptionPanelOpener itself.
 */
export const appConfig: ApplicationConfig = {
  providers: [
    provideZoneChangeDetection(),
    provideServerAccess(),
    provideRouter(
      appRoutes,
      withRouterConfig({
        onSameUrlNavigation: 'reload',
        // A refused step back leaves the browser's history as it was.
        canceledNavigationResolution: 'computed',
      }),
      withInMemoryScrolling({ anchorScrolling: 'enabled' }),
    ),
    { provide: LocationStrategy, useClass: OxHashLocationStrategy },
    provideEnvironmentInitializer(() =>
      inject(OxSysConfigLoader)
        .onLoaded()
        .subscribe((config) => applyDeploymentSettings(config['ox.appsettings'])),
    ),
    { provide: OVERRIDABLE_EXCEPTION_PORT, useExisting: OverridableExceptionPanelOpener },
    providePlatform(),
  ],
};
