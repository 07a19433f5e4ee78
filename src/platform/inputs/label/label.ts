import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';
import { ModelField } from '@platform/components/base/model-field';
import { provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxValueComponent } from '@platform/components/base/value-component';
import type { OxValueModel } from '@platform/components/base/value-component';
import { isMissing } from '@platform/core/utils/types';

export interface OxLabelModel extends OxValueModel {
  /** The element id of the control that the label belongs to. */
  for?: string;
}

/** A text that may belong to a control: its content, then its value or else its label text. */
@Component({
  selector: 'ox-label',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  providers: [provideValueAccessor(() => OxLabel)],
  templateUrl: './label.html',
  styleUrl: './label.scss',
})
export class OxLabel extends OxValueComponent<OxLabelModel> {
  @Input() @ModelField() for?: string;

  override getDefaultModel(): Partial<OxLabelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxLabel',
      configKey: 'ox-label',
      for: '',
      supportsFocus: false,
    };
  }

  protected get text(): string {
    const value: unknown = this.value;
    return isMissing(value) ? this.labelText : String(value);
  }
}
