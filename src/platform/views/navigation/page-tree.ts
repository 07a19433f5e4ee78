import { sortByUserProps } from '@platform/core/utils/lists';
import { isNullOrUndefinedOrEmpty } from '@platform/core/utils/types';
import { OxExpandInNavigation, OxNavigationLevel } from './navigation-model';
import type { OxNavDataItem, OxSysPage } from './navigation-model';

type Nodes = readonly OxNavDataItem[];

/** Puts pages into the order of their peers, those without a place last. The first one stays the root. */
export function orderPages(pages: OxSysPage[]): void {
  const [root] = pages;
  sortByUserProps(pages, 1, (page) => (page === root ? -Infinity : placeAmongPeers(page)));
}

export function placeAmongPeers({ oxBindingPeerOrder: order }: OxSysPage): number {
  const place = isNullOrUndefinedOrEmpty(order) ? NaN : Number(order);
  return Number.isNaN(place) ? Infinity : place;
}

/** The pages of a tab as a tree. The first page is the root of all tabs, which is no node itself. */
export function buildPageTree(pages: readonly OxSysPage[], tab: string): OxNavDataItem[] {
  const listed = pages.filter(
    (page) => isListed(page) && (page.tabId === tab || page.itemCaption === tab),
  );
  const nodesBelow = (way: readonly string[]): OxNavDataItem[] =>
    listed
      .filter(({ pageId, parentPageId }) => parentPageId === way.at(-1) && !way.includes(pageId))
      .map((page, place) => createNode(page, place + 1, nodesBelow([...way, page.pageId])));
  return pages.length ? nodesBelow([pages[0].pageId]) : [];
}

/** Whether a row is a page, or a part of one that is listed as if it were. */
function isListed({ virtualPageType, isVisibleInLegacyTree }: OxSysPage): boolean {
  return !virtualPageType || !!isVisibleInLegacyTree;
}

function createNode(page: OxSysPage, id: number, nodes: OxNavDataItem[]): OxNavDataItem {
  const { pageId, parentPageId, pageCaption, oxBinding } = page;
  const { itemCaption: text, pageLevelStdToolOnly, expandInNavigation } = page;
  const node = { id, pageId, parentPageId, text, pageCaption, oxBinding };
  return {
    ...node,
    pageLevelStdToolOnly,
    expandInNavigation,
    ...(nodes.length > 0 && { nodes }),
  };
}

/** The nodes at any depth whose property has a value; what lies below such a node isn't searched. */
export function findPageNodes(
  nodes: Nodes | undefined,
  value: unknown,
  property: keyof OxNavDataItem,
): OxNavDataItem[] {
  return (nodes ?? []).flatMap((node) =>
    node[property] === value ? [node] : findPageNodes(node.nodes, value, property),
  );
}

/** All nodes, parents before their children. */
export function flattenPageTree(nodes: Nodes | undefined): OxNavDataItem[] {
  return (nodes ?? []).flatMap((node) => [node, ...flattenPageTree(node.nodes)]);
}

/** The nodes from the top down to a page; none when the page isn't in the tree. */
export function findWayToPage(nodes: Nodes | undefined, pageId: string): OxNavDataItem[] {
  for (const node of nodes ?? []) {
    const way = node.pageId === pageId ? [] : findWayToPage(node.nodes, pageId);
    if (way.length || node.pageId === pageId) {
      return [node, ...way];
    }
  }
  return [];
}

/** Gives each node the index that tells its place, such as "0_2" for the third page below a top one. */
export function indexPageTree(nodes: Nodes): void {
  for (const node of nodes) {
    node.nodeIndex ??= '0';
    node.id = node.nodeIndex;
    node.nodes?.forEach((child, place) => (child.nodeIndex = `${node.nodeIndex}_${place}`));
    indexPageTree(node.nodes ?? []);
  }
}

