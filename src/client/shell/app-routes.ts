import type { Routes } from '@angular/router';
import { signInPaths } from '@client/data/session/sign-in-navigation';
import { authGuard } from './auth-guard';
import { resolveBulkData } from './bulk-data-resolver';
import { screenRoute } from './screen-route';
import { leadPastSignIn } from './sign-in/lead-past-sign-in';
import { Login } from './sign-in/login';
import { signInRoutes } from './sign-in/sign-in-routes';

/**
 * The client's addresses, tried in this order. Each screen is loaded when it is opened first; the
 * sign-in is there from the start, so that a new user doesn't wait for it in a second round.
 */
export const appRoutes: Routes = [
  // It is offered right after the sign-in, outside the application's frame.
  screenRoute('biometric-login/firstLogin', () =>
    import('./biometrics/biometric-page').then((file) => file.BiometricPage),
  ),
  {
    path: '',
    canActivate: [authGuard],
    resolve: { bulkData: resolveBulkData },
    runGuardsAndResolvers: 'always',
    children: [
      { path: '', pathMatch: 'full', redirectTo: 'home' },
      screenRoute('home', () => import('./home/home').then((file) => file.Home)),
      screenRoute('retrieve', () =>
        import('@client/retrieve/retrieve').then((file) => file.Retrieve),
      ),
      ...['viewer/documentversion', 'viewer'].map((path) =>
        screenRoute(path, () => import('@client/viewer/viewer').then((file) => file.Viewer)),
      ),
      { path: 'search', redirectTo: 'retrieve' },
      screenRoute('diagnostics', () =>
        import('@client/preferences/diagnostics/diagnostics').then((file) => file.Diagnostics),
      ),
      screenRoute('user-preferences', () =>
        import('@client/preferences/user-preferences').then((file) => file.UserPreferences),
      ),
      screenRoute('capture', () => import('@client/capture/capture').then((file) => file.Capture)),
      screenRoute('workflow', () =>
        import('@client/workflow/lists/workflow-queue').then((file) => file.WorkflowQueue),
      ),
      screenRoute('approvalRequests', () =>
        import('@client/workflow/lists/approval-requests').then((file) => file.ApprovalRequests),
      ),
      screenRoute('auditTrail', () =>
        import('@client/actions/audit-trail/audit-trail').then((file) => file.AuditTrail),
      ),
      screenRoute('biometric-login', () =>
        import('./biometrics/biometric-login').then((file) => file.BiometricLogin),
      ),
    ],
  },
  ...signInPaths.map((path) => ({
    path,
    component: Login,
    canMatch: [leadPastSignIn],
    children: signInRoutes,
  })),
  { path: '**', redirectTo: '' },
];
