import { debounceTime, filter } from 'rxjs';
import type { Subscription } from 'rxjs';
import { OxStateProperty, OxStateSource } from '@platform/core/enums/control-enums';
import { OxRowRuleEventType } from '@platform/core/enums/data-enums';
import { OxEvents } from '@platform/core/events';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent, OxParsedBinding } from '@platform/data/binding/binding-event';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { dataLayer } from '@platform/data/data-layer';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxColumnMeta } from '@platform/data/tables/table-change';
import type { OxDataView } from '@platform/data/views/data-view';
import type { OxBindableComponent } from './bindable-component';
import { takeRowRuleStates } from './row-rule-states';

/**
 * The column of a data view that a component is bound to; unbound components have none. It gives the
 * component the value in the current row, the column's settings, and the states that follow from the
 * view and its row rules.
 */
export class BoundColumn {
  readonly binding: OxParsedBinding;
  /** Whether the component has got a value from a row. */
  hasGivenValue = false;
  private subscription?: Subscription;
  /** The record whose value the component got last. */
  private shownRow?: OxDataRow;

  /** `text` names the view and the column. */
  constructor(
    readonly text: string,
    private readonly component: OxBindableComponent<any>,
  ) {
    this.binding = OxBindingService.parseBinding(text);
  }

  /** The view, once it is there. */
  get view(): OxDataView | undefined {
    return this.binding.view ? dataLayer.model?.view(this.binding) : undefined;
  }

  /** The record that the component edits: the one that the view shows. */
  get row(): OxDataRow | undefined {
    return this.view?.dataRow();
  }

  /** Whether that is the given record, or what has replaced it. */
  isShown(record: OxDataRow | undefined): boolean {
    return this.isSameRecord(record, this.row);
  }

  /** Whether two records are the same, or one has replaced the other. */
  isSameRecord(first: OxDataRow | undefined, second: OxDataRow | undefined): boolean {
    if (first === second || !first || !second) {
      return first === second;
    }
    const present = this.presentRow(first);
    return !!present && present === this.presentRow(second);
  }

  /** What stands for a record now: itself, what has replaced it, or nothing. */
  presentRow(record: OxDataRow | undefined): OxDataRow | undefined {
    return record && this.view?.table.presentRow(record);
  }

  /** The column's value in that record. */
  get value(): unknown {
    return this.valueIn(this.row);
  }

  valueIn(row: OxDataRow | undefined): unknown {
    return row?.[this.binding.column ?? ''];
  }

  private get settings(): OxColumnMeta | undefined {
    const wanted = this.binding.column?.toLowerCase();
    const columns = Object.entries(this.view?.columns ?? {});
    return columns.find(([name]) => name.toLowerCase() === wanted)?.[1];
  }

  // Following the view

  follow(): void {
    const { component, binding } = this;
    const events = component.oxComponentShared.oxEvents.on<OxBindingEvent>(OxEvents.OxBinding);
    const isNewValue = ({ event }: OxBindingEvent) => event === OxBindingEventType.ValueChanged;
    const isOfView = (event: OxBindingEvent) =>
      !isNewValue(event) && OxBindingService.isEventBindingEqual(event, binding, true);
    this.subscription = events
      .pipe(filter(isOfView))
      .subscribe((event) => component.bindingEventsHandler(event));
    if (component.takesColumnValues) {
      const isOfColumn = (event: OxBindingEvent) =>
        isNewValue(event) &&
        !!event.currentRow &&
        OxBindingService.isEventBindingEqual(event, binding);
      const values = events.pipe(
        filter(isOfColumn),
        debounceTime(component.bindingValueDebounceTimeValue),
      );
      // The row may have changed while the event waited: the column's present value counts.
      this.subscription.add(values.subscribe((event) => this.giveValue(event)));
    }
  }

  /** Ends the following; what the view and its rules said counts no longer. */
  leave(): void {
    this.subscription?.unsubscribe();
    const { keyField, rowRuleDisableRow, rowRule } = OxStateSource;
    this.component.stateProperties.clear([keyField, rowRuleDisableRow, rowRule]);
  }

