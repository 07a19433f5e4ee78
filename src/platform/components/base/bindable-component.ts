import { Directive, Input } from '@angular/core';
import type { OnDestroy, OnInit } from '@angular/core';
import { OxStateProperty, OxStateSource } from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxRowRuleClass } from '@platform/core/enums/data-enums';
import type { OxBoundControlPort } from '@platform/core/ports/bound-control-port';
import type { OxBindingEvent, OxParsedBinding } from '@platform/data/binding/binding-event';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { dataLayer } from '@platform/data/data-layer';
import type { OxModelUpdateOn } from '@platform/data/data-model-config-service';
import type { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxColumnMeta } from '@platform/data/tables/table-change';
import { OxViewChangeState } from '@platform/data/views/view-change';
import { BoundColumn } from './bound-column';
import { OxDesignableComponent } from './designable-component';
import type { OxDesignableModel } from './designable-component';
import { ModelField } from './model-field';

export interface OxBindableModel extends OxDesignableModel {
  /** The view and column that the component is tied to. */
  oxBinding?: string;
  /** When a typed value is taken over. */
  updateOn?: OxModelUpdateOn;
  /** The debounce, in milliseconds, of incoming values when `updateOn` is "change". */
  oxBindingValueDebounceTime?: number;
  /** Whether the control stays enabled while its view has no row, to enter a key. */
  isKeyField?: boolean;
}

type Flag = OxStateProperty.disabled | OxStateProperty.readonly | OxStateProperty.required;

/** A click on the way to its handler. */
interface ClickEvent extends Partial<Event> {
  isNavEvent?: boolean;
}

/** The focus event of an item that has a binding of its own. */
interface ItemFocusEvent {
  eventId?: string;
  binding?: string;
}

const defaultDebounceTime = 200;
/** Clicks that follow another one sooner, in milliseconds, belong to it. */
const clickInterval = 100;

