import type { Location } from '@angular/common';
import type { Router } from '@angular/router';

/**
 * The `info` of the client's own navigations to the sign-in screen. Only with it does that screen
 * drop the session: a link from outside must not sign anybody out.
 */
export const sessionEndInfo = { endsSession: true };

/** The `message` of a sign-in address after a log-out; it is no reason to show. */
export const logoutMessage = '"Logout"';

/** The addresses under which the sign-in shell stands. */
export const signInPaths: readonly string[] = ['login', 'logout', 'SilentRedirect'];

/** Whether an address is that of the sign-in or one of its steps. */
export function isSignInAddress(address: string): boolean {
  return signInPaths.includes(address.split(/[/?#]/)[1]);
}

/** The address of the screen that the user sees, or has chosen by now. */
export function addressInSight(router: Router, location: Location): string {
  // The router may not know which document of a series the address names.
  return router.currentNavigation()?.extractedUrl.toString() ?? (location.path() || '/');
}

/** Opens the sign-in screen, which shows the server's reason and leads back from there. */
export function openSignIn(router: Router, location: Location, reason: unknown): void {
  const address = addressInSight(router, location);
  // Several calls may fail at the same time: the first one has named the screen.
  if (!isSignInAddress(address)) {
    void router.navigate(['/login'], {
      queryParams: { message: reason, return: address },
      info: sessionEndInfo,
    });
  }
}

/** Opens the sign-in screen after a log-out. */
export function openSignInAfterLogout(router: Router): void {
  const queryParams = { message: logoutMessage };
  void router.navigate(['/logout'], { queryParams, info: sessionEndInfo });
}
