import type { Injector } from '@angular/core';
import { containerGlobals } from '@platform/core/start/container';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { BiometricRecords } from './biometrics/biometric-records';
import { BiometricService } from './biometrics/biometric-service';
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
  const biometricService = injector.get(BiometricService);
  try {
    if (injector.get(BiometricRecords).record && (await biometricService.getStatus())) {
      await biometricService.loadBiometric();
    }
  } catch (failure) {
    // Writes to the device's log file; the application goes on without the unlock.
    injector.get(GlobalErrorHandler).extractMessage(failure);
  }
}
