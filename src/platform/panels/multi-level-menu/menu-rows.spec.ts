/*
 * Checks how a flat list of entries, linked by parent ids, becomes the rows of a level or of a
 * search.
 */
import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';
import { findMenuItems, rowsOfLevel, rowsOfSearch } from './menu-rows';

/**
 * Builds new entries for each test, because making rows stores the folder flag in the entries and
 * one test changes a parent.
 */
const createItems = (): OxMenuItem[] => [
  { id: 'Root', caption: 'Root' },
  { id: 'actions', parentId: 'ROOT', caption: 'Actions' },
  { id: 'more', parentId: 'actions', caption: 'More' },
  { id: 'export', parentId: 'more', caption: 'Export' },
  { id: 'secret', parentId: 'root', caption: 'Expert mode', hidden: true },
  { id: 'mail', parentId: 'root', caption: 'Send', tags: ['Express'] },
];

it('lists a level and finds out which entries are folders', () => {
  // The parent is matched whatever its case, and the hidden entry is left out.
  const rows = rowsOfLevel(createItems(), 'rOOt');
  expect(rows.map(({ item, isFolder }) => [item.id, isFolder])).toEqual([
    ['actions', true],
    ['mail', false],
  ]);
  expect(rowsOfLevel(createItems()).map(({ item }) => item.id)).toEqual(['Root']);
});

it('finds entries by caption and tag, and says where they are', () => {
  const items = createItems();
  const rows = rowsOfSearch(findMenuItems(items, 'exp'), items, 'Root');
  // The search does find the hidden entry. "Send" matches by its tag "Express", and entries
  // directly below the root have an empty path.
  expect(rows.map(({ item, searchPath }) => [item.id, searchPath])).toEqual([
    ['export', 'Actions / More'],
    ['secret', ''],
    ['mail', ''],
  ]);
  // A circle of parents ends where it began.
  items[1].parentId = 'more';
  // From "Export" the way leads to "More", "Actions" and "More" again, where it stops.
  const [row] = rowsOfSearch([items[3]], items);
  expect(row.searchPath).toBe('Actions / More');
});
