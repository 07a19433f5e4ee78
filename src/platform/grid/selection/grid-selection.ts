import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxGrid } from '../grid';
import { OxGridEvent } from '../model/grid-event';
import { OxGridSelectAllState } from '../model/grid-selection-options';
import type { OxGridKey } from '../model/grid-selection-options';
import type { OxRowLocator } from '../rows/row-locator';
import { OxGridSelectorColumn } from './selector-column';

/** The modifier keys of a press. */
export interface OxPressKeys {
  ctrlKey?: boolean;
  metaKey?: boolean;
  shiftKey?: boolean;
}

/**
 * Which rows are chosen. Screens read and change the list of keys in the model; the grid looks keys up
 * in a set made of it.
 */
export class OxGridSelection {
  private keys: ReadonlySet<OxGridKey> = new Set();
  /** What the list held when the set was made. */
  private known: readonly OxGridKey[] = [];
  /** The row from which a range is taken. */
  private anchor?: OxDataRow;
  readonly selector: OxGridSelectorColumn;

  constructor(private readonly grid: OxGrid) {
    this.selector = new OxGridSelectorColumn(grid);
  }

  /** Whether rows can be chosen at all. */
  get isOffered(): boolean {
    const { selectable } = this.grid.model;
    return typeof selectable === 'object' ? selectable.enabled !== false : !!selectable;
  }

  get takesSeveral(): boolean {
    const { selectable } = this.grid.model;
    return this.isOffered && (typeof selectable !== 'object' || selectable.mode !== 'single');
  }

  /** The keys of the chosen rows. */
  get selectedKeys(): OxGridKey[] {
    return this.grid.settings.selectedKeys;
  }

  keyOf(row: OxDataRow): OxGridKey | undefined {
    return this.grid.rows.locator.keyOf(row);
  }

  has(row: OxDataRow): boolean {
    if (!this.keys.size) {
      return false;
    }
    const key = this.keyOf(row);
    return key !== undefined && this.keys.has(key);
  }

  /** Takes over what the screen changed in the list of keys. */
  update(): void {
    const { model, settings } = this.grid;
    const options = model.selectionOptions;
    if (!options) {
      return;
    }
    const keys = (options.selectedKeys ??= settings.selectedKeys);
    settings.selectedKeys = keys;
    const isKnown =
      keys.length === this.known.length && keys.every((key, index) => key === this.known[index]);
    if (!isKnown) {
      this.take(keys);
      this.updateState();
    }
    this.selector.read();
  }

  /** Lets keys that are positions follow their rows to other positions. */
  followRows(former: OxRowLocator): void {
    const { rows, loading } = this.grid;
    if (this.keys.size && !this.isByField && !loading.isCustomLoading) {
      const keys = this.selectedKeys.map((key) => {
        const row = former.rowOf(key);
        return row && rows.locator.keyOf(row);
      });
      this.replace(keys.filter((key) => key !== undefined));
    }
    this.updateState();
  }

  /** Gives up positions that a loader will fill with other rows, since an action would reach these. */
  forgetPositions(): void {
    if (this.keys.size && !this.isByField && this.grid.loading.isCustomLoading) {
      this.choose([]);
    }
  }

  private get isByField(): boolean {
    return !!this.grid.model.selectionOptions?.selectByField;
  }

  /** A press on a row chooses it alone, adds it or takes it back, or chooses all up to it. */
  press(row: OxDataRow, { ctrlKey, metaKey, shiftKey }: OxPressKeys): void {
    const { selectable } = this.grid.model;
    const isForBoxes = typeof selectable === 'object' && selectable.checkboxOnly;
    if (!this.isOffered || isForBoxes) {
      return;
    }
    if (shiftKey && this.takesSeveral) {
      this.chooseUpTo(row);
    } else if ((ctrlKey || metaKey) && this.takesSeveral) {
      this.toggle(row);
    } else {
      const key = this.keyOf(row);
      this.anchor = row;
      this.choose(key === undefined ? [] : [key]);
    }
  }

  /** Whether the user may turn the check box of a row over: it has a key, and no rule forbids it. */
  canTick(row: OxDataRow): boolean {
    const { rowRules, selectAll } = this.grid;
    const { field } = this.selector;
    const isAllowed = field
      ? rowRules.isEditable(field, row)
      : rowRules.of(row)?.rowDisabled !== true;
    return isAllowed && !selectAll.isDisabled && this.keyOf(row) !== undefined;
  }

  tick(row: OxDataRow): void {
    if (this.canTick(row)) {
      this.toggle(row);
    }
  }

