/*
 * Lets the user reorder an array in place by pointer or keyboard, and exchange items with other
 * lists. A drag runs from startDrag through dragOverHandler to endDrag, which share the `drag`
 * record. Between two lists, the giving one removes the item in endDrag and the receiving one
 * inserts it in takeItem. Keyboard moves go through useKey without that record and report just the
 * end event.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
} from '@angular/core';
import type { TemplateRef } from '@angular/core';
import { moveInArray } from '@platform/core/utils/lists';
import { OxFocusKeeper } from '@platform/kit/focus-keeper';
import { OxDropList, OxDropListEntry } from '@platform/kit/list/drop-list';
import type { OxDropEvent } from '@platform/kit/list/drop-list';
import { OxDropZone } from '@platform/kit/list/drop-zone';
import { entryByKey } from '@platform/kit/list/list-navigation';
import type { OxComponentEventArgs } from '../base/component-model';
import { OxDesignableComponent } from '../base/designable-component';
import { ModelField } from '../base/model-field';
import type { OxDragDropListEvent, OxDragDropListModel } from './drag-drop-list-model';

type DragDropListArgs = OxComponentEventArgs<OxDragDropListModel, OxDragDropListEvent>;

/** Controls that have a use of their own for arrow keys. */
const arrowKeyControls = 'input:not([type="checkbox"]), textarea, select, [role="combobox"]';

/**
 * A list whose items the user puts in order, by dragging them or by Alt with an arrow key. It moves
 * them in `data` itself, already during the drag.
 */
@Component({
  selector: 'ox-drag-drop-list',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet, OxDropList, OxDropListEntry, OxDropZone, OxFocusKeeper],
  templateUrl: './drag-drop-list.html',
  styleUrl: './drag-drop-list.scss',
})
export class OxDragDropList extends OxDesignableComponent<OxDragDropListModel> {
  @Input() @ModelField() data?: unknown[];
  @Input() @ModelField() itemTemplate?: TemplateRef<unknown>;
  @Input() @ModelField() itemStyle?: OxDragDropListModel['itemStyle'];
  @Input() @ModelField() activeItemStyle?: OxDragDropListModel['itemStyle'];
  @Input() @ModelField() activeItemClass?: string;
  @Input() @ModelField() disabledItemStyle?: OxDragDropListModel['itemStyle'];
  @Input() @ModelField() disabledItemClass?: string;
  @Input() @ModelField() emptyItemStyle?: OxDragDropListModel['itemStyle'];
  @Input() @ModelField() emptyItemClass?: string;
  @Input() @ModelField() emptyText?: string;
  @Input() @ModelField() animation?: boolean;
  @Input() @ModelField() navigatable?: boolean;
  @Input() @ModelField() activeIndex?: number;
  @Input() @ModelField() zone?: string;
  @Input() @ModelField() acceptZones?: string[];

  /**
   * The same names stand as strings in the calls of report and as handlers in the model, so the
   * three must be kept in step.
   */
  @Output() readonly oxOnDragStart = new EventEmitter<DragDropListArgs>();
  @Output() readonly oxOnDragOver = new EventEmitter<DragDropListArgs>();
  @Output() readonly oxOnDragEnd = new EventEmitter<DragDropListArgs>();
  @Output() readonly oxOnDataAdd = new EventEmitter<DragDropListArgs>();
  @Output() readonly oxOnDataRemove = new EventEmitter<DragDropListArgs>();

  /** What is dragged, where it was, and the items in the order that stays on screen meanwhile. */
  private drag?: { item: unknown; oldIndex: number; shownItems: unknown[] };

