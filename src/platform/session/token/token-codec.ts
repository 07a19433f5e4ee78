/** The Base64 text of the text's UTF-8 bytes. */
export function encodeText(text: string): string {
  const bytes = new TextEncoder().encode(text);
  return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''));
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
    const bytes = Uint8Array.from(atob(text), (character) => character.charCodeAt(0));
    return JSON.parse(new TextDecoder().decode(bytes)) as T;
  } catch {
    return undefined;
  }
}
