import { inject } from '@angular/core';
import { Router } from '@angular/router';
import type { CanMatchFn } from '@angular/router';
import { ClientSession } from '@client/data/session/client-session';
import { isStepBack } from './step-back';

/**
 * Leads signed-in users whom the browser's Back brings to the sign-in on to the home screen. Whoever
 * opens the address itself finds the sign-in there.
 */
export const leadPastSignIn: CanMatchFn = () =>
  isStepBack() && inject(ClientSession).token ? inject(Router).createUrlTree(['/home']) : true;
