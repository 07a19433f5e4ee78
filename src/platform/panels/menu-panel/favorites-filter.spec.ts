/*
 * Checks both filters of the menu panel on the same folders. One flattens the matches into a
 * single list, the other keeps the folders around them.
 */
import type { OxShellFavoritesFolder } from '@platform/shell/application-menu/menu-panel-model';
import { OxShellFavoritesFilterPipe } from './favorites-filter';
import { OxShellPanelListFilterPipe } from './panel-list-filter';

/**
 * The empty entry has no text, which counts as '' and so never matches 'orders'.
 */
const folders: OxShellFavoritesFolder[] = [
  { id: 'a', items: [{ text: 'Open Orders', extras: { page: 1 } }, { text: 'Stock' }] },
  { id: 'b', items: [{ text: 'Prices' }] },
  { id: 'c', items: [{ text: 'ORDERS' }, {}] },
];

it('finds favourites in all folders and says where they come from', () => {
  const filter = new OxShellFavoritesFilterPipe();
  expect(filter.transform(folders, 'orders')).toEqual([
    { text: 'Open Orders', extras: { page: 1, folderId: 'a' } },
    { text: 'ORDERS', extras: { folderId: 'c' } },
  ]);
  expect(filter.transform(folders, 'nothing')).toEqual([{ notFound: true }]);
  // The folder id goes into a copy; the shared folders must stay unchanged for the next test.
  expect(folders[0].items![0].extras).toEqual({ page: 1 });
});

it('leaves the folders that hold matches', () => {
  const filter = new OxShellPanelListFilterPipe();
  expect(filter.transform(folders, '')).toBe(folders);
  expect(filter.transform(folders, 'Orders')).toEqual([
    { id: 'a', items: [folders[0].items![0]] },
    { id: 'c', items: [folders[2].items![0]] },
  ]);
  // A single folder comes back even when empty, whereas a list drops folders without matches.
  expect(filter.transform(folders[1], 'orders')).toEqual({ id: 'b', items: [] });
});
