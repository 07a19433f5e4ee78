import { isSignInAddress } from '@client/data/session/sign-in-navigation';

const storageKey = 'wantedScreen';
const ownerKey = 'wantedScreenOwner';

/** Every user begins here, unless their preferences name another screen. */
const usualScreen = '/home';

/**
 * Keeps the address that a user asked for before the sign-in. It stays with the tab, which may lead to
 * an identity provider in between. The screen of a session that has ended is for its owner alone.
 */
export function keepWantedScreen(address: string, owner = ''): void {
  tryStorage(() => {
    sessionStorage.setItem(storageKey, address);
    sessionStorage.setItem(ownerKey, owner);
  });
}

/**
 * The address to open after this user's sign-in, once; nothing when it was somebody else's or the
 * client has no such screen.
 */
export function takeWantedScreen(user: string | undefined): string | undefined {
  const [address, owner] = [storageKey, ownerKey].map(
    (key) => tryStorage(() => sessionStorage.getItem(key)) ?? '',
  );
  keepWantedScreen('');
  const isScreen = /^\/[^/]/.test(address) && !isSignInAddress(address);
  const isForUser = !owner || owner === user;
  return isScreen && isForUser && address !== usualScreen ? address : undefined;
}

/** Where storage is blocked, the mere mention of it fails. */
function tryStorage<T>(action: () => T): T | undefined {
  try {
    return action();
  } catch {
    return undefined;
  }
}
