import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { Router } from '@angular/router';
import { ClientSession } from '@client/data/session/client-session';

/** Sends whoever isn't signed in to the sign-in screen, which learns the address asked for. */
export const authGuard: CanActivateFn = (_route, { url }) =>
  Boolean(inject(ClientSession).token) ||
  inject(Router).createUrlTree(['/login'], { queryParams: { return: url } });
