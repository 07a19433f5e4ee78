import type { Injector } from '@angular/core';
import { containerGlobals } from '@platform/core/start/container';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { BIOMETRIC_PORT } from '@client/data/ports/biometric-port';
import { EmailLinkHandling } from './email-link-handling';

interface DeviceGlobals {
  device?: { platform?: string };
  cordova?: { InAppBrowser?: { open: typeof window.open } };
}

/** What the container offers on a device only: its browser, biometric unlock and links to the app. */
export function startOnDevice(injector: Injector): void {
  const { cordova, device } = containerGlobals() as DeviceGlobals;
  if (device?.platform === 'browser') {
    return;
  }
  // The page's own function would leave the application.
  window.open = cordova?.InAppBrowser?.open ?? window.open;
  void offerUnlock(injector);
  injector.get(EmailLinkHandling).handleUniversalLinks();
}

/** Starts the biometric unlock for a user who has switched it on. */
async function offerUnlock(injector: Injector): Promise<void> {
  const biometrics = injector.get(BIOMETRIC_PORT);
  try {
    const hasSensor = await biometrics.getStatus();
    if (hasSensor && injector.get(OxLocalStorageService).get(StorageKeys.VYR_BIOMETRIC_TOKEN)) {
      biometrics.loadBiometric();
    }
  } catch (failure) {
    // Writes to the device's log file; the application goes on without the unlock.
    injector.get(GlobalErrorHandler).extractMessage(failure);
  }
}
