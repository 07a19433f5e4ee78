import { filterByText } from '@platform/kit/list/list-navigation';
import { OxVirtualPageType } from '../navigation-model';
import type { OxColumnCaption, OxSysPage } from '../navigation-model';
import { findPage } from '../page-tree';

/** An entry of the map, or of what a search can find. */
export interface OxAppNavItem {
  /** The id of the page, of the part of a page, or of the field. */
  id: string;
  text: string;
  /** A second line that tells where the entry stands. */
  subText?: string;
  type: OxVirtualPageType;
  disabled: boolean;
  parentPageId?: string;
  nodeText: string;
  parentNodeText?: string;
  /** Only fields have one. */
  oxBinding?: string;
}

/** Where the current page stands, what it holds and what lies below it. */
export interface OxPageMap {
  /** The current row: a page, or a part of one. */
  selectedSysPageId: string;
  /** The page that the map is about. */
  currentSysPageId: string;
  currentPageTitle: string;
  currentPageNodeText: string;
  parentNodeText?: string;
  /** The way to the page, joined by "%". */
  parentPathString: string;
  parentPages: OxAppNavItem[];
  childPages: OxAppNavItem[];
  components: OxAppNavItem[];
}

export interface OxSearchResult {
  searchByPage: OxAppNavItem[];
  searchByCard: OxAppNavItem[];
  searchByField: OxAppNavItem[];
}

const separator = ' / ';

/** Reads maps from pages, some of which are hidden or disabled. Ids are compared ignoring case. */
export class OxPageMapReader {
  private readonly hiddenPages: ReadonlySet<string>;
  private readonly disabledPages: ReadonlySet<string>;

  constructor(
    private readonly pages: readonly OxSysPage[],
    hiddenPages: readonly string[] = [],
    disabledPages: readonly string[] = [],
  ) {
    this.hiddenPages = new Set(hiddenPages.map(lowerCase));
    this.disabledPages = new Set(disabledPages.map(lowerCase));
  }

  /** The map around a page or a part of one; none when the page itself is missing or hidden. */
  read(selected: OxSysPage | undefined): OxPageMap | undefined {
    const page = selected && this.findMappedPage(selected);
    if (!page) {
      return undefined;
    }
    const way = this.wayTo(page);
    // The title begins at the last part of a page on the way.
    const start = way.findLastIndex(isPart);
    const titleParts = way.splice(start < 0 ? Math.max(way.length - 1, 0) : start);
    return {
      selectedSysPageId: selected.pageId,
      currentSysPageId: page.pageId,
      currentPageTitle: titleParts.map(captionOf).join(separator),
      currentPageNodeText: captionOf(page),
      parentNodeText: titleParts.map(captionOf).at(-2),
      parentPathString: [...way, ...titleParts].map(captionOf).join('%'),
      parentPages: way.flatMap((parent, index) => {
        const before = way[index - 1];
        const parents = before && isPart(before) ? [captionOf(before)] : [];
        return isPart(parent) ? [] : [this.createItem(parent, parents)];
      }),
      childPages: this.findPagesBelow(page),
      components: this.rowsBelow(page)
        .filter((row) => isPart(row) && !row.parentCardStackId)
        .map((row) => this.createItem(row)),
    };
  }

  /** For a part of a page, that is the page that holds it, or the card stack. */
  private findMappedPage(selected: OxSysPage): OxSysPage | undefined {
    if (!isPart(selected)) {
      return selected;
    }
    const parent = findPage(this.pages, selected.parentPageId);
    const page = parent?.parentCardStackId
      ? findPage(this.pages, parent.parentCardStackId)
      : parent;
    return page && !this.isHidden(page) ? page : undefined;
  }

  /** The page and those above it in its tab, the top one first. A part of a page is no end of a way. */
  private wayTo(page: OxSysPage): OxSysPage[] {
    const way: OxSysPage[] = [];
    let next: OxSysPage | undefined = page;
    while (next && !way.includes(next)) {
      way.unshift(next);
      const parent: OxSysPage | undefined = findPage(this.pages, next.parentPageId);
      next = parent?.tabId ? parent : undefined;
    }
    return isPart(page) ? way.slice(0, -1) : way;
  }

  private rowsBelow({ pageId }: OxSysPage): OxSysPage[] {
    return this.pages.filter((row) => row.parentPageId === pageId && !this.isHidden(row));
  }

  private cardsOf({ pageId }: OxSysPage): OxSysPage[] {
    return this.pages.filter((row) => row.parentCardStackId === pageId);
  }

  /** The pages below a page, then those right below each of them. */
  private findPagesBelow(page: OxSysPage): OxAppNavItem[] {
    const children = this.findChildPages(page, []);
    return [
      ...children,
      ...children.flatMap(({ row, parents }) =>
        this.findChildPages(row, parents.length ? parents : [captionOf(row)]),
      ),
    ].map(({ row, parents }) => ({
      ...this.createItem(row, parents),
      disabled: this.isDisabled(row),
    }));
  }

