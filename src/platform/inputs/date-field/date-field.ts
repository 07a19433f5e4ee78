import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Injector,
  Input,
  Output,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { DoCheck, Type } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { isSameValue } from '@platform/components/base/same-value';
import type { OxFrameModel } from '@platform/components/field-frame/field-frame';
import { OxFieldInput } from '@platform/components/field-frame/field-input';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import type { OxDatePart } from '@platform/core/intl/date-format';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { isISODate } from '@platform/core/utils/types';
import { isTouchScreen } from '@platform/core/utils/window';
import type { OxPopupRef } from '@platform/kit/popup/popup-ref';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import { OxSpinButtons } from '../spin-buttons/spin-buttons';
import {
  completeDateText,
  datePartsOf,
  hasDateParts,
  isTypedInFigures,
  isWholeDateText,
  keepUntypedParts,
  stepDate,
  withNextSeparator,
  withTimeOf,
} from './typed-date';
import type { OxDateSteps } from './typed-date';

/** What an empty date field shows for the parts of its format: their names or the format itself. */
export type OxDateFormatPlaceholder = 'wide' | 'narrow' | 'short' | 'formatPattern';

/** A format in words; "short" is the locale's date in figures. */
export interface OxDateFormat {
  date?: string;
  displayFormat?: string | { date?: string };
  inputFormat?: string | { date?: string };
}

/** The fields that date controls share. */
export interface OxDateFieldModel extends OxFrameModel {
  /** "d", "t", "g", "G" or a pattern. */
  format?: string | OxDateFormat;
  formatPlaceholder?: OxDateFormatPlaceholder;
  min?: Date | string;
  max?: Date | string;
  /** Whether a value beyond `min` and `max` is marked as an error. */
  rangeValidation?: boolean;
  /** Whether the value is only chosen in the popup. */
  readOnlyInput?: boolean;
  steps?: OxDateSteps;
  /** Whether buttons step the date. */
  spinners?: boolean;
}

/** What the field uses of the control that it stands in. */
export interface OxDateFieldControl {
  readonly model: OxDateFieldModel;
  readonly objectId: string;
  readonly labelText: string;
  readonly disabled: boolean;
  readonly readonly: boolean;
  readonly required: boolean;
  /** Told of each letter. */
  beginEntry(): void;
  getString(id: string | undefined): string;
  toDate(value: unknown): Date | undefined;
}

/** Why a date field's content can't be taken; "refused" is up to its control. */
export type OxDateFault = 'unreadable' | 'refused' | 'tooEarly' | 'tooLate';

/** A year that nobody means: the text is still missing figures. */
const leastYear = 1000;
const nameLengths: Partial<Record<OxDateFormatPlaceholder, number>> = { narrow: 1, short: 3 };

/**
 * The inner control of date and time inputs: a text that is read by the format, and where there is a
 * popup to choose from, a button that opens it. The popup closes itself with the chosen date.
 */
@Component({
  selector: 'ox-date-field',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxFieldInput, OxSpinButtons],
  templateUrl: './date-field.html',
  styleUrl: './date-field.scss',
  host: {
    class: 'ox-date-field',
    '(focusin)': 'onFocusIn($event)',
    '(focusout)': 'onFocusOut($event)',
  },
})
export class OxDateField implements DoCheck {
  @Input({ required: true }) control!: OxDateFieldControl;
  @Input() popupContent?: Type<unknown>;
  /** The inputs of the popup's component, asked for when it opens; `value` comes besides. */
  @Input() popupInputs?: () => Record<string, unknown>;
  @Input() popupClass = '';
  @Input() icon = 'mdi-calendar-month-outline';
  @Input() buttonTitle = '';
  /** Whether the control refuses the value. */
  @Input() isRefused = false;

  @Output() readonly opened = new EventEmitter<unknown>();
  @Output() readonly closed = new EventEmitter<unknown>();
  /** The focus came to the field; its popup counts as part of it. */
  @Output() readonly focused = new EventEmitter<FocusEvent>();
  @Output() readonly blurred = new EventEmitter<FocusEvent>();
  /** The user typed, chose or removed a date. */
  @Output() readonly valueChange = new EventEmitter<Date | null>();
  /** The text became readable or unreadable. */
  @Output() readonly validityChange = new EventEmitter<void>();

  @ViewChild('input', { static: true }) private input!: ElementRef<HTMLInputElement>;
  @ViewChild('button') private button?: ElementRef<HTMLButtonElement>;

