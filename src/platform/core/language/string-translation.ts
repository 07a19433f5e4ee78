import { textKeysOf } from './string-bundle';
import type { OxLocaleTexts, OxStringBundle, OxStringRecord, OxTexts } from './string-bundle';

export interface OxTranslationRequest {
  LanguageID: string;
  ProgramID?: string;
  OriginalText: string;
}

export interface OxTranslationAnswer extends OxTranslationRequest {
  TranslatedText: string;
}

/** The registered bundles of the client, without those of the platform. */
export function filterQuarl(records: Iterable<OxStringRecord>): OxStringRecord[] {
  return [...records].filter(({ strings }) => strings.$source !== 'Quarl');
}

/** The records that the function accepts; all of them without a function. */
export function validateStrings(
  accepts: ((record: OxStringRecord) => boolean) | undefined,
  records: Iterable<OxStringRecord>,
): OxStringRecord[] {
  return [...records].filter((record) => accepts?.(record) ?? true);
}

/** The translation requests of each record, for its English texts. */
export function formatStrings(
  languageId: string,
  programId: string | undefined,
  records: readonly OxStringRecord[],
): OxTranslationRequest[][] {
  return records.map(({ strings }) =>
    textKeysOf(strings).map((key) => ({
      LanguageID: languageId,
      ProgramID: getProgramID(strings, programId),
      OriginalText: strings[key] ?? '',
    })),
  );
}

export function getProgramID(
  strings: OxStringBundle,
  programId: string | undefined,
): string | undefined {
  return strings.$programId || programId;
}

/** Sorts the answers into the bundles that asked; fails when a text was left out. */
export function readTranslations(
  records: readonly OxStringRecord[],
  answers: readonly OxTranslationAnswer[],
): OxLocaleTexts {
  const byOriginal = new Map<string, OxTranslationAnswer>();
  for (const answer of answers) {
    if (!byOriginal.has(answer.OriginalText)) {
      byOriginal.set(answer.OriginalText, answer);
    }
  }
  const translations: OxLocaleTexts = {};
  for (const { key: bundleId, strings } of records) {
    const texts: OxTexts = (translations[bundleId] = {});
    for (const key of textKeysOf(strings)) {
      const original = strings[key] ?? '';
      const answer = byOriginal.get(original);
      if (!answer) {
        throw new Error(`The translation of "${original}" is missing.`);
      }
      texts[key] = translatedText(answer, original);
    }
  }
  return translations;
}

/** Nothing for a text that came back unchanged, so that a better one from a file stays in force. */
function translatedText(answer: OxTranslationAnswer, original: string): string {
  if (answer.LanguageID.startsWith('en')) {
    return answer.TranslatedText || original;
  }
  return answer.TranslatedText === original ? '' : answer.TranslatedText;
}