  /** The pages right below a page, and those below its parts, with the captions of these. */
  private findChildPages(
    page: OxSysPage,
    parents: string[],
  ): { row: OxSysPage; parents: string[] }[] {
    return this.rowsBelow(page).flatMap((row) => {
      if (!isPart(row)) {
        return [{ row, parents }];
      }
      if (isPart(page)) {
        return [];
      }
      const way = [...parents, captionOf(row)];
      return row.virtualPageType === OxVirtualPageType.CardStack
        ? this.cardsOf(row).flatMap((card) => this.findChildPages(card, [...way, captionOf(card)]))
        : this.findChildPages(row, way);
    });
  }

  /** All that a search can find from a page on: the page itself, and what lies below it with its fields. */
  listForSearch(top: OxSysPage, captions: readonly OxColumnCaption[]): OxAppNavItem[] {
    const visit = (page: OxSysPage, way: readonly OxSysPage[]): OxAppNavItem[] => {
      const parts = this.wayTo(page).filter(isPart).map(captionOf);
      const entry = isPart(page)
        ? { ...this.createItem(page), subText: parts.join(separator) || undefined }
        : this.createItem(page, parts);
      const below = (isStack(page) ? this.cardsOf(page) : this.rowsBelow(page)).filter(
        (child) => !this.isDisabled(child) && !way.includes(child),
      );
      return [
        entry,
        ...below.flatMap((child) => [
          ...this.listFields(child, [...parts, captionOf(child)].join(separator), captions),
          ...visit(child, [...way, child]),
        ]),
      ];
    };
    return visit(top, [top]);
  }

  private listFields(
    { fields = [], pageId }: OxSysPage,
    subText: string,
    captions: readonly OxColumnCaption[],
  ): OxAppNavItem[] {
    return fields.flatMap(({ id, text, oxBinding }) => {
      const isNamed = (entry: OxColumnCaption) =>
        lowerCase(entry.oxBinding) === lowerCase(oxBinding);
      const caption = text || captions.find(isNamed)?.caption;
      const type = OxVirtualPageType.Field;
      const item = { id, subText, type, oxBinding, parentPageId: pageId, disabled: false };
      return caption ? [{ ...item, text: caption, nodeText: caption }] : [];
    });
  }

  private createItem(page: OxSysPage, parents: string[] = []): OxAppNavItem {
    const nodeText = captionOf(page);
    return {
      id: page.pageId,
      text: [...parents, nodeText].join(separator),
      type: page.virtualPageType ?? OxVirtualPageType.Page,
      disabled: false,
      parentPageId: page.parentPageId,
      nodeText,
      parentNodeText: findPage(this.pages, page.parentPageId)?.itemCaption,
    };
  }

  private isHidden({ hide, pageId }: OxSysPage): boolean {
    return !!hide || this.hiddenPages.has(lowerCase(pageId));
  }

  private isDisabled({ pageId }: OxSysPage): boolean {
    return this.disabledPages.has(lowerCase(pageId));
  }
}

/** The entries whose text contains the given one, each once, and those of the current page first. */
export function searchPages(
  entries: readonly OxAppNavItem[],
  text: string,
  { selectedSysPageId, currentSysPageId }: Partial<OxPageMap>,
): OxSearchResult {
  const isHere = ({ id, type, parentPageId }: OxAppNavItem) =>
    (type === OxVirtualPageType.Field &&
      lowerCase(parentPageId) === lowerCase(selectedSysPageId)) ||
    lowerCase(id) === lowerCase(currentSysPageId);
  const found = text.trim()
    ? withoutRepeated(filterByText(entries, text, (entry) => entry.text))
    : [];
  const ordered = [...found.filter(isHere), ...found.filter((entry) => !isHere(entry))];
  const ofTypes = (...types: OxVirtualPageType[]) =>
    ordered.filter(({ type }) => types.includes(type));
  const { Page, Card, List, CardStack, Field } = OxVirtualPageType;
  return {
    searchByPage: ofTypes(Page),
    searchByCard: ofTypes(Card, List, CardStack),
    searchByField: ofTypes(Field),
  };
}

/** Without the entries that users couldn't tell from an earlier one by its two lines. */
function withoutRepeated(entries: OxAppNavItem[]): OxAppNavItem[] {
  const known = new Set<string>();
  return entries.filter(({ text, subText }) => {
    const lines = JSON.stringify([text, subText]);
    const isRepeated = !!subText && known.has(lines);
    known.add(lines);
    return !isRepeated;
  });
}

function isPart({ virtualPageType }: OxSysPage): boolean {
  return !!virtualPageType;
}

function isStack({ virtualPageType }: OxSysPage): boolean {
  return virtualPageType === OxVirtualPageType.CardStack;
}

function captionOf({ itemCaption, pageId }: OxSysPage): string {
  return itemCaption || pageId;
}

function lowerCase(text: string | undefined): string {
  return (text ?? '').toLowerCase();
}
