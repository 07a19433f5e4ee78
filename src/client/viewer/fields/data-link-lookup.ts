import type { OxDropdownColumn } from '@platform/components/choice/choice-model';
import { OxTextAlign } from '@platform/core/enums/control-enums';
import { oxStrEqCi } from '@platform/core/utils/text';
import { filterByText } from '@platform/kit/list/list-navigation';
import type { OxComboBoxModel } from '@platform/inputs/combo-box/combo-box';
import { readableText } from '@client/data/conversions/date-text';
import { tryParse } from '@client/data/conversions/json';
import type {
  DataLinkQueryRequest,
  DataLinkQueryResult,
} from '@client/data/proxies/data-link-service';

/** What the client reads of a query's definition, a JSON text. */
interface QueryDefinition {
  Params?: Record<string, { Value?: unknown; DefaultValue?: unknown }>;
  Columns?: { Name: string; DisposeTo?: string }[];
}

/** Marks the column whose value the field keeps. */
const DATALINK_STORED_VALUE = '$doc.$storedField';
/** The parameter that receives what the user typed. */
const lookupParameter = '@LOOKUP';

/** A query that is ready to be run. */
export interface DataLinkLookup {
  request: DataLinkQueryRequest;
  /** The entry of a found row that is the field's value. */
  valueField?: string;
  /** What narrows the found rows, where the query itself takes no text. */
  filterText: string;
}

/** Prepares a query for what the user typed; nothing when its definition can't be read. */
export function createLookup(
  queryId: string,
  definition: string | undefined,
  lookupText: string,
): DataLinkLookup | undefined {
  const query = tryParse<QueryDefinition | null>(definition);
  if (!query) {
    return undefined;
  }
  const { Params = {}, Columns = [] } = query;
  const stored = Columns.find(({ DisposeTo }) => DisposeTo === DATALINK_STORED_VALUE) ?? Columns[0];
  const parameterValues = Object.entries(Params).map(([Key, { Value, DefaultValue }]) => {
    const isLookup = Key === lookupParameter && lookupText;
    return { Key, Value: isLookup ? lookupText : DefaultValue ? '' : Value };
  });
  return {
    request: { queryId, parameterValues },
    valueField: stored?.Name.toLowerCase(),
    filterText: lookupParameter in Params ? '' : lookupText,
  };
}

/** The list that shows what a query found; nothing when it found no row. */
export function createChoices(
  { Columns = [] }: DataLinkQueryResult,
  { valueField, filterText }: Pick<DataLinkLookup, 'valueField' | 'filterText'>,
): OxComboBoxModel | undefined {
  const count = Columns[0]?.Value.length ?? 0;
  if (!count) {
    return undefined;
  }
  const columns = Columns.map(({ Key }): OxDropdownColumn => ({
    field: Key.toLowerCase(),
    caption: Key,
    width: 100,
    align: OxTextAlign.Center,
  }));
  const rows = Array.from({ length: count }, (_, row) =>
    Object.fromEntries(
      Columns.map(({ Key, Value }) => [Key.toLowerCase(), readableText(Value[row])]),
    ),
  );
  const field = valueField ?? columns[0].field;
  const data = filterByText(rows, filterText, (row) => row[field] ?? '');
  return { columns, data, textField: field, valueField: field };
}

/** The value in a list that is written like a text, or else one that differs in case and outer blanks. */
export function findChoice(
  { data = [], valueField = '' }: OxComboBoxModel,
  text: string,
): string | undefined {
  const values = (data as Record<string, string>[]).map((row) => row[valueField]);
  return (
    values.find((value) => value === text) ??
    values.find((value) => value && oxStrEqCi(value.trim(), text))
  );
}
