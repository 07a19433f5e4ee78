import { isDateString } from '@platform/core/utils/types';

/** Puts values in place of the bindings that stand in braces in a caption. */
export function fillPageCaption(caption: string, textOf: (binding: string) => string): string {
  return caption.replace(/\{([^{}]*)\}/g, (_placeholder, binding: string) => textOf(binding));
}

/** A value as text; one that is the text of a date is written as the given function does it. */
export function captionValue(value: unknown, writeDate: (text: string) => string): string {
  return isDateString(value) ? writeDate(value) : String(value ?? '');
}
