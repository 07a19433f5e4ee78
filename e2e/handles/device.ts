import type { Page } from '@playwright/test';

/** Lets the page believe, from its next load on, that it runs in the application's container. */
export async function enterContainer(
  page: Page,
  platform: 'Android' | 'iOS' = 'Android',
): Promise<void> {
  await page.addInitScript((name) => {
    Object.assign(window, {
      cordova: { platformId: name.toLowerCase() },
      device: { platform: name },
    });
    // The container repeats its event for late listeners.
    const { addEventListener } = document;
    document.addEventListener = (name: string, listener: EventListener) =>
      name === 'deviceready'
        ? void setTimeout(listener)
        : addEventListener.call(document, name, listener);
  }, platform);
}

/** The sensor of a device, with the secret that it keeps. A test says how the next checks end. */
export class FingerprintSensor {
  private readonly page: Page;

  constructor(page: Page) {
    this.page = page;
  }

  async install(): Promise<void> {
    await enterContainer(this.page);
    await this.page.addInitScript(() => {
      // Taken before Angular's zone wraps it, as the container calls back outside of it.
      const { setTimeout } = window;
      type Answer = (value: unknown) => void;
      const check = (onSuccess: () => void, onError: Answer) => {
        const code = Number(sessionStorage.getItem('refusal'));
        sessionStorage.removeItem('refusal');
        setTimeout(() => (code ? onError({ code, message: 'Refused' }) : onSuccess()));
      };
      const Fingerprint = {
        isAvailable: (onSuccess: Answer) => setTimeout(() => onSuccess('biometric')),
        registerBiometricSecret: (
          { secret }: { secret: string },
          onSuccess: Answer,
          onError: Answer,
        ) =>
          check(() => {
            sessionStorage.setItem('secret', secret);
            onSuccess('biometric_success');
          }, onError),
        loadBiometricSecret: (_options: object, onSuccess: Answer, onError: Answer) =>
          check(() => onSuccess(sessionStorage.getItem('secret')), onError),
      };
      Object.assign(window, { Fingerprint });
    });
  }

  /** Ends the next check with an error of the sensor. */
  async refuse(code: number): Promise<void> {
    await this.page.evaluate((text) => sessionStorage.setItem('refusal', text), String(code));
  }
}
