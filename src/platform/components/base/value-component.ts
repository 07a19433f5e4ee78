import { Directive, EventEmitter, Input, Output } from '@angular/core';
import type { ControlValueAccessor } from '@angular/forms';
import { ReplaySubject } from 'rxjs';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxBindingSourceType } from '@platform/core/enums/data-enums';
import { isCancelObject } from '@platform/core/utils/types';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { OxBindableComponent } from './bindable-component';
import type { OxBindableModel } from './bindable-component';
import type { OxComponentEventArgs, OxComponentEventHandler } from './component-model';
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
}

/** A value on its way from the control to the column. */
interface ValueEdit {
  component: OxValueComponent<any>;
  value: unknown;
  oldValue: unknown;
  /** The record shown when the user edited; the value belongs there, whatever is shown later. */
  dataRow?: OxDataRow;
}

/**
 * A control that holds a value: usable as a two-way form value, and bound to a column. What the user
 * enters into a bound control waits for the actions before it, is written into the record that was
 * shown, and is taken back when somebody refuses it.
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
  @Output() readonly oxOnValueChange = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnHelpClick = new EventEmitter<OxComponentEventArgs>();

  /** Whether a new value of a bound control is taken at once instead of waiting for its turn. */
  protected disableEventQueueOnSetValue = false;
  protected onChange: (value: unknown) => void = () => undefined;
  protected onTouched: () => void = () => undefined;
  private waitingEdit?: ValueEdit;
  /** Whether the form has got past its start, at which it says "nothing" without meaning it. */
  private isFormStarted = false;

  @Input()
  get value(): TModel['value'] {
    return this.objectModel.value;
  }

  set value(value: TModel['value']) {
    if (isSameValue(value, this.newestValue)) {
      return;
    }
    if (this.getOxBinding() && this.dataModel && !this.disableEventQueueOnSetValue) {
      this.setValueBindingComponent(value);
    } else {
      this.objectModel.value = value;
      this.onChange(value);
      this.setValueToBinding();
    }
  }

  /** The value that the user entered last, which may still wait for its turn. */
  protected get newestValue(): unknown {
    return this.waitingEdit ? this.waitingEdit.value : this.objectModel.value;
  }

  override ngOnInit(): void {
    this.objectModel.supportsFocus ??= true;
    this.valueModel = this.objectModel;
    super.ngOnInit();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (key === 'value') {
      this.showValue();
    }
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
    if (!this.isFormStarted && this.getOxBinding() && (value === null || value === undefined)) {
      setTimeout(() => this.endFormStart());
      return;
    }
    this.isFormStarted = true;
    const ownValue = this.valueFromForm(value);
    if (!isSameValue(ownValue, this.objectModel.value)) {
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
   * Shows the model's value in the inner control. Also called when the value is the one before, since
   * the inner control may still show what the user entered.
   */
  protected showValue(): void {}

  protected canSetValueToBinding(_value: unknown): boolean {
    return true;
  }

  /** Runs just before the value goes to its column, with the record it is meant for. */
  protected vSetValueToBinding(_dataRow?: OxDataRow): void {}

  /** Runs when the column didn't take the value meant for the record. */
  protected vOnValueRefused(_dataRow?: OxDataRow): void {}

  /** Stores a value that comes from the binding. */
  protected vSetValueFromBinding(
    value: unknown,
    _force?: boolean,
    _bindingEvent?: OxBindingEvent,
  ): void {
    this.objectModel.value = value as TModel['value'];
  }

  /** The value to write, or the cancel object when there is nothing to write. */
  protected vGetValueForBinding(): unknown {
    return this.objectModel.value;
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
      this.showValue();
    }
  }

  /** The bound column's value in the view's current row. */
  getOxBindingValue(): unknown {
    const view = this.boundView;
    const column = this.getParsedBinding()?.column;
    return view?.count && column ? view.get(column) : undefined;
  }

  /** Converts a text into the control's kind of value and takes it as if the user had entered it. */
  setValueFromString(text: string): void {
    const before = this.objectModel.value;
    this.vSetValueFromBinding(text);
    const converted = this.objectModel.value;
    this.objectModel.value = before;
    this.value = converted;
  }

  // From the control to the binding

  protected setValueBindingComponent(value: unknown): void {
    const edit: ValueEdit = {
      component: this,
      value,
      oldValue: this.objectModel.value,
      dataRow: this.shownRow,
    };
    this.waitingEdit = edit;
    this.dataModel!.runUIChangeEvent(
      { eventType: 'component-value-change', data: edit },
      (cancelled) => {
        if (this.waitingEdit === edit) {
          this.waitingEdit = undefined;
        }
        const isShown = this.isRowShown(edit.dataRow);
        if (cancelled) {
          if (isShown) {
            this.takeValueBack(this.getOxBindingValue());
            this.onTouched();
          }
        } else if (isShown) {
          // A newer value may have been handed to this edit while it waited.
          this.objectModel.value = edit.value as TModel['value'];
          this.onChange(edit.value);
          this.setValueToBinding(edit.dataRow);
        } else {
          this.writeToLeftRow(edit);
        }
        this.onSetValueBindingComponent(this.objectModel.value, cancelled);
      },
    );
  }

  /** Writes an edit whose record is no longer shown; what the control shows stays as it is. */
  private writeToLeftRow(edit: ValueEdit): void {
    const shown = this.objectModel.value;
    this.objectModel.value = edit.value as TModel['value'];
    this.setValueToBinding(edit.dataRow);
    this.objectModel.value = shown;
  }

  /** Writes the control's value into the bound column of the given record, or of the current one. */
  protected setValueToBinding(dataRow = this.shownRow): void {
    const shared = this.oxComponentShared;
    const binding = this.getParsedBinding();
    shared.isSettingComponentValue = !!binding && !!this.dataModel;
    if (!binding || !this.dataModel) {
      return;
    }
    this.vSetValueToBinding(dataRow);
    const { isEmbeddedOnGrid } = this.objectModel;
    const value = this.vGetValueForBinding();
    if (!this.canSetValueToBinding(value) || isCancelObject(value)) {
      shared.isSettingComponentValue = false;
      return;
    }
    const accepted = new ReplaySubject<boolean>(1);
    const changing: OxBindingEvent = {
      event: OxBindingEventType.ValueChanging,
      view: binding.view,
      column: binding.column,
      sourceType: OxBindingSourceType.OxValue,
      row: isEmbeddedOnGrid ? (this.boundView?.row ?? -1) : undefined,
      value,
      dataRow,
      sourceId: this.uniqueId,
      source: this,
      context: {
        id: this.objectId,
        description: 'value set by component',
        data: { isEmbeddedOnGrid },
      },
      callback: (columnValue, cancelled) => {
        if (cancelled) {
          this.vOnValueRefused(dataRow);
        }
        accepted.next(!cancelled);
        accepted.complete();
        setTimeout(() => this.endValueWrite(columnValue, cancelled, dataRow));
      },
    };
    this.dataModel.runUIChangeEvent(
      { eventType: 'binding-value-change', data: changing },
      (cancelled) => {
        if (cancelled || !binding.column || !this.boundView?.options.bindingEvents) {
          shared.isSettingComponentValue = false;
          if (cancelled) {
            this.vOnValueRefused(dataRow);
          }
          if (cancelled && this.isRowShown(dataRow)) {
            this.takeValueBack(this.getOxBindingValue());
          }
          return false;
        }
        OxBindingEventService.broadcast(changing);
        return accepted;
      },
    );
  }

  private endValueWrite(columnValue: unknown, cancelled: boolean, dataRow?: OxDataRow): void {
    if (cancelled && !this.ngDestroyCompleted && this.isRowShown(dataRow)) {
      this.takeValueBack(columnValue);
      this.takeFocusBack();
    }
    this.oxComponentShared.componentValueChangeSuccess = !cancelled;
  }

  private takeValueBack(columnValue: unknown): void {
    this.setValue(columnValue, true);
  }

  private isRowShown(dataRow: OxDataRow | undefined): boolean {
    return dataRow === this.shownRow;
  }

  // What the inner input reports

  protected onBlurEvent(event: FocusEvent): void {
    this.onBlur();
    this.oxEventHandler('oxOnBlur', event);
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
