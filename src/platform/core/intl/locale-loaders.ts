/*
 * Brings in the formatting data of a locale the first time it is asked for. A table maps locale
 * ids to functions that import Angular's data, and the lookup tries the exact id before the bare
 * language. What arrives is handed to `addLocaleData` before the promise resolves, so a caller can
 * format as soon as it does.
 */
import { addLocaleData, hasLocaleData } from './locale-data';

type LocaleModule = Promise<{ default: unknown[] }>;

/** The formatting data of the deployed locales that are not there from the start. */
const loaders: Record<string, () => LocaleModule> = {
  // Each path is spelled out because bundlers need a literal to split off a chunk, and the arrow
  // function delays the download until it is called.
  de: () => import('@angular/common/locales/de'),
  'de-AT': () => import('@angular/common/locales/de-AT'),
  'de-BE': () => import('@angular/common/locales/de-BE'),
  'de-CH': () => import('@angular/common/locales/de-CH'),
  'de-LI': () => import('@angular/common/locales/de-LI'),
  'de-LU': () => import('@angular/common/locales/de-LU'),
  dz: () => import('@angular/common/locales/dz'),
  'en-AU': () => import('@angular/common/locales/en-AU'),
  'en-GB': () => import('@angular/common/locales/en-GB'),
  'es-419': () => import('@angular/common/locales/es-419'),
  'es-AR': () => import('@angular/common/locales/es-AR'),
  'es-BO': () => import('@angular/common/locales/es-BO'),
  'es-CL': () => import('@angular/common/locales/es-CL'),
  'es-CO': () => import('@angular/common/locales/es-CO'),
  'es-CR': () => import('@angular/common/locales/es-CR'),
  'es-DO': () => import('@angular/common/locales/es-DO'),
  'es-EC': () => import('@angular/common/locales/es-EC'),
  'es-GQ': () => import('@angular/common/locales/es-GQ'),
  'es-GT': () => import('@angular/common/locales/es-GT'),
  'es-HN': () => import('@angular/common/locales/es-HN'),
  'es-NI': () => import('@angular/common/locales/es-NI'),
  'es-PA': () => import('@angular/common/locales/es-PA'),
  'es-PE': () => import('@angular/common/locales/es-PE'),
  'es-PR': () => import('@angular/common/locales/es-PR'),
  'es-PY': () => import('@angular/common/locales/es-PY'),
  'es-SV': () => import('@angular/common/locales/es-SV'),
  'es-US': () => import('@angular/common/locales/es-US'),
  'es-UY': () => import('@angular/common/locales/es-UY'),
  'es-VE': () => import('@angular/common/locales/es-VE'),
  fi: () => import('@angular/common/locales/fi'),
  'fr-BE': () => import('@angular/common/locales/fr-BE'),
  'fr-CH': () => import('@angular/common/locales/fr-CH'),
  'fr-LU': () => import('@angular/common/locales/fr-LU'),
  lt: () => import('@angular/common/locales/lt'),
  ru: () => import('@angular/common/locales/ru'),
  'ru-UA': () => import('@angular/common/locales/ru-UA'),
  'zh-Hans': () => import('@angular/common/locales/zh-Hans'),
  'zh-Hant': () => import('@angular/common/locales/zh-Hant'),
};

/**
 * Fetches the data by which a locale is formatted: its own, else that of its language. There is
 * nothing to wait for when that is here already; the promise fails when none can be had.
 */
export function loadLocaleData(localeId: string): Promise<void> | undefined {
  // Both checks run for the full id before the language gets its turn, so "de-AT" takes its own
  // entry, while "de-DE" has none and ends at "de".
  for (const id of [localeId, localeId.split('-')[0]]) {
    if (hasLocaleData(id)) {
      return undefined;
    }
    // Own keys only: an id such as "constructor" would otherwise find an inherited member.
    if (Object.hasOwn(loaders, id)) {
      // Registered under the id that matched, so "de-DE" leaves its data under "de". A failed
      // download rejects here and doesn't go on to the language.
      return loaders[id]().then((module) => addLocaleData(module.default, id));
    }
  }
  // Rejects instead of throwing, so callers handle an unknown locale and a failed download in one
  // place.
  return Promise.reject(new Error(`There is no formatting data for ${localeId}.`));
}
