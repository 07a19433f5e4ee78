import { isDateString } from '@platform/core/utils/types';

/** Puts values in place of the bindings that stand in braces in a caption. */
export function fillPageCaption(caption: string, textOf: (binding: string) => string): string {
  return caption.replace(/\{([^{}]*)\}/g, (_placeholder, binding: string) => textOf(binding));
}

/** Writes a date, or the text of one. */
export type WriteDate = (date: Date | string) => string;

/** A value as text. A date that was edited is no text any more. */
export function valueText(value: unknown, writeDate: WriteDate): string {
  return value instanceof Date ? writeDate(value) : String(value ?? '');
}

/** A value as text, where the text of a date is written like a date. */
export function captionValue(value: unknown, writeDate: WriteDate): string {
  return isDateString(value) ? writeDate(value) : valueText(value, writeDate);
}
