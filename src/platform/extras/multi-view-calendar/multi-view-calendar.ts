import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AbstractControl, ValidationErrors, Validator } from '@angular/forms';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { isSameValue } from '@platform/components/base/same-value';
import { provideValidator, provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxValueComponent } from '@platform/components/base/value-component';
import type { OxValueModel } from '@platform/components/base/value-component';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { convertToDate } from '@platform/core/utils/conversions';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { OxCalendar } from '@platform/kit/calendar/calendar';
import { extendRange, isCellInRange } from '@platform/kit/calendar/calendar-pages';
import type { OxCalendarView, OxSelectionRange } from '@platform/kit/calendar/calendar-pages';
import { withTimeOf } from '@platform/inputs/date-field/typed-date';

export interface OxMultiViewCalendarModel extends OxValueModel<Date | string | null> {
  min?: Date;
  max?: Date;
  /** The view that is shown first. */
  activeView?: OxCalendarView;
  /** The view whose cells are chosen. */
  bottomView?: OxCalendarView;
  topView?: OxCalendarView;
  /** The date that is shown first, before anything is chosen. */
  focusedDate?: Date;
  /** Whether forms refuse a date that `min` and `max` exclude. */
  rangeValidation?: boolean;
  weekNumber?: boolean;
  /** How many months stand side by side. */
  views?: number;
  /** Whether users choose a first and a last day. */
  enableRangeSelection?: boolean;
  selectionRange?: OxSelectionRange;
  /** The columns that hold the range. */
  oxBindingRangeStart?: string;
  oxBindingRangeEnd?: string;
  oxOnActiveViewChange?: OxComponentEventHandler;
  oxOnCellEnter?: OxComponentEventHandler;
  oxOnCellLeave?: OxComponentEventHandler;
  oxOnSelectionRangeChange?: OxComponentEventHandler;
}

/**
 * Several months side by side, in which a date or a range of dates is chosen. The ends of the range
 * have columns of their own, which are read together with the column of the value.
 */
@Component({
  selector: 'ox-multi-view-calendar',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxCalendar],
  providers: [
    provideValueAccessor(() => OxMultiViewCalendar),
    provideValidator(() => OxMultiViewCalendar),
  ],
  templateUrl: './multi-view-calendar.html',
  styleUrl: './multi-view-calendar.scss',
})
export class OxMultiViewCalendar
  extends OxValueComponent<OxMultiViewCalendarModel>
  implements Validator
{
  @Input() @ModelField() min?: Date;
  @Input() @ModelField() max?: Date;
  @Input() @ModelField() activeView?: OxCalendarView;
  @Input() @ModelField() bottomView?: OxCalendarView;
  @Input() @ModelField() topView?: OxCalendarView;
  @Input() @ModelField() focusedDate?: Date;
  @Input() @ModelField() rangeValidation?: boolean;
  @Input() @ModelField() weekNumber?: boolean;
  @Input() @ModelField() views?: number;
  @Input() @ModelField() enableRangeSelection?: boolean;
  @Input() @ModelField() selectionRange?: OxSelectionRange;
  @Input() @ModelField() oxBindingRangeStart?: string;
  @Input() @ModelField() oxBindingRangeEnd?: string;

  @Output() readonly oxOnActiveViewChange = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnCellEnter = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnCellLeave = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnSelectionRangeChange = new EventEmitter<OxComponentEventArgs>();

  /** The value as the calendar shows it; one object as long as it is the same. */
  protected shownDate?: Date;
  private readonly intl = inject(OxInternationalizationService);
  private onValidityChange: () => void = () => undefined;

  override getDefaultModel(): Partial<OxMultiViewCalendarModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxMultiViewCalendar',
      configKey: 'ox-multi-view-calendar',
      updateOn: 'change',
      activeView: 'month',
      topView: 'century',
      bottomView: 'month',
      views: 2,
    };
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (key === 'selectionRange') {
      this.takeRange();
    } else if (key === 'min' || key === 'max' || key === 'rangeValidation') {
      this.onValidityChange();
    }
  }

  /** The first letters of the month: three, or more where another month begins with the same. */
  getGlobalStrings(date: Date, _view: string): string {
    return this.intl.formatDate(date, 'LLL');
  }

  // What the calendar shows and tells

  protected override showValue(): void {
    this.shownDate = convertToDate(this.objectModel.value);
  }

  protected get firstDate(): Date | undefined {
    const { start, end } = (this.enableRangeSelection && this.selectionRange) || {};
    return this.focusedDate ?? start ?? end ?? this.shownDate;
  }

  /** Disables all days of a calendar that can't be changed. */
  protected readonly everyDate = () => true;

  protected choose(day: Date): void {
    if (this.inactive()) {
      return;
    }
    const date = withTimeOf(day, this.shownDate);
    const isOther = !isSameValue(date, this.shownDate);
    this.value = date;
    if (this.enableRangeSelection) {
      this.selectionRange = extendRange(this.selectionRange ?? {}, day);
      this.oxEventHandler('oxOnSelectionRangeChange', this.selectionRange);
    }
    if (isOther) {
      this.oxEventHandler('oxOnValueChange', date);
    }
  }

  // Forms

  validate({ value }: AbstractControl): ValidationErrors | null {
    const date = convertToDate(value);
    return this.rangeValidation && date && !isCellInRange('month', date, this)
      ? { date: true }
      : null;
  }

  registerOnValidatorChange(onChange: () => void): void {
    this.onValidityChange = onChange;
  }

  // Binding

  /** Only texts count: they are what servers send. */
  protected override vSetValueFromBinding(value: unknown): void {
    if (typeof value === 'string') {
      this.objectModel.value = convertToDate(value);
    }
  }

  protected override vOnInitialBindingValue(): void {
    super.vOnInitialBindingValue();
    if (!this.enableRangeSelection) {
      return;
    }
    const start = readDate(this.getBindingColumnValue(this.oxBindingRangeStart));
    const end = readDate(this.getBindingColumnValue(this.oxBindingRangeEnd));
    if (start || end) {
      this.selectionRange = { ...(start && { start }), ...(end && { end }) };
    }
  }

  /** The column's value in the current row of its view. */
  getBindingColumnValue(binding: string | undefined): unknown {
    const { view, column } = OxBindingService.parseBinding(binding ?? '');
    return (view && column && this.dataModel?.view(view)?.get(column)) ?? null;
  }

  /** Writes into the column at once, whatever the user's earlier actions wait for. */
  setBindingColumn(binding: string | undefined, value: unknown): void {
    const { view, column } = OxBindingService.parseBinding(binding ?? '');
    if (view && column) {
      this.dataModel?.view(view)?.set(column, value);
    }
  }

  /** Reads what is given as text, and hands the range on to its columns. */
  private takeRange(): void {
    const range = this.selectionRange;
    if (!range) {
      return;
    }
    for (const [end, binding] of [
      ['start', this.oxBindingRangeStart],
      ['end', this.oxBindingRangeEnd],
    ] as const) {
      range[end] = readDate(range[end]);
      // A column whose text stands for the same date keeps it: showing a record doesn't change it.
      const stored = this.getBindingColumnValue(binding);
      const present = stored ? readDate(stored) : (stored ?? undefined);
      if (this.enableRangeSelection && !isSameValue(present, range[end] ?? undefined)) {
        this.setBindingColumn(binding, range[end]);
      }
    }
  }
}

/** A text is read as a date; anything else stays as it is. */
function readDate(value: unknown): Date | undefined {
  return typeof value === 'string' ? convertToDate(value) : (value as Date | undefined);
}
