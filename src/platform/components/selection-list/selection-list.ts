/*
 * Keeps the flags of the caller's items and the component's value in step. A click, a key or a
 * check box ends in onToggle, which changes the item itself; reportSelection then rebuilds the
 * selected items, sets the value and raises the event. What the owner changes in the items is
 * found by ngDoCheck, which updates the value without an event. In the other direction, a value
 * from the form selects the items that it names, or waits until there are items. On the way to a
 * bound column, ids that the list does not offer are added again.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  TemplateRef,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { DoCheck, OnDestroy, OnInit } from '@angular/core';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import {
  IOxSelectionListMode,
  OxMultiValueDelimiter,
  OxOrientation,
} from '@platform/core/enums/control-enums';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { OxFocusKeeper } from '@platform/kit/focus-keeper';
import { OxDropList, OxDropListEntry } from '@platform/kit/list/drop-list';
import type { OxDropEvent } from '@platform/kit/list/drop-list';
import { entryByKey } from '@platform/kit/list/list-navigation';
import type { OxComponentEventArgs } from '../base/component-model';
import { ModelField } from '../base/model-field';
import { provideValueAccessor } from '../base/value-accessor';
import { OxValueComponent } from '../base/value-component';
import { OxCheckBox } from '../check-box/check-box';
import { OxSwitch } from '../switch/switch';
import { OxTextBox } from '../text-box/text-box';
import { OxToolTip } from '../tooltip/tooltip';
import type { OxToolTipModel } from '../tooltip/tooltip';
import {
  alphaSort,
  entriesOfValue,
  idOf,
  isChosen,
  itemsOfValue,
  sortItems,
} from './selected-items';
import { OxSelectionListSort, OxSelectionListUiMode } from './selection-list-model';
import type { OxSelectionListItem, OxSelectionListModel } from './selection-list-model';
import { selectionListStrings } from './selection-list-strings';
import { OxSelectionPanel } from './selection-panel';

/** The activity by which an application has an item deleted from the list that shows it. */
const deleteActivity = 'DeleteSelectionListItem';

/**
 * A list of items to select, reorder or open: a plain list, two lists side by side, a titled panel,
 * or a strip. It changes the caller's own items.
 */
