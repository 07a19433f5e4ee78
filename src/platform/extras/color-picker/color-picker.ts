import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
} from '@angular/core';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxFieldComponent } from '@platform/components/field-frame/field-component';
import { OxFieldFrame } from '@platform/components/field-frame/field-frame';
import type { OxFrameModel } from '@platform/components/field-frame/field-frame';
import { OxFieldInput } from '@platform/components/field-frame/field-input';
import { readColor, writeColor } from './color-text';
import type { OxColor, OxColorFormat } from './color-text';

export interface OxColorPickerModel extends OxFrameModel {
  /** The colour, or nothing. */
  value?: string | null;
  /** How the colours that users choose are written. */
  format?: OxColorFormat;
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
  @Input() @ModelField() format?: OxColorFormat;
  @Input() @ModelField() clearButton?: boolean;
  @Input() @ModelField() paletteSettings?: OxColorPickerModel['paletteSettings'];

  @Output() readonly oxOnOpen = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnClose = new EventEmitter<OxComponentEventArgs>();

  /** The value as the device's picker shows it. */
  protected color?: OxColor;
  private isOpen = false;
  /** Whether the picker was opened for a record that is no longer shown, or is locked by now. */
  private isOutdated = false;

  override getDefaultModel(): Partial<OxColorPickerModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxColorPicker',
      configKey: 'ox-color-picker',
      labelText: '',
      format: 'hex',
      clearButton: false,
    };
  }

  protected override showValue(): void {
    this.color = readColor(String(this.newestValue ?? ''));
    const input = this.oxComponentFocusElement as ElementRef<HTMLInputElement> | undefined;
    if (input) {
      input.nativeElement.value = this.color?.hex ?? '#000000';
    }
  }

  /** The colours to choose from, as the device's picker knows them. */
  protected get palette(): string[] | undefined {
    return this.paletteSettings?.palette?.map((color) => readColor(color)?.hex ?? color);
  }

  override dropTyped(): void {
    super.dropTyped();
    // Nobody but the user can close the device's picker.
    this.isOutdated = this.isOpen;
  }

  protected onInput(event: Event): void {
    if (this.modelUpdateOptions.updateOn === 'change' && !this.isOutdated) {
      this.takeColor(event);
    }
  }

  protected onNativeChange(event: Event): void {
    if (this.isOutdated) {
      this.showValue();
    } else {
      this.takeColor(event);
      this.oxEventHandler('oxOnValueChange', event);
    }
    this.onClose(event);
  }

  /** The device's picker knows no opacity, which stays as it is unless nothing could be seen. */
  private takeColor({ target }: Event): void {
    const { value: hex } = target as HTMLInputElement;
    this.value = writeColor({ hex, opacity: this.color?.opacity || 1 }, this.format ?? 'hex');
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
    this.isOutdated = false;
    if (this.isOpen) {
      this.isOpen = false;
      this.oxEventHandler('oxOnClose', event);
    }
  }
}
