import type { OxGridColumn } from '@platform/grid/model/grid-column';
import { appStrings } from '@client/strings/app-strings';

/**
 * The columns of a user who has chosen none. Their widths are stored for other clients; here
 * `client/shell/results/result-columns.ts` finds those that are shown.
 */
export function createDefaultColumns(): OxGridColumn[] {
  return [
    { field: 'Id', title: appStrings.id, hidden: true, class: 'grid' },
    { field: 'extension', title: appStrings.type, width: 30, minResizableWidth: 30, orderIndex: 1 },
    { field: 'title', title: appStrings.title, width: 125, minResizableWidth: 100, orderIndex: 2 },
    {
      field: 'created',
      title: appStrings.createdOn,
      filter: 'date',
      width: 100,
      minResizableWidth: 80,
      orderIndex: 3,
    },
    {
      field: 'modified',
      title: appStrings.modifiedOn,
      filter: 'date',
      width: 110,
      minResizableWidth: 80,
      orderIndex: 4,
    },
    {
      field: 'keywords',
      title: appStrings.keywords,
      width: 100,
      minResizableWidth: 100,
      orderIndex: 5,
    },
  ];
}

/** The columns that a kept search shows when its user has chosen none. */
export function createSavedColumns(): OxGridColumn[] {
  return [
    { field: 'Id', title: appStrings.id, hidden: true, class: 'grid' },
    { field: 'extension', title: appStrings.type, width: 80, class: 'grid', orderIndex: 1 },
    { field: 'title', title: appStrings.title, width: 100, class: 'grid', orderIndex: 2 },
    {
      field: 'created',
      title: appStrings.createdOn,
      filter: 'date',
      width: 100,
      class: 'grid',
      orderIndex: 3,
    },
    {
      field: 'modified',
      title: appStrings.modifiedOn,
      filter: 'date',
      width: 110,
      class: 'grid',
      orderIndex: 4,
    },
    {
      field: 'keywords',
      title: appStrings.keywords,
      width: 100,
      minResizableWidth: 100,
      class: 'grid',
      orderIndex: 5,
    },
  ];
}
