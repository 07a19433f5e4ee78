import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { OnInit } from '@angular/core';
import type { AbstractControl, ValidationErrors, Validator } from '@angular/forms';
import { Subject, concatAll, concatMap, defer, map, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import { BoundColumn } from '@platform/components/base/bound-column';
import { ModelField } from '@platform/components/base/model-field';
import { isSameValue } from '@platform/components/base/same-value';
import { provideValidator, provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxValueComponent } from '@platform/components/base/value-component';
import type { OxValueModel } from '@platform/components/base/value-component';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxEvents } from '@platform/core/events';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { convertToDate } from '@platform/core/utils/conversions';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { OxCalendar } from '@platform/kit/calendar/calendar';
import { extendRange, isCellInRange } from '@platform/kit/calendar/calendar-pages';
import type { OxCalendarView, OxSelectionRange } from '@platform/kit/calendar/calendar-pages';
import { withTimeOf } from '@platform/inputs/date-field/typed-date';

/** The records that hold the start and the end of a range. */
type RangeRows = readonly (OxDataRow | undefined)[];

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
  implements OnInit, Validator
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
  /** The range that is shown, unless the owner of the model gave it. */
  private ownRange?: OxSelectionRange;
  /** The records whose columns hold the start and the end of the range that is shown. */
  private rangeRows: RangeRows = [];
  /** The records to which ranges are on their way. */
  private readonly openWrites: RangeRows[] = [];
  private readonly rangeWrites = new Subject<Observable<unknown>>();
  private onValidityChange: () => void = () => undefined;

  constructor() {
    super();
    // What was chosen is written also when the calendar has gone.
    this.rangeWrites.pipe(concatAll()).subscribe();
  }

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

  override ngOnInit(): void {
    super.ngOnInit();
    this.followRows();
    this.subs.sink = this.oxComponentShared.oxEvents
      .on(OxEvents.OxBinding)
      .subscribe(() => this.followRows());
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (key === 'selectionRange') {
      this.takeOwnersRange();
    } else if (key === 'enableRangeSelection') {
      this.followRows();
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
    this.shownDate = convertToDate(this.newestValue);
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
    const range = extendRange(this.selectionRange ?? {}, day);
    const { rangeRows } = this;
    this.value = date;
    if (this.enableRangeSelection) {
      // Who heard of the new value may show another record by now.
      if (rangeRows === this.rangeRows) {
        this.showRange(range);
      }
      this.writeRange(range, rangeRows);
      this.oxEventHandler('oxOnSelectionRangeChange', range);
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

  protected override valueFromColumn(value: unknown): Date | null {
    return convertToDate(value, null);
  }

  protected override vOnInitialBindingValue(): void {
    super.vOnInitialBindingValue();
    this.followRows();
    const { storedRange } = this;
    if (this.enableRangeSelection && storedRange) {
      this.showRange(storedRange);
    }
  }

  /** The columns of the range's ends. */
  private get rangeColumns(): readonly BoundColumn[] {
    return [this.oxBindingRangeStart, this.oxBindingRangeEnd].map(
      (binding) => new BoundColumn(binding ?? '', this),
    );
  }

  /** Shows the range of the present records, or none, in place of that of former ones. */
  private followRows(): void {
    if (!this.enableRangeSelection) {
      return;
    }
    const { rangeRows } = this;
    const rows = this.rangeColumns.map(({ row }) => row);
    if (rows.some((row, index) => row !== rangeRows[index])) {
      this.rangeRows = rows;
      const isOther = rangeRows.some((row, index) => row && row !== rows[index]);
      if (isOther && !this.isWritingRange) {
        this.showStoredRange();
      }
    }
  }

  private showStoredRange(): void {
    this.showRange(this.column && this.storedRange);
  }

  /** The range that the records have, if any. */
  private get storedRange(): OxSelectionRange | undefined {
    const [start, end] = this.rangeColumns.map(({ value }) => convertToDate(value));
    return start || end ? { ...(start && { start }), ...(end && { end }) } : undefined;
  }

  /** Shows a range that the columns have, or are being given. */
  private showRange(range: OxSelectionRange | undefined): void {
    this.ownRange = range;
    this.selectionRange = range;
  }

  /** Reads what the owner of the model gives as text, and hands the range on to its columns. */
  private takeOwnersRange(): void {
    const { selectionRange: range } = this;
    if (!range || range === this.ownRange) {
      return;
    }
    range.start = convertToDate(range.start);
    range.end = convertToDate(range.end);
    if (this.enableRangeSelection) {
      this.writeRange(range, this.rangeRows);
    }
  }

  /**
   * Writes one range after the other, and the end of each first: while it is undecided, or refused, no
   * new start may lie behind it.
   */
  private writeRange(range: OxSelectionRange, rows: RangeRows): void {
    const [start, end] = this.rangeColumns;
    this.openWrites.push(rows);
    this.rangeWrites.next(
      defer(() => {
        const formerEnd = storedValue(end, rows[1]);
        return writeDate(end, range.end, rows[1]).pipe(
          concatMap((isEnded) => (isEnded ? writeDate(start, range.start, rows[0]) : of(false))),
          concatMap((isAccepted) =>
            isAccepted ? of(true) : writeDate(end, formerEnd, rows[1]).pipe(map(() => false)),
          ),
          tap((isAccepted) => {
            this.openWrites.splice(this.openWrites.indexOf(rows), 1);
            if (!this.isWritingRange && !(isAccepted && this.selectionRange === range)) {
              this.showStoredRange();
            }
          }),
        );
      }),
    );
  }

  /** Whether a range is on its way to the present records. */
  private get isWritingRange(): boolean {
    const columns = this.rangeColumns;
    return this.openWrites.some((rows) =>
      columns.every((column, index) => column.isShown(rows[index])),
    );
  }

  /** The column's value in the current row of its view. */
  getBindingColumnValue(binding: string | undefined): unknown {
    return new BoundColumn(binding ?? '', this).value ?? null;
  }

  /** Writes into the column at once, whatever the user's earlier actions wait for. */
  setBindingColumn(binding: string | undefined, value: unknown): void {
    const { binding: parsed, view } = new BoundColumn(binding ?? '', this);
    if (parsed.column) {
      view?.set(parsed.column, value);
    }
  }
}

/** What the column has in a record, or in what has replaced that. */
function storedValue(column: BoundColumn, row: OxDataRow | undefined): unknown {
  return column.valueIn(row && column.view?.table.presentRow(row));
}

/** Writes a date into a record's column, if there is one, and tells whether it was accepted. */
function writeDate(
  column: BoundColumn,
  date: unknown,
  row: OxDataRow | undefined,
): Observable<boolean> {
  const { binding, view } = column;
  if (!binding.column || !view) {
    return of(true);
  }
  // What stands for the same date, such as a text, is no change.
  const stored = storedValue(column, row);
  const isSame = isSameValue(convertToDate(stored, null), convertToDate(date, null));
  return view
    .setAsync(binding.column, isSame ? stored : date, undefined, row)!
    .pipe(map(({ cancelled }) => !cancelled));
}
