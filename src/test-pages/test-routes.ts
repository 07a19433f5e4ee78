import type { Routes } from '@angular/router';

/**
 * Pages that only the build for the browser tests has: they show parts of the platform that no
 * screen of the client shows in the way that a test needs. Their addresses begin with "test/".
 */
export const testRoutes: Routes = [
  {
    path: 'test/shell',
    loadComponent: async () => (await import('./shell-page')).TestShellPage,
  },
  {
    path: 'test/view',
    loadComponent: async () => (await import('./view-page')).TestViewPage,
  },
  {
    path: 'test/menu',
    loadComponent: async () => (await import('./menu-page')).TestMenuPage,
  },
  {
    path: 'test/hot-keys',
    loadComponent: async () => (await import('./hot-keys-page')).TestHotKeysPage,
  },
  {
    path: 'test/selection-list',
    loadComponent: async () => (await import('./selection-list-page')).TestSelectionListPage,
  },
  {
    path: 'test/controls',
    loadComponent: async () => (await import('./controls-page')).TestControlsPage,
  },
  {
    path: 'test/tree',
    loadComponent: async () => (await import('./tree-page')).TestTreePage,
  },
  {
    path: 'test/grid',
    loadComponent: async () => (await import('./grid-page')).TestGridPage,
  },
];
