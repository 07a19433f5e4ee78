import type { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import type { OxGridColumn } from '@platform/grid/model/grid-column';
import type { ResultRow } from '@client/data/results/result-row';
import { DynamicFieldResolver } from '../values/dynamic-field-resolver';
import type { ResultNames } from '../values/result-names';

/** What a tile shows of a column. */
export interface TileLine {
  title: string;
  text: string;
}

/** Writes the lines of tiles in the user's language. */
export class TileLines {
  private readonly resolver: DynamicFieldResolver;

  constructor(
    names: ResultNames,
    private readonly intl: Pick<OxInternationalizationService, 'formatDate'>,
  ) {
    this.resolver = new DynamicFieldResolver(names);
  }

  create(row: ResultRow, columns: readonly OxGridColumn[]): TileLine[] {
    return columns.map(({ field = '', title = '' }) => ({
      title,
      text: [this.resolver.getValuesByField(row, field)]
        .flat()
        .map((value) => this.textOf(value, field))
        .join(', '),
    }));
  }

  private textOf(value: unknown, field: string): string {
    return value instanceof Date
      ? // Some languages put a special blank before the time of day.
        this.intl
          .formatDate(value, this.resolver.getDateFormat(field))
          .replace(/[\u00a0\u202f]/g, ' ')
      : String(value ?? '');
  }
}