/**
 * A component that can be bound to a column of a data view. It follows the value in the current row, the
 * column's settings, and what row rules say. Taking the focus makes its binding the current one, and
 * its clicks wait for the user's earlier actions.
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
  implements OnInit, OnDestroy, OxBoundControlPort
{
  @Input() @ModelField() oxBindingValueDebounceTime?: number;

  /** How an inner input takes its value over, in the form that forms understand. */
  readonly modelUpdateOptions: { updateOn: OxModelUpdateOn } = { updateOn: 'blur' };
  /** Whether the control shows the column's values; its own writes are not affected. */
  writeValueToBinding = true;
  /** Set by value controls: only they take column values. */
  protected valueModel?: TModel;
  private boundColumn?: BoundColumn;
  /** The column that is being followed. */
  private followedColumn?: BoundColumn;
  /** When each kind of click, or each entry of a menu, was pressed last. */
  private readonly lastClicks = new Map<unknown, number>();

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
    if (binding === this.objectModel.oxBinding) {
      return;
    }
    const { settings } = dataLayer;
    if (binding && settings && !this.objectModel.updateOn) {
      this.modelUpdateOptions.updateOn = settings.modelUpdateOn;
    }
    this.objectModel.oxBinding = binding;
    if (this.ngAfterViewInitCompleted) {
      this.registerBinding();
    }
  }

  /** The column that the component is bound to, if it is. */
  protected get column(): BoundColumn | undefined {
    const text = this.objectModel.oxBinding || undefined;
    if (text !== this.boundColumn?.text) {
      this.boundColumn = text === undefined ? undefined : new BoundColumn(text, this);
    }
    return this.boundColumn;
  }

  /** The binding in its parts, or nothing when the component is unbound. */
  getParsedBinding(): OxParsedBinding | undefined {
    return this.column?.binding;
  }

  /** The data model, once a screen that binds data has brought it along. */
  protected get dataModel(): OxDataViewModelService | undefined {
    return dataLayer.model;
  }

  @Input()
  get modelUpdateOn(): OxModelUpdateOn | undefined {
    return this.objectModel.updateOn;
  }

  set modelUpdateOn(updateOn: OxModelUpdateOn | undefined) {
    this.objectModel.updateOn = updateOn;
    this.modelUpdateOptions.updateOn = updateOn ?? this.modelUpdateOptions.updateOn;
  }

  /** Whether a column value has been taken from a row. */
  protected get initialBindingValueSet(): boolean {
    return !!this.column?.hasGivenValue;
  }

  /** Whether the component shows the column's values. */
  get takesColumnValues(): boolean {
    return !!this.valueModel && this.writeValueToBinding;
  }

  /** Whether a value that the user entered for the present record is still on its way there. */
  get isWriting(): boolean {
    return false;
  }

  get bindingValueDebounceTimeValue(): number {
    if (this.modelUpdateOptions.updateOn !== 'change') {
      return 0;
    }
    const ownTime = this.objectModel.oxBindingValueDebounceTime;
    const { settings } = dataLayer;
    return ownTime || (settings?.bindingEventValueDebounceTime ?? ownTime ?? defaultDebounceTime);
  }

  // States

  @Input()
  get isKeyField(): boolean | undefined {
    return this.objectModel.isKeyField;
  }

  set isKeyField(isKeyField: boolean | undefined) {
    this.objectModel.isKeyField = !!isKeyField;
    this.column?.disableWithoutRow();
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

  /** Whether a row rule keeps the value as it is. */
  protected get isLockedByRule(): boolean {
    const { rowRule, rowRuleDisableRow } = OxStateSource;
    return [OxStateProperty.disabled, OxStateProperty.readonly].some(
      (property) =>
        !!this.stateProperties.get(property, rowRule) ||
        !!this.stateProperties.get(property, rowRuleDisableRow),
    );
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

  private resolveFlag(property: Flag): boolean {
    return this.getStateProperty(property, this.objectModel[property], false, false);
  }

  /** Stores a flag; true when there was another value before. */
  private replaceFlag(property: Flag, value: boolean | undefined): boolean {
    const model = this.objectModel as OxBindableModel;
    const previous = model[property];
    model[property] = value;
    return previous !== undefined && previous !== value;
  }

  // What controls may override

  /** Takes a value that comes from the binding. */
  setValue(_value: unknown, _force?: boolean, _bindingEvent?: OxBindingEvent): void {}

  /**
   * Takes what is still being typed, if anything, as it happens when the user leaves the control. Also
   * called when another record has come already, which may lock the control.
   */
  takeTyped(): void {}

  /** Shows the value in place of what is still being typed, and closes what it is chosen from. */
  dropTyped(): void {}

  override setModelUpdateOptions(): void {
    const updateOn = this.objectModel.updateOn ?? dataLayer.settings?.modelUpdateOn;
    if (updateOn) {
      this.modelUpdateOptions.updateOn = updateOn;
    }
  }

  /** Receives the settings of the bound column. */
  vSetupColumn(_column: OxColumnMeta): void {}

  protected vOnDisableChange(_disabled: boolean | undefined): void {}

  protected vOnRequiredChange(_required: boolean | undefined): void {}

  protected vOnReadonlyChange(_readonly: boolean | undefined): void {}

  /** Runs at the end of every registration, bound or not. */
  protected vOnRegisterBinding(): void {}

  protected vOnInitialBindingValue(): void {}

  /** Whether an event other than a click has to wait for the user's earlier actions. */
  protected isValidProcessOxEvent(_eventId: string, _event: unknown): boolean {
    return false;
  }

  // Following the column

  override ngOnInit(): void {
    this.registerBinding();
    super.ngOnInit();
    this.subscribeToClickEvents();
  }

  override ngOnDestroy(): void {
    this.dataModel?.checkOnDestroy(this);
    this.followedColumn?.leave();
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
    const isOther = key === 'oxBinding' && this.column !== this.followedColumn;
    if (isOther && this.ngAfterViewInitCompleted) {
      this.registerBinding();
    }
  }

  registerBinding(): void {
    if (this.followedColumn && this.followedColumn !== this.column) {
      // What is being typed belongs to the former column.
      this.takeTyped();
      this.dropTyped();
    }
    this.followedColumn?.leave();
    this.followedColumn = this.column;
    if (this.column) {
      this.setInitialBindingValue();
      this.setElementOxBinding();
      this.column.follow();
    }
    this.vOnRegisterBinding();
  }

  /** Names the binding at the host element. */
  setElementOxBinding(): void {
    this.elementReference.nativeElement.setAttribute('ox-binding', this.getOxBinding() ?? '');
  }

  /** Takes value, column settings and states from the view as it is now. */
  setInitialBindingValue(forceWhenEmpty = false): void {
    this.column?.readView(forceWhenEmpty);
    this.vOnInitialBindingValue();
  }

  /** Reacts to whatever happens in the view, but for new values. */
  bindingEventsHandler(event: OxBindingEvent): void {
    this.column?.takeEvent(event);
  }

  /** Takes over what row rules say about the bound column, or about the whole row. */
  applyRowRules(events: readonly OxBindingEvent[]): void {
    this.column?.giveRuledStates(events);
  }

  /** The same as `applyRowRules`. */
  applyRowRuleBindingEvents(events: readonly OxBindingEvent[]): void {
    this.applyRowRules(events);
  }

  // The user's actions

  /** Makes the component and its binding the current ones of the data model. */
  setAsCurrentOnModelService(): void {
    const { dataModel } = this;
    const binding = this.getParsedBinding();
    if (dataModel && binding) {
      dataModel.setCurrentComponent(this);
      dataModel.setCurrentBinding(binding, dataModel.getPreviousComponent(), this);
    }
  }

  override oxEventHandler(eventId: string, event?: unknown, outputName?: string): void {
    const { dataModel } = this;
    const takesFocus = eventId === 'oxOnFocus' && !this.preventBlurByViewChange();
    const binding = takesFocus ? this.bindingOfFocus(event) : undefined;
    if (!dataModel || !binding) {
      this.processOxEvent(eventId, event, outputName);
      return;
    }
    if (!this.internalComponent()) {
      dataModel.setCurrentComponent(this);
    }
    const proceed = (state: OxViewChangeState) => {
      if (state === OxViewChangeState.Changed || state === OxViewChangeState.Unchanged) {
        this.processOxEvent(eventId, event, outputName);
      }
    };
    dataModel.setCurrentBinding(binding, dataModel.getPreviousComponent(), this, proceed, true);
  }

  private bindingOfFocus(event: unknown): OxParsedBinding | undefined {
    const item = event as ItemFocusEvent | undefined;
    return item?.eventId === 'onFocusDataItem' && item.binding
      ? OxBindingService.parseBinding(item.binding)
      : this.getParsedBinding();
  }

  /** Begins to listen to clicks: the next one counts, however soon it follows another. */
  subscribeToClickEvents(): void {
    this.lastClicks.clear();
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
    // The time of the press itself: a busy page hears of it late, and of the next one at once.
    const pressTime = (event as ClickEvent | undefined)?.timeStamp;
    // An entry of a menu comes without one; two different entries are no burst.
    const [pressed, time] =
      pressTime === undefined ? [event, performance.now()] : [eventId, pressTime];
    if (time - (this.lastClicks.get(pressed) ?? -Infinity) < clickInterval) {
      return;
    }
    this.lastClicks.set(pressed, time);
    if (!this.dataModel || (!mustWait && !this.column)) {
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
