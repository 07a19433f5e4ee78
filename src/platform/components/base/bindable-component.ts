import { Directive, Input } from '@angular/core';
import type { OnInit } from '@angular/core';
import { debounceTime, filter } from 'rxjs';
import type { Subscription } from 'rxjs';
import { OxStateProperty, OxStateSource } from '@platform/core/enums/control-enums';
import {
  OxRowRuleActionKind,
  OxRowRuleClass,
  OxRowRuleEventType,
} from '@platform/core/enums/data-enums';
import { OxEvents } from '@platform/core/events';
import type { OxBoundControlPort } from '@platform/core/ports/bound-control-port';
import { OxBindingEventType, rowRuleActionData } from '@platform/data/binding-event';
import type { OxBindingEvent, OxParsedBinding } from '@platform/data/binding-event';
import { OxBindingService } from '@platform/data/binding-service';
import { dataLayer } from '@platform/data/data-layer';
import type { OxDataRow } from '@platform/data/data-row';
import type { OxDataView } from '@platform/data/data-view';
import type { OxDataModelConfigService } from '@platform/data/data-model-config-service';
import type { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxRowRuleStatusAction } from '@platform/data/row-rule-types';
import type { OxColumnMeta } from '@platform/data/table-change';
import { OxViewChangeState } from '@platform/data/view-change';
import { OxDesignableComponent } from './designable-component';
import type { OxDesignableModel } from './designable-component';

/** When a typed value is taken over. */
export type OxModelUpdateOn = 'blur' | 'change';

export interface OxBindableModel extends OxDesignableModel {
  /** The view and column that the component is tied to. */
  oxBinding?: string;
  updateOn?: OxModelUpdateOn;
  /** The debounce, in milliseconds, of incoming values when `updateOn` is "change". */
  oxBindingValueDebounceTime?: number;
  /** Whether the control stays enabled while its view has no row, to enter a key. */
  isKeyField?: boolean;
}

/** A click on the way to its handler. */
interface ClickEvent extends Partial<Event> {
  isNavEvent?: boolean;
}

/** The focus event of an item that has a binding of its own. */
interface ItemFocusEvent {
  eventId?: string;
  binding?: string;
}

const clickInterval = 100;
const defaultDebounceTime = 200;

const statusClasses: Partial<Record<OxRowRuleStatusAction, OxRowRuleClass>> = {
  [OxRowRuleStatusAction.Error]: OxRowRuleClass.Error,
  [OxRowRuleStatusAction.Warning]: OxRowRuleClass.Warning,
  [OxRowRuleStatusAction.Info]: OxRowRuleClass.Info,
  [OxRowRuleStatusAction.Success]: OxRowRuleClass.Success,
};

const ruledStates: Partial<Record<OxRowRuleStatusAction, OxStateProperty>> = {
  [OxRowRuleStatusAction.ReadOnly]: OxStateProperty.readonly,
  [OxRowRuleStatusAction.Disabled]: OxStateProperty.disabled,
  [OxRowRuleStatusAction.Invisible]: OxStateProperty.hidden,
};

/**
 * A component that can be tied to one column of a data view. It follows the view's current row, its
 * rules and its column's settings, and its clicks wait for the user's earlier actions.
 */
