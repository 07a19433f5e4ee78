import { inject } from '@angular/core';
import { Router } from '@angular/router';
import type { CanActivateFn, CanMatchFn, Routes } from '@angular/router';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { ClientSession } from '@client/data/session/client-session';
import { LoginInitial } from './login-initial';

/** Whoever is signed in already needs no step that signs in. */
const leadSignedInHome: CanActivateFn = () =>
  !inject(ClientSession).token || inject(Router).createUrlTree(['/home']);

/** Whether the page was opened as the way back from an identity provider, and shows nothing yet. */
const isProviderReturn: CanMatchFn = () => {
  const sharedService = inject(OxSharedService);
  return (
    !inject(Router).navigated &&
    ['code', 'error'].some((name) => sharedService.getInputArgument(name))
  );
};

const loadLoginZidp = () => import('./login-zidp').then((file) => file.LoginZidp);

/** The steps of the sign-in, below each of its addresses. */
export const signInRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'initial' },
  {
    path: 'initial',
    canMatch: [isProviderReturn],
    canActivate: [leadSignedInHome],
    data: { isReturn: true },
    loadComponent: loadLoginZidp,
  },
  { path: 'initial', component: LoginInitial },
  {
    path: 'multizone',
    loadComponent: () => import('./login-multi-zone').then((file) => file.LoginMultiZone),
  },
  {
    path: 'authproviders',
    loadComponent: () => import('./login-auth-providers').then((file) => file.LoginAuthProviders),
  },
  {
    path: 'independent',
    canActivate: [leadSignedInHome],
    loadComponent: () => import('./login-independent').then((file) => file.LoginIndependent),
  },
  { path: 'zidp', canActivate: [leadSignedInHome], loadComponent: loadLoginZidp },
];
