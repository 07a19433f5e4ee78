import { Directive, EventEmitter, Input, Output } from '@angular/core';
import type { ControlValueAccessor } from '@angular/forms';
import { ReplaySubject } from 'rxjs';
import type { OxModelChangeKind, OxStateProperty } from '@platform/core/enums/control-enums';
import { OxBindingSourceType } from '@platform/core/enums/data-enums';
import { isCancelObject } from '@platform/core/utils/types';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { OxBindableComponent } from './bindable-component';
import type { OxBindableModel } from './bindable-component';
import type { OxComponentEventArgs, OxComponentEventHandler } from './component-model';
import type { EditAction, Entry } from './entry';
import { ModelField } from './model-field';
import { isSameValue } from './same-value';

export interface OxValueModel<TValue = any> extends OxBindableModel {
  value?: TValue;
  /** The name of the inner input. */
  name?: string;
  /** What screen readers call a control that shows no label of its own. */
  ariaLabel?: string;
  /** Whether the host element shows the value in its attribute "ox-value". */
  displayAttrValue?: boolean;
  /** Handles the help icon; with it an unbound control has one. */
  oxOnHelpClick?: OxComponentEventHandler;
  oxOnFocus?: OxComponentEventHandler;
  oxOnBlur?: OxComponentEventHandler;
  oxOnValueChange?: OxComponentEventHandler;
}

/**
 * A control that holds a value: usable as a two-way form value, and bound to a column. What the user
 * enters is written into the record that was shown, by `writeToColumn`, and is taken back when
 * somebody refuses it.
 */
