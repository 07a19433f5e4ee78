import type { Page } from '@playwright/test';

/** Lets the page believe that it runs in the application's container on an Android device. */
export async function enterContainer(page: Page): Promise<void> {
  await page.addInitScript(() => {
    Object.assign(window, {
      cordova: { platformId: 'android' },
      device: { platform: 'Android' },
    });
    // The container repeats its event for late listeners.
    const { addEventListener } = document;
    document.addEventListener = (name: string, listener: EventListener) =>
      name === 'deviceready'
        ? void setTimeout(listener)
        : addEventListener.call(document, name, listener);
  });
}
