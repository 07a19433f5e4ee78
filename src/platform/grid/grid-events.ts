/*
 * Declares the outputs of a grid and the one method through which its events are raised. An
 * event's name is looked up in a shared table, which gives the names of the model's callback and
 * of the output, and the base component's handler gets both together with the payload. Outputs
 * come in two forms, one with the model in its arguments and one without.
 */
import { Directive, EventEmitter, Output } from '@angular/core';
import { OxBindableComponent } from '@platform/components/base/bindable-component';
import { gridEventNames } from './model/grid-event';
import type { OxGridEvent } from './model/grid-event';
import type { OxGridEventArgs, OxGridModel } from './model/grid-model';

/** What a grid tells: the callbacks of its model go before these outputs. */
@Directive()
export abstract class OxGridEvents extends OxBindableComponent<OxGridModel> {
  /**
   * No output here has an alias, so the property name is the name that templates bind to; renaming
   * one breaks its listeners.
   */
  @Output() readonly oxOnAggregateChange = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnCellClick = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnCellClose = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnColumnLockedChange = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnColumnReorder = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnColumnResize = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnDataStateChange = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnDetailCollapse = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnDetailExpand = new EventEmitter<OxGridEventArgs>();
  /** A drop on a row, with what was dropped in the event's `dragData`. */
  @Output() readonly oxOnDropItem = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnEdit = new EventEmitter<OxGridEventArgs>();
  /**
   * Some events, such as this one, have no second output without the model below.
   */
  @Output() readonly oxOnFilterChange = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnGroupChange = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnGroupCollapse = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnGroupExpand = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnNavLinkClick = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnPageChange = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnPopupClose = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnPopupOpen = new EventEmitter<OxGridEventArgs>();
  @Output() readonly oxOnSelectedKeysChange = new EventEmitter<OxGridEventArgs>();
  // The same without the model around them; these are emitted in any case.
  @Output() readonly cellClick = new EventEmitter<unknown>();
  /**
   * The payload is `unknown`, so a listener must narrow it before reading from it.
   */
  @Output() readonly cellClose = new EventEmitter<unknown>();
  @Output() readonly columnReorder = new EventEmitter<unknown>();
  @Output() readonly columnResize = new EventEmitter<unknown>();
  @Output() readonly dataStateChange = new EventEmitter<unknown>();
  @Output() readonly detailCollapse = new EventEmitter<unknown>();
  @Output() readonly detailExpand = new EventEmitter<unknown>();
  @Output() readonly groupChange = new EventEmitter<unknown>();
  /**
   * Unlike its neighbours this name keeps the `on`, so templates bind it as `(onEdit)`.
   */
  @Output() readonly onEdit = new EventEmitter<unknown>();
  @Output() readonly pageChange = new EventEmitter<unknown>();
  @Output() readonly selectedKeysChange = new EventEmitter<unknown>();

  /** Raises an event of the grid. */
  callBackEvent(event: OxGridEvent, payload?: unknown): void {
    // Both names come from one entry, so a callback and its output can't drift apart, and a new
    // event needs an entry in that table before it can be raised here.
    const { callback, output } = gridEventNames[event];
    // The payload stands between the two names, and is undefined for an event raised without one.
    this.oxEventHandler(callback, payload, output);
  }
}