  /** The date as the user sees it, which may not have reached the control yet. */
  value: Date | null = null;
  /** Disables the field whatever its control says. */
  isBlocked = false;
  /** Whether the focus is in the field or its popup. */
  hasFocus = false;
  /** The last date of this editing, whose time or day a newly typed one keeps. */
  private former: Date | null = null;
  private format = '';
  private parts: OxDatePart[] = [];
  private locale = '';
  private formatHint = '';
  private isUnreadable = false;
  private popup?: OxPopupRef;
  private readonly intl = inject(OxInternationalizationService);
  private readonly popups = inject(OxPopupService);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    // Texts may come long after the field was drawn; names of months and the hint are among them.
    inject(OxEventService)
      .on(OxEvents.OxLocaleLoaded)
      .pipe(takeUntilDestroyed())
      .subscribe(() => (this.locale = ''));
  }

  /** Follows the control's format and the locale. */
  ngDoCheck(): void {
    const format = formatTextOf(this.control.model.format);
    const { localeId } = this.intl;
    if (format !== this.format || localeId !== this.locale) {
      this.format = format;
      this.locale = localeId;
      this.parts = this.intl.splitDateFormat(format);
      this.formatHint = this.describeFormat();
      this.writeText();
    }
    this.writePlaceholder();
  }

  get isOpen(): boolean {
    return !!this.popup;
  }

  /** Whether the text is another one than that of the value. */
  private get isOtherText(): boolean {
    const text = this.input.nativeElement.value.trim();
    return text !== this.intl.formatDate(this.value, this.format);
  }

  /** What is wrong with the text, or with the date that it shows. */
  get fault(): OxDateFault | undefined {
    if (this.isUnreadable) {
      return 'unreadable';
    }
    return this.isRefused ? 'refused' : this.rangeFault;
  }

  protected get isDisabled(): boolean {
    return this.control.disabled || this.isBlocked;
  }

  protected get popupId(): string {
    return `${this.control.objectId}-popup`;
  }

  protected get inputMode(): string | null {
    return isTypedInFigures(this.parts) ? 'numeric' : null;
  }

  focus(): void {
    this.input.nativeElement.focus();
  }

  /** Shows a value and forgets what was typed. */
  show(value: Date | null | undefined): void {
    const isSame = isSameValue(value ?? null, this.value);
    this.value = value ?? null;
    this.former = this.hasFocus ? (this.value ?? this.former) : this.value;
    // What is being typed stays as it is while it means the same.
    if (!isSame || this.isUnreadable || !this.hasFocus) {
      this.writeText();
    }
  }

  /** Forgets what was typed, and the dates before it. */
  startAnew(): void {
    this.value = null;
    this.former = null;
    this.writeText();
  }

  /** Takes over what was typed. */
  takeText(): void {
    if (!this.isOtherText) {
      this.markReadable(true);
      return;
    }
    const text = this.input.nativeElement.value.trim();
    const date = text ? this.read(text) : null;
    this.markReadable(date !== undefined);
    if (date !== undefined) {
      this.change(date);
      this.writeText();
    }
  }

  toggle(open = !this.isOpen): void {
    if (!open) {
      this.popup?.close();
    } else if (this.popupContent && !this.isOpen && !this.isDisabled && !this.control.readonly) {
      this.open(this.popupContent);
    }
  }

  protected onInput(event: Event): void {
    this.control.beginEntry();
    const input = this.input.nativeElement;
    const isTypedAtEnd =
      (event as InputEvent).inputType === 'insertText' &&
      input.selectionStart === input.value.length;
    if (isTypedAtEnd) {
      input.value = withNextSeparator(input.value, this.parts);
    }
    const text = input.value.trim();
    const date = isWholeDateText(text, this.parts, this.dayPeriods) ? this.read(text) : undefined;
    if (!text || date) {
      this.markReadable(true);
      this.change(date ?? null);
    }
  }

  protected onKeyDown(event: KeyboardEvent): void {
    const isArrow = event.key === 'ArrowDown' || event.key === 'ArrowUp';
    if (event.altKey && isArrow) {
      event.preventDefault();
      this.toggle(event.key === 'ArrowDown');
    } else if (isArrow && !this.isOpen) {
      this.step(event.key === 'ArrowUp' ? 1 : -1);
      event.preventDefault();
    } else if (event.key === 'Enter') {
      this.takeText();
    }
  }

  protected onFocusIn(event: FocusEvent): void {
    if (this.isOpen && event.target === this.input.nativeElement) {
      this.popup?.close();
    }
    if (!this.hasFocus) {
      this.hasFocus = true;
      this.writePlaceholder();
      this.focused.emit(event);
    }
  }

  protected onFocusOut(event: FocusEvent): void {
    // While the popup is open, a focus that goes nowhere was on something that the popup redrew.
    const isPopupRedrawn = this.isOpen && !event.relatedTarget;
    if (
      !this.hasFocus ||
      isPopupRedrawn ||
      this.popups.isWithin(this.element, event.relatedTarget)
    ) {
      return;
    }
    this.hasFocus = false;
    this.writePlaceholder();
    this.popup?.close();
    this.takeText();
    this.blurred.emit(event);
  }

  private open(content: Type<unknown>): void {
    this.takeText();
    // The focus returns to where it is now: on a touch screen not to the text, which would bring the
    // keyboard up.
    ((isTouchScreen() && this.button) || this.input).nativeElement.focus({ preventScroll: true });
    const popup = this.popups.open(content, {
      anchor: this.element,
      injector: this.injector,
      // A calendar is of little use when most of it has to be scrolled to.
      leastHeight: Infinity,
      classes: `ox-date-popup ${this.popupClass}`,
      inputs: { ...this.popupInputs?.(), value: this.value },
    });
    this.popup = popup;
    popup.element.id = this.popupId;
    popup.element.addEventListener('focusout', (event) => this.onFocusOut(event));
    popup.closed.subscribe((result) => {
      this.popup = undefined;
      this.closed.emit(result);
      if (result instanceof Date) {
        this.markReadable(true);
        this.change(result);
        this.writeText();
      }
    });
    this.opened.emit(popup);
  }

  /** Steps the part at the caret, or the day while nobody edits the text. */
  protected step(count: number): void {
    const input = this.input.nativeElement;
    const { steps, readOnlyInput } = this.control.model;
    if (this.control.readonly || readOnlyInput) {
      return;
    }
    this.takeText();
    const types = this.parts.map(({ type }) => type).filter((type) => type !== 'literal');
    const caret = input.selectionStart ?? 0;
    const index = this.hasFocus
      ? datePartsOf(input.value, this.parts).findIndex(({ end }) => caret <= end)
      : Math.max(types.indexOf('day'), 0);
    const type = types[index];
    const stepped = this.value && type ? stepDate(this.value, type, count, steps) : this.value;
    this.change(keepUntypedParts(stepped ?? new Date(), this.value, this.parts));
    this.writeText();
    if (this.hasFocus) {
      // The stepped part may be longer or shorter now.
      const place = datePartsOf(input.value, this.parts).at(Math.max(index, 0));
      input.setSelectionRange(place?.start ?? 0, place?.end ?? 0);
    }
  }

  private get dayPeriods(): readonly string[] {
    return this.intl.dateFormatNames({ type: 'dayPeriods' });
  }

  private read(text: string): Date | undefined {
    const { intl, format, parts } = this;
    const date =
      intl.parseDate(text, isISODate(text) ? undefined : format) ??
      intl.parseDate(completeDateText(text, parts, this.dayPeriods), format);
    return date && date.getFullYear() >= leastYear
      ? keepUntypedParts(date, this.former, parts)
      : undefined;
  }

  private change(value: Date | null): void {
    if (!isSameValue(value, this.value)) {
      this.value = value;
      this.former = value ?? this.former;
      this.valueChange.emit(value);
    }
  }

  /** Says what to do here, and while somebody does it, how. */
  private writePlaceholder(): void {
    const { labelText, model } = this.control;
    const isHintWanted = this.hasFocus || !!labelText || !model.placeholder;
    const text = isHintWanted ? this.formatHint : this.control.getString(model.placeholder);
    const input = this.input.nativeElement;
    if (input.placeholder !== text) {
      input.placeholder = text;
    }
  }

  private writeText(): void {
    this.input.nativeElement.value = this.intl.formatDate(this.value, this.format);
    this.markReadable(true);
  }

  private markReadable(isReadable: boolean): void {
    if (this.isUnreadable === isReadable) {
      this.isUnreadable = !isReadable;
      this.validityChange.emit();
    }
  }

  private get rangeFault(): 'tooEarly' | 'tooLate' | undefined {
    const { value, control } = this;
    const { min, max, rangeValidation } = control.model;
    if (!value || rangeValidation === false) {
      return undefined;
    }
    const [first, last] = [min, max].map((limit) => {
      const date = control.toDate(limit);
      return date && !hasDateParts(this.parts) ? withTimeOf(value, date) : date;
    });
    if (first && value < first) {
      return 'tooEarly';
    }
    return last && value > last ? 'tooLate' : undefined;
  }

  private describeFormat(): string {
    const { formatPlaceholder = 'wide' } = this.control.model;
    return this.parts
      .map(({ type, pattern }) => {
        if (type === 'literal' || formatPlaceholder === 'formatPattern') {
          return pattern;
        }
        const name = this.intl.dateFieldName({ type: type === 'dayperiod' ? 'dayPeriod' : type });
        return name?.slice(0, nameLengths[formatPlaceholder]);
      })
      .join('');
  }
}

/** The format as text; formats in words mean the short date. */
export function formatTextOf(format: string | OxDateFormat | undefined): string {
  const text = typeof format === 'object' ? format.displayFormat : format;
  return (typeof text === 'string' && text) || 'd';
}