@Component({
  selector: 'ox-selection-list',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    NgTemplateOutlet,
    OxCheckBox,
    OxDropList,
    OxDropListEntry,
    OxFocusKeeper,
    OxSelectionPanel,
    OxSwitch,
    OxTextBox,
    OxToolTip,
  ],
  providers: [provideValueAccessor(() => OxSelectionList)],
  templateUrl: './selection-list.html',
  styleUrl: './selection-list.scss',
})
export class OxSelectionList
  extends OxValueComponent<OxSelectionListModel>
  implements OnInit, DoCheck, OnDestroy
{
  @Input() @ModelField() items?: OxSelectionListItem[];
  @Input() @ModelField() mode?: IOxSelectionListMode;
  @Input() @ModelField() listOrientation?: OxOrientation;
  @Input() @ModelField() header?: string;
  @Input() @ModelField() limit?: number;
  @Input() @ModelField() emptyLineText?: string;
  @Input() @ModelField() maxItemsHorizontal?: number;
  @Input() @ModelField() enableEdit?: boolean;
  @Input() @ModelField() showEdit?: boolean;
  @Input() @ModelField() enableHeaderEdit?: boolean;

  @Output() readonly oxOnSelectionChange = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnSortChange = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnListItemClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnListItemDblClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnDeleteItem = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnEditClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnEditListItem = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnHeaderEditButtonClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnBookMark = new EventEmitter<OxComponentEventArgs>();

  /** The selected and the required items, in their order. */
  selectedItems: OxSelectionListItem[] = [];
  /** The others. */
  protected availableItems: OxSelectionListItem[] = [];
  /** The item of a plain list that the keyboard stands on. */
  protected activeIndex = -1;
  protected readonly oxToolTipModel: OxToolTipModel = { filter: '.ox-tooltip' };
  protected readonly uiMode = OxSelectionListUiMode;
  protected readonly strings = selectionListStrings;
  private readonly activities = inject(OxGenericActivityService);
  /** The list of items as last seen. */
  private knownItems?: OxSelectionListItem[];
  /** The ids that this list began with. */
  private firstIds: readonly unknown[] = [];
  /** A value that came before the items it names. */
  private earlyValue?: unknown;

  /**
   * A static query is resolved before the first change detection, so the tooltip's model has its
   * template from the start.
   */
  @ViewChild('toolTip', { static: true })
  protected set toolTipTemplate(template: TemplateRef<unknown>) {
    this.oxToolTipModel.tooltipTemplate = template;
  }

  override getDefaultModel(): Partial<OxSelectionListModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxSelectionList',
      configKey: 'ox-selection-list',
      listOrientation: OxOrientation.Vertical,
      mode: IOxSelectionListMode.Single,
      uiMode: OxSelectionListUiMode.Select,
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // Every living list gets the request, and deleteFromSelectionList ignores an item that is not
    // its own. The handler has to go with the component, or a destroyed list would still change
    // the caller's array.
    const handlerId = this.activities.createAndRegisterHandler(
      deleteActivity,
      OxActivityPhase.onActivity,
      (args) => this.deleteFromSelectionList(args),
    );
    this.subs.sink = () => this.activities.unregisterHandler(handlerId);
  }

  override ngDoCheck(): void {
    super.ngDoCheck();
    this.oxToolTipModel.disableTooltip = !this.model.showToolTip;
    // Only another array counts as new; changes within the same one are found by comparing the
    // selection. The comparison below has to run first, also for a new list, since it refreshes
    // the selected items. The new list is still asked about, because takeItems may have refreshed
    // them already, which leaves no difference to find.
    const isNewList = this.items !== this.knownItems;
    if (isNewList) {
      this.takeItems();
    }
    // The owner may have changed the items themselves.
    if (this.updateSelectedItems() || isNewList) {
      this.objectModel.value = this.listValue(this.selectedItems);
    }
  }

  // Layout

  protected get isHorizontal(): boolean {
    return this.listOrientation === OxOrientation.Horizontal;
  }

  protected get isDual(): boolean {
    return !this.isHorizontal && this.mode === IOxSelectionListMode.Dual;
  }

  protected get isPanel(): boolean {
    return !this.isHorizontal && this.mode === IOxSelectionListMode.Panel;
  }

  /** Whether each item has a check box or switch of its own. */
  protected get hasControls(): boolean {
    const { uiMode } = this.model;
    return (
      !this.isHorizontal &&
      (uiMode === OxSelectionListUiMode.Checkbox || uiMode === OxSelectionListUiMode.Switch)
    );
  }

  protected getMaxHeight(): string | null {
    // Five rows give five times the row height; zero, a negative number or no setting gives null
    // and so no limit.
    const { rows = -1 } = this.model;
    return rows > 0 ? `calc(${rows} * var(--ox-list-row-height))` : null;
  }

  protected rowClass(item: OxSelectionListItem): string {
    return [item.itemClass, this.model.getItemClass?.(item)].filter(Boolean).join(' ');
  }

  protected hasToolTip({ tooltipTitle, tooltipDescription }: OxSelectionListItem): boolean {
    return !!this.model.showToolTip && !!(tooltipTitle || tooltipDescription);
  }

  // The items

  /** Prepares a list that the owner has set: it is sorted in place. */
  private takeItems(): void {
    const { items } = this;
    this.knownItems = items;
    if (!items) {
      return;
    }
    // Remembered for foreignEntries, which must tell an id that was taken out of the list later
    // from one that the list never offered.
    this.firstIds = items.map(idOf);
    this.determineSort(items);
    // The early value is not cleared here, so it also survives an empty list that comes before the
    // real one. It outranks the flags that the items bring along, and the automatic first choice.
    if (this.earlyValue !== undefined) {
      this.select(itemsOfValue(this.earlyValue, items, this.delimiter));
    } else if (this.choosesFirst && !items.some(isChosen)) {
      // An item that clicks can't change is passed over, as the user could not have chosen it. If
      // all are like that, nothing is chosen. The caller, ngDoCheck, carries the flag into the
      // value.
      const first = items.find(({ toggleDisabled }) => !toggleDisabled);
      if (first) {
        first.selected = true;
      }
    }
  }

  /** Whether there is always a choice. A column says itself what is chosen. */
  private get choosesFirst(): boolean {
    return this.mode === IOxSelectionListMode.SingleSelect && !this.column;
  }

  /** Sorts the list in place as the mode says. */
  determineSort(items: OxSelectionListItem[]): OxSelectionListItem[] {
    if (this.mode === IOxSelectionListMode.Dual) {
      return this.model.manualSort ? items : alphaSort(items);
    }
    const isSingle = this.mode === IOxSelectionListMode.Single;
    return isSingle ? sortItems(items, this.model.singleListSort) : items;
  }

  /** Brings the selected items up to date; true when there was a difference. */
  private updateSelectedItems(): boolean {
    const items = this.items ?? [];
    let selected = items.filter(isChosen);
    if (this.isDual) {
      // Newly selected items join those that the user has put in order.
      const all = new Set(selected);
      // Say the user has put "c" before "a", then "a" is cleared and "b" selected: "c" is kept,
      // "b" follows, and the result is "c", "b". Without manualSort the next line sorts this to
      // "b", "c". The sorted array is a fresh one, so the caller's list keeps its order.
      const kept = this.selectedItems.filter((item) => all.has(item));
      selected = this.determineSort([...new Set([...kept, ...selected])]);
    }
    // Compares the items themselves position by position, so the same items in another order count
    // as a difference too.
    const hasChanged =
      selected.length !== this.selectedItems.length ||
      selected.some((item, index) => item !== this.selectedItems[index]);
    if (hasChanged) {
      this.selectedItems = selected;
    }
    if (this.isDual) {
      this.availableItems = items.filter((item) => !isChosen(item));
    }
    return hasChanged;
  }

  private select(selected: readonly OxSelectionListItem[]): void {
    this.items?.forEach((item) => (item.selected = selected.includes(item)));
    // Sets the order of the value before the update. A Dual list with manualSort keeps it, so
    // "3~1" stays 3, 1; in other modes the update returns to the order of the list. Required items
    // join even if the value does not name them.
    this.selectedItems = [...selected];
    this.updateSelectedItems();
  }

  // Selecting

  /** Turns an item around that was clicked beside its check box or switch. */
  toggle(itemOrId: unknown, toggleDisabled?: boolean, event?: Event): void {
    // A click on the control itself arrives here as well as in toggleCheck. Without this test the
    // item would be turned twice and end as it was. A key press passes no event and so never
    // counts as one on the control.
    const isOnControl = (event?.target as Element | null)?.closest('.ox-check-control, input');
    const isIgnored = this.hasControls && (this.model.checkSelectOnly || isOnControl);
    if (!isIgnored) {
      this.onToggle(idOf(itemOrId), toggleDisabled);
    }
  }

  /** Takes what the user did with an item's check box or switch. */
  toggleCheck({ model }: OxComponentEventArgs, item: OxSelectionListItem): void {
    this.onToggle(item.id, item.toggleDisabled);
    // The control has changed already, also when the item has not.
    (model.componentInstance as OxCheckBox | OxSwitch).writeValue(!!item.selected);
  }

  onToggle(id: unknown, toggleDisabled?: boolean): void {
    // The item is found by its id, not by the object, so ids have to be unique: of two equal ones
    // the first is changed.
    const item = this.items?.find((candidate) => candidate.id === id);
    if (!item || item.required || toggleDisabled || this.inactive()) {
      return;
    }
    // Has to be read before the flags are cleared below, as this item is among those cleared.
    // Otherwise a second click in NoneOrSingleSelect would select the item again instead of
    // leaving none.
    const isSelected = !item.selected;
    if (!isSelected && this.mode === IOxSelectionListMode.SingleSelect) {
      return;
    }
    if (this.isSingleSelection) {
      this.items!.forEach((other) => (other.selected = false));
    }
    item.selected = isSelected;
    this.reportSelection();
  }

  protected get isSingleSelection(): boolean {
    return (
      this.mode === IOxSelectionListMode.SingleSelect ||
      this.mode === IOxSelectionListMode.NoneOrSingleSelect ||
      this.model.uiMode === OxSelectionListUiMode.SingleSelect
    );
  }

  selectAll({ model }: OxComponentEventArgs): void {
    this.setAll(!!(model as OxSelectionListModel).value);
  }

  clearAll(): void {
    this.setAll(false);
  }

  private setAll(isSelected: boolean): void {
    if (!this.inactive()) {
      // Required items and those with toggleDisabled keep their state, so clearing can leave a
      // selection. The event is raised even if nothing changed.
      this.items
        ?.filter(({ required, toggleDisabled }) => !required && !toggleDisabled)
        .forEach((item) => (item.selected = isSelected));
      this.reportSelection();
    }
  }

  private reportSelection(): void {
    // The value is built from the selected items, so they are brought up to date first, and the
    // event comes last, when both are done.
    this.updateSelectedItems();
    this.handleValueChange(this.selectedItems);
    this.oxEventHandler('oxOnSelectionChange', this.items);
  }

  // The value

  handleValueChange(selected: readonly OxSelectionListItem[]): void {
    // The user's choice replaces a value that was waiting for its items; left in place, it would
    // be applied again to the next new list.
    this.earlyValue = undefined;
    this.value = this.listValue(selected);
  }

  private listValue(selected: readonly OxSelectionListItem[]): unknown[] {
    // Gives a copy, because drop changes the array of selected items in place, which must not
    // reach into a value already handed out.
    return this.model.valuePrimitive ? selected.map(idOf) : [...selected];
  }

  private get delimiter(): string | undefined {
    const { delimited, delimiter } = this.model;
    return delimited ? delimiter || OxMultiValueDelimiter.Tilde : undefined;
  }

  protected override valueFromForm(value: unknown): unknown[] {
    // Without items no id can be matched yet, so the value is kept for takeItems. Ids that match
    // no item are missing from the result, but foreignEntries finds them in the column when the
    // value is stored.
    this.earlyValue = this.items?.length ? undefined : value;
    this.select(itemsOfValue(value, this.items ?? [], this.delimiter));
    return this.listValue(this.selectedItems);
  }

  protected override vGetValueForBinding(value: unknown[] = [], dataRow?: OxDataRow): unknown {
    // A column of "1~7~2" whose list offers 1, 2 and 3 becomes "1~3~7" when 1 and 3 are selected:
    // 7 is unknown to the list and goes to the end. A single selection replaces the whole content
    // instead.
    const entries = this.isSingleSelection ? value : [...value, ...this.foreignEntries(dataRow)];
    return this.delimiter ? entries.map(idOf).join(this.delimiter) : entries;
  }

  /** What the record's column names beside the items that the list offers, or did before. */
  private foreignEntries(dataRow: OxDataRow | undefined): unknown[] {
    const { delimiter } = this;
    // Ids split from a text are strings, so the list's ids are compared as text too: 7 matches
    // "7". Without a delimiter they are compared as they are.
    const keyOf = (entry: unknown) => (delimiter ? String(idOf(entry)) : idOf(entry));
    const offered = new Set([...this.firstIds, ...(this.items ?? [])].map(keyOf));
    const entries = entriesOfValue(this.column?.valueIn(dataRow), delimiter);
    return entries.filter((entry) => !offered.has(keyOf(entry)));
  }

  // Dragging

  protected mayDrag(item: OxSelectionListItem): boolean {
    return !!item.selected && !this.inactive() && !this.model.disableDrag;
  }

  /** Whether an item from another list may join this one. */
  protected readonly mayEnter = (): boolean =>
    !this.isHorizontal || (this.items?.length ?? 0) < (this.maxItemsHorizontal ?? Infinity);

  drop(event: OxDropEvent<OxSelectionListItem>): void {
    const { previousIndex, currentIndex, previousContainer, container } = event;
    const isOwn = previousContainer === container;
    if (isOwn && !this.isDual && !this.mayMoveTo(currentIndex)) {
      return;
    }
    // In a Dual list the indexes count among the selected items alone, so the move changes their
    // order and not that of the caller's array. Unless manualSort is set, the update below sorts
    // them again.
    const source = this.isDual ? this.selectedItems : previousContainer.data;
    const target = this.isDual ? this.selectedItems : container.data;
    // The item is taken out before it is put in, so within one array the target index counts
    // without it: moving index 0 to 2 in [1, 2, 3] gives [2, 3, 1].
    target.splice(currentIndex, 0, ...source.splice(previousIndex, 1));
    this.updateSelectedItems();
    this.handleValueChange(this.selectedItems);
    this.oxEventHandler('oxOnSortChange', this.items);
  }

  /** A sorted list keeps its order. */
  private mayMoveTo(index: number): boolean {
    const { singleListSort } = this.model;
    if (this.isHorizontal || this.mode !== IOxSelectionListMode.Single || !singleListSort) {
      return true;
    }
    // An alphabetical list allows no move at all. The other two orders allow one only to a place
    // that a selected item holds: with 2 and 3 selected in [2, 3, 1], index 1 is allowed and index
    // 2 is not.
    return singleListSort !== OxSelectionListSort.Alpha && !!this.items?.[index]?.selected;
  }

  // Editing

  protected rename({ model }: OxComponentEventArgs, item: OxSelectionListItem): void {
    // The value that arrives is the new text and not a list, hence the double cast. The selection
    // stays the same, though its event is raised.
    item.text = (model as OxSelectionListModel).value as unknown as string;
    this.oxEventHandler('oxOnSelectionChange', this.items);
  }

  /** Takes an item out of the caller's list, when it is there. */
  deleteFromSelectionList({ item }: { item: OxSelectionListItem }): void {
    // Looks for the very object, so a copy with the same id is not found. The selection and the
    // value follow with the next ngDoCheck.
    const index = this.items?.indexOf(item) ?? -1;
    if (index >= 0) {
      this.items!.splice(index, 1);
      this.oxEventHandler('oxOnDeleteItem', item);
    }
  }

  // Clicks and keys

  protected clickRow(event: Event): void {
    const row = (event.target as Element).closest<HTMLElement>('.ox-list-box');
    // Clicks outside a row give -1, for which there is no item. The index points into the full
    // list, so it has to match the array as it is at the time of the click.
    const index = Number(row?.dataset['index'] ?? -1);
    const item = this.items?.[index];
    if (item && !this.preventIfViewLockInProgress('oxOnClick', event)) {
      this.activeIndex = index;
      this.toggle(item, item.toggleDisabled, event);
    }
  }

  /** Moves through the items of a list without controls, and selects. */
  protected useKey(event: KeyboardEvent): void {
    const { key, currentTarget, target } = event;
    const items = this.items ?? [];
    // Keys pressed in an element inside the list, such as a text box, belong to that element.
    if (this.hasControls || target !== currentTarget) {
      return;
    }
    // No item counts as disabled here, so the keyboard can also stand on one that it can't toggle.
    const shape = { count: items.length, pageSize: 10, isDisabled: () => false };
    const index = entryByKey(key, this.activeIndex, shape);
    if (index !== undefined) {
      this.activeIndex = index;
      const rows = (currentTarget as Element).querySelectorAll('.ox-list-box');
      rows[index]?.scrollIntoView({ block: 'nearest' });
    } else if (key === ' ' || key === 'Enter') {
      const item = items[this.activeIndex];
      this.toggle(item, item?.toggleDisabled);
    } else {
      // Leaves before preventDefault, so keys that the list does not use keep their effect in the
      // browser.
      return;
    }
    event.preventDefault();
  }
}