@Directive({
  host: {
    '[attr.ox-value]': 'attributeValue',
    // The name belongs to the element that the user reaches.
    '[attr.aria-label]': 'null',
  },
})
export abstract class OxValueComponent<TModel extends OxValueModel = OxValueModel>
  extends OxBindableComponent<TModel>
  implements ControlValueAccessor
{
  @Input() @ModelField() name?: string;
  @Input() @ModelField() displayAttrValue?: boolean;
  @Input('aria-label') @ModelField() ariaLabel?: string;

  @Output() readonly oxOnFocus = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnBlur = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnValueChange = new EventEmitter<OxComponentEventArgs<OxValueModel>>();
  @Output() readonly oxOnHelpClick = new EventEmitter<OxComponentEventArgs>();

  /** Whether a new value of a bound control is taken at once instead of waiting for its turn. */
  protected disableEventQueueOnSetValue = false;
  protected onChange: (value: unknown) => void = () => undefined;
  protected onTouched: () => void = () => undefined;
  /** What is in the control's box and hasn't been taken yet. */
  protected entry?: Entry;
  /** What was taken last, until its column has it. */
  private sentEntry?: Entry;
  /** Whether the form has got past its start, at which it says "nothing" without meaning it. */
  private isFormStarted = false;

  @Input()
  get value(): TModel['value'] {
    return this.objectModel.value;
  }

  set value(value: TModel['value']) {
    const entry = this.beginEntry();
    this.entry = undefined;
    if (!isSameValue(value, this.newestValueFor(entry))) {
      if (entry.column && this.dataModel && !this.disableEventQueueOnSetValue) {
        this.setValueBindingComponent(value, entry);
      } else {
        this.takeValue(value);
        this.setValueToBinding();
      }
    }
    this.showValue();
  }

  /** Something that is entered for a record, the one shown if no other is named. */
  protected createEntry(dataRow = this.column?.row): Entry {
    return { column: this.column, dataRow, modelValue: this.objectModel.value };
  }

  /** What the user is entering; to be called with each letter, and each pick that isn't taken yet. */
  beginEntry(): Entry {
    return (this.entry ??= this.createEntry());
  }

  /** The value that was taken last, which may still wait for its turn. */
  protected get newestValue(): unknown {
    return this.newestValueFor(this.entry ?? this.createEntry());
  }

  private newestValueFor(entry: Entry): unknown {
    const edit = this.findWaitingEdit(entry);
    return edit ? edit.value : this.objectModel.value;
  }

  /** What was taken last, if it waits for its turn and is meant for the same place as the entry. */
  private findWaitingEdit({ column, dataRow }: Entry): EditAction['data'] | undefined {
    const { sentEntry } = this;
    const isSamePlace =
      sentEntry?.column === column && (!column || column.isSameRecord(sentEntry?.dataRow, dataRow));
    return isSamePlace ? sentEntry?.action?.data : undefined;
  }

  override get isTyping(): boolean {
    return !!this.entry;
  }

  override get isWriting(): boolean {
    return !!this.sentEntry && this.isShown(this.sentEntry);
  }

  override ngOnInit(): void {
    this.objectModel.supportsFocus ??= true;
    this.valueModel = this.objectModel;
    super.ngOnInit();
  }

  override ngOnDestroy(): void {
    // No blur tells of a box that goes while its user looks at another window.
    if (this.column) {
      this.takeTyped();
    }
    super.ngOnDestroy();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (key === 'value') {
      if (this.entry && !isSameValue(current, this.entry.modelValue)) {
        this.entry = undefined;
      }
      this.showValue();
    } else if (key === 'disabled' || key === 'readonly') {
      this.endUseWhenInactive();
    }
  }

  override onStateChange(property: OxStateProperty): void {
    super.onStateChange(property);
    this.endUseWhenInactive();
  }

  /** Nothing can be chosen or typed any more. Only what a rule locks loses what was being typed. */
  private endUseWhenInactive(): void {
    if (!this.ngAfterViewInitCompleted || !this.inactive()) {
      return;
    }
    // The page may be being drawn, and a former record still gets what was typed for it.
    void Promise.resolve().then(() => {
      if (this.isLockedByRule) {
        this.column?.giveValue();
        this.dropTyped();
      } else if (this.inactive()) {
        this.closePopup();
      }
    });
  }

  // Two-way form value

  registerOnChange(onChange: (value: unknown) => void): void {
    this.onChange = onChange;
  }

  registerOnTouched(onTouched: () => void): void {
    this.onTouched = onTouched;
  }

  writeValue(value: TModel['value']): void {
    // At its start a form says "nothing", which must not empty a bound column.
    if (!this.isFormStarted && this.column && (value === null || value === undefined)) {
      setTimeout(() => this.endFormStart());
      return;
    }
    this.isFormStarted = true;
    const ownValue = this.valueFromForm(value);
    if (!isSameValue(ownValue, this.newestValue)) {
      this.entry = undefined;
      this.replaceWaitingValue(ownValue, this.createEntry());
      this.objectModel.value = ownValue;
      this.setValueToBinding();
    }
    this.showValue();
  }

  /** The control's own value for one that the form gives. */
  protected valueFromForm(value: unknown): TModel['value'] {
    return value;
  }

  /** A form that has no value of its own gets that of the column. */
  private endFormStart(): void {
    if (!this.isFormStarted) {
      this.isFormStarted = true;
      if (this.initialBindingValueSet) {
        this.onChange(this.objectModel.value);
      }
    }
  }

  override dropTyped(): void {
    this.entry = undefined;
    this.closePopup();
    this.showValue();
  }

  /** Closes the list or calendar that the value is chosen from. */
  protected closePopup(): void {}

  /** Tells the form that the user has been here. */
  onBlur(): void {
    this.onTouched();
  }

  // What controls may override

  /** The value as the control shows it. */
  getNativeValue(): unknown {
    return this.value;
  }

  /** Runs after a new value was accepted or refused, with the value that counts now. */
  protected onSetValueBindingComponent(_value: unknown, _cancelled: boolean): void {}

  /**
   * Shows the newest value in the inner control, but for what the user is entering there. Also called
   * when the value is the one before, since the inner control may still show what the user entered.
   */
  protected showValue(): void {}

  protected canSetValueToBinding(_value: unknown): boolean {
    return true;
  }

  /**
   * Runs just before a value goes to its column, with the record it is meant for. What it returns is
   * called when the column doesn't take the value.
   */
  protected vSetValueToBinding(_value: unknown, _dataRow?: OxDataRow): (() => void) | void {}

  /** What the record's column gets for a value, or the cancel object when there is nothing to write. */
  protected vGetValueForBinding(value: unknown, _dataRow?: OxDataRow): unknown {
    return value;
  }

  /** The control's own value for one of the column. */
  protected valueFromColumn(value: unknown): TModel['value'] {
    return this.valueFromForm(value);
  }

  /** Stores a value that comes from the binding. */
  protected vSetValueFromBinding(
    value: unknown,
    _force?: boolean,
    _bindingEvent?: OxBindingEvent,
  ): void {
    this.objectModel.value = this.valueFromColumn(value);
  }

  /** False refuses a value that comes from the binding. */
  protected vValidateSetValue(
    _value: unknown,
    _force?: boolean,
    _bindingEvent?: OxBindingEvent,
  ): boolean | void {}

  // From the binding to the control

  override setValue(value: unknown, force = false, bindingEvent?: OxBindingEvent): void {
    if (!force && isSameValue(value, this.objectModel.value)) {
      return;
    }
    if (this.vValidateSetValue(value, force, bindingEvent) !== false) {
      this.vSetValueFromBinding(value, force, bindingEvent);
      this.onChange(this.objectModel.value);
      this.noteModelValue();
      this.showValue();
    }
  }

  /** The bound column's value in the view's current row. */
  getOxBindingValue(): unknown {
    return this.column?.value;
  }

  /** Converts a text into the control's kind of value and takes it as if the user had entered it. */
  setValueFromString(text: string): void {
    this.value = this.valueFromColumn(text);
  }

  // From the control to its column. Both steps wait for their turn among the user's actions.

  /** First the control takes what the user entered. */
  protected setValueBindingComponent(value: unknown, entry = this.createEntry()): void {
    if (this.replaceWaitingValue(value, entry)) {
      return;
    }
    const action: EditAction = {
      eventType: 'component-value-change',
      data: {
        component: this,
        value,
        oldValue: this.objectModel.value,
        dataRow: entry.dataRow,
      },
    };
    entry.action = action;
    this.sentEntry = entry;
    this.dataModel?.runUIChangeEvent(action, (cancelled) => {
      entry.action = undefined;
      if (cancelled) {
        this.giveUp(entry);
        this.onTouched();
      } else {
        this.acceptEdit(action.data.value, entry);
      }
      this.onSetValueBindingComponent(this.objectModel.value, cancelled);
    });
  }

  /** Lets a newer value have the turn of one that still waits; false when none waits for its record. */
  private replaceWaitingValue(value: unknown, entry: Entry): boolean {
    const edit = this.findWaitingEdit(entry);
    if (edit) {
      edit.value = value;
    }
    return !!edit;
  }

  /** Shows the column's value again in place of one that never got there. */
  private giveUp(entry: Entry): void {
    this.forgetSent(entry);
    if (this.isShown(entry)) {
      this.setValue(this.getOxBindingValue(), true);
    }
  }

  /** Takes the value as it is by now: a newer one may have been put there meanwhile. */
  private acceptEdit(value: unknown, entry: Entry): void {
    // What the control shows by now may belong to another record.
    if (this.isShown(entry)) {
      this.takeValue(value);
    }
    this.writeToColumn(value, entry);
    this.noteModelValue();
  }

  private noteModelValue(): void {
    if (this.entry) {
      this.entry.modelValue = this.objectModel.value;
    }
  }

  private forgetSent(entry: Entry): void {
    if (this.sentEntry === entry) {
      this.sentEntry = undefined;
    }
  }

  protected takeValue(value: unknown): void {
    this.objectModel.value = value as TModel['value'];
    this.onChange(value);
  }

  protected setValueToBinding(): void {
    this.writeToColumn(this.objectModel.value);
  }

  /** Then the data model writes the value into the record's column. */
  protected writeToColumn(value: unknown, entry = this.createEntry()): void {
    const { column, dataRow } = entry;
    const { dataModel, oxComponentShared: shared } = this;
    shared.isSettingComponentValue = !!column && !!dataModel;
    if (!column || !dataModel) {
      return;
    }
    const takeBack = this.vSetValueToBinding(value, dataRow);
    const columnValue = this.vGetValueForBinding(value, dataRow);
    if (!this.canSetValueToBinding(columnValue) || isCancelObject(columnValue)) {
      this.forgetSent(entry);
      shared.isSettingComponentValue = false;
      return;
    }
    const accepted = new ReplaySubject<boolean>(1);
    const { isEmbeddedOnGrid } = this.objectModel;
    const changing: OxBindingEvent = {
      event: OxBindingEventType.ValueChanging,
      view: column.binding.view,
      column: column.binding.column,
      sourceType: OxBindingSourceType.OxValue,
      row: isEmbeddedOnGrid ? (column.view?.row ?? -1) : undefined,
      value: columnValue,
      dataRow,
      sourceId: this.uniqueId,
      source: this,
      context: {
        id: this.objectId,
        description: 'value set by component',
        data: { isEmbeddedOnGrid },
      },
      callback: (_value, cancelled) => {
        this.forgetSent(entry);
        if (cancelled) {
          takeBack?.();
        }
        // A record that has gone refuses nothing that was entered after it.
        accepted.next(!cancelled || (!!dataRow && !column.presentRow(dataRow)));
        accepted.complete();
        setTimeout(() => this.endValueWrite(cancelled, entry));
      },
    };
    // What is still waiting is newer.
    if (!this.sentEntry?.action) {
      this.sentEntry = entry;
    }
    dataModel.runUIChangeEvent(
      { eventType: 'binding-value-change', data: changing },
      (cancelled) => {
        if (!cancelled && changing.column && column.view?.options.bindingEvents) {
          OxBindingEventService.broadcast(changing);
          return accepted;
        }
        shared.isSettingComponentValue = false;
        if (cancelled) {
          takeBack?.();
          this.giveUp(entry);
        } else {
          this.forgetSent(entry);
        }
        return false;
      },
    );
  }

  /** Shows the column's value again in place of a refused one, unless there is a newer one by now. */
  private endValueWrite(cancelled: boolean, entry: Entry): void {
    if (cancelled && !this.ngDestroyCompleted && this.isShown(entry) && !this.isWriting) {
      this.setValue(this.getOxBindingValue(), true);
      // Who is typing elsewhere by now would go on here.
      if (!this.oxComponentShared.getCurrentComponent()?.isTyping) {
        this.takeFocusBack();
      }
    }
    this.oxComponentShared.componentValueChangeSuccess = !cancelled;
  }

  /** Whether the control still shows the record that was edited. */
  protected isRowShown(dataRow: OxDataRow | undefined): boolean {
    return this.column ? this.column.isShown(dataRow) : !dataRow;
  }

  /** Whether the control still shows what the entry was meant for. */
  private isShown({ column, dataRow }: Entry): boolean {
    return column === this.column && this.isRowShown(dataRow);
  }

  // What the inner input reports

  protected onBlurEvent(event: FocusEvent): void {
    this.onBlur();
    this.oxEventHandler('oxOnBlur', event);
  }

  /** Tells when the focus comes to a part of the control or leaves it, but not how it moves inside. */
  protected reportFocus(event: FocusEvent): void {
    const container = event.currentTarget as Element;
    if (!container.contains(event.relatedTarget as Node | null)) {
      if (event.type === 'focusout') {
        this.onBlur();
      }
      this.oxEventHandler(event.type === 'focusin' ? 'oxOnFocus' : 'oxOnBlur', event);
    }
  }

  protected onKeyDown(event: KeyboardEvent): void {
    if (this.keyboardKeys.includes(event.keyCode)) {
      this.oxEventHandler('oxOnKeyDown', event);
    }
  }

  // Help and host element

  /** Whether the control shows its help icon. */
  get inHelpMode(): boolean {
    return (
      !!this.oxShellService.model.inHelpMode &&
      (!!this.getOxBinding() || typeof this.objectModel.oxOnHelpClick === 'function')
    );
  }

  showHelp(event: unknown): void {
    this.oxEventHandler('oxOnHelpClick', event);
    this.oxShellService.showHelp(this.getOxBinding());
  }

  getUniqueId(): string {
    return this.uniqueId;
  }

  /** What the attribute "ox-value" shows; controls that mask their value leave it empty. */
  protected get attributeValue(): string {
    return this.displayAttrValue ? (JSON.stringify(this.value) ?? '') : '';
  }
}
