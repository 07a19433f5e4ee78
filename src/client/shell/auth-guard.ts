import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { Router } from '@angular/router';
import { ClientSession } from '@client/data/session/client-session';
import { isStepBack } from './sign-in/step-back';

/**
 * Sends whoever isn't signed in to the sign-in screen, which learns the address asked for. One that
 * Back leads to is a former user's.
 */
export const authGuard: CanActivateFn = (_route, { url }) => {
  const queryParams = isStepBack() ? undefined : { return: url };
  return (
    Boolean(inject(ClientSession).token) ||
    inject(Router).createUrlTree(['/login'], { queryParams })
  );
};
