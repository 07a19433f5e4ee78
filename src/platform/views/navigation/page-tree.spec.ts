/*
 * Checks how a flat list of pages becomes a tree, and what is then derived from it: order,
 * indexes, ways, disabled nodes and open keys. Most cases build their tree from the same short
 * list of ways, with changes for single pages, and compare it as one line of text. The tree must
 * be indexed before disabled nodes or expansion keys are read from it, so the helper that builds
 * it does both.
 */
import { OxExpandInNavigation, OxNavigationLevel, OxVirtualPageType } from './navigation-model';
import type { OxNavDataItem, OxSysPage } from './navigation-model';
import {
  applyExpansionDefaults,
  buildPageTree,
  findDisabledNodes,
  findExpansionDefaults,
  findWayToPage,
  findWayToRoot,
  indexPageTree,
  keepOpenLevels,
  orderPages,
  withoutPages,
} from './page-tree';

/** Pages of the tab "sales", each written as "parent/page". */
function createPages(ways: string[], changes: Record<string, Partial<OxSysPage>> = {}) {
  return ways.map((way): OxSysPage => {
    // Reversed, "root/top" gives "top" and its parent "root", while a lone "root" falls back to an
    // empty parent, which ends a way.
    const [pageId, parentPageId = ''] = way.split('/').reverse();
    return { pageId, parentPageId, tabId: 'sales', itemCaption: pageId, ...changes[pageId] };
  });
}

/** The tree in one line, such as "top(first(below) second)". */
function describeTree(nodes: OxNavDataItem[], nameOf = (node: OxNavDataItem) => node.text): string {
  return nodes
    .map((node) => `${nameOf(node)}${node.nodes ? `(${describeTree(node.nodes, nameOf)})` : ''}`)
    .join(' ');
}

function createTree(ways: string[], changes?: Record<string, Partial<OxSysPage>>) {
  const pages = createPages(ways, changes);
  const nodes = buildPageTree(pages, 'sales');
  indexPageTree(nodes);
  return { pages, nodes };
}

/**
 * The first entry must stay the root, since the tree starts below it and has no node for it.
 */
const salesWays = ['root', 'root/top', 'top/a', 'top/b', 'b/c', 'c/d'];

describe('page tree', () => {
  // Moving "b" to another tab also drops "c" and "d", though they are still in "sales", because
  // nodes are only reached through a listed parent. In the circle, "root" lies below "c" but is
  // already on the way there, so it isn't visited again.
  it.each([
    ['pages below the first one', salesWays, {}, 'top(a b(c(d)))'],
    ['nothing without pages', [], {}, ''],
    ['no pages of other tabs', salesWays, { b: { tabId: 'stock' } }, 'top(a)'],
    [
      'pages whose caption names the tab',
      salesWays,
      { b: { tabId: 'stock', itemCaption: 'sales' } },
      'top(a sales(c(d)))',
    ],
    [
      'parts of pages only when they are listed',
      salesWays,
      {
        a: { virtualPageType: OxVirtualPageType.Card },
        b: { virtualPageType: OxVirtualPageType.List, isVisibleInLegacyTree: true },
      },
      'top(b(c(d)))',
    ],
    [
      'an end where pages lead in a circle',
      ['c/root', ...salesWays.slice(1)],
      {},
      'top(a b(c(d)))',
    ],
  ])('has %s', (_case, ways, changes, expected) => {
    expect(describeTree(createTree(ways, changes).nodes)).toBe(expected);
  });

  it('puts peers in order by number, the root first and those without a place last', () => {
    // "10" is compared as a number and so comes after 2. Neither undefined nor "x" gives a number,
    // so "a" and "c" tie at the end and keep their order.
    const places = { root: 9, a: undefined, b: '10', c: 'x', d: 2 };
    const pages = Object.entries(places).map(([pageId, oxBindingPeerOrder]) => ({
      pageId,
      oxBindingPeerOrder,
    }));
    orderPages(pages);
    expect(pages.map(({ pageId }) => pageId).join('')).toBe('rootdbac');
  });

  it('numbers pages by their place, anew when hidden ones are left out', () => {
    const { nodes } = createTree(salesWays);
    const indexOf = ({ nodeIndex }: OxNavDataItem) => nodeIndex;
    expect(describeTree(nodes, indexOf)).toBe('0(0_0 0_1(0_1_0(0_1_0_0)))');
    // "top" stays although it is named, since only children are filtered. The copies still carry
    // their old indexes until the next call, which turns "0_1" of "b" into "0_0".
    const visible = withoutPages(nodes, ['a', 'top', 'd']);
    indexPageTree(visible);
    expect(describeTree(visible)).toBe('top(b(c))');
    expect(describeTree(visible, indexOf)).toBe('0(0_0(0_0_0))');
    expect(nodes[0].nodes).toHaveLength(2);
  });

  it('finds the way to a page and back', () => {
    const { nodes, pages } = createTree(['d/root', ...salesWays.slice(1)]);
    expect(findWayToPage(nodes, 'c').map(({ pageId }) => pageId)).toEqual(['top', 'b', 'c']);
    expect(findWayToPage(nodes, 'root')).toEqual([]);
    // "d" leads back to "c", which is already on the way, so the walk stops there.
    expect(findWayToRoot(pages, pages[4]).map(({ pageId }) => pageId)).toEqual([
      ...['c', 'b', 'top', 'root', 'd'],
    ]);
  });

  it.each([
    ['none while there is data', [], ''],
    ['a page with other data than the one above, which has none', ['customer'], 'b'],
    ['those below a page with its own data', ['order'], 'c d'],
  ])('disables %s', (_case, missing: string[], expected) => {
    const { nodes, pages } = createTree(salesWays, {
      root: { oxBinding: 'customer' },
      top: { oxBinding: 'customer' },
      a: { oxBinding: 'customer' },
      b: { oxBinding: 'order' },
      c: { oxBinding: 'order' },
      d: { oxBinding: 'order' },
    });
    // Without "customer", "a" stays enabled: it shows the same data as "top" and its index "0_0"
    // has just two places. "b" shows other data and is disabled. Without "order", "c" is disabled
    // despite the same binding as "b", as "0_1_0" has three places.
    const disabled = findDisabledNodes(nodes, pages, (binding) => !missing.includes(binding));
    expect(disabled.map(({ pageId }) => pageId).join(' ')).toBe(expected);
  });

  it('opens what its pages and its level want', () => {
    const { Open, Closed } = OxExpandInNavigation;
    const { nodes } = createTree(salesWays, {
      a: { expandInNavigation: Closed },
      b: { expandInNavigation: Closed },
      c: { expandInNavigation: Open },
    });
    const { open, closed } = findExpansionDefaults(nodes);
    expect(open).toEqual(['0', '0_1', '0_1_0']);
    const keys = ['0', '0_0', '0_1', '0_1_0', '0_1_0_0'];
    // "0_1" is both open, being on the way to "c", and closed by the wish of "b"; open wins. "0_0"
    // is only closed and drops out.
    expect(applyExpansionDefaults(keys, open, closed)).toEqual(['0', '0_1', '0_1_0', '0_1_0_0']);
    expect(keepOpenLevels(keys, OxNavigationLevel.None)).toEqual([]);
    expect(keepOpenLevels(keys, OxNavigationLevel.One)).toEqual(['0', '0_0', '0_1']);
    expect(keepOpenLevels(keys, OxNavigationLevel.Two)).toEqual(keys.slice(0, 4));
    expect(keepOpenLevels(keys, 0)).toEqual(keys);
  });
});
