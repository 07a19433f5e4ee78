import { defaultIfEmpty, forkJoin, map, of, switchMap } from 'rxjs';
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

export interface OxMultiFieldModel {
  multiFieldBindings?: readonly OxMultiFieldBinding[];
  delimiter?: string;
  fieldDelimiter?: string;
  fieldDisplayDelimiter?: string;
}

interface FieldColumn {
  view?: OxDataView;
  column: string;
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

  /** The fields of a text that holds them all. */
  fieldsOf(text: string): string[] {
    return text.split(this.model.fieldDelimiter!);
  }

  createChip(fields: readonly string[]): OxMultiFieldChip {
    const { bindings } = this;
    const isShown = (_field: string, index: number) =>
      index < bindings.length && bindings[index].displayValue !== false;
    const text = joinValues(fields.filter(isShown), this.model.fieldDisplayDelimiter!);
    return { text, value: [...fields] };
  }

  /** The chips of the current row; the first column tells how many there are. */
  read(): OxMultiFieldChip[] {
    const columns = this.bindings.map(({ oxBinding }) => this.readColumn(oxBinding));
    return columns[0].map((first, index) =>
      this.createChip(
        this.isOneColumn ? this.fieldsOf(first) : columns.map((pieces) => pieces[index] ?? ''),
      ),
    );
  }

  private readColumn(binding: string): string[] {
    const { view, column } = this.columnOf(binding);
    return splitValues(view?.get(column), this.model.delimiter!);
  }

  private columnOf(binding: string): FieldColumn {
    const parsed = OxBindingService.parseBinding(binding);
    return { view: dataLayer.model?.view(parsed), column: parsed.column ?? '' };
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
   * Writes each field into its column, into the edited record where that belongs to the view. When one
   * column refuses, the others get their former texts back, so that ids and names stay together, and
   * the answer is false.
   */
  write(chips: readonly OxMultiFieldChip[], editedRow?: OxDataRow): Observable<boolean> {
    const writes = this.bindings.flatMap(({ oxBinding }, index): ColumnWrite[] => {
      const { view, column } = this.columnOf(oxBinding);
      const row = editedRow && view?.table.data.includes(editedRow) ? editedRow : view?.dataRow();
      const text = joinValues(
        chips.map(({ value }) => value[index] ?? ''),
        this.model.delimiter!,
      );
      return view && row ? [{ view, column, row, text, formerText: row[column] }] : [];
    });
    return forkJoin(writes.map((write) => writeText(write, write.text))).pipe(
      defaultIfEmpty([]),
      switchMap((changes) => {
        const accepted = writes.filter((_write, index) => !changes[index].cancelled);
        return accepted.length === writes.length
          ? of(true)
          : forkJoin(accepted.map((write) => writeText(write, write.formerText))).pipe(
              defaultIfEmpty([]),
              map(() => false),
            );
      }),
    );
  }
}

function writeText({ view, column, row }: ColumnWrite, text: unknown): Observable<OxColumnChange> {
  return view.setAsync(column, text, undefined, row)!;
}
