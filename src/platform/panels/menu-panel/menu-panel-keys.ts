import type { OxGrowingList } from '@platform/components/growing-list/growing-list';
import type { OxTabStrip } from '@platform/views/tab-strip/tab-strip';
import type { OxTreeView } from '@platform/views/tree/tree-view';

/** What the keyboard navigation needs of the panel. */
export interface OxMenuPanelKeysHost {
  readonly isSearching: boolean;
  /** Whether the entries of a folder are listed beside the tabs. */
  readonly isExtended: boolean;
  readonly tabStrip: OxTabStrip;
  /** The tree of the current tab, if it shows one. */
  readonly currentTree: OxTreeView | undefined;
  /** The list of the current tab, if it shows one. */
  readonly currentList: OxGrowingList<unknown> | undefined;
  readonly secondaryList: OxGrowingList<unknown> | undefined;
  focusSearchBox(): void;
}

const rowSelector = '.ox-menu-panel-item';
/** Keys without a character of their own that belong to the text in the search box all the same. */
const editingKeys = new Set(['Backspace', 'Delete', 'Dead', 'Escape', 'Process', 'Unidentified']);

/**
 * Leads the focus with the arrow keys between the search box, the tabs, the trees and the lists of the
 * panel. Whatever is typed goes to the search box, wherever the focus is.
 */
export class OxMenuPanelKeys {
  private lastKey = '';

  constructor(private readonly panel: OxMenuPanelKeysHost) {}

  /** Called before the controls inside the panel hear of the key. */
  onKeydown(event: KeyboardEvent): void {
    const source = event.target as HTMLElement;
    this.lastKey = event.key;
    if (belongsToSource(event, source)) {
      return;
    }
    if (event.key.length === 1 || editingKeys.has(event.key)) {
      // A tree would look for a node that begins with the letter.
      event.stopPropagation();
      this.panel.focusSearchBox();
    } else if (this.navigate(event.key, source)) {
      event.stopPropagation();
      event.preventDefault();
    }
  }

  /** Shift leads to the search box only when it was no part of another key. */
  onKeyup({ key }: KeyboardEvent): void {
    if (key === 'Shift' && this.lastKey === 'Shift') {
      this.panel.focusSearchBox();
    }
  }

  /** Lets the Tab key reach the buttons of the row that has the focus, and of no other. */
  followFocus(event: FocusEvent): void {
    const panel = event.currentTarget as HTMLElement;
    const rows = `:is(${rowSelector}, [role=treeitem])`;
    const row = (event.target as Element).closest(rows);
    panel.querySelectorAll<HTMLElement>(`${rows} button[tabindex="0"]`).forEach((button) => {
      button.tabIndex = -1;
    });
    row?.querySelectorAll('button').forEach((button) => (button.tabIndex = 0));
  }

  private navigate(key: string, source: HTMLElement): boolean {
    if (isSearchBox(source) && !this.panel.isSearching) {
      return /^(Arrow(Up|Down|Left|Right)|Enter)$/.test(key) && this.focusTabStripActiveItem();
    }
    switch (key) {
      case 'ArrowUp':
        return this.performUpNavigation(source);
      case 'ArrowDown':
        return this.performDownNavigation(source);
      case 'ArrowLeft':
        return this.performLeftNavigation(source);
      case 'ArrowRight':
        return this.performRightNavigation(source);
      case 'Enter':
        return clickRow(source);
      default:
        return false;
    }
  }

  private performUpNavigation(source: HTMLElement): boolean {
    const row = source.closest<HTMLElement>(rowSelector);
    if (isSearchBox(source) || isTab(source)) {
      return this.focusLastMenuItem();
    }
    if (row) {
      return focusElement(row.previousElementSibling) || this.leaveList(row, -1);
    }
    return this.isAtEndOfTree(source, 0) && this.focusTabStripActiveItem();
  }

  private performDownNavigation(source: HTMLElement): boolean {
    const row = source.closest<HTMLElement>(rowSelector);
    if (isSearchBox(source) || isTab(source)) {
      return this.focusFirstMenuItem();
    }
    if (row) {
      const list = this.listOf(row);
      list.showUpTo(Array.from(list.element.children).indexOf(row) + 1);
      return focusElement(row.nextElementSibling) || this.leaveList(row, 0);
    }
    return this.isAtEndOfTree(source, -1) && this.focusTabStripActiveItem();
  }

