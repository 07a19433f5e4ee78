import type { Router } from '@angular/router';

/**
 * The `info` of the client's own navigations to the sign-in screen. Only with it does that screen
 * drop the session: a link from outside must not sign anybody out.
 */
export const sessionEndInfo = { endsSession: true };

/** The `message` of a sign-in address after a log-out; it is no reason to show. */
export const logoutMessage = '"Logout"';

/** Opens the sign-in screen, which shows the server's reason. */
export function openSignIn(router: Router, reason: unknown): void {
  void router.navigate(['/login'], { queryParams: { message: reason }, info: sessionEndInfo });
}

/** Opens the sign-in screen after a log-out. */
export function openSignInAfterLogout(router: Router, message = logoutMessage): void {
  void router.navigate(['/logout'], { queryParams: { message }, info: sessionEndInfo });
}
