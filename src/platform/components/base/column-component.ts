/*
 * Ties a component to a data view column through the shared stream of binding events. Registration
 * reads the view's present state once, then subscribes: value changes pass through a debounce to
 * `setValue`, while other events reach `bindingEventsHandler` undelayed. Flags such as disabled
 * combine the model's own value with states filed under a source, so those that came from the view
 * can be cleared when the binding ends. Each registration ends the previous one first; before the
 * view is initialised, a new binding is only stored, and `ngOnInit` registers what is there by
 * then.
 */
import { Directive, Input } from '@angular/core';
import type { OnDestroy, OnInit } from '@angular/core';
import { debounceTime, filter } from 'rxjs';
import type { Subscription } from 'rxjs';
import { OxStateProperty, OxStateSource } from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxRowRuleClass, OxRowRuleEventType } from '@platform/core/enums/data-enums';
import { OxEvents } from '@platform/core/events';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent, OxParsedBinding } from '@platform/data/binding/binding-event';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { dataLayer } from '@platform/data/data-layer';
import type {
  OxDataModelConfigService,
  OxModelUpdateOn,
} from '@platform/data/data-model-config-service';
import type { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxColumnMeta } from '@platform/data/tables/table-change';
import type { OxDataView } from '@platform/data/views/data-view';
import { OxDesignableComponent } from './designable-component';
import type { OxDesignableModel } from './designable-component';
import { takeRowRuleStates } from './row-rule-states';

/**
 * The accessors of the component read and write these fields directly, so a binding put on the
 * model and one given through an input are the same value.
 */
export interface OxColumnModel extends OxDesignableModel {
  /** The view and column that the component is tied to. */
  oxBinding?: string;
  /** When a typed value is taken over. */
  updateOn?: OxModelUpdateOn;
  /** The debounce, in milliseconds, of incoming values when `updateOn` is "change". */
  oxBindingValueDebounceTime?: number;
  /** Whether the control stays enabled while its view has no row, to enter a key. */
  isKeyField?: boolean;
}

/**
 * Milliseconds, used when neither the component nor the data settings name a time. It has an
 * effect only while `updateOn` is "change", as other modes do not wait for a time.
 */
const defaultDebounceTime = 200;

/**
 * A component that follows one column of a data view: the value in the current row, the column's
 * settings, and what row rules say about it.
 */
