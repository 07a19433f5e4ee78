/*
 * Checks the page map and its search against one small tree of pages. The cases share a reader
 * that hides two pages and disables one, so a change to the tree can shift the expected texts of
 * several cases. The search case first lists the entries from the top page down, then filters that
 * list.
 */
import { OxVirtualPageType } from '../navigation-model';
import type { OxSysPage } from '../navigation-model';
import { OxPageMapReader, searchPages } from './page-map';
import type { OxAppNavItem } from './page-map';

const { Card, CardStack, Field } = OxVirtualPageType;

/** A page of the tab "sales", written as "parent/page"; its id in lower case is its caption. */
function createPage(way: string, changes: Partial<OxSysPage> = {}): OxSysPage {
  const [parentPageId, pageId] = way.split('/');
  return { pageId, parentPageId, tabId: 'sales', itemCaption: pageId.toLowerCase(), ...changes };
}

/**
 * "Root" has no tab, and a way ends below a parent without one, so "root" shows up in no title,
 * path or list of parents.
 */
const pages = [
  createPage('/Root', { tabId: undefined }),
  createPage('Root/Top'),
  createPage('Top/Address', {
    virtualPageType: Card,
    fields: [
      { id: 'city', text: 'City' },
      { id: 'zip', oxBinding: 'customers.Zip' },
      { id: 'unknown', oxBinding: 'customers.unknown' },
    ],
  }),
  createPage('Top/Stack', { virtualPageType: CardStack }),
  createPage('Top/Inner', {
    virtualPageType: Card,
    parentCardStackId: 'Stack',
    fields: [{ id: 'city2', text: 'City' }],
  }),
  createPage('Inner/Note', { virtualPageType: Field }),
  createPage('Inner/Behind'),
  createPage('Top/Orders'),
  createPage('Orders/Order'),
  createPage('Order/Items'),
  createPage('Top/Secret'),
];
// The cards of a stack count as hidden.
const reader = new OxPageMapReader(pages, ['inner', 'SECRET'], ['orders']);
const textsOf = (items: OxAppNavItem[]) => items.map(({ text }) => text).join(', ');
const readFrom = (pageId: string) => reader.read(pages.find((page) => page.pageId === pageId));

describe('page map', () => {
  // The way to "Behind" is top, inner, behind. It is cut at the card "Inner", which leaves "inner
  // / behind" as title and "top" as parent. "Note" sits on a card of a stack, so its map is about
  // "Stack", and no row names that as its parentPageId.
  it.each([
    ['Top', 'top', '', 'address, stack', 'stack / inner / behind, orders, orders / order'],
    ['Address', 'top', '', 'address, stack', 'stack / inner / behind, orders, orders / order'],
    ['Orders', 'orders', 'top', '', 'order, order / items'],
    ['Items', 'items', 'top, orders, order', '', ''],
    ['Behind', 'inner / behind', 'top', '', ''],
    ['Note', 'top', '', '', ''],
  ])('of %s has the title "%s"', (pageId, title, parentPages, components, childPages) => {
    const map = readFrom(pageId)!;
    expect({
      title: map.currentPageTitle,
      parentPages: textsOf(map.parentPages),
      components: textsOf(map.components),
      childPages: textsOf(map.childPages),
    }).toEqual({ title, parentPages, components, childPages });
  });

  it('tells the page of a card, which page can be opened, and the way', () => {
    expect(readFrom('Address')).toMatchObject({
      selectedSysPageId: 'Address',
      currentSysPageId: 'Top',
    });
    expect(readFrom('Note')?.currentSysPageId).toBe('Stack');
    // In the order behind, orders, order: a disabled page doesn't disable those below it.
    expect(readFrom('Top')?.childPages.map(({ disabled }) => disabled)).toEqual([
      ...[false, true, false],
    ]);
    expect(readFrom('Items')?.parentPathString).toBe('top%orders%order%items');
    expect(reader.read(undefined)).toBeUndefined();
    // The part needn't be among the reader's pages, since only its parent is looked up, and that
    // one is hidden.
    expect(reader.read(createPage('Secret/Part', { virtualPageType: Card }))).toBeUndefined();
  });

  it('finds pages, cards and fields, those of the current page first', () => {
    const captions = [{ oxBinding: 'customers.zip', caption: 'Postal code' }];
    // The field "unknown" has neither a text nor a caption and gives no entry. "Orders" is
    // disabled, which leaves out "Order" and "Items" too.
    const entries = reader.listForSearch(pages[1], captions);
    const current = readFrom('Address')!;
    const search = (text: string) => {
      const { searchByPage, searchByCard, searchByField } = searchPages(entries, text, current);
      return [searchByPage, searchByCard, searchByField].map(textsOf);
    };
    expect(search('s')).toEqual(['', 'address, stack', 'Postal code']);
    expect(search('ty')).toEqual(['', '', 'City, City']);
    // A leading blank counts as part of the text, while blanks alone find nothing.
    expect(search(' s')).toEqual(['', '', '']);
    expect(search('  ')).toEqual(['', '', '']);
    const [first, second] = searchPages(entries, 'city', current).searchByField;
    expect([first.subText, second.subText]).toEqual(['address', 'inner']);
    expect(textsOf(searchPages([first, first], 'city', current).searchByField)).toBe('City');
  });
});
