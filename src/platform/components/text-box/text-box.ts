/*
 * Adds to a typed field what a single line of text needs: the native attributes, masking, and a
 * clean-up of line ends. Typed text is held back by the base class until it is taken, which
 * happens here on the native change event, on Enter and on blur. Masking works through `type`,
 * which the other members ask when they treat a password differently.
 */
import { ChangeDetectionStrategy, Component, Input, ViewEncapsulation } from '@angular/core';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxKeyCode } from '@platform/core/enums/shell-enums';
import type { OxColumnMeta } from '@platform/data/tables/table-change';
import { ModelField } from '../base/model-field';
import { provideValueAccessor } from '../base/value-accessor';
import { OxFieldFrame } from '../field-frame/field-frame';
import { OxFieldInput } from '../field-frame/field-input';
import { OxTypedFieldComponent } from './typed-field';
import type { OxTypedFieldModel } from './typed-field';

export interface OxTextBoxModel extends OxTypedFieldModel {
  value?: string;
  type?: string;
  autocomplete?: string;
  autocorrect?: string;
  autocapitalize?: string;
  spellcheck?: boolean;
  pattern?: string;
  /** The keys that a phone offers. */
  inputMode?: 'decimal' | 'numeric' | 'text';
  /** Whether the text is hidden, as in a password. */
  masked?: boolean;
  maxLength?: number;
  enableSearch?: boolean;
  searchTitle?: string;
  searchIconClass?: string;
  /** Whether the text can't be typed, only found through the search icon. */
  searchOnly?: boolean;
  enableCustomAction?: boolean;
  customActionTitle?: string;
  customActionIconClass?: string;
}

/** A single-line text input with optional search and action icons. */
@Component({
  selector: 'ox-text-box',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxFieldFrame, OxFieldInput],
  providers: [provideValueAccessor(() => OxTextBox)],
  templateUrl: './text-box.html',
  styleUrl: './text-box.scss',
})
export class OxTextBox extends OxTypedFieldComponent<OxTextBoxModel> {
  @Input() @ModelField() type?: string;
  @Input() @ModelField() autocomplete?: string;
  @Input() @ModelField() autocorrect?: string;
  @Input() @ModelField() autocapitalize?: string;
  @Input() @ModelField() spellcheck?: boolean;
  @Input() @ModelField() pattern?: string;
  @Input() @ModelField() inputMode?: OxTextBoxModel['inputMode'];
  @Input() @ModelField() masked?: boolean;
  @Input() @ModelField() maxLength?: number;
  @Input() @ModelField() enableSearch?: boolean;
  @Input() @ModelField() searchTitle?: string;
  @Input() @ModelField() searchIconClass?: string;
  @Input() @ModelField() searchOnly?: boolean;
  @Input() @ModelField() enableCustomAction?: boolean;
  @Input() @ModelField() customActionTitle?: string;
  @Input() @ModelField() customActionIconClass?: string;

  override getDefaultModel(): Partial<OxTextBoxModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxTextBox',
      configKey: 'ox-text-box',
      type: 'text',
      value: '',
      labelText: '',
      autocomplete: 'off',
      autocorrect: 'off',
      autocapitalize: 'off',
      spellcheck: false,
      noFloatingLabel: 'off',
      readonly: false,
      disabled: false,
      required: false,
      pattern: '',
      masked: false,
      searchTitle: '',
      customActionTitle: '',
      enableContextMenu: true,
    };
  }

  override ngOnInit(): void {
    // Done before the base class initializes, so that it already finds the final type.
    if (this.masked) {
      this.type = 'password';
    }
    super.ngOnInit();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    // The first value is no switch, and `ngOnInit` deals with it. Afterwards true gives "password"
    // and false gives "text", whichever type stood there before.
    if (key === 'masked' && this.ngInitCompleted && previous !== undefined) {
      this.type = current ? 'password' : 'text';
    }
  }

  protected get hasIcons(): boolean {
    // Asks `type` and not `masked`, so a box that was given the type "password" directly has no
    // icons either.
    return this.type !== 'password';
  }

  protected override get attributeValue(): string {
    // Keeps a password from being written out as an attribute value.
    return this.type === 'password' ? '' : super.attributeValue;
  }

  /** Browsers leave line ends out of a single line, which is no change of the text. */
  protected override textOf(value: unknown): string {
    // A stored "a\nb" is shown as "ab". When `takeTyped` compares the input with this text it
    // finds them equal and keeps the stored value, line end included.
    return super.textOf(value).replace(/[\r\n]/g, '');
  }

  override vSetupColumn(column: OxColumnMeta): void {
    // A column without a length leaves the present limit alone.
    this.maxLength = column.maxLength ?? this.maxLength;
  }

  protected onNativeChange(event: Event): void {
    // The text is taken first, so a handler of the event reads the new value.
    this.takeChangedText();
    this.oxEventHandler('oxOnValueChange', event);
  }

  protected oxTextBoxBlur(event: FocusEvent): void {
    // Leaving takes pending text even where the box has just been disabled, unlike the change
    // event and Enter, which go through `takeTypedText`.
    this.leaveInput(event);
  }

  protected onTextBoxKeyDown(event: KeyboardEvent): void {
    // This comes before the check for Enter, so Enter takes the text just when `keyboardKeys`
    // contains it.
    if (!this.keyboardKeys.includes(event.keyCode)) {
      return;
    }
    // Whoever reacts to Enter reads the value, so the typed text must be there before.
    if (event.keyCode === OxKeyCode.Enter) {
      this.takeTypedText();
    }
    this.oxEventHandler('oxOnKeyDown', event);
  }
}