  /** Leads from the entries of a folder back to the folder. */
  private performLeftNavigation(source: HTMLElement): boolean {
    const { currentTree: tree, secondaryList } = this.panel;
    if (!tree || !secondaryList?.element.contains(source)) {
      return false;
    }
    const { rows } = tree.treeRows;
    tree.focusRow(rows.find(({ index }) => tree.selectedKeys?.includes(index)) ?? rows[0]);
    return true;
  }

  /** Leads from a tree to the entries of the folder that is open. */
  private performRightNavigation(source: HTMLElement): boolean {
    const { currentTree, isExtended, secondaryList } = this.panel;
    return isExtended && !!currentTree?.findRow(source) && focusRowOf(secondaryList, 0);
  }

  focusFirstMenuItem(): boolean {
    return focusRowOf(this.panel.currentList, 0) || this.focusNode(0);
  }

  private focusLastMenuItem(): boolean {
    return focusRowOf(this.panel.currentList, -1) || this.focusNode(-1);
  }

  private focusTabStripActiveItem(): boolean {
    this.panel.tabStrip.setFocus();
    return true;
  }

  private focusNode(place: 0 | -1): boolean {
    const { currentTree } = this.panel;
    const row = currentTree?.treeRows.rows.at(place);
    if (row) {
      currentTree!.focusRow(row);
    }
    return !!row;
  }

  private isAtEndOfTree(source: HTMLElement, place: 0 | -1): boolean {
    const { currentTree } = this.panel;
    const row = currentTree?.findRow(source);
    return !!row && row === currentTree!.treeRows.rows.at(place);
  }

  /** The entries of a folder go round; from any other list the way leads to the tabs. */
  private leaveList(row: HTMLElement, opposite: 0 | -1): boolean {
    const { secondaryList } = this.panel;
    return secondaryList?.element.contains(row)
      ? focusRowOf(secondaryList, opposite)
      : this.focusTabStripActiveItem();
  }

  private listOf(row: HTMLElement): OxGrowingList<unknown> {
    const { currentList, secondaryList } = this.panel;
    return secondaryList?.element.contains(row) ? secondaryList : currentList!;
  }
}

/** Whether the key has a meaning where it was pressed, which the panel leaves alone. */
function belongsToSource(event: KeyboardEvent, source: HTMLElement): boolean {
  const { key, ctrlKey, metaKey } = event;
  const isCommand =
    (ctrlKey || metaKey) && !event.getModifierState('AltGraph') && !isTextCommand(event);
  const isPressed = (key === 'Enter' || key === ' ') && source.closest('button, [role=button]');
  // A text that is still being typed keeps its caret.
  const isInText = isSearchBox(source) && !!(source as HTMLInputElement).value;
  const isCaretKey = isInText && (key === 'ArrowLeft' || key === 'ArrowRight');
  // Escape empties the search box first, then it closes the side bar.
  const isClosing = key === 'Escape' && isSearchBox(source) && !isInText;
  return (
    event.isComposing ||
    isCommand ||
    !!isPressed ||
    isCaretKey ||
    isClosing ||
    !!source.closest('ox-dropdown-button')
  );
}

/** Whether the keys replace or fill in the text of the search box, after a search from its results. */
function isTextCommand({ altKey, key, shiftKey }: KeyboardEvent): boolean {
  return !altKey && !shiftKey && ['a', 'v', 'Backspace'].includes(key);
}

function isSearchBox(source: HTMLElement): boolean {
  return source.classList.contains('ox-search-input');
}

function isTab(source: HTMLElement): boolean {
  return source.getAttribute('role') === 'tab';
}

function clickRow(source: HTMLElement): boolean {
  const row = source.closest<HTMLElement>(rowSelector);
  row?.click();
  return !!row;
}

function focusRowOf(list: OxGrowingList<unknown> | undefined, place: 0 | -1): boolean {
  if (list && place < 0) {
    list.showUpTo((list.entries?.length ?? 0) - 1);
  }
  return focusElement(Array.from(list?.element.children ?? []).at(place));
}

function focusElement(element: Element | null | undefined): boolean {
  (element as HTMLElement | undefined)?.focus();
  return !!element;
}
