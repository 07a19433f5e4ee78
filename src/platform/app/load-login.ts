import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { OxPlatformKind } from '@platform/core/enums/object-enums';
import { OxLoginServices } from '@platform/core/ports/login-services';
import { OxSysConfigLoader } from '@platform/core/start/sys-config-loader';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxAuthMethod } from '@platform/session/auth-method';
import type { OxPlatformOptions } from '@platform/session/platform-service';

/** How users sign in whose sign-in leaves the page. */
const foreignMethods = [OxAuthMethod.AzureAD, OxAuthMethod.IdP];

/**
 * Reads the configuration, then loads the platform's own login if the application or the last session
 * uses it. Nothing asks for its ports before.
 */
export async function loadConfigAndLogin(): Promise<void> {
  const loader = inject(OxSysConfigLoader);
  const services = inject(OxLoginServices);
  const settings = inject(OxLocalStorageService);
  await loader.load();
  // Only now do they know under which name they are stored.
  await firstValueFrom(settings.onConfigured());
  const application = loader.config?.['ox.application'] as OxPlatformOptions | undefined;
  const session = settings.get<{ authMethod: OxAuthMethod }>('ox.session.server');
  if (
    application?.enableLoginFlow ||
    application?.platform !== OxPlatformKind.custom ||
    foreignMethods.includes(session?.authMethod ?? OxAuthMethod.Unknown)
  ) {
    const { loginServices } = await import('@platform/login/login-services');
    Object.assign(services, loginServices);
  }
}
