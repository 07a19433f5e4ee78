import type { Route, Routes } from '@angular/router';
import type { AppStringKey } from '@client/strings/app-strings';
import { authGuard } from './auth-guard';
import { resolveBulkData } from './bulk-data-resolver';
import { signInRoutes } from './sign-in/sign-in-routes';

/** Holds the address of a screen that is still to come. */
const later = (path: string, title: AppStringKey): Route => ({
  path,
  data: { title },
  loadComponent: () => import('./not-available').then((file) => file.NotAvailable),
});
const signIn = () => import('./sign-in/login').then((file) => file.Login);

/** The client's addresses, tried in this order. Each screen is loaded when it is opened first. */
export const appRoutes: Routes = [
  // It is offered right after the sign-in, outside the application's frame.
  later('biometric-login/firstLogin', 'biometricLogin'),
  {
    path: '',
    canActivate: [authGuard],
    resolve: { bulkData: resolveBulkData },
    runGuardsAndResolvers: 'always',
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'home' },
      { path: 'home', loadComponent: () => import('./home/home').then((file) => file.Home) },
      later('retrieve', 'search'),
      later('viewer/documentversion', 'resultActionsView'),
      later('viewer', 'resultActionsView'),
      later('search', 'search'),
      later('diagnostics', 'diagnostics'),
      later('user-preferences', 'userPreferences'),
      later('capture', 'capture'),
      later('workflow', 'workflow'),
      later('approvalRequests', 'approvals'),
      later('auditTrail', 'auditTrail'),
      later('biometric-login', 'biometricLogin'),
    ],
  },
  { path: 'login', loadComponent: signIn, children: signInRoutes },
  { path: 'logout', loadComponent: signIn, children: signInRoutes },
  { path: 'SilentRedirect', loadComponent: signIn, children: signInRoutes },
  { path: '**', redirectTo: '' },
];
