/**
 * The texts of one component or service by key. The object is kept and its texts are rewritten in
 * place when the language changes, so whoever shows a key of it follows the language.
 */
export interface OxStringBundle {
  /** The bundle's id, the first part of its string ids. */
  $id?: string;
  /** "Quarl" for the platform's own bundles. */
  $source?: string;
  /** Sent with requests to translate the bundle. */
  $programId?: string;
  [key: string]: string | undefined;
}

export type OxTexts = Record<string, string | undefined>;

/** The texts of a locale file: bundle id to key to text. */
export type OxLocaleTexts = Record<string, OxTexts>;

/** A registered bundle. */
export interface OxStringRecord {
  key: string;
  strings: OxStringBundle;
  /** The texts known for each locale (in lower case); those of "en-us" are the English originals. */
  sets: Record<string, OxTexts>;
}

/** Whether a key of a bundle tells about the bundle and is no text. */
export function isSystemTag(key: string): boolean {
  return key.includes('$');
}

export function textKeysOf(strings: OxTexts): string[] {
  return Object.keys(strings).filter((key) => !isSystemTag(key));
}
