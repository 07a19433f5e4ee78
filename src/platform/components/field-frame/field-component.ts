import { Directive, EventEmitter, Input, Output } from '@angular/core';
import type { OxComponentEventArgs } from '../base/component-model';
import { ModelField } from '../base/model-field';
import { OxValueComponent } from '../base/value-component';
import type { OxFrameModel, OxFramedControl } from './field-frame';

/** A value control that stands in the field frame. */
@Directive()
export abstract class OxFieldComponent<TModel extends OxFrameModel = OxFrameModel>
  extends OxValueComponent<TModel>
  implements OxFramedControl
{
  @Input() @ModelField() placeholder?: string;
  @Input() @ModelField() diferenceClass?: string | string[];
  @Input() @ModelField() hasDifference?: boolean;
  @Input() @ModelField() previousValue?: unknown;

  @Output('focus') readonly focusOutput = new EventEmitter<FocusEvent>();
  @Output('blur') readonly blurOutput = new EventEmitter<FocusEvent>();
  @Output() readonly oxOnPopupOpen = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnPopupClose = new EventEmitter<OxComponentEventArgs>();

  @Input()
  set contextMenuItem(items: object[] | undefined) {
    this.objectModel.contextMenuItems = items;
  }

  /** Why the value is refused; empty while it isn't. What the owner says comes first. */
  @Input()
  get errorText(): string {
    return this.getString(this.objectModel.errorText) || this.ownErrorText;
  }

  set errorText(errorText: string | undefined) {
    this.objectModel.errorText = errorText;
  }

  /** What the control itself finds wrong with the value. */
  protected get ownErrorText(): string {
    return '';
  }

  /** The id of the element that says why, for the inner input's "aria-describedby". */
  get errorId(): string | null {
    return this.errorText ? `${this.objectId}-error` : null;
  }

  /** Whether the inner input is marked as wrong. */
  get isInvalid(): boolean {
    return this.isError || !!this.errorText;
  }
}
