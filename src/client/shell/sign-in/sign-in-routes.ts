import type { Routes } from '@angular/router';
import { LoginInitial } from './login-initial';

/** The steps of the sign-in, below each of its addresses. */
export const signInRoutes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: 'initial' },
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
    loadComponent: () => import('./login-independent').then((file) => file.LoginIndependent),
  },
  { path: 'zidp', loadComponent: () => import('./login-zidp').then((file) => file.LoginZidp) },
];
