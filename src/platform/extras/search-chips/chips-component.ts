import { Directive, Input } from '@angular/core';
import { ModelField } from '@platform/components/base/model-field';
import { OxValueComponent } from '@platform/components/base/value-component';
import { OxChipSelectionMode } from '@platform/extras/chip-select/chip-selection-mode';
import { joinValues, splitValues } from '@platform/components/multi-select/multi-value-text';
import { OxCancelObject } from '@platform/core/activities/cancel-object';
import { OxMultiValueDelimiter } from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxSearchChip, OxSearchChipSelectionModel, OxSelectedChip } from './search-chip-model';

/**
 * The chips of a control and the column that holds them, as texts or as the ids of records. Chips of several
 * fields are kept by the chip select inside.
 */
@Directive()
export abstract class OxChipsComponent extends OxValueComponent<OxSearchChipSelectionModel> {
  @Input() @ModelField() data?: readonly unknown[];
  @Input() @ModelField() chips?: OxSelectedChip[];
  @Input() @ModelField() mode?: OxChipSelectionMode;
  @Input() @ModelField() maxChipsDisplayCount?: number;
  @Input() @ModelField() isDelimited?: boolean;
  @Input() @ModelField() delimiter?: string;
  @Input() @ModelField() fieldDelimiter?: string;
  @Input() @ModelField() fieldDisplayDelimiter?: string;
  @Input() @ModelField() valuePrimitive?: boolean;
  @Input() @ModelField() multiFieldBindings?: OxSearchChipSelectionModel['multiFieldBindings'];

  /** The records that were shown: `data` need not hold them all. */
  private readonly knownChips = new Map<string, OxSearchChip>();
  private shownRow?: OxDataRow;

  override getDefaultModel(): Partial<OxSearchChipSelectionModel> {
    return {
      ...super.getDefaultModel(),
      data: ['data'],
      chips: [],
      value: [],
      mode: OxChipSelectionMode.Single,
      isDelimited: true,
      delimiter: OxMultiValueDelimiter.Tilde,
      fieldDelimiter: OxMultiValueDelimiter.Quote,
      fieldDisplayDelimiter: OxMultiValueDelimiter.Space,
    };
  }

  override ngOnInit(): void {
    if (this.hasSeveralFields) {
      // So the control hears of another record, also when only the fields have bindings.
      this.setOxBinding(this.getOxBinding() || this.multiFieldBindings![0].oxBinding);
    }
    super.ngOnInit();
    this.showChips();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    // The records may arrive after the ids.
    if (key === 'data' && this.isDual && this.ngInitCompleted) {
      this.chips = this.chips!.map((chip) => this.findRecord(idOf(chip)));
      this.showChips();
    }
  }

  protected get hasSeveralFields(): boolean {
    return !!this.multiFieldBindings?.length;
  }

  /** Whether the chips are records that the control itself keeps. */
  protected get isDual(): boolean {
    return this.mode === OxChipSelectionMode.Dual && !this.hasSeveralFields;
  }

  /** Runs when another record is shown. */
  protected abstract leaveRecord(): void;

  /** Shows as many chips as there may be. */
  protected showChips(): void {
    this.objectModel.value = this.chips!.slice(0, this.maxChipsDisplayCount || undefined);
  }

  /** Takes over what was changed in `chips`. */
  updateChips(): void {
    this.setValueToBinding();
    this.showChips();
    this.onChange(this.chips);
  }

  /** The same as `updateChips`. */
  udateChips(): void {
    this.updateChips();
  }

  /** Adds chips to a record, which may have left the screen. */
  protected addChips(added: readonly OxSelectedChip[], dataRow: OxDataRow | undefined): void {
    const isShown = this.isRowShown(dataRow);
    const column = this.column!;
    const chips = isShown ? this.chips! : this.chipsOf(column.valueIn(column.presentRow(dataRow)));
    for (const chip of added) {
      if (!chips.some((other) => textOf(other) === textOf(chip))) {
        chips.push(chip);
        this.writeChips(chips, dataRow);
      }
    }
    if (isShown) {
      this.showChips();
      this.onChange(chips);
    }
  }

  /** Removes the chip of the same id: two people may have one name. */
  protected resetModelChips(chip: OxSelectedChip): void {
    const chips = this.chips!;
    const sameId = chips.findIndex((other) => idOf(other) === idOf(chip));
    const index = sameId < 0 ? chips.findIndex((other) => textOf(other) === textOf(chip)) : sameId;
    if (index >= 0) {
      chips.splice(index, 1);
      this.updateChips();
    }
  }

  // Form

  /** A form gets every chip, not only those that are shown. */
  override registerOnChange(onChange: (value: unknown) => void): void {
    super.registerOnChange(() => onChange([...this.chips!]));
  }

  override writeValue(value: OxSelectedChip[] | null | undefined): void {
    // At its start a form says "nothing", which must not empty a bound column.
    if (value || !this.column) {
      this.chips = [...(value ?? [])];
      this.setValueToBinding();
      this.showChips();
    }
  }

  // Binding

  protected override vOnRegisterBinding(): void {
    if (this.getOxBinding() && this.mode === OxChipSelectionMode.Single) {
      this.valuePrimitive = true;
    }
  }

  override setValue(value: unknown, force?: boolean, bindingEvent?: OxBindingEvent): void {
    // A record that was only replaced is still the same.
    const isSameRecord = this.isRowShown(this.shownRow);
    this.shownRow = this.column?.row;
    if (!isSameRecord) {
      this.leaveRecord();
    }
    super.setValue(value, force, bindingEvent);
  }

  protected override vSetValueFromBinding(value: unknown): void {
    if (!this.hasSeveralFields) {
      this.chips = this.chipsOf(value);
      this.showChips();
    }
  }

  private chipsOf(value: unknown): OxSelectedChip[] {
    const values = this.isDelimited
      ? splitValues(value, this.delimiter!)
      : [...((value ?? []) as string[])];
    return this.isDual ? values.map((id) => this.findRecord(String(id))) : values;
  }

  /** An id without a record is shown itself: the next write would lose it otherwise. */
  private findRecord(id: string): OxSearchChip {
    const records = (this.data ?? []) as OxSearchChip[];
    return (
      records.find(({ chipId }) => String(chipId) === id) ??
      this.knownChips.get(id) ?? { chipId: id, chipDisplayText: id }
    );
  }

  protected override setValueToBinding(): void {
    this.writeChips(this.chips!, this.column?.row);
  }

  private writeChips(chips: readonly OxSelectedChip[], dataRow: OxDataRow | undefined): void {
    if (this.isDual) {
      chips.forEach((chip) => this.knownChips.set(idOf(chip), chip as OxSearchChip));
    }
    this.writeToColumn(chips, this.createEntry(dataRow));
  }

  protected override vGetValueForBinding(value: unknown): unknown {
    if (this.hasSeveralFields) {
      return OxCancelObject.CancelObject;
    }
    const chips = (value ?? []) as OxSelectedChip[];
    const values = this.isDual ? chips.map((chip) => (chip as OxSearchChip).chipId) : [...chips];
    return this.isDelimited ? joinValues(values, this.delimiter!) : values;
  }
}

function idOf(chip: OxSelectedChip): string {
  return typeof chip === 'string' ? chip : String(chip.chipId);
}

function textOf(chip: OxSelectedChip): string {
  return typeof chip === 'string' ? chip : chip.chipDisplayText;
}
