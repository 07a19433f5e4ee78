import { isSignInAddress } from '@client/data/session/sign-in-navigation';

const storageKey = 'wantedScreen';

/** Every user begins here, unless their preferences name another screen. */
const usualScreen = '/home';

/**
 * Keeps the address that a user asked for before the sign-in. It stays with the tab, which may lead to
 * an identity provider in between.
 */
export function keepWantedScreen(address: string): void {
  tryStorage(() => sessionStorage.setItem(storageKey, address));
}

/** The address to open after the sign-in, once; nothing when the client has no such screen. */
export function takeWantedScreen(): string | undefined {
  const address = tryStorage(() => sessionStorage.getItem(storageKey)) ?? '';
  tryStorage(() => sessionStorage.removeItem(storageKey));
  const isScreen = /^\/[^/]/.test(address) && !isSignInAddress(address);
  return isScreen && address !== usualScreen ? address : undefined;
}

/** Where storage is blocked, the mere mention of it fails. */
function tryStorage<T>(action: () => T): T | undefined {
  try {
    return action();
  } catch {
    return undefined;
  }
}
