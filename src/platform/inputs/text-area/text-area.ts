/*
 * Adapts the typed field to a text of several lines. Taking over a value is left to the base
 * class, after which `valueChange` is raised for two-way binding. Texts pass through `textOf`,
 * which gives them the line ends that a browser's text area uses, and the keyboard is left to the
 * text but for one key.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
} from '@angular/core';
import { ModelField } from '@platform/components/base/model-field';
import { provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxFieldFrame } from '@platform/components/field-frame/field-frame';
import { OxFieldInput } from '@platform/components/field-frame/field-input';
import { OxTypedFieldComponent } from '@platform/components/text-box/typed-field';
import type { OxTypedFieldModel } from '@platform/components/text-box/typed-field';
import { OxKeyCode } from '@platform/core/enums/shell-enums';
import type { OxColumnMeta } from '@platform/data/tables/table-change';

export interface OxTextAreaModel extends OxTypedFieldModel {
  value?: string;
  /** The visible lines. */
  rows?: number;
  /** The visible characters of a line; without them the text fills the line. */
  cols?: number;
  maxLength?: number;
  spellcheck?: boolean;
  enableCustomAction?: boolean;
  customActionTitle?: string;
  customActionIconClass?: string;
}

/** An input for a text of several lines. */
@Component({
  selector: 'ox-text-area',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxFieldFrame, OxFieldInput],
  providers: [provideValueAccessor(() => OxTextArea)],
  templateUrl: './text-area.html',
  styleUrl: './text-area.scss',
})
export class OxTextArea extends OxTypedFieldComponent<OxTextAreaModel> {
  @Input() @ModelField() rows?: number;
  @Input() @ModelField() cols?: number;
  @Input() @ModelField() maxLength?: number;
  @Input() @ModelField() spellcheck?: boolean;
  @Input() @ModelField() enableCustomAction?: boolean;
  @Input() @ModelField() customActionTitle?: string;
  @Input() @ModelField() customActionIconClass?: string;

  /** For `[(value)]`, as the text area raises no event for its value. */
  @Output() readonly valueChange = new EventEmitter<OxTextAreaModel['value']>();

  /**
   * The defaults of the base class are spread first, so the ones named here win where both have a
   * setting.
   */
  override getDefaultModel(): Partial<OxTextAreaModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxTextArea',
      configKey: 'ox-text-area',
      value: '',
      labelText: '',
      noFloatingLabel: 'off',
      spellcheck: false,
      readonly: false,
      disabled: false,
      enableContextMenu: true,
    };
  }

  /**
   * A limit of the column replaces the one set on the control: 50 in the column and 200 here give
   * 50. A column without a limit leaves the 200 in place.
   */
  override vSetupColumn(column: OxColumnMeta): void {
    this.maxLength = column.maxLength ?? this.maxLength;
  }

  /**
   * The base class takes the value first, so listeners are told after the control has dealt with
   * it.
   */
  protected override takeValue(value: OxTextAreaModel['value']): void {
    super.takeValue(value);
    this.valueChange.emit(value);
  }

  /** Browsers hand on "\r\n" as one line end, which is no change of the text. */
  protected override textOf(value: unknown): string {
    // Both "a\r\nb" and "a\rb" become "a\nb". Without this, a stored text with "\r\n" would differ
    // from the untouched text in the box, which has "\n" alone.
    return super.textOf(value).replace(/\r\n?/g, '\n');
  }

  protected get classStyle(): string {
    // The width may arrive as a text from an attribute: "40" counts as 40. Undefined becomes NaN,
    // which is not above 0, so the class is left out, as it is for 0.
    return Number(this.cols) > 0 ? 'ox-textarea-fixed-width' : '';
  }

  protected oxTextAreaBlur(event: FocusEvent): void {
    this.leaveInput(event);
  }

  protected oxTextAreaCustomActionClick(event: Event): void {
    this.clickIcon('oxOnCustomActionClick', event);
  }

  /** All other keys belong to the text. */
  protected override onKeyDown(event: KeyboardEvent): void {
    // The key handling of the base class isn't called for any key, so Enter stays a line break
    // here and doesn't act as it may in a field of one line.
    if (event.keyCode === OxKeyCode.Esc) {
      this.oxEventHandler('oxOnKeyDown', event);
    }
  }
}
