import { inject, makeEnvironmentProviders, provideAppInitializer } from '@angular/core';
import type { EnvironmentProviders } from '@angular/core';
import { provideLocale } from '@platform/core/intl/provide-locale';
import { registerPlatformStrings } from '@platform/core/strings/register-platform-strings';
import { OxSysConfigLoader } from '@platform/core/sys-config-loader';
import { installTextMethods } from '@platform/core/utils/text-methods';

/** Prepares what the platform needs before the first component exists. */
export function providePlatform(): EnvironmentProviders {
  installTextMethods();
  registerPlatformStrings();
  return makeEnvironmentProviders([
    provideAppInitializer(() => inject(OxSysConfigLoader).load()),
    provideLocale(),
  ]);
}
