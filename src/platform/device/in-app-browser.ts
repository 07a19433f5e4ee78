import { containerGlobals } from '@platform/core/start/container';

interface InAppWindow {
  addEventListener(
    type: 'loadstart' | 'loadstop' | 'exit',
    listener: (event: { url?: string }) => void,
  ): void;
  close(): void;
}

/** The container's own browser, which shows pages of other sites above the application. */
interface InAppBrowserPlugin {
  InAppBrowser?: { open(url: string, target: string, options: string): InAppWindow };
}

/** A page of another site that ends by leading back to the application. */
export interface OxForeignPage {
  /** The address that leads back. Fails when the user closes the page before. */
  returned: Promise<string>;
  close(): void;
}

/** Opens a page that will lead back to the given address, in sight or hidden. */
export function openForeignPage(
  url: string,
  returnAddress: string,
  isHidden = false,
): OxForeignPage {
  const page = openPage(url, isHidden ? 'hidden=yes' : 'location=no');
  const returned = new Promise<string>((resolve, reject) => {
    page.addEventListener('loadstart', (event) => {
      if (event.url && withoutArguments(event.url) === withoutArguments(returnAddress)) {
        resolve(event.url);
        page.close();
      }
    });
    page.addEventListener('exit', () => reject(new Error('The page was closed.')));
  });
  return { returned, close: () => page.close() };
}

/** Opens a page that has done its work once it is there. */
export function showUntilLoaded(url: string): void {
  const page = openPage(url, 'location=no');
  page.addEventListener('loadstop', () => page.close());
}

function openPage(url: string, options: string): InAppWindow {
  const browser = (containerGlobals().cordova as InAppBrowserPlugin | undefined)?.InAppBrowser;
  if (!browser) {
    throw new Error('The container has no browser of its own.');
  }
  return browser.open(url, '_blank', options);
}

function withoutArguments(address: string): string {
  return address.replace(/\/?([?#].*)?$/, '');
}
