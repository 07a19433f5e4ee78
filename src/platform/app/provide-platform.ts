import { inject, makeEnvironmentProviders, provideAppInitializer } from '@angular/core';
import type { EnvironmentProviders } from '@angular/core';
import { OxSysConfigLoader } from '@platform/core/sys-config-loader';

/** Prepares what the platform needs before the first component exists. */
export function providePlatform(): EnvironmentProviders {
  return makeEnvironmentProviders([provideAppInitializer(() => inject(OxSysConfigLoader).load())]);
}
