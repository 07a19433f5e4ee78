import { textKeysOf } from './string-bundle';
import type { OxLocaleTexts, OxStringRecord, OxTexts } from './string-bundle';

/** The texts that the client's and the platform's files hold for one locale. */
export class OxLocaleResource {
  readonly localeId: string;
  appResource: OxLocaleTexts = {};
  appLoaded = false;
  sysResource: OxLocaleTexts = {};
  sysLoaded = false;

  constructor(localeId: string) {
    this.localeId = localeId.toLowerCase();
  }

  /** The bare language, "fr" of "fr-ca". */
  get language(): string {
    return this.localeId.split('-')[0];
  }

  /** The texts found for the keys of a bundle. The client's come first; empty ones are missing. */
  textsOf({ key: bundleId, strings }: OxStringRecord): OxTexts {
    const appTexts = ownEntry(this.appResource, bundleId);
    const sysTexts = ownEntry(this.sysResource, bundleId);
    const texts: OxTexts = {};
    for (const key of textKeysOf(strings)) {
      const text = ownEntry(appTexts, key) || ownEntry(sysTexts, key);
      if (text) {
        texts[key] = text;
      }
    }
    return texts;
  }
}

function ownEntry<T>(record: Record<string, T> | undefined, key: string): T | undefined {
  return record && Object.hasOwn(record, key) ? record[key] : undefined;
}
