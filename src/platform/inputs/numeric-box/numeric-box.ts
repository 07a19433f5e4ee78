import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { ValidationErrors, Validator } from '@angular/forms';
import type { OxComponentEventHandler } from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { provideValidator, provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxFieldFrame } from '@platform/components/field-frame/field-frame';
import { OxFieldInput } from '@platform/components/field-frame/field-input';
import { OxTypedFieldComponent } from '@platform/components/text-box/typed-field';
import type { OxTypedFieldModel } from '@platform/components/text-box/typed-field';
import { keepWholeSelection } from '@platform/components/text-box/whole-selection';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxKeyCode } from '@platform/core/enums/shell-enums';
import { OxEvents } from '@platform/core/events';
import type { OxNumberFormat } from '@platform/core/intl/number-format';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { toExactNumber } from '@platform/core/utils/exact-number';
import { oxFormat } from '@platform/core/utils/text';
import { isMissing } from '@platform/core/utils/types';
import type { OxColumnMeta } from '@platform/data/tables/table-change';
import { OxSpinButtons } from '../spin-buttons/spin-buttons';
import { numericBoxStrings } from './numeric-box-strings';
import { addStep, mayBecomeNumber, withOwnDecimalSign, withinLimits } from './typed-number';

/** A number; one with more digits than numbers keep is the text of its digits with a point. */
export type OxNumericValue = number | string | null;

export interface OxNumericBoxModel extends OxTypedFieldModel {
  value?: OxNumericValue;
  min?: number;
  max?: number;
  /** How the number is shown while nobody edits it. */
  format?: OxNumberFormat;
  /** How far arrow keys and spinners change the number. */
  step?: number;
  spinners?: boolean;
  /** How many decimals can be typed. */
  decimals?: number;
  /** Whether a typed number beyond a limit becomes that limit. */
  autoCorrect?: boolean;
  disableChangeValueOnScroll?: boolean;
  /** Anything but nothing brings up a phone's number pad. */
  numberInputType?: unknown;
  enableSearch?: boolean;
  searchIconClass?: string;
  /** Whether an icon tells that the number is shown rounded. */
  precisionWarning?: boolean;
  oxOnPaste?: OxComponentEventHandler;
}

/** An input for numbers. One of more than 15 digits is a text of digits with a point, in and out. */
@Component({
  selector: 'ox-numeric-box',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxFieldFrame, OxFieldInput, OxSpinButtons],
  providers: [provideValueAccessor(() => OxNumericBox), provideValidator(() => OxNumericBox)],
  templateUrl: './numeric-box.html',
  styleUrl: './numeric-box.scss',
})
export class OxNumericBox extends OxTypedFieldComponent<OxNumericBoxModel> implements Validator {
  @Input() @ModelField() min?: number;
  @Input() @ModelField() max?: number;
  @Input() @ModelField() step?: number;
  @Input() @ModelField() spinners?: boolean;
  @Input() @ModelField() autoCorrect?: boolean;
  @Input() @ModelField() disableChangeValueOnScroll?: boolean;
  @Input() @ModelField() numberInputType?: unknown;
  @Input() @ModelField() enableSearch?: boolean;
  @Input() @ModelField() searchIconClass?: string;
  @Input() @ModelField() precisionWarning?: boolean;

  @Output() readonly valueChange = new EventEmitter<OxNumericValue>();

  protected readonly strings = numericBoxStrings;
  /** Disables the inner input whatever the model says. */
  protected isBlocked = false;
  /** Format and decimals as they were given; each can follow from the other. */
  private originalFormat?: OxNumberFormat;
  private originalDecimals?: number;
  private spinnersHiddenByDisabled = false;
  private hasFocus = false;
  private isUnreadable = false;
  private onValidityChange: () => void = () => undefined;
  private readonly intl = inject(OxInternationalizationService);

