/*
 * Checks how menu entries are found by text and by type. One shared list of entries runs through a
 * table of models, so each row of the table shows what one hook or switch changes in the ranking.
 * Two further tests cover the search by tags, which takes precedence over captions, and the group
 * of "others" in the type filter.
 */
import type { OxMenuItem } from '@platform/shell/application-menu/menu-item';
import type { OxShellMenuModel } from '@platform/shell/application-menu/menu-panel-model';
import { findEntries, hasType } from './menu-search';

/**
 * Entries 6 and 7 share a MenuID, so only "Sales twice", the earlier one, survives when the model
 * has no comparison of its own. The last entry has neither id nor MenuID and so counts as no
 * repeat.
 */
const items: OxMenuItem[] = [
  { id: '1', caption: 'Open Sales' },
  { id: '2', caption: 'Sales Orders' },
  { id: '3', caption: 'Sales' },
  { id: '4', caption: 'Revenue' },
  { id: '5', caption: 'Sales tools', folder: true },
  { id: '6', caption: 'Sales twice', MenuID: 'm' },
  { id: '7', caption: 'Sales again', MenuID: 'm' },
  { caption: 'Sales without id' },
];
const alias: OxShellMenuModel = {
  // The short name is in capitals because the search lowers it before comparing. Entry 2 also
  // matches by its caption and so lands in two groups, while "Revenue" is found by its short name
  // alone.
  onGetItemPropAlias: ({ id }) => (id === '4' || id === '2' ? 'SALES' : undefined),
};
const captions = (found: OxMenuItem[]) => found.map(({ caption }) => caption);

describe('the search in the menu', () => {
  it.each([
    ['ranks the captions', {}, 'Sales|Sales Orders|Sales twice|Sales without id|Open Sales'],
    [
      'lists an entry once, at its best place',
      alias,
      'Sales|Sales Orders|Revenue|Sales twice|Sales without id|Open Sales',
    ],
    [
      'asks the application what to leave out',
      {
        onGetItemPropDuplicate: ({ id }: OxMenuItem) => id === '3',
        // Treats all captions that begin with "Sales" as one entry: "Sales" is already left out as
        // a duplicate, so "Sales Orders" stands for the rest.
        onCompareEqualId: (one: OxMenuItem, other: OxMenuItem) =>
          !!one.caption?.startsWith('Sales') && !!other.caption?.startsWith('Sales'),
      },
      'Sales Orders|Open Sales',
    ],
    [
      'includes folders on demand',
      { searchIncludeFolders: true },
      'Sales|Sales Orders|Sales tools|Sales twice|Sales without id|Open Sales',
    ],
  ])('%s', (_name, model, expected) => {
    expect(captions(findEntries('sales', items, model)).join('|')).toBe(expected);
  });

  it('lists only entries with the tag when there are any', () => {
    const tagged = { caption: 'Forecast', tags: [undefined, 'Presales'] };
    const folder = { ...tagged, folder: true };
    // "Presales" contains the text, so the captions aren't searched at all. The folder has the
    // same tag but is left out.
    expect(findEntries('sales', [...items, folder, tagged], {})).toEqual([tagged]);
  });

  it('counts entries without a known type among the others', () => {
    expect(['E', 'X', undefined].map((type) => hasType({ OptionSubType: type }, 'others'))).toEqual(
      [false, true, true],
    );
  });
});
