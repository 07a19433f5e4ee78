import { decodeBase64, encodeBase64 } from '@platform/core/utils/base64';

/** The Base64 text of the text's UTF-8 bytes. */
export function encodeText(text: string): string {
  return encodeBase64(new TextEncoder().encode(text));
}

export function encodeRecord(record: object): string {
  return encodeText(JSON.stringify(record));
}

/** The record that `encodeRecord` wrote; nothing when the text is missing or damaged. */
export function decodeRecord<T extends object>(text: string | undefined): T | undefined {
  if (!text) {
    return undefined;
  }
  try {
    return JSON.parse(new TextDecoder().decode(decodeBase64(text))) as T;
  } catch {
    return undefined;
  }
}