  @Input()
  get format(): OxNumberFormat | undefined {
    return this.objectModel.format;
  }

  set format(format: OxNumberFormat | undefined) {
    this.objectModel.format = format;
    this.originalFormat = format;
    if (this.ngInitCompleted) {
      this.configureFormat();
    }
  }

  @Input()
  get decimals(): number | undefined {
    return this.objectModel.decimals;
  }

  set decimals(decimals: number | undefined) {
    this.objectModel.decimals = decimals;
    this.originalDecimals = decimals;
    if (this.ngInitCompleted) {
      this.configureFormat();
    }
  }

  override getDefaultModel(): Partial<OxNumericBoxModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxNumericBox',
      configKey: 'ox-numeric-box',
      value: 0,
      labelText: '',
      disabled: false,
      autoCorrect: false,
      step: 0,
      spinners: false,
      precisionWarning: false,
      disableChangeValueOnScroll: true,
      enableContextMenu: true,
    };
  }

  // Life cycle

  override ngOnInit(): void {
    super.ngOnInit();
    this.originalFormat = this.objectModel.format;
    this.originalDecimals = this.objectModel.decimals;
    this.configureFormat();
    this.hideSpinnersWhen(this.disabled);
    this.subs.sink = this.oxComponentShared.oxEvents
      .on(OxEvents.OxLocaleLoaded)
      .subscribe(() => this.showValue());
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    const input = this.input?.nativeElement;
    if (this.numberInputType) {
      input?.setAttribute('type', 'tel');
    }
    if (!this.disableChangeValueOnScroll) {
      input?.addEventListener('wheel', (event) => this.stepByWheel(event), { passive: false });
    }
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (key === 'format' || key === 'decimals') {
      this.showValue();
    } else if (key === 'min' || key === 'max') {
      // The page is being drawn, which is no time to change it.
      void Promise.resolve().then(() => this.onValidityChange());
    }
  }

  override vSetupColumn({ numberFormat }: OxColumnMeta): void {
    if (!numberFormat) {
      return;
    }
    const model = this.objectModel;
    const { decimals, min, max } = numberFormat;
    model.format ??= {};
    if (decimals && typeof model.format === 'object') {
      model.format = { ...model.format, maximumFractionDigits: decimals };
    }
    model.min = min || model.min;
    model.max = max || model.max;
  }

  protected override vOnDisableChange(disabled: boolean | undefined): void {
    if (!this.ngInitCompleted) {
      this.hideSpinnersWhen(!!disabled);
    } else if (!disabled && !this.spinners && this.spinnersHiddenByDisabled) {
      this.spinners = true;
      this.spinnersHiddenByDisabled = false;
    }
  }

  private hideSpinnersWhen(isDisabled: boolean): void {
    if (isDisabled && this.spinners) {
      this.spinners = false;
      this.spinnersHiddenByDisabled = true;
    }
  }

  /** Reads the decimals from a format such as "N3", or makes the format from the decimals. */
  private configureFormat(): void {
    const { originalFormat: format, originalDecimals: decimals } = this;
    const isGiven = format !== undefined && format !== null;
    if (decimals === undefined || decimals === null) {
      const [, count] = /^N\s*([-+]?\d+)/.exec(isGiven ? String(format).trim() : '') ?? [];
      if (count) {
        this.objectModel.decimals = Number(count);
      }
    } else if (!isGiven) {
      this.objectModel.format = `N${decimals}`;
    }
  }

  // Operations

  override getNativeValue(): unknown {
    const text = this.input?.nativeElement.value;
    return text === undefined || text === this.textOf(this.value) ? this.value : this.read(text);
  }

  /** Disables the inner input and leaves the model alone. */
  setNativeDisabled(isDisabled: boolean): void {
    this.isBlocked = isDisabled;
  }

  /** All digits of a number that is shown rounded. */
  get preciseValueText(): string {
    return this.precisionWarning ? oxFormat(this.strings.preciseValue, this.value) : '';
  }

  // Forms

  validate(): ValidationErrors | null {
    return this.fault ? { number: true } : null;
  }

  registerOnValidatorChange(onChange: () => void): void {
    this.onValidityChange = onChange;
  }

  protected override get ownErrorText(): string {
    const { fault } = this;
    const example = this.decimals === 0 ? 1234 : 1234.5;
    const named = { unreadable: example, tooLow: this.min, tooHigh: this.max };
    return fault ? oxFormat(this.strings[fault], this.intl.formatNumber(named[fault], '')) : '';
  }

  private get fault(): 'unreadable' | 'tooLow' | 'tooHigh' | undefined {
    const { value, min, max } = this.objectModel;
    if (this.isUnreadable || isMissing(value)) {
      return this.isUnreadable ? 'unreadable' : undefined;
    }
    if (typeof min === 'number' && Number(value) < min) {
      return 'tooLow';
    }
    return typeof max === 'number' && Number(value) > max ? 'tooHigh' : undefined;
  }

  private markUnreadable(isUnreadable: boolean): void {
    if (isUnreadable !== this.isUnreadable) {
      this.isUnreadable = isUnreadable;
      this.onValidityChange();
    }
  }

  // Number and text

  /** While somebody edits it the plain number, without group signs; else by the format. */
  protected override textOf(value: unknown): string {
    const digits = typeof value === 'number' ? value : super.textOf(value);
    if (digits === '' || Number.isNaN(Number(digits))) {
      return String(digits);
    }
    return this.hasFocus
      ? this.withDecimals(digits).replace('.', this.intl.numberSymbols().decimal)
      : this.intl.numberFormat(this.format ?? '').format(digits as number);
  }

  /** The digits with a point, and no more decimals than can be typed. */
  private withDecimals(digits: number | string): string {
    const maximumFractionDigits = this.decimals ?? 20;
    return this.intl
      .numberFormat({ useGrouping: false, maximumFractionDigits }, 'en-US')
      .format(digits as number);
  }

  private read(text: string): OxNumericValue | undefined {
    if (!text.trim()) {
      return null;
    }
    const format = this.format ?? '';
    // A percentage is typed as the number that it stands for.
    const isPercentage = this.intl.numberFormat(format).resolvedOptions().style === 'percent';
    const digits = this.intl.parseDigits(
      withOwnDecimalSign(text, this.intl.numberSymbols()),
      isPercentage ? '' : format,
    );
    // Nobody who types decimals means the whole number beside them.
    const isFraction = this.decimals === 0 && /\..*[1-9]/.test(digits ?? '');
    return digits === undefined || isFraction
      ? undefined
      : toExactNumber(this.withDecimals(digits));
  }

  protected override showValue(): void {
    if (this.entry) {
      return;
    }
    const typed = this.read(this.input?.nativeElement.value ?? '');
    // What was typed stays as it is while it means the same.
    if (!this.hasFocus || typed === undefined || typed !== this.newestValue) {
      this.markUnreadable(false);
      super.showValue();
    }
  }

  // Typing

  protected enterInput(event: FocusEvent): void {
    this.hasFocus = true;
    keepWholeSelection(this.input!.nativeElement, () => super.showValue());
    this.oxEventHandler('oxOnFocus', event, 'focusOutput');
  }

  protected override leaveInput(event: FocusEvent): void {
    super.leaveInput(event);
    this.hasFocus = false;
    super.showValue();
  }

  /** A number in the making is neither corrected nor marked. */
  protected override onInput(): void {
    this.beginEntry();
    const value = this.read(this.input!.nativeElement.value);
    if (value !== undefined) {
      this.markUnreadable(false);
      if (value === this.corrected(value)) {
        super.onInput();
      }
    }
  }

  protected override takeText(text: string): void {
    const value = this.read(text);
    this.markUnreadable(value === undefined);
    if (value !== undefined) {
      this.takeNumber(this.corrected(value));
    }
  }

  private takeNumber(value: OxNumericValue): void {
    const isOther = value !== this.newestValue;
    this.value = value;
    if (isOther) {
      this.oxEventHandler('oxOnValueChange', value, 'valueChange');
    }
  }

  private corrected(value: OxNumericValue): OxNumericValue {
    const { autoCorrect, min, max } = this;
    const limit = autoCorrect && value !== null && withinLimits(Number(value), min, max);
    return typeof limit === 'number' && limit !== Number(value) ? limit : value;
  }

  protected get isNeverNegative(): boolean {
    return typeof this.min === 'number' && this.min >= 0;
  }

  private get refusesMinus(): boolean {
    return !this.autoCorrect && this.isNeverNegative;
  }

  /** Keeps out what no number has; keyboards of phones name no keys. */
  protected checkTyping(event: Event): void {
    const { data, inputType } = event as InputEvent;
    if (data && inputType !== 'insertFromPaste') {
      const isMinusRefused = this.refusesMinus && data.includes('-');
      const signs = this.intl.numberSymbols();
      const text = withOwnDecimalSign(this.textWith(data), signs);
      if (isMinusRefused || !mayBecomeNumber(text, signs, this.decimals)) {
        event.preventDefault();
      }
    }
  }

  /** The text with something typed in place of what is selected. */
  private textWith(typed: string): string {
    const { value, selectionStart, selectionEnd } = this.input!.nativeElement;
    return value.slice(0, selectionStart ?? 0) + typed + value.slice(selectionEnd ?? value.length);
  }

  protected onPaste(event: ClipboardEvent): void {
    if (this.refusesMinus && event.clipboardData?.getData('text/plain').includes('-')) {
      event.preventDefault();
    } else {
      this.oxEventHandler('oxOnPaste', event);
    }
  }

  protected onNumericBoxKeyDown(event: KeyboardEvent): void {
    // Whoever reacts to Enter reads the value.
    if (event.keyCode === OxKeyCode.Enter) {
      this.takeTypedText();
    }
    this.oxEventHandler('oxOnKeyDown', event);
    const { key, code } = event;
    const input = this.input!.nativeElement;
    if (key === '-' && this.refusesMinus) {
      event.preventDefault();
    } else if (event.keyCode === OxKeyCode.Enter && this.enableSearch) {
      input.blur();
      input.focus();
    } else if (key === 'ArrowUp' || key === 'ArrowDown') {
      this.stepBy(key === 'ArrowUp' ? 1 : -1, event);
    } else if (code === 'NumpadDecimal' && key.length === 1) {
      this.typeDecimalSign(event);
    }
  }

  /** The point of a number pad means the decimal sign, whatever the keyboard's language. */
  private typeDecimalSign(event: KeyboardEvent): void {
    const input = this.input!.nativeElement;
    const signs = this.intl.numberSymbols();
    event.preventDefault();
    if (!this.inactive() && mayBecomeNumber(this.textWith(signs.decimal), signs, this.decimals)) {
      input.setRangeText(signs.decimal, input.selectionStart!, input.selectionEnd!, 'end');
      this.onInput();
    }
  }

  /** Changes the number by so many steps, up to the limits. */
  protected stepBy(count: number, event?: Event): void {
    if (!this.step || this.inactive()) {
      return;
    }
    event?.preventDefault();
    this.takeTypedText();
    const value = this.newestValue || 0;
    // More digits than numbers keep can't be reckoned with.
    if (typeof value === 'number' && !this.isUnreadable) {
      const next = addStep(value, count * this.step);
      this.takeNumber(withinLimits(next, this.min, this.max));
    }
  }

  private stepByWheel(event: WheelEvent): void {
    if (this.hasFocus) {
      this.stepBy(event.deltaY < 0 ? 1 : -1, event);
    }
  }
}
