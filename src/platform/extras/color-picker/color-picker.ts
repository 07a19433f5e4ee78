import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';
import type { OxComponentEventHandler } from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxFieldComponent } from '@platform/components/field-frame/field-component';
import { OxFieldFrame } from '@platform/components/field-frame/field-frame';
import type { OxFrameModel } from '@platform/components/field-frame/field-frame';
import { OxFieldInput } from '@platform/components/field-frame/field-input';

export interface OxColorPickerModel extends OxFrameModel {
  /** The colour as "#rrggbb", or nothing. */
  value?: string | null;
  clearButton?: boolean;
  paletteSettings?: { /** Colours to choose from at once. */ palette?: string[] };
  oxOnOpen?: OxComponentEventHandler;
  oxOnClose?: OxComponentEventHandler;
}

/** A colour input that opens the colour picker of the device. */
@Component({
  selector: 'ox-color-picker',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxFieldFrame, OxFieldInput],
  providers: [provideValueAccessor(() => OxColorPicker)],
  templateUrl: './color-picker.html',
  styleUrl: './color-picker.scss',
})
export class OxColorPicker extends OxFieldComponent<OxColorPickerModel> {
  @Input() @ModelField() clearButton?: boolean;
  @Input() @ModelField() paletteSettings?: OxColorPickerModel['paletteSettings'];

  private isOpen = false;

  override getDefaultModel(): Partial<OxColorPickerModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxColorPicker',
      configKey: 'ox-color-picker',
      labelText: '',
      clearButton: false,
    };
  }

  protected onInput(event: Event): void {
    if (this.modelUpdateOptions.updateOn === 'change') {
      this.value = (event.target as HTMLInputElement).value;
    }
  }

  protected onNativeChange(event: Event): void {
    this.value = (event.target as HTMLInputElement).value;
    this.oxEventHandler('oxOnValueChange', event);
    this.onClose(event);
  }

  protected clearColor(event: Event): void {
    this.value = null;
    this.oxEventHandler('oxOnValueChange', event);
  }

  protected onClick(event: Event): void {
    this.oxEventHandler('oxOnClick', event);
    if (!this.isOpen) {
      this.isOpen = true;
      this.oxEventHandler('oxOnOpen', event);
    }
  }

  protected override onBlurEvent(event: FocusEvent): void {
    this.onClose(event);
    super.onBlurEvent(event);
  }

  /** The picker is the device's own: it is closed once it has handed a colour over, or lost focus. */
  private onClose(event: Event): void {
    if (this.isOpen) {
      this.isOpen = false;
      this.oxEventHandler('oxOnClose', event);
    }
  }
}