/** A copy of the tree without some pages and all below them. Top pages are never left out. */
export function withoutPages(nodes: Nodes, pageIds: readonly string[]): OxNavDataItem[] {
  return nodes.map(({ nodes: children, ...node }) => {
    const left = children?.filter(({ pageId }) => !pageIds.includes(pageId)) ?? [];
    return left.length ? { ...node, nodes: withoutPages(left, pageIds) } : node;
  });
}

/**
 * The nodes of an indexed tree that can't be opened, since the data above them is missing or not
 * saved yet. Pages right below a top one that show the same data as it can.
 */
export function findDisabledNodes(
  nodes: Nodes,
  pages: readonly OxSysPage[],
  isDataReady: (binding: string) => boolean,
): OxNavDataItem[] {
  return nodes.flatMap((node) => {
    const isReady = bindingsAbove(node, pages).every(isDataReady);
    const disabled = (node.nodes ?? []).filter(
      ({ oxBinding, nodeIndex = '' }) =>
        !isReady && (oxBinding !== node.oxBinding || nodeIndex.split('_').length > 2),
    );
    return [...disabled, ...findDisabledNodes(node.nodes ?? [], pages, isDataReady)];
  });
}

/** The bindings on which the pages below a node depend: those of the page above it when it shows other data. */
function bindingsAbove(node: OxNavDataItem, pages: readonly OxSysPage[]): string[] {
  const parent = findPage(pages, node.parentPageId);
  const grandparent = findPage(pages, parent?.parentPageId);
  const isParentMeant =
    grandparent && parent?.oxBinding && parent.oxBinding !== grandparent.oxBinding;
  return splitBindings(isParentMeant ? parent.oxBinding : node.oxBinding);
}

export function findPage<T extends OxSysPage>(
  pages: readonly T[],
  pageId: string | undefined,
): T | undefined {
  return pageId ? pages.find((page) => page.pageId === pageId) : undefined;
}

/** A page and those above it, the root last. */
export function findWayToRoot<T extends OxSysPage>(pages: readonly T[], page: T | undefined): T[] {
  const way: T[] = [];
  for (let next = page; next && !way.includes(next); next = findPage(pages, next.parentPageId)) {
    way.push(next);
  }
  return way;
}

/** The bindings of a page, which are written in one text. */
export function splitBindings(oxBinding: string | undefined): string[] {
  return (oxBinding ?? '')
    .split(',')
    .map((binding) => binding.trim())
    .filter(Boolean);
}

// Expansion

/** The keys that the pages themselves want to be open at first, with those above them, and closed. */
export function findExpansionDefaults(nodes: Nodes): { open: string[]; closed: string[] } {
  const keysOf = (wish: OxExpandInNavigation) =>
    flattenPageTree(nodes)
      .filter(({ expandInNavigation }) => expandInNavigation === wish)
      .map(({ nodeIndex = '' }) => nodeIndex);
  return {
    open: unique(keysOf(OxExpandInNavigation.Open).flatMap(keysOnWay)),
    closed: keysOf(OxExpandInNavigation.Closed),
  };
}

/** The keys from the top down to one: "0", "0_2" and "0_2_1" for the last of them. */
function keysOnWay(key: string): string[] {
  const places = key.split('_');
  return places.map((_place, index) => places.slice(0, index + 1).join('_'));
}

/** The keys that a level leaves open; an unknown one leaves all. */
export function keepOpenLevels(keys: readonly string[], level: unknown): string[] {
  const depths = new Map<unknown, number>([
    [OxNavigationLevel.None, 0],
    [OxNavigationLevel.One, 2],
    [OxNavigationLevel.Two, 3],
  ]);
  const depth = depths.get(level) ?? Infinity;
  return keys.filter((key) => key.split('_').length <= depth);
}

/** Adds what wants to be open and takes out what wants to be closed; a wish to be open wins. */
export function applyExpansionDefaults(
  keys: readonly string[],
  open: readonly string[],
  closed: readonly string[],
): string[] {
  return unique([...open, ...keys.filter((key) => open.includes(key) || !closed.includes(key))]);
}

export function unique<T>(values: readonly T[]): T[] {
  return [...new Set(values)];
}
