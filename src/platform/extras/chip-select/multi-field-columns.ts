import { defaultIfEmpty, forkJoin, map, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { dataLayer } from '@platform/data/data-layer';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxColumnChange } from '@platform/data/tables/table-change';
import type { OxDataView } from '@platform/data/views/data-view';
import { joinValues, splitValues } from '@platform/components/multi-select/multi-value-text';

/** One field of the chips, and the column that holds it. */
export interface OxMultiFieldBinding {
  /** The view and the column. */
  oxBinding: string;
  /** False leaves the field out of the chips' texts. */
  displayValue?: boolean;
}

/** A value of several fields. */
export interface OxMultiFieldChip {
  text: string;
  /** The texts of all fields, in the order of the bindings. */
  value: string[];
}

/** The fields of a chip: a list, or one text with the field delimiter. */
export type OxChipFields = string | readonly string[];

export interface OxMultiFieldModel {
  multiFieldBindings?: readonly OxMultiFieldBinding[];
  delimiter?: string;
  fieldDelimiter?: string;
  fieldDisplayDelimiter?: string;
}

interface FieldColumn {
  view?: OxDataView;
  column: string;
  row?: OxDataRow;
}

interface ColumnWrite {
  view: OxDataView;
  column: string;
  row: OxDataRow;
  text: string;
  formerText: unknown;
}

/** The columns of chips with several fields: one that holds whole chips, or one for each field. */
export class MultiFieldColumns {
  constructor(private readonly model: OxMultiFieldModel) {}

  private get bindings(): readonly OxMultiFieldBinding[] {
    return this.model.multiFieldBindings ?? [];
  }

  get areInUse(): boolean {
    return this.bindings.length > 0;
  }

  get isOneColumn(): boolean {
    return new Set(this.bindings.map(({ oxBinding }) => oxBinding)).size <= 1;
  }

  private fieldsOf(fields: OxChipFields): readonly string[] {
    return typeof fields === 'string' ? fields.split(this.model.fieldDelimiter!) : fields;
  }

  /** The first of the chips that has these fields, in whatever order. */
  find(chips: readonly OxMultiFieldChip[], fields: OxChipFields): OxMultiFieldChip | undefined {
    const wanted = this.fieldsOf(fields);
    return chips.find(
      ({ value }) =>
        value.length === wanted.length && value.every((field) => wanted.includes(field)),
    );
  }

  /** The chips and those added that they lack; the same list when they lack none. */
  add(
    chips: readonly OxMultiFieldChip[],
    added: readonly OxChipFields[],
  ): readonly OxMultiFieldChip[] {
    return added.reduce(
      (all, fields) => (this.find(all, fields) ? all : [...all, this.createChip(fields)]),
      chips,
    );
  }

  private createChip(chipFields: OxChipFields): OxMultiFieldChip {
    const { bindings } = this;
    const fields = this.fieldsOf(chipFields);
    const isShown = (_field: string, index: number) =>
      index < bindings.length && bindings[index].displayValue !== false;
    const text = joinValues(fields.filter(isShown), this.model.fieldDisplayDelimiter!);
    return { text, value: [...fields] };
  }

  /** The chips of a record; the first column tells how many there are. */
  read(record: OxDataRow | undefined): OxMultiFieldChip[] {
    const columns = this.bindings.map(({ oxBinding }) => {
      const { column, row } = this.columnOf(oxBinding, record);
      return splitValues(row?.[column], this.model.delimiter!);
    });
    return columns[0].map((first, index) =>
      this.createChip(this.isOneColumn ? first : columns.map((pieces) => pieces[index] ?? '')),
    );
  }

  /** The column in the given record or, where that doesn't belong to the view, in the current one. */
  private columnOf(binding: string, record: OxDataRow | undefined): FieldColumn {
    const parsed = OxBindingService.parseBinding(binding);
    const view = dataLayer.model?.view(parsed);
    const row = (record && view?.table.presentRow(record)) ?? view?.dataRow();
    return { view, column: parsed.column ?? '', row };
  }

  /** The text of a column that holds whole chips. */
  textOf(chips: readonly OxMultiFieldChip[]): string {
    const { delimiter, fieldDelimiter } = this.model;
    return joinValues(
      chips.map(({ value }) => joinValues(value, fieldDelimiter!)),
      delimiter!,
    );
  }

  /**
   * Writes each field into its column of a record. When one column refuses, the others get their former
   * texts back, so that ids and names stay together, and the answer is false.
   */
  write(chips: readonly OxMultiFieldChip[], record: OxDataRow | undefined): Observable<boolean> {
    const writes = this.bindings.flatMap(({ oxBinding }, index): ColumnWrite[] => {
      const { view, column, row } = this.columnOf(oxBinding, record);
      const text = joinValues(
        chips.map(({ value }) => value[index] ?? ''),
        this.model.delimiter!,
      );
      return view && row ? [{ view, column, row, text, formerText: row[column] }] : [];
    });
    return forkJoin(writes.map((write) => writeText(write, write.text))).pipe(
      defaultIfEmpty([]),
      switchMap((changes) => {
        const isAccepted = changes.every(({ cancelled }) => !cancelled);
        // What has replaced the record meanwhile lacks the texts that were written before.
        const openWrites = writes.filter(({ view, row }, index) =>
          isAccepted ? view.table.presentRow(row) !== row : !changes[index].cancelled,
        );
        return forkJoin(
          openWrites.map((write) => writeText(write, isAccepted ? write.text : write.formerText)),
        ).pipe(
          defaultIfEmpty([]),
          map(() => isAccepted),
        );
      }),
    );
  }
}

function writeText({ view, column, row }: ColumnWrite, text: unknown): Observable<OxColumnChange> {
  return view.setAsync(column, text, undefined, row)!;
}