@Directive({
  host: {
    '[class.ox-row-rule-error]': 'isError',
    '[class.ox-row-rule-warning]': 'isWarning',
    '[class.ox-row-rule-info]': 'isInfo',
    '[class.ox-row-rule-success]': 'isSuccess',
  },
})
export abstract class OxColumnComponent<TModel extends OxColumnModel = OxColumnModel>
  extends OxDesignableComponent<TModel>
  implements OnInit, OnDestroy
{
  /** How an inner input takes its value over, in the form that forms understand. */
  readonly modelUpdateOptions: { updateOn: OxModelUpdateOn } = { updateOn: 'blur' };
  /** Whether the control shows the column's values; its own writes are not affected. */
  writeValueToBinding = true;
  /**
   * Turns true once a view with rows has given its value to a component that takes column values.
   * An empty view leaves it as it is, and nothing in this class sets it back.
   */
  protected initialBindingValueSet = false;
  /** Set by value controls: only they take column values. */
  protected valueModel?: TModel;
  /**
   * The last parsed binding together with its text, which tells whether the parts are still
   * current.
   */
  private parsedBinding?: { text: string; binding: OxParsedBinding };
  /**
   * The binding text at the last registration. It can differ from the model's text for a while,
   * which is how a change in the model is noticed, and it tells whether there are states to clear.
   */
  private registeredBinding?: string;
  /**
   * Stands in when neither the model nor the data settings give a debounce time; it is kept at 0
   * or above.
   */
  private fallbackDebounceTime = defaultDebounceTime;
  private bindingSubscription?: Subscription;
  private valueSubscription?: Subscription;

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

  /**
   * The same text again does nothing, so subscriptions and states survive a repeated input. With a
   * new binding, the data settings fill in only what the model leaves open: a model with its own
   * `updateOn` keeps it. Removing the binding skips those defaults but still registers, which ends
   * the old following.
   */
  setOxBinding(binding: string | undefined): void {
    const model = this.objectModel;
    if (binding === model.oxBinding) {
      return;
    }
    if (binding) {
      const settings = this.dataSettings;
      if (!model.updateOn && settings?.modelUpdateOn) {
        this.modelUpdateOptions.updateOn = settings.modelUpdateOn;
      }
      if (!model.oxBindingValueDebounceTime) {
        this.fallbackDebounceTime = Math.max(
          0,
          settings?.bindingEventValueDebounceTime ?? defaultDebounceTime,
        );
      }
    }
    model.oxBinding = binding;
    // Until then storing is enough during setup, because `ngOnInit` registers the binding it finds
    // in the model.
    if (this.ngAfterViewInitCompleted) {
      this.registerBinding();
    }
  }

  /** The binding in its parts, or nothing when the component is unbound. */
  getParsedBinding(): OxParsedBinding | undefined {
    const text = this.objectModel.oxBinding;
    if (!text) {
      return undefined;
    }
    // Comparing the text on each call means that a binding changed directly in the model is parsed
    // anew, without any notice. While the text stays the same, callers get the same object.
    if (this.parsedBinding?.text !== text) {
      this.parsedBinding = { text, binding: OxBindingService.parseBinding(text) };
    }
    return this.parsedBinding.binding;
  }

  @Input()
  get modelUpdateOn(): OxModelUpdateOn | undefined {
    return this.objectModel.updateOn;
  }

  set modelUpdateOn(updateOn: OxModelUpdateOn | undefined) {
    this.objectModel.updateOn = updateOn;
    // The options object is changed in place, so whoever holds it sees the new mode. Undefined
    // clears the model's choice but keeps the mode in use: after "change", undefined leaves
    // "change".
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

  /**
   * Gives 0 for modes other than "change". Otherwise the model's time comes first, then the data
   * settings, then the fallback. A model time of 0 counts as not given: with 0 in the model and
   * 300 in the settings, the result is 300. Registration reads this once, so a later change
   * applies from the next registration on.
   */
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
    return dataLayer.model;
  }

  /**
   * Looked up afresh on each call, since the view may appear after the component has registered.
   * Undefined when there is no binding, no view name in it, or no data model yet.
   */
  protected get boundView(): OxDataView | undefined {
    const binding = this.getParsedBinding();
    return binding?.view ? this.dataModel?.view(binding) : undefined;
  }

  /** The record that the component shows. */
  protected get shownRow(): OxDataRow | undefined {
    return this.boundView?.dataRow();
  }

  private get dataSettings(): OxDataModelConfigService | undefined {
    return dataLayer.settings;
  }

  // States

  @Input()
  get isKeyField(): boolean | undefined {
    return this.objectModel.isKeyField;
  }

  set isKeyField(isKeyField: boolean | undefined) {
    // Must be stored before the call below, which reads it back. Turning it on lifts the disabled
    // state; turning it off disables the component only if it is bound and its view has no rows.
    this.objectModel.isKeyField = !!isKeyField;
    this.disableWithoutRow(!isKeyField && !!this.getOxBinding() && !this.boundView?.count);
  }

  @Input()
  override get disabled(): boolean {
    return this.resolveFlag(OxStateProperty.disabled);
  }

  override set disabled(disabled: boolean | undefined) {
    // The hooks run only when a defined value is replaced by a different one, so the first
    // assignment is stored silently.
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

  /**
   * Hands the model's own flag to the state lookup along with the property, so what the getters
   * return can differ from what was last assigned.
   */
  private resolveFlag(property: OxStateProperty): boolean {
    return this.getStateProperty(property, this.objectModel[property], false, false);
  }

  /** Stores a flag; true when there was another value before. */
  private replaceFlag(property: OxStateProperty, value: boolean | undefined): boolean {
    const model = this.objectModel as OxColumnModel;
    const previous = model[property];
    model[property] = value;
    return previous !== undefined && previous !== value;
  }

  /**
   * Files the result under the `keyField` source, apart from the model's own flag, so that ending
   * the registration can clear it. A key field gets false even without a row: `true && !true`.
   */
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

  /**
   * The component's own mode goes before that of the data settings. With neither, the present mode
   * stays, which is "blur" at first.
   */
  override setModelUpdateOptions(): void {
    const updateOn = this.objectModel.updateOn ?? this.dataSettings?.modelUpdateOn;
    if (updateOn) {
      this.modelUpdateOptions.updateOn = updateOn;
    }
  }

  /** Receives the settings of the bound column. */
  protected vSetupColumn(_column: OxColumnMeta): void {}

  protected vOnDisableChange(_disabled: boolean | undefined): void {}

  protected vOnRequiredChange(_required: boolean | undefined): void {}

  protected vOnReadonlyChange(_readonly: boolean | undefined): void {}

  /** Runs at the end of every registration, bound or not. */
  protected vOnRegisterBinding(): void {}

  protected vOnInitialBindingValue(): void {}

  // Following the view

  override ngOnInit(): void {
    this.registerBinding();
    super.ngOnInit();
  }

  override ngOnDestroy(): void {
    this.endRegistration();
    super.ngOnDestroy();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    // The model, or its owner, may have brought another binding.
    if (
      key === 'oxBinding' &&
      this.ngAfterViewInitCompleted &&
      current !== this.registeredBinding
    ) {
      this.registerBinding();
    }
  }

  registerBinding(): void {
    // Has to come before `registeredBinding` is overwritten, because it decides by the old text
    // whether states must be cleared.
    this.endRegistration();
    this.registeredBinding = this.getOxBinding();
    const binding = this.getParsedBinding();
    if (binding) {
      // Reads the view before subscribing, as events tell only of later changes. If the view is
      // not there yet, its `ViewAdded` or `ViewLoaded` event repeats this step.
      this.setInitialBindingValue();
      this.elementReference.nativeElement.setAttribute('ox-binding', this.getOxBinding() ?? '');
      const events = this.oxComponentShared.oxEvents.on<OxBindingEvent>(OxEvents.OxBinding);
      // Decided once for each registration: a component that starts taking column values later
      // gets no value changes until it registers again.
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
      // Has no debounce, so a change of row or a rule takes effect at once, even while a value
      // change is still waiting in the other subscription.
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

  /**
   * Can be called repeatedly. On the first registration there is no earlier binding, so states set
   * before it are kept.
   */
  private endRegistration(): void {
    this.valueSubscription?.unsubscribe();
    this.bindingSubscription?.unsubscribe();
    if (this.registeredBinding) {
      // What its view and rules said counts no longer.
      const { keyField, rowRuleDisableRow, rowRule } = OxStateSource;
      this.stateProperties.clear([keyField, rowRuleDisableRow, rowRule]);
    }
  }

  private get takesColumnValues(): boolean {
    return !!this.valueModel && this.writeValueToBinding;
  }

  /**
   * Reads the value from the view rather than from the event, which is only passed on to
   * `setValue`. Without a view the control keeps what it has. A view implies a parsed binding, so
   * the assertion below holds.
   */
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
      // Comes before the disabling because it may turn the component into a key field. For a key
      // column in a view with 0 rows, the component then stays enabled so that a key can be
      // entered.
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
    // Names match regardless of case, so a binding to "name" finds the column "Name". A binding
    // without a column finds none, and the settings are left alone.
    const name = Object.keys(columns).find((candidate) => candidate.toLowerCase() === wanted);
    const column = name === undefined ? undefined : columns[name];
    if (!column) {
      return;
    }
    // A column without a caption leaves the control's own label.
    if (column.caption) {
      this.objectModel.labelText = column.caption;
    }
    // A component that was explicitly set to false stays so; only an undecided one takes over the
    // column's key role.
    if (column.isKeyField && this.isKeyField !== false) {
      this.isKeyField = true;
    }
    this.vSetupColumn(column);
  }

  bindingEventsHandler(event: OxBindingEvent): void {
    // The count in the event goes before the view's own, and with neither the view counts as
    // empty.
    const rowCount = event.rowCount ?? this.boundView?.count ?? 0;
    switch (event.event) {
      case OxBindingEventType.RowChanged:
        if (this.takesColumnValues && !this.objectModel.isEmbeddedOnGrid) {
          this.takeColumnValue(event);
          // Moving between rows touches the disabled state only when the view is filtered;
          // otherwise it stays as it was.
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
          // Applies to components embedded on a grid too, although they skip the value: there is
          // now a row to edit.
          this.disableWithoutRow(false);
        }
        break;
      case OxBindingEventType.RowReplaced:
        // A changed row count matters even without a current row: if the replacement leaves 0
        // rows, the component is disabled.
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
        // Checked even when another row than the current one was deleted. As long as rows remain,
        // the state is not touched.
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
      // The timer lets the present event handling finish before the focus moves, and starting it
      // outside the Angular zone keeps it from triggering change detection.
      this.oxComponentShared.zone.runOutsideAngular(() =>
        setTimeout(() => this.oxComponentShared.viewService?.setFocus()),
      );
    }
  }

  /** Takes over what row rules say about the bound column, or about the whole row. */
  applyRowRules(events: readonly OxBindingEvent[]): void {
    const column = this.getParsedBinding()?.column;
    const rowState = this.boundView?.getDataRowRuleState();
    takeRowRuleStates(events, column, rowState, (property, source, value) =>
      this.setStateProperty(property, source, value, true),
    );
  }

  /** The same as `applyRowRules`. */
  applyRowRuleBindingEvents(events: readonly OxBindingEvent[]): void {
    this.applyRowRules(events);
  }
}
