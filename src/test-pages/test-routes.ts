import type { Routes } from '@angular/router';
import { screenRoute } from '@client/shell/screen-route';

/**
 * Pages that only the build for the browser tests has: they show parts of the platform that no
 * screen of the client shows in the way that a test needs. Their addresses begin with "test/".
 */
export const testRoutes: Routes = [
  screenRoute('test/access', async () => (await import('./access-page')).TestAccessPage),
  screenRoute('test/shell', async () => (await import('./shell-page')).TestShellPage),
  screenRoute('test/document', async () => (await import('./document-page')).TestDocumentPage),
  screenRoute('test/view', async () => (await import('./view-page')).TestViewPage),
  screenRoute('test/menu', async () => (await import('./menu-page')).TestMenuPage),
  screenRoute('test/hot-keys', async () => (await import('./hot-keys-page')).TestHotKeysPage),
  screenRoute(
    'test/selection-list',
    async () => (await import('./selection-list-page')).TestSelectionListPage,
  ),
  screenRoute('test/controls', async () => (await import('./controls-page')).TestControlsPage),
  screenRoute('test/tree', async () => (await import('./tree-page')).TestTreePage),
  screenRoute('test/grid', async () => (await import('./grid-page')).TestGridPage),
  screenRoute('test/card-grid', async () => (await import('./card-grid-page')).TestCardGridPage),
  screenRoute(
    'test/navigation',
    async () => (await import('./navigation-page')).TestNavigationPage,
  ),
  screenRoute('test/panels', async () => (await import('./panels-page')).TestPanelsPage),
  screenRoute(
    'test/communicator',
    async () => (await import('./communicator-page')).TestCommunicatorPage,
  ),
  screenRoute('test/gantt', async () => (await import('./gantt-page')).TestGanttPage),
  screenRoute('test/cards', async () => (await import('./cards-page')).TestCardsPage),
  screenRoute('test/designer', async () => (await import('./designer-page')).TestDesignerPage),
  screenRoute('test/inputs', async () => (await import('./inputs-page')).TestInputsPage),
  screenRoute('test/scheduler', async () => (await import('./scheduler-page')).TestSchedulerPage),
  screenRoute('test/editors', async () => (await import('./editors-page')).TestEditorsPage),
];