@Directive({
  host: {
    '[class.ox-row-rule-error]': 'isError',
    '[class.ox-row-rule-warning]': 'isWarning',
    '[class.ox-row-rule-info]': 'isInfo',
    '[class.ox-row-rule-success]': 'isSuccess',
  },
})
export abstract class OxBindableComponent<TModel extends OxBindableModel = OxBindableModel>
  extends OxDesignableComponent<TModel>
  implements OnInit, OxBoundControlPort
{
  /** How an inner input takes its value over, in the form that forms understand. */
  readonly modelUpdateOptions: { updateOn: OxModelUpdateOn } = { updateOn: 'blur' };
  /** Whether the control shows the column's values; its own writes are not affected. */
  writeValueToBinding = true;
  protected initialBindingValueSet = false;
  /** Set by value controls: only they take column values. */
  protected valueModel?: TModel;
  private parsedBinding?: OxParsedBinding;
  private fallbackDebounceTime = defaultDebounceTime;
  private bindingSubscription?: Subscription;
  private valueSubscription?: Subscription;
  private readonly lastClicks = new Map<string, number>();

  // Binding

  @Input()
  get oxbinding(): string | undefined {
    return this.objectModel.oxBinding;
  }

  set oxbinding(binding: string | undefined) {
    this.setOxBinding(binding);
  }

  /** The same binding, for templates that write it in camel case. */
  @Input()
  set oxBinding(binding: string | undefined) {
    this.setOxBinding(binding);
  }

  getOxBinding(): string | undefined {
    return this.objectModel.oxBinding;
  }

  setOxBinding(binding: string | undefined): void {
    const model = this.objectModel;
    if (binding === model.oxBinding) {
      return;
    }
    if (binding) {
      const settings = this.dataSettings;
      if (!model.updateOn && settings?.modelUpdateOn) {
        this.modelUpdateOptions.updateOn = settings.modelUpdateOn as OxModelUpdateOn;
      }
      if (!model.oxBindingValueDebounceTime) {
        this.fallbackDebounceTime = Math.max(
          0,
          settings?.bindingEventValueDebounceTime ?? defaultDebounceTime,
        );
      }
    }
    model.oxBinding = binding;
    if (this.ngAfterViewInitCompleted) {
      this.registerBinding();
    }
  }

  /** The binding in its parts, or nothing when the component is unbound. */
  getParsedBinding(): OxParsedBinding | undefined {
    const { oxBinding } = this.objectModel;
    return oxBinding
      ? (this.parsedBinding ??= OxBindingService.parseBinding(oxBinding))
      : undefined;
  }

  @Input()
  get modelUpdateOn(): OxModelUpdateOn | undefined {
    return this.objectModel.updateOn;
  }

  set modelUpdateOn(updateOn: OxModelUpdateOn | undefined) {
    this.objectModel.updateOn = updateOn;
    this.modelUpdateOptions.updateOn = updateOn ?? this.modelUpdateOptions.updateOn;
  }

  @Input()
  get oxBindingValueDebounceTime(): number | undefined {
    return this.objectModel.oxBindingValueDebounceTime;
  }

  set oxBindingValueDebounceTime(milliseconds: number | undefined) {
    this.objectModel.oxBindingValueDebounceTime = milliseconds;
    this.fallbackDebounceTime = Math.max(0, milliseconds ?? defaultDebounceTime);
  }

  get bindingValueDebounceTimeValue(): number {
    if (this.modelUpdateOptions.updateOn !== 'change') {
      return 0;
    }
    return (
      this.objectModel.oxBindingValueDebounceTime ||
      (this.dataSettings?.bindingEventValueDebounceTime ?? this.fallbackDebounceTime)
    );
  }

  /** The data model, once a screen that binds data has brought it along. */
  protected get dataModel(): OxDataViewModelService | undefined {
    return dataLayer.model as OxDataViewModelService | undefined;
  }

  protected get boundView(): OxDataView | undefined {
    const binding = this.getParsedBinding();
    return binding?.view ? this.dataModel?.view(binding) : undefined;
  }

  /** The record that the component shows. */
  protected get shownRow(): OxDataRow | undefined {
    return this.boundView?.dataRow();
  }

  private get dataSettings(): OxDataModelConfigService | undefined {
    return dataLayer.settings as OxDataModelConfigService | undefined;
  }

  // States

  @Input()
  get isKeyField(): boolean | undefined {
    return this.objectModel.isKeyField;
  }

  set isKeyField(isKeyField: boolean | undefined) {
    this.objectModel.isKeyField = !!isKeyField;
    this.disableWithoutRow(!isKeyField && !!this.getOxBinding() && !this.boundView?.count);
  }

  @Input()
  override get disabled(): boolean {
    return this.resolveFlag(OxStateProperty.disabled);
  }

  override set disabled(disabled: boolean | undefined) {
    if (this.replaceFlag(OxStateProperty.disabled, disabled)) {
      this.vOnDisableChange(disabled);
      this.onStateChange(OxStateProperty.disabled);
    }
  }

  @Input()
  override get readonly(): boolean {
    return this.resolveFlag(OxStateProperty.readonly);
  }

  override set readonly(readonly: boolean | undefined) {
    if (this.replaceFlag(OxStateProperty.readonly, readonly)) {
      this.vOnReadonlyChange(readonly);
      this.onStateChange(OxStateProperty.readonly);
    }
  }

  @Input()
  override get required(): boolean {
    return this.resolveFlag(OxStateProperty.required);
  }

  override set required(required: boolean | undefined) {
    if (this.replaceFlag(OxStateProperty.required, required)) {
      this.vOnRequiredChange(required);
    }
  }

  inactive(): boolean {
    return this.disabled || this.readonly;
  }

  /** What row rules say of the component; its own `statusValue` plays no part. */
  override get status(): string {
    return this.getStateProperty(OxStateProperty.status, undefined, false, '');
  }

  get isError(): boolean {
    return this.status === OxRowRuleClass.Error;
  }

  get isWarning(): boolean {
    return this.status === OxRowRuleClass.Warning;
  }

  get isInfo(): boolean {
    return this.status === OxRowRuleClass.Info;
  }

  get isSuccess(): boolean {
    return this.status === OxRowRuleClass.Success;
  }

  private resolveFlag(property: OxStateProperty): boolean {
    return this.getStateProperty(property, this.objectModel[property], false, false);
  }

  /** Stores a flag; true when there was another value before. */
  private replaceFlag(property: OxStateProperty, value: boolean | undefined): boolean {
    const model = this.objectModel as OxBindableModel;
    const previous = model[property];
    model[property] = value;
    return previous !== undefined && previous !== value;
  }

  private disableWithoutRow(isWithoutRow: boolean): void {
    this.setStateProperty(
      OxStateProperty.disabled,
      OxStateSource.keyField,
      isWithoutRow && !this.isKeyField,
      true,
    );
  }

  // What controls may override

  /** Takes a value that comes from the binding. */
  setValue(_value: unknown, _force?: boolean, _bindingEvent?: OxBindingEvent): void {}

  override setModelUpdateOptions(): void {
    const updateOn = this.objectModel.updateOn ?? this.dataSettings?.modelUpdateOn;
    if (updateOn) {
      this.modelUpdateOptions.updateOn = updateOn as OxModelUpdateOn;
    }
  }

  /** Whether an event other than a click has to wait for the user's earlier actions. */
  protected isValidProcessOxEvent(_eventId: string, _event: unknown): boolean {
    return false;
  }

  /** Receives the settings of the bound column. */
  protected vSetupColumn(_column: OxColumnMeta): void {}

  protected vOnDisableChange(_disabled: boolean | undefined): void {}

  protected vOnRequiredChange(_required: boolean | undefined): void {}

  protected vOnReadonlyChange(_readonly: boolean | undefined): void {}

  /** Runs at the end of every registration, bound or not. */
  protected vOnRegisterBinding(): void {}

  protected vOnInitialBindingValue(): void {}

  // Life cycle

  override ngOnInit(): void {
    this.registerBinding();
    super.ngOnInit();
  }

  override ngOnDestroy(): void {
    this.endRegistration();
    this.dataModel?.checkOnDestroy(this);
    super.ngOnDestroy();
  }

  // Following the view

  registerBinding(): void {
    this.endRegistration();
    this.parsedBinding = undefined;
    const binding = this.getParsedBinding();
    if (binding) {
      this.setInitialBindingValue();
      this.elementReference.nativeElement.setAttribute('ox-binding', this.getOxBinding() ?? '');
      const events = this.oxComponentShared.oxEvents.on<OxBindingEvent>(OxEvents.OxBinding);
      if (this.takesColumnValues) {
        this.valueSubscription = events
          .pipe(
            filter(
              (event) =>
                event.event === OxBindingEventType.ValueChanged &&
                !!event.currentRow &&
                OxBindingService.isEventBindingEqual(event, binding),
            ),
            debounceTime(this.bindingValueDebounceTimeValue),
          )
          // The row may have changed while the event waited: the column's present value counts.
          .subscribe((event) => this.takeColumnValue(event));
      }
      this.bindingSubscription = events
        .pipe(
          filter(
            (event) =>
              event.event !== OxBindingEventType.ValueChanged &&
              OxBindingService.isEventBindingEqual(event, binding, true),
          ),
        )
        .subscribe((event) => this.bindingEventsHandler(event));
    }
    this.vOnRegisterBinding();
  }

  private endRegistration(): void {
    this.valueSubscription?.unsubscribe();
    this.bindingSubscription?.unsubscribe();
  }

  private get takesColumnValues(): boolean {
    return !!this.valueModel && this.writeValueToBinding;
  }

  protected takeColumnValue(event?: OxBindingEvent, force = false): void {
    const view = this.boundView;
    if (this.takesColumnValues && view) {
      this.setValue(view.get(this.getParsedBinding()!.column ?? ''), force, event);
    }
  }

  /** Takes value, column settings and states from the bound view as it is now. */
  setInitialBindingValue(forceWhenEmpty = false): void {
    const view = this.boundView;
    if (!view) {
      if (!this.isDesignMode) {
        this.disableWithoutRow(true);
      }
    } else {
      const hasRows = view.count > 0;
      if (hasRows && this.takesColumnValues) {
        this.takeColumnValue(undefined, true);
        this.initialBindingValueSet = true;
      } else if (forceWhenEmpty) {
        this.takeColumnValue();
      }
      this.takeColumnSettings(view);
      if (!this.isDesignMode) {
        this.disableWithoutRow(!hasRows);
      }
      const { view: viewId, column } = this.getParsedBinding()!;
      this.applyRowRules(view.getDataRowRuleEvents(viewId, column));
    }
    this.vOnInitialBindingValue();
  }

  private takeColumnSettings(view: OxDataView): void {
    const wanted = this.getParsedBinding()?.column?.toLowerCase();
    const columns = view.columns ?? {};
    const name = Object.keys(columns).find((candidate) => candidate.toLowerCase() === wanted);
    const column = name === undefined ? undefined : columns[name];
    if (!column) {
      return;
    }
    // A column without a caption leaves the control's own label.
    if (column.caption) {
      this.objectModel.labelText = column.caption;
    }
    if (column.isKeyField && this.isKeyField !== false) {
      this.isKeyField = true;
    }
    this.vSetupColumn(column);
  }

  bindingEventsHandler(event: OxBindingEvent): void {
    const rowCount = event.rowCount ?? this.boundView?.count ?? 0;
    switch (event.event) {
      case OxBindingEventType.RowChanged:
        if (this.takesColumnValues && !this.objectModel.isEmbeddedOnGrid) {
          this.takeColumnValue(event);
          if (this.boundView?.filter?.hasConditions()) {
            this.disableWithoutRow(rowCount < 1);
          }
        }
        break;
      case OxBindingEventType.RowAdded:
        if (event.currentRow) {
          if (!this.objectModel.isEmbeddedOnGrid) {
            this.takeColumnValue(event);
          }
          this.disableWithoutRow(false);
        }
        break;
      case OxBindingEventType.RowReplaced:
        if (event.currentRow || event.isRowCountChanged) {
          this.takeColumnValue(event);
          this.disableWithoutRow(rowCount < 1);
        }
        break;
      case OxBindingEventType.Rollback:
        this.takeColumnValue(event);
        if (event.isRowCountChanged) {
          this.disableWithoutRow(!this.boundView?.count);
        }
        break;
      case OxBindingEventType.RowDeleted:
        if (event.currentRow) {
          this.takeColumnValue(event);
        }
        if (!this.boundView?.count) {
          this.disableWithoutRow(true);
        }
        break;
      case OxBindingEventType.ViewAdded:
      case OxBindingEventType.ViewLoaded:
        this.setInitialBindingValue(
          event.event === OxBindingEventType.ViewLoaded && event.oldRowCount !== 0,
        );
        this.placeFocusInView();
        break;
      case OxBindingEventType.RowRule:
        if (event.rowRuleEventType === OxRowRuleEventType.Action) {
          this.applyRowRules([event]);
        }
        break;
    }
  }

  private placeFocusInView(): void {
    if (!this.isDesignMode && this.oxComponentShared.focusOnViewLoaded) {
      this.oxComponentShared.zone.runOutsideAngular(() =>
        setTimeout(() => this.oxComponentShared.viewService?.setFocus()),
      );
    }
  }

  /** Takes over what row rules say about the bound column, or about the whole row. */
  applyRowRules(events: readonly OxBindingEvent[]): void {
    const column = this.getParsedBinding()?.column?.toLowerCase();
    for (const event of events) {
      const data = rowRuleActionData(event);
      const kind = data?.action.dataActionKind;
      if (kind === OxRowRuleActionKind.control && event.column?.toLowerCase() === column) {
        this.applyStatusAction(
          (data!.action as { statusAction?: OxRowRuleStatusAction }).statusAction,
          data!.result,
        );
      } else if (kind === OxRowRuleActionKind.disableRow) {
        const state = this.boundView?.getDataRowRuleState();
        const isExcepted = state?.disabledExceptColumns?.some(
          (excepted) => excepted.toLowerCase() === column,
        );
        this.setStateProperty(
          OxStateProperty.disabled,
          OxStateSource.rowRuleDisableRow,
          !!state?.disabledRow && !isExcepted,
          true,
        );
      }
    }
  }

  /** The same as `applyRowRules`. */
  applyRowRuleBindingEvents(events: readonly OxBindingEvent[]): void {
    this.applyRowRules(events);
  }

  private applyStatusAction(action: OxRowRuleStatusAction | undefined, result: boolean): void {
    const state = action === undefined ? undefined : ruledStates[action];
    const statusClass = action === undefined ? undefined : statusClasses[action];
    if (state) {
      this.setStateProperty(state, OxStateSource.rowRule, result, true);
    } else if (statusClass) {
      this.setStateProperty(
        OxStateProperty.status,
        OxStateSource.rowRule,
        result && statusClass,
        true,
      );
    }
  }

  // Events

  /** Makes the component and its binding the current ones of the data model. */
  setAsCurrentOnModelService(): void {
    const binding = this.getParsedBinding();
    if (this.dataModel && binding) {
      this.dataModel.setCurrentComponent(this);
      this.dataModel.setCurrentBinding(binding, this.dataModel.getPreviousComponent(), this);
    }
  }

  override oxEventHandler(eventId: string, event?: unknown, outputName?: string): void {
    if (eventId === 'oxOnFocus' && !this.preventBlurByViewChange()) {
      const item = event as ItemFocusEvent | undefined;
      const binding =
        item?.eventId === 'onFocusDataItem' && item.binding
          ? OxBindingService.parseBinding(item.binding)
          : this.getParsedBinding();
      if (this.dataModel && binding) {
        if (!this.internalComponent()) {
          this.dataModel.setCurrentComponent(this);
        }
        this.dataModel.setCurrentBinding(
          binding,
          this.dataModel.getPreviousComponent(),
          this,
          (state) => {
            if (state === OxViewChangeState.Changed || state === OxViewChangeState.Unchanged) {
              this.processOxEvent(eventId, event, outputName);
            }
          },
          true,
        );
        return;
      }
    }
    this.processOxEvent(eventId, event, outputName);
  }

  /**
   * Raises an event. A burst of clicks counts as its first one; the clicks of a bound component wait
   * for the user's earlier actions and are dropped when one of these was refused.
   */
  protected processOxEvent(eventId: string, event: unknown, outputName?: string): void {
    const isClick = eventId === 'oxOnClick' && !!event && !(event as ClickEvent).isNavEvent;
    const mustWait = this.isValidProcessOxEvent(eventId, event);
    if (!isClick && !mustWait) {
      this.raise(eventId, event, outputName);
      return;
    }
    const now = Date.now();
    if (now - (this.lastClicks.get(eventId) ?? -Infinity) < clickInterval) {
      return;
    }
    this.lastClicks.set(eventId, now);
    if (!this.dataModel || (!mustWait && !this.getOxBinding())) {
      this.raise(eventId, event, outputName);
      return;
    }
    this.dataModel.runUIChangeEvent(
      { eventType: 'component-event-notify', data: { component: this, eventId, event } },
      (cancelled) => {
        if (cancelled) {
          this.stopPropagation(event);
        } else {
          this.raise(eventId, event, outputName);
        }
      },
    );
  }

  private raise(eventId: string, event: unknown, outputName?: string): void {
    this.onOxUIEventReady(eventId, event, outputName);
    this.onOxUIEventReadySpecialBehavior(eventId, event);
  }

  /** Runs when an event may reach its handlers; controls add their own steps here. */
  protected onOxUIEventReady(eventId: string, event: unknown, outputName?: string): void {
    super.oxEventHandler(eventId, event, outputName);
  }

  protected onOxUIEventReadySpecialBehavior(eventId: string, _event: unknown): void {
    if (eventId === 'oxOnPopupOpen') {
      this.setAsCurrentOnModelService();
    }
  }
}