  /** Chooses a row beside the others, or takes that back. */
  toggle(row: OxDataRow): void {
    const key = this.keyOf(row);
    if (!this.isOffered || key === undefined) {
      return;
    }
    this.anchor = row;
    if (this.keys.has(key)) {
      this.choose(this.selectedKeys.filter((other) => other !== key));
    } else {
      this.choose(this.takesSeveral ? [...this.selectedKeys, key] : [key]);
    }
  }

  /** Chooses all rows from the one pressed last, or another one where none was, to this one. */
  chooseUpTo(row: OxDataRow, start = row): void {
    this.anchor ??= start;
    const { rows, slots } = this.grid;
    const slotOf = (other: OxDataRow) => slots.slotOf(rows.locator.placeOf(other));
    const last = slotOf(row);
    const first = slotOf(this.anchor);
    const [top, bottom] = first < 0 ? [last, last] : [Math.min(first, last), Math.max(first, last)];
    this.choose(this.keysOf(slots.rowsBetween(top, bottom)));
  }

  keysOf(rows: readonly OxDataRow[]): OxGridKey[] {
    return rows.map((row) => this.keyOf(row)).filter((key) => key !== undefined);
  }

  /** Takes the user's choice over, and tells of it. */
  choose(keys: OxGridKey[]): void {
    this.selector.write(keys);
    this.replace(keys);
    this.updateState();
    const { settings, model } = this.grid;
    model.selectionOptions!.selectAllStatus = settings.selectAll.state;
    this.grid.callBackEvent(OxGridEvent.selectedKeysChange, this.selectedKeys);
  }

  /** Chooses rows that were pasted from chosen ones, and takes that back from the others. */
  takePasted(lines: readonly { dataItem?: OxDataRow; isSelected?: boolean }[]): void {
    const pasted = lines.filter(({ isSelected }) => isSelected !== undefined);
    const keysOf = (wanted: boolean) =>
      this.keysOf(
        pasted.flatMap(({ dataItem, isSelected }) =>
          dataItem && isSelected === wanted ? dataItem : [],
        ),
      );
    if (pasted.length) {
      const others = keysOf(false);
      const keys = this.selectedKeys.filter((key) => !others.includes(key));
      this.choose([...new Set([...keys, ...keysOf(true)])]);
    }
  }

  /** Puts the current row in the place of one that may not be chosen. */
  giveBack(row: OxDataRow): void {
    const { currentDataItem } = this.grid.settings;
    const key = this.keyOf(row);
    if (key !== undefined && this.keys.has(key)) {
      const others = this.selectedKeys.filter((other) => other !== key);
      const currentKey = currentDataItem ? this.keyOf(currentDataItem) : undefined;
      const isMissing = currentKey !== undefined && !others.includes(currentKey);
      this.choose(isMissing ? [...others, currentKey] : others);
    }
  }

  /** The chosen rows in the order of their keys; those not in hand are left out. */
  getSelectedDataRows(): OxDataRow[] {
    const { heldLocator } = this.grid.rows;
    const rows = this.selectedKeys.map((key) => heldLocator.rowOf(key));
    return rows.filter((row) => row !== undefined);
  }

  /** The chosen rows in hand that pass the filter, in the order on the screen. */
  get rowsInOrder(): OxDataRow[] {
    const { rows } = this.grid;
    const chosen = new Set(this.getSelectedDataRows());
    return rows.arrange(rows.held).filter((row) => chosen.has(row));
  }

  /** Finds out whether the rows that are shown are chosen: all, some or none of them. */
  updateState(): void {
    const { rows, settings, loading } = this.grid;
    const { checked, unchecked, indeterminate } = OxGridSelectAllState;
    // Positions tell nothing of the rows that a loader has not served.
    const areKnown = !loading.isCustomLoading || (this.isByField && !rows.hasMore);
    const chosen = areKnown
      ? rows.passing.reduce((count, row) => count + Number(this.has(row)), 0)
      : this.keys.size;
    const areAll = chosen > 0 && chosen >= rows.total;
    settings.selectAll.state = areAll ? checked : chosen ? indeterminate : unchecked;
  }

  /** Takes keys over that somebody else than the user chose, without telling of it. */
  replace(keys: OxGridKey[]): void {
    const { model, settings } = this.grid;
    const options = (model.selectionOptions ??= {});
    options.selectedKeys = keys;
    settings.selectedKeys = keys;
    this.take(keys);
    options.selectedItems = this.getSelectedDataRows();
    settings.selectedItems = options.selectedItems;
  }

  private take(keys: readonly OxGridKey[]): void {
    this.keys = new Set(keys);
    this.known = [...keys];
  }
}
