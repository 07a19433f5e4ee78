import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  ViewEncapsulation,
} from '@angular/core';
import type { AfterViewInit, OnInit } from '@angular/core';
import { map, tap } from 'rxjs';
import { OxCancelObject } from '@platform/core/activities/cancel-object';
import { OxMultiValueDelimiter } from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import { getLayoutValue } from '@platform/components/base/layout-value';
import { ModelField } from '@platform/components/base/model-field';
import { provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxValueComponent } from '@platform/components/base/value-component';
import type { OxValueModel } from '@platform/components/base/value-component';
import { OxMultiSelect } from '@platform/components/multi-select/multi-select';
import { joinValues, splitValues } from '@platform/components/multi-select/multi-value-text';
import { OxMultiSelectTagTemplate } from '@platform/components/multi-select/tag-template';
import { MultiFieldColumns } from './multi-field-columns';
import type { OxChipFields, OxMultiFieldChip, OxMultiFieldModel } from './multi-field-columns';

export interface OxChipSelectModel extends OxValueModel, OxMultiFieldModel {
  /** Whether the columns hold texts, parted by the delimiters. */
  isDelimited?: boolean;
  /** The entries that the values stand for, where they are no texts themselves. */
  data?: readonly unknown[];
  textField?: string;
  valueField?: string;
  valuePrimitive?: boolean;
  maxChipsDisplayCount?: number;
  chipWidth?: number | string;
  oxOnRemoveChip?: OxComponentEventHandler;
  oxOnChipClick?: OxComponentEventHandler;
  oxOnMaxChips?: OxComponentEventHandler;
  oxOnValueSetFromBinding?: OxComponentEventHandler;
  oxOnWindowResize?: OxComponentEventHandler;
}

/** Chips on their way to the columns of a record. */
interface ChipWrite {
  chips: readonly OxMultiFieldChip[];
  dataRow?: OxDataRow;
}

/** One line of chips is no higher, in pixels. */
const lineHeight = 40;

/**
 * Values shown as chips, which can be clicked and removed; others add them. A chip may stand for several
 * fields, each in a column of its own.
 */
