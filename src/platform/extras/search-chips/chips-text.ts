import type {
  OxMultiFieldBinding,
  OxMultiFieldChip,
} from '@platform/extras/chip-select/multi-field-columns';
import { OxBindingService } from '@platform/data/binding/binding-service';
import type { OxSearchChip } from './search-chip-model';

const lineEnd = '\r\n';

/** The entries of a typed or pasted text: one a line. */
export function entriesOf(text: string): string[] {
  return text
    .split('\n')
    .map((line) => line.trim())
    .filter((line) => line);
}

/** Chips as lines for a spreadsheet, below the name of their column if there is one. */
export function textOfTexts(chips: readonly string[], column?: string): string {
  return (column ? column + lineEnd : '') + chips.join(lineEnd);
}

export function textOfRecords(chips: readonly OxSearchChip[], column?: string): string {
  const head = column ? [['ID', column]] : [];
  const rows = chips.map(({ chipId, chipDisplayText }) => [chipId, chipDisplayText]);
  return [...head, ...rows].map((fields) => fields.join('\t') + lineEnd).join('');
}

/** Chips of several fields as lines for a spreadsheet, with the fields that are shown. */
export function textOfFields(
  chips: readonly OxMultiFieldChip[],
  bindings: readonly OxMultiFieldBinding[],
): string {
  const shown = bindings.flatMap(({ displayValue }, index) => (displayValue ? [index] : []));
  const names = bindings.map(({ oxBinding }) => OxBindingService.parseBinding(oxBinding).column);
  return [names, ...chips.map(({ value }) => value)].reduce(
    (text, fields) =>
      (text + shown.map((index) => `${fields[index] ?? ''}\t`).join('')).trim() + lineEnd,
    '',
  );
}