  /**
   * Gives the component the value, the column's settings and the states as they are now. A view without
   * rows leaves the component its value, unless that is forced out.
   */
  readView(forceWhenEmpty = false): void {
    const { component, settings, view } = this;
    const hasRows = !!view?.count;
    if (hasRows || forceWhenEmpty) {
      this.giveValue(undefined, hasRows);
      this.hasGivenValue ||= hasRows && component.takesColumnValues;
    }
    if (settings) {
      this.giveSettings(settings);
    }
    if (!component.isDesignMode) {
      this.disableWithoutRow(!hasRows);
    }
    const { view: viewId, column } = this.binding;
    this.giveRuledStates(view?.getDataRowRuleEvents(viewId, column) ?? []);
  }

  /** Gives the component what an event of the view changes for it. */
  takeEvent(event: OxBindingEvent): void {
    const { component, view } = this;
    const { isEmbeddedOnGrid } = component.getModel();
    const isEmpty = (event.rowCount ?? view?.count ?? 0) < 1;
    switch (event.event) {
      case OxBindingEventType.RowChanged:
        if (component.takesColumnValues && !isEmbeddedOnGrid) {
          this.giveValue(event);
          if (view?.filter?.hasConditions()) {
            this.disableWithoutRow(isEmpty);
          }
        }
        break;
      case OxBindingEventType.RowAdded:
        if (event.currentRow) {
          if (!isEmbeddedOnGrid) {
            this.giveValue(event);
          }
          this.disableWithoutRow(false);
        }
        break;
      case OxBindingEventType.RowReplaced:
        if (event.currentRow || event.isRowCountChanged) {
          this.giveValue(event);
          this.disableWithoutRow(isEmpty);
        }
        break;
      case OxBindingEventType.Rollback:
        this.giveValue(event);
        if (event.isRowCountChanged) {
          this.disableWithoutRow(!view?.count);
        }
        break;
      case OxBindingEventType.RowDeleted:
        if (event.currentRow) {
          this.giveValue(event);
        }
        if (!view?.count) {
          this.disableWithoutRow(true);
        }
        break;
      case OxBindingEventType.ViewAdded:
        component.setInitialBindingValue();
        this.placeFocusInView();
        break;
      case OxBindingEventType.ViewLoaded:
        component.setInitialBindingValue(event.oldRowCount !== 0);
        this.placeFocusInView();
        break;
      case OxBindingEventType.RowRule:
        if (event.rowRuleEventType === OxRowRuleEventType.Action) {
          component.applyRowRules([event]);
        }
        break;
    }
  }

  /** Gives the component the value in the present record. */
  giveValue(event?: OxBindingEvent, force = false): void {
    const { component, shownRow, view } = this;
    const isSameRecord = !shownRow || this.isShown(shownRow);
    // What the user has entered is newer than the value that the column still has.
    const isOutdated = !force && isSameRecord && component.isWriting;
    if (!component.takesColumnValues || !view || isOutdated) {
      return;
    }
    if (!isSameRecord && this.presentRow(shownRow)) {
      component.takeTyped();
    }
    this.shownRow = this.row;
    component.setValue(this.value, force, event);
    if (!isSameRecord) {
      component.dropTyped();
    }
  }

  private giveSettings(settings: OxColumnMeta): void {
    const { component } = this;
    // A column without a caption leaves the control's own label.
    if (settings.caption) {
      component.getModel().labelText = settings.caption;
    }
    if (settings.isKeyField && component.isKeyField !== false) {
      component.isKeyField = true;
    }
    component.vSetupColumn(settings);
  }

  /** Gives the states that row rules ask for, of the column or of the whole row. */
  giveRuledStates(events: readonly OxBindingEvent[]): void {
    const rowState = this.view?.getDataRowRuleState();
    takeRowRuleStates(events, this.binding.column, rowState, (property, source, value) =>
      this.component.setStateProperty(property, source, value, true),
    );
  }

  /** Disables the component while there is no row to edit, unless a key can be entered into it. */
  disableWithoutRow(isWithoutRow = !this.view?.count): void {
    const { component } = this;
    const isDisabled = isWithoutRow && !component.isKeyField;
    component.setStateProperty(OxStateProperty.disabled, OxStateSource.keyField, isDisabled, true);
  }

  private placeFocusInView(): void {
    const { isDesignMode, oxComponentShared: shared } = this.component;
    if (!isDesignMode && shared.focusOnViewLoaded) {
      shared.zone.runOutsideAngular(() => setTimeout(() => shared.viewService?.setFocus()));
    }
  }
}