@Component({
  selector: 'ox-chip-select',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxMultiSelect, OxMultiSelectTagTemplate],
  providers: [provideValueAccessor(() => OxChipSelect)],
  templateUrl: './chip-select.html',
  styleUrl: './chip-select.scss',
  host: { '(window:resize)': 'winsizeChanged()' },
})
export class OxChipSelect
  extends OxValueComponent<OxChipSelectModel>
  implements OnInit, AfterViewInit
{
  @Input() @ModelField() isDelimited?: boolean;
  @Input() @ModelField() delimiter?: string;
  @Input() @ModelField() fieldDelimiter?: string;
  @Input() @ModelField() fieldDisplayDelimiter?: string;
  @Input() @ModelField() multiFieldBindings?: OxChipSelectModel['multiFieldBindings'];
  @Input() @ModelField() data?: readonly unknown[];
  @Input() @ModelField() textField?: string;
  @Input() @ModelField() valueField?: string;
  @Input() @ModelField() valuePrimitive?: boolean;
  @Input() @ModelField() maxChipsDisplayCount?: number;
  @Input() @ModelField() chipWidth?: number | string;

  @Output() readonly oxOnRemoveChip = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnChipClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnValueSetFromBinding = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnMaxChips = new EventEmitter<OxComponentEventArgs>();
  /** Tells whether the chips take more than one line. */
  @Output() readonly oxOnWindowResize = new EventEmitter<OxComponentEventArgs>();

  @ViewChild('nativeControl') protected override nativeControl?: OxMultiSelect;
  /** The height of the chips, in pixels, when it was measured last. */
  chipSetHeight = 0;
  /** The chips that their columns don't have yet, the newest last. */
  private readonly writes: ChipWrite[] = [];

  override getDefaultModel(): Partial<OxChipSelectModel> {
    return {
      objectName: 'OxChipSelect',
      configKey: 'ox-chip-select',
      isDelimited: true,
      delimiter: OxMultiValueDelimiter.Tilde,
      fieldDelimiter: OxMultiValueDelimiter.Quote,
      fieldDisplayDelimiter: OxMultiValueDelimiter.Space,
    };
  }

  override ngOnInit(): void {
    this.configureMultiFieldBindings();
    super.ngOnInit();
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    // The page is being drawn, which is no time to change it.
    void Promise.resolve().then(() => this.winsizeChanged());
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (key === 'multiFieldBindings' && this.ngAfterViewInitCompleted) {
      this.configureMultiFieldBindings();
      this.registerBinding();
    }
  }

  /** Chips of several fields follow the first column, unless the control has a binding of its own. */
  private configureMultiFieldBindings(): void {
    if (this.columns.areInUse) {
      this.textField = 'text';
      this.valueField = 'value';
      this.setOxBinding(this.getOxBinding() || this.multiFieldBindings![0].oxBinding);
    }
  }

  protected override vOnRegisterBinding(): void {
    if (this.getOxBinding()) {
      this.valuePrimitive = !this.columns.areInUse;
    }
  }

  private get columns(): MultiFieldColumns {
    return new MultiFieldColumns(this.objectModel);
  }

  private get chips(): readonly OxMultiFieldChip[] {
    return listOf(this.newestValue);
  }

  // Chips of several fields

  addChip(fields: OxChipFields): void {
    this.addChips([fields]);
  }

  /** Adds the chips that a record lacks, also when it has left the screen. */
  addChips(added: readonly OxChipFields[], dataRow = this.column?.row): void {
    const { columns } = this;
    if (!columns.areInUse) {
      return;
    }
    if (this.isRowShown(dataRow)) {
      this.value = columns.add(this.chips, added);
    } else {
      this.writeToColumn(columns.add(this.chipsOf(dataRow), added), this.createEntry(dataRow));
    }
  }

  /** The first chip of these fields, in whatever order. */
  findChip(fields: OxChipFields): OxMultiFieldChip | undefined {
    return this.columns.areInUse ? this.columns.find(this.chips, fields) : undefined;
  }

  removeChip(fields: OxChipFields): void {
    const chip = this.findChip(fields);
    if (chip) {
      this.value = this.chips.filter((other) => other !== chip);
    }
  }

  clearChips(): void {
    this.value = [];
  }

  // What the chips report

  protected raiseAgain(args: OxComponentEventArgs): void {
    this.oxEventHandler(args.eventId, args);
  }

  protected takeChips(args: OxComponentEventArgs): void {
    this.value = args.event;
    this.raiseAgain(args);
  }

  protected get chipLayoutWidth(): string | null {
    return this.chipWidth ? getLayoutValue(this.chipWidth) : null;
  }

  /** Measures the chips and tells whether they take more than one line. */
  winsizeChanged(): void {
    this.chipSetHeight = this.oxComponentTopElement?.nativeElement.offsetHeight ?? 0;
    if (this.chipSetHeight > 0 && !this.ngDestroyCompleted) {
      this.oxEventHandler('oxOnWindowResize', this.chipSetHeight > lineHeight);
    }
  }

  // The binding

  protected override valueFromColumn(value: unknown): unknown {
    if (!this.isDelimited) {
      return value;
    }
    if (this.columns.areInUse) {
      return this.chipsOf(this.column?.row);
    }
    const values = splitValues(value, this.delimiter!);
    return values.length ? values : undefined;
  }

  protected override vSetValueFromBinding(value: unknown): void {
    super.vSetValueFromBinding(value);
    const model = this.objectModel;
    this.oxOnValueSetFromBinding.emit({
      eventId: 'OnValueSetFromBinding',
      event: model.value,
      model,
    });
  }

  private get hasColumnForEachField(): boolean {
    return this.columns.areInUse && !this.columns.isOneColumn;
  }

  /** A record's chips. While its columns are written one by one, they don't fit together. */
  private chipsOf(dataRow: OxDataRow | undefined): readonly OxMultiFieldChip[] {
    const write = this.writes.findLast((one) => this.column?.isSameRecord(one.dataRow, dataRow));
    return write?.chips ?? this.columns.read(dataRow);
  }

  protected override vSetValueToBinding(value: unknown, dataRow?: OxDataRow): void {
    if (!this.hasColumnForEachField) {
      return;
    }
    const write: ChipWrite = { chips: listOf(value), dataRow };
    this.writes.push(write);
    const isGone = () => !!dataRow && !this.column?.presentRow(dataRow);
    this.dataModel?.runUIChangeEvent({ eventType: 'binding-value-change' }, (cancelled) => {
      if (cancelled || isGone()) {
        this.endWrite(write);
        return !cancelled;
      }
      return this.columns.write(write.chips, dataRow).pipe(
        tap(() => this.endWrite(write)),
        // A record that has gone refuses nothing that was entered after it.
        map((isAccepted) => isAccepted || isGone()),
      );
    });
  }

  private endWrite(write: ChipWrite): void {
    this.writes.splice(this.writes.indexOf(write), 1);
    if (!this.ngDestroyCompleted && this.isRowShown(write.dataRow)) {
      this.setValue(this.getOxBindingValue(), true);
    }
  }

  protected override vGetValueForBinding(value: unknown): unknown {
    if (this.hasColumnForEachField) {
      return OxCancelObject.CancelObject;
    }
    if (!this.isDelimited || !Array.isArray(value)) {
      return value;
    }
    return this.columns.areInUse ? this.columns.textOf(value) : joinValues(value, this.delimiter!);
  }
}

function listOf(value: unknown): readonly OxMultiFieldChip[] {
  return Array.isArray(value) ? value : [];
}
