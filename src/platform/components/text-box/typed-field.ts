import { Directive, ElementRef, EventEmitter, Input, Output, ViewChild } from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import type { OxComponentEventArgs, OxComponentEventHandler } from '../base/component-model';
import { ModelField } from '../base/model-field';
import { OxFieldComponent } from '../field-frame/field-component';
import type { OxFrameModel } from '../field-frame/field-frame';

export interface OxTypedFieldModel extends OxFrameModel {
  oxOnSearchBarClick?: OxComponentEventHandler;
  oxOnCustomActionClick?: OxComponentEventHandler;
}

/**
 * A field whose value is typed. It takes the text when the user has finished it, or with each letter
 * where the model says so. Its template marks the inner input with `oxComponentFocusElement`.
 */
@Directive()
export abstract class OxTypedFieldComponent<TModel extends OxTypedFieldModel = OxTypedFieldModel>
  extends OxFieldComponent<TModel>
  implements AfterViewInit
{
  @Input() @ModelField() noFloatingLabel?: 'on' | 'off';

  @Output() readonly oxOnSearchBarClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnCustomActionClick = new EventEmitter<OxComponentEventArgs>();

  @ViewChild('oxComponentFocusElement') protected input?: ElementRef<HTMLInputElement>;

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    this.showValue();
  }

  protected get hasLabel(): boolean {
    return !!this.labelText && this.noFloatingLabel !== 'on';
  }

  /** The text that stands for a value. */
  protected textOf(value: unknown): string {
    return String(value ?? '');
  }

  protected override showValue(): void {
    const text = this.textOf(this.newestValue);
    const input = this.input?.nativeElement;
    if (input && !this.entry && input.value !== text) {
      input.value = text;
    }
  }

  protected override isValidProcessOxEvent(eventId: string): boolean {
    return eventId === 'oxOnSearchBarClick' || eventId === 'oxOnCustomActionClick';
  }

  protected onInput(): void {
    this.beginEntry();
    if (this.modelUpdateOptions.updateOn === 'change') {
      this.takeTypedText();
    }
  }

  /** Browsers take the focus from an input that is disabled, also if only for a moment. */
  protected leaveInput(event: FocusEvent): void {
    this.takeTyped();
    this.onBlur();
    this.oxEventHandler('oxOnBlur', event, 'blurOutput');
  }

  protected clickIcon(eventId: string, event: Event): void {
    this.setAsCurrentOnModelService();
    this.oxEventHandler(eventId, event);
  }

  override takeTyped(): void {
    if (!this.entry) {
      return;
    }
    const text = this.input!.nativeElement.value;
    if (text === this.textOf(this.newestValue)) {
      // A missing value or a number looks like a text as well, and is no change.
      this.value = this.newestValue;
    } else {
      this.takeText(text);
    }
  }

  /** Programs that fill in forms may tell of nothing but this; then whoever follows the typing hears of it. */
  protected takeChangedText(): void {
    const input = this.input!.nativeElement;
    if (!this.entry && input.value !== this.textOf(this.newestValue)) {
      input.dispatchEvent(new Event('input', { bubbles: true }));
    }
    this.takeTypedText();
  }

  protected takeTypedText(): void {
    if (!this.inactive()) {
      this.takeTyped();
    }
  }

  protected takeText(text: string): void {
    this.value = text;
  }
}
