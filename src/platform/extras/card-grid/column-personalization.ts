/*
 * Opens a panel with one item for each column that has a field, and writes the user's choice back
 * to the card's columns. Order and visibility are applied on save, while a lock changes its column
 * at once and is put back on cancel. Save and close also store the grid's settings. The handlers
 * share the items and the `isReordered` flag of one opening, so each opening starts afresh.
 */
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxSelectionListUiMode } from '@platform/components/selection-list/selection-list-model';
import type {
  OxSelectionListCustomIcon,
  OxSelectionListItem,
} from '@platform/components/selection-list/selection-list-model';
import { oxFormat } from '@platform/core/utils/text';
import type { OxGridColumn } from '@platform/grid/model/grid-column';
import { gridStrings } from '@platform/grid/model/grid-strings';
import { orderSome } from '@platform/grid/saved-settings/saved-columns';
import type { OxPanelCardGrid } from './panel-card-grid';
import { panelCardGridStrings } from './panel-card-grid-strings';
import type { OxPersonalizeColumnsPanelModel } from './personalize-columns-panel';

type PanelArgs = OxComponentEventArgs<OxPersonalizeColumnsPanelModel>;

/** Lets users choose, order and lock the columns of the grid in a panel, and applies their choice. */
export class OxColumnPersonalization {
  constructor(private readonly card: OxPanelCardGrid) {}

  async open(): Promise<void> {
    const { card } = this;
    // Loads the panel's code only when it is needed; the import at the top brings a type, which
    // leaves nothing at run time.
    const { OxPersonalizeColumnsPanel } = await import('./personalize-columns-panel');
    const columns = card.model.getPersonalizeColumnsAction?.() ?? card.columns;
    const items = columns.filter(({ field }) => field).map((column) => this.createItem(column));
    // While this is false, saving starts from the card's own order, whatever order the panel lists
    // the columns in.
    let isReordered = false;
    const close = (eventId: string) => {
      card.tellOfColumns(eventId);
      card.closePanel(model);
    };
    const model: OxPersonalizeColumnsPanelModel = {
      selectionList: {
        items,
        uiMode: OxSelectionListUiMode.Switch,
        showToolTip: true,
        rows: -1,
        oxOnSortChange: () => (isReordered = true),
      },
      defaultItems: card.defaultItems,
      // A reset counts as a new order, so the next save takes over that of the panel's items.
      oxOnReset: () => {
        isReordered = true;
        card.tellOfColumns('oxOnPersonalizeColumnsPanelReset');
      },
      oxOnSave: ({ model: { allItems = [] } }: PanelArgs) => {
        this.apply(allItems, isReordered);
        close('oxOnPersonalizeColumnsPanelSave');
      },
      oxOnCancel: () => {
        const icons = items.flatMap(({ customIcons = [] }) => customIcons);
        icons.forEach((icon) => icon.reset?.(icon));
        close('oxOnPersonalizeColumnsPanelCancel');
      },
      oxOnClose: () => {
        // Locks hold at once, and are taken back by "Cancel" alone.
        card.grid?.saveGridSettings();
        close('oxOnPersonalizeColumnsPanelClose');
      },
    };
    card.openPanel(OxPersonalizeColumnsPanel, model);
  }

  private createItem(column: OxGridColumn): OxSelectionListItem {
    const { field, hidden, locked: wasLocked, oxBinding } = column;
    const text = this.card.getTextColumn(column);
    // Keeps the column and its icon in step. It may name `icon` before that exists, since the
    // first call comes after it.
    const lock = (isLocked: boolean | undefined) => {
      column.locked = isLocked;
      icon.class = `mdi ${isLocked ? 'mdi-lock' : 'mdi-lock-open-variant-outline'}`;
      icon.label = `${isLocked ? gridStrings.unlock : gridStrings.lock} ${text}`;
    };
    const icon: OxSelectionListCustomIcon = {
      class: '',
      action: () => lock(!column.locked),
      // `wasLocked` dates from the opening of the panel, so one call undoes however many clicks
      // came since.
      reset: () => lock(wasLocked),
    };
    lock(wasLocked);
    return {
      id: field,
      text,
      description: field,
      selected: !hidden,
      tooltipTitle: oxFormat(panelCardGridStrings.tooltipId, field),
      tooltipDescription: oxBinding && oxFormat(panelCardGridStrings.tooltipBinding, oxBinding),
      customIcons: [icon],
    };
  }

  private apply(items: readonly OxSelectionListItem[], isReordered: boolean): void {
    const { card } = this;
    const byField = new Map(card.columns.map((column) => [column.field, column]));
    let { columns } = card;
    if (isReordered) {
      const inOrder = items.map(({ id }) => byField.get(id)).filter((column) => !!column);
      columns = orderSome(columns, inOrder);
    }
    let isAnyTurned = false;
    for (const { id, selected } of items) {
      const column = byField.get(id);
      // A missing `hidden` counts as shown, so a column without it turns when its switch is off.
      if (column && !column.hidden !== selected) {
        column.hidden = !selected;
        isAnyTurned = true;
        card.model.handlePersonalizeColumnsChange?.(column, !!selected);
      }
    }
    if (isAnyTurned) {
      // Hidden columns go behind the shown ones, and both groups keep their order: A, B, C with B
      // turned off become A, C, B.
      const isShown = ({ hidden }: OxGridColumn) => !hidden;
      columns = [...columns.filter(isShown), ...columns.filter((column) => !isShown(column))];
      this.keepShown(columns.filter(isShown));
    }
    // This runs even if no column turned or moved, since a lock may have changed, which the column
    // already holds.
    card.arrange(columns);
    card.grid?.saveGridSettings();
  }

  /** Notes columns that the model hides by itself as exceptions. */
  private keepShown(columns: readonly OxGridColumn[]): void {
    const model = this.card.model.gridModel!;
    const overrides = model.columnsHiddenOverride ?? [];
    const isListed = (list: readonly { field: string }[], column: OxGridColumn) =>
      list.some(({ field }) => field === column.field);
    // With A and B in `columnsHidden` and A already in the overrides, showing both adds B alone. A
    // match also proves that the column has a field.
    const added = columns
      .filter((column) => isListed(model.columnsHidden ?? [], column))
      .filter((column) => !isListed(overrides, column));
    if (added.length) {
      model.columnsHiddenOverride = [
        ...overrides,
        ...added.map(({ field }) => ({ field: field! })),
      ];
    }
  }
}
