/*
 * Shows a list of items as radio buttons and ties the checked one to the field's value. A choice
 * goes through change, which sets the value and then raises the event; the way back goes through
 * showValue, which sets the checked state of the inputs from the newest value. Which properties of
 * an item hold its value and label is looked up by name, so items can have whatever shape the
 * caller likes.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Input,
  QueryList,
  ViewChildren,
  ViewEncapsulation,
} from '@angular/core';
import { ModelField } from '@platform/components/base/model-field';
import { provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxFieldComponent } from '@platform/components/field-frame/field-component';
import { OxFieldFrame } from '@platform/components/field-frame/field-frame';
import type { OxFrameModel } from '@platform/components/field-frame/field-frame';

/** One choice; the fields of its value and label are the group's to name. */
export type OxRadioButtonItem = object & { disabled?: boolean };

export interface OxRadioButtonModel extends OxFrameModel {
  data?: OxRadioButtonItem[];
  valueField?: string;
  labelField?: string;
  /** Whether the items stand one under another. */
  verticalAlign?: boolean;
  /** Whether the label of the chosen item is bold. */
  highlightSelected?: boolean;
}

/** A group of radio buttons made from a list of items. */
@Component({
  selector: 'ox-radio-button',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxFieldFrame],
  providers: [provideValueAccessor(() => OxRadioButton)],
  templateUrl: './radio-button.html',
  styleUrls: ['../../components/check-box/check-control.scss', './radio-button.scss'],
})
export class OxRadioButton extends OxFieldComponent<OxRadioButtonModel> {
  @Input() @ModelField() data?: OxRadioButtonItem[];
  @Input() @ModelField() valueField?: string;
  @Input() @ModelField() labelField?: string;
  @Input() @ModelField() verticalAlign?: boolean;
  @Input() @ModelField() highlightSelected?: boolean;

  @ViewChildren('radio') private radios?: QueryList<ElementRef<HTMLInputElement>>;

  protected override nativeControl = { focus: () => this.focusChosen() };

  override getDefaultModel(): Partial<OxRadioButtonModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxRadioButton',
      configKey: 'ox-radio-button',
      data: [],
      valueField: 'value',
      labelField: 'label',
    };
  }

  protected itemValue(item: OxRadioButtonItem): unknown {
    return fieldOf(item, this.valueField || 'value');
  }

  /**
   * An item without a label gives an empty text, not "undefined".
   */
  protected itemLabel(item: OxRadioButtonItem): string {
    return this.getString(String(fieldOf(item, this.labelField || 'label') ?? ''));
  }

  /**
   * The value is set before the event is raised. The event carries the whole item, the value only
   * its field.
   */
  protected change(item: OxRadioButtonItem): void {
    this.value = this.itemValue(item);
    this.oxEventHandler('oxOnValueChange', item);
  }

  /**
   * Radios and items are paired by position, so the template has to draw one radio for each item
   * in the same order. The comparison is strict: a value "1" checks nothing where the item has 1.
   */
  protected override showValue(): void {
    this.radios?.forEach(({ nativeElement }, index) => {
      const item = this.data?.[index];
      nativeElement.checked = !!item && this.itemValue(item) === this.newestValue;
    });
  }

  /**
   * Without a checked radio the first one that isn't disabled gets the focus; with none, nothing
   * happens.
   */
  private focusChosen(): void {
    const radios = this.radios?.map(({ nativeElement }) => nativeElement) ?? [];
    (radios.find((radio) => radio.checked) ?? radios.find((radio) => !radio.disabled))?.focus();
  }
}

function fieldOf(item: OxRadioButtonItem, field: string): unknown {
  return (item as Record<string, unknown>)[field];
}