  override getDefaultModel(): Partial<OxDragDropListModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxDragDropList',
      configKey: 'ox-drag-drop-list',
    };
  }

  // Items

  addDataItem(item: unknown, index: number): void {
    // A list without data gets an array first. An index beyond the end appends the item.
    (this.data ??= []).splice(index, 0, item);
  }

  removeDataItem(index: number): void {
    // The index must be a real place, as splice counts negative ones from the end.
    this.data?.splice(index, 1);
  }

  /**
   * The tab key then reaches the first item again, by the fallback in tabIndexOf.
   */
  clearActiveItem(): void {
    this.activeIndex = undefined;
  }

  /**
   * During a drag this is the order from its start, so the rows keep their places while the data
   * beneath already changes.
   */
  protected get shownItems(): unknown[] {
    return this.drag?.shownItems ?? this.data ?? [];
  }

  /**
   * Texts, numbers and null are accepted too; they have no such field and so can be moved.
   */
  protected isFixed(item: unknown): boolean {
    return !!(item as { disabled?: boolean } | null)?.disabled;
  }

  protected styleOf(item: unknown): OxDragDropListModel['itemStyle'] {
    // The style for disabled items is spread last and wins where both set the same property.
    return this.isFixed(item) ? { ...this.itemStyle, ...this.disabledItemStyle } : this.itemStyle;
  }

  /**
   * Without an old index the event gives the same place twice, for an item that was not moved
   * within the list.
   */
  protected report(eventId: string, item: unknown, index: number, oldIndex = index): void {
    const event: OxDragDropListEvent = { item, oldIndex, index };
    this.oxEventHandler(eventId, event);
  }

  // Dragging

  protected startDrag(
    { source }: { source: { getPlaceholderElement(): HTMLElement } },
    item: unknown,
  ): void {
    const { data = [], activeItemClass, activeItemStyle } = this;
    const oldIndex = data.indexOf(item);
    const placeholder = source.getPlaceholderElement();
    // Appended after a space, so that the classes the placeholder already has are kept.
    placeholder.className += ` ${activeItemClass ?? ''}`;
    Object.assign(placeholder.style, activeItemStyle);
    // A copy is needed because dragOverHandler reorders the data itself. When A is dragged to the
    // end of [A, B, C], the data becomes [B, C, A] while this copy stays [A, B, C].
    this.drag = { item, oldIndex, shownItems: [...data] };
    this.report('oxOnDragStart', item, oldIndex);
  }

  /** Moves the dragged item in the data; handlers find the new order there. */
  protected dragOverHandler({ currentIndex }: { currentIndex: number }): void {
    const { data, drag } = this;
    // An item of another list comes with the drop.
    if (data && drag) {
      // Looked up anew, since earlier steps of the drag have moved the item. Going from 0 over 1
      // to 2 reports 0 to 1, then 1 to 2, and not the place where the drag began.
      const oldIndex = data.indexOf(drag.item);
      moveInArray(data, oldIndex, currentIndex);
      // Handlers run inside the zone, so that what they change is drawn even when the drag event
      // arrives outside it.
      this.oxComponentShared.zone.run(() =>
        this.report('oxOnDragOver', drag.item, currentIndex, oldIndex),
      );
    }
  }

  protected endDrag({ currentIndex, container, previousContainer }: OxDropEvent<unknown>): void {
    const { data = [], drag } = this;
    // Cleared before the events below, so that shownItems gives the data in its new order again.
    // Without a record there was no drag from this list to end.
    this.drag = undefined;
    if (!drag) {
      return;
    }
    const { item, oldIndex } = drag;
    const place = data.indexOf(item);
    // The item mostly stands there already from dragging over; this settles the order if the drop
    // names another place.
    if (container === previousContainer) {
      moveInArray(data, place, currentIndex);
    } else {
      // Removes the item where it stands now, as dragging may have moved it away from oldIndex
      // before it left the list.
      this.removeDataItem(place);
      this.report('oxOnDataRemove', item, place);
    }
    // Here oldIndex is the place at the start of the whole drag. After a move to another list,
    // currentIndex is a place in that list.
    this.report('oxOnDragEnd', item, currentIndex, oldIndex);
  }

  /** Takes an item that was dragged here from another list. */
  protected takeItem(event: OxDropEvent<unknown> & { item: { data: unknown } }): void {
    const { container, previousContainer, currentIndex, item } = event;
    // A drop within the same list is left to endDrag; adding the item here would double it.
    if (container !== previousContainer) {
      this.addDataItem(item.data, currentIndex);
      this.report('oxOnDataAdd', item.data, currentIndex);
    }
  }

  // Keys

  protected mayMove(item: unknown): boolean {
    return this.navigatable !== false && !this.disabled && !this.isFixed(item);
  }

  /** The tab key reaches the item that was used last. */
  protected tabIndexOf(index: number): number | null {
    // Limits the index to the last item: with 3 items and an activeIndex of 5 it is 2, so one item
    // stays in the tab order after others were removed.
    const active = Math.min(this.activeIndex ?? 0, this.shownItems.length - 1);
    if (this.navigatable === false) {
      return null;
    }
    // The value -1 takes an item out of the tab order but lets useKey focus it.
    return index === active ? (this.tabIndex ?? 0) : -1;
  }

  /**
   * Without Alt the key moves the focus to another item; with Alt and an arrow it moves the item
   * itself.
   */
  protected useKey(event: KeyboardEvent, index: number): void {
    const { data = [] } = this;
    const { altKey, currentTarget, key, target } = event;
    // No item counts as disabled here: the keyboard may stand on a fixed item, and mayMove alone
    // keeps it in place.
    const shape = { count: data.length, pageSize: 10, isDisabled: () => false };
    const newIndex = entryByKey(key, index, shape);
    // Fields inside an item keep their keys, and together with Alt only the arrows are used.
    const isKeyTaken =
      (target as Element).matches(arrowKeyControls) || (altKey && !key.startsWith('Arrow'));
    if (newIndex === undefined || isKeyTaken || this.navigatable === false) {
      return;
    }
    // Comes after the checks, so that keys the list doesn't use keep their usual effect.
    event.preventDefault();
    if (!altKey) {
      // The rows must be the only children of their parent and in the order of the data, because
      // newIndex is used on them directly.
      const rows = (currentTarget as Element).parentElement!.children;
      (rows[newIndex] as HTMLElement).focus();
    } else if (newIndex !== index && this.mayMove(data[index])) {
      // If the key leads from 0 to 1, [A, B, C] becomes [B, A, C], and the report names A with
      // index 1 and old index 0. The item is therefore read at newIndex afterwards.
      moveInArray(data, index, newIndex);
      // Follows the moved item, so that the tab key still reaches it.
      this.activeIndex = newIndex;
      this.report('oxOnDragEnd', data[newIndex], newIndex, index);
    }
  }
}
