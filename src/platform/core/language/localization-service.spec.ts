/*
 * Checks how the localization service rewrites the texts of registered bundles in place, with
 * Angular's HTTP testing backend playing the server. A test switches the locale, flushes the file
 * requests by hand and then reads the same `strings` object that it registered. Flushing delivers
 * synchronously, so the checks can follow at once; only translations for bundles that come later
 * wait for a microtask. The store of bundles and the current service are static and outlive a
 * test, so they are put back after each one.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { EMPTY, of } from 'rxjs';
import { OxEventService } from '../event-service';
import { OxEvents } from '../events';
import { OxLocalizationService } from './localization-service';
import type { OxTranslationRequest } from './string-translation';

const locales = './assets/locales';

describe('OxLocalizationService', () => {
  let http: HttpTestingController;
  let localization: OxLocalizationService;
  let strings: Record<string, string>;

  /** Answers the four text files of a locale; those without content are missing. */
  function answer(localeId: string, files: Record<string, object> = {}): void {
    const language = localeId.split('-')[0];
    for (const kind of ['locale', 'ox-locale']) {
      // The set mirrors how the service builds its file names: "fr-ca" asks for "fr" and "fr-ca",
      // but plain "fr" just once per kind, and `expectOne` would fail on a second round. Pass the
      // id in lower case, as the file names use it.
      for (const name of new Set([language, localeId])) {
        const file = `${kind}-${name}`;
        const request = http.expectOne(`${locales}/${file}.json`);
        if (files[file]) {
          request.flush(files[file]);
        } else {
          request.flush('', { status: 404, statusText: 'Not Found' });
        }
      }
    }
  }

  function storedLanguage(): unknown {
    return JSON.parse(localStorage.getItem('appData') ?? '{}').languageLocaleId;
  }

  beforeEach(() => {
    localStorage.clear();
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    strings = { $id: 'things', a: 'A', b: 'B', c: 'C' };
    // At this point the static `current` may still be the service of the previous test, which then
    // translates this bundle.
    OxLocalizationService.registerStrings(strings);
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    http = TestBed.inject(HttpTestingController);
    localization = TestBed.inject(OxLocalizationService);
  });

  // Going back to English keeps this service from writing its last language into the bundle that
  // the next test registers before its own service exists.
  afterEach(() => {
    localization.changeLocale('en-US').subscribe();
    OxLocalizationService.stringsStore.delete('things');
  });

  // Ids that can't be resolved come back unchanged. "constructor" is inherited, not an own key of
  // the bundle, and "things~a~b" has one part too many.
  it.each([
    ['things~a', 'A'],
    ['things~missing', 'things~missing'],
    ['things~constructor', 'things~constructor'],
    ['things~a~b', 'things~a~b'],
    ['unknown~a', 'unknown~a'],
    ['Plain text', 'Plain text'],
    ['', ''],
  ])('finds the text of "%s"', (id, text) => {
    expect(localization.getStringById(id)).toBe(text);
  });

  it('takes client texts before platform texts before English, whole bundles by region', () => {
    const loaded: unknown[] = [];
    TestBed.inject(OxEventService)
      .on(OxEvents.OxLocaleLoaded)
      .subscribe((id) => loaded.push(id));
    const results: boolean[] = [];
    localization.changeLocale('FR-ca').subscribe((found) => results.push(found));
    answer('fr-ca', {
      'locale-fr': { things: { a: 'a-fr', b: 'b-fr' } },
      'locale-fr-ca': { things: { a: 'a-ca', c: '', extra: 'x' } },
      'ox-locale-fr': { things: { a: 'a-ox', c: 'c-ox' } },
    });
    // The regional "things" replaces the French one as a whole, so "b-fr" is lost and `b` falls
    // back to English. The empty `c` counts as missing and gives way to "c-ox"; `extra` is no key
    // of the bundle and is skipped.
    expect(strings).toEqual({ $id: 'things', a: 'a-ca', b: 'B', c: 'c-ox' });
    expect(results).toEqual([true]);
    expect(loaded).toEqual(['fr-ca']);
    expect(storedLanguage()).toBe('fr-CA');
    expect(localization.getCurrentLanguageLocale()?.localeName).toBe('French (Canada)');

    localization.changeLocale('en-us').subscribe();
    expect(strings['a']).toBe('A');
    expect(localization.getCurrentLanguageLocale()?.localeId).toBe('en-US');
  });

  it('keeps the texts when a locale has none, and refuses an unknown one', () => {
    localization.changeLocale('fr').subscribe();
    answer('fr', { 'locale-fr': { things: { a: 'a-fr' } } });
    const results: boolean[] = [];
    localization.changeLocale('lt').subscribe((found) => results.push(found));
    answer('lt');
    localization.changeLocale('../../secret').subscribe((found) => results.push(found));
    // Fails if the refused id had caused a request.
    http.verify();
    expect(results).toEqual([false, false]);
    expect(strings['a']).toBe('a-fr');
    // The choice is stored before the files are read, so "lt" is remembered although the French
    // texts stay on show.
    expect(storedLanguage()).toBe('lt');
  });

  it('stays with the language chosen last, however late an earlier one arrives', () => {
    localization.changeLocale('fr').subscribe();
    // English is still on show here, yet the call raises the switch counter, which makes the
    // French answer outdated.
    localization.changeLocale('en-US').subscribe();
    answer('fr', { 'locale-fr': { things: { a: 'a-fr' } } });
    expect(strings['a']).toBe('A');
    expect(storedLanguage()).toBe('en-US');
  });

  it('shows texts that arrive after whoever asked for them has gone', () => {
    localization.changeLocale('fr').subscribe().unsubscribe();
    answer('fr', { 'locale-fr': { things: { a: 'a-fr' } } });
    expect(strings['a']).toBe('a-fr');
  });

  it('shows a bundle that comes later in the current language, with its English texts kept', () => {
    localization.changeLocale('fr').subscribe();
    answer('fr', { 'locale-fr': { things: { a: 'a-fr', d: 'd-fr' } } });
    // The file's `d` was skipped while the bundle lacked that key. Registering the same object
    // again adds "D" to the English originals, but keeps "A" there instead of the "a-fr" now
    // shown.
    strings['d'] = 'D';
    OxLocalizationService.registerStrings(strings);
    expect(strings).toMatchObject({ a: 'a-fr', d: 'd-fr' });
    localization.changeLocale('en-US').subscribe();
    expect(strings).toMatchObject({ a: 'A', d: 'D' });
  });

  it('has texts that come later translated, too, while that language is shown', async () => {
    const fnGetTranslation = vi.fn((requests: OxTranslationRequest[][]) =>
      of(requests.flat().map((text) => ({ ...text, TranslatedText: `${text.OriginalText}-es` }))),
    );
    const fnValidation = ({ key }: { key: string }) => key.endsWith('things');
    const options = { localeID: 'es', fnValidation, fnGetTranslation };
    localization.translateRegisteredStrings(options)!.subscribe();
    const bundles = ['more-things', 'other-things', 'last-things'].map(($id) => ({ $id, a: 'A' }));
    const [more, other, last] = bundles;
    // Both registrations happen before the microtask runs, so one request covers them: the second
    // call of the mock.
    [more, other].forEach((bundle) => OxLocalizationService.registerStrings(bundle));
    await Promise.resolve();
    expect([strings['a'], more.a, other.a]).toEqual(['A-es', 'A-es', 'A-es']);
    localization.changeLocale('en-US').subscribe();
    // With English on show the translator isn't asked, and the count stays at 2.
    OxLocalizationService.registerStrings(last);
    await Promise.resolve();
    expect([last.a, fnGetTranslation.mock.calls.length]).toEqual(['A', 2]);
    bundles.forEach(({ $id }) => OxLocalizationService.stringsStore.delete($id));
  });

  it('installs texts and translations that callers bring', () => {
    localization.load('es', { things: { a: 'a-es' } });
    expect(strings).toMatchObject({ a: 'a-es', b: 'B' });
    const failed = vi.fn();
    const translate = (fnGetTranslation: any) =>
      localization.translateRegisteredStrings({
        localeID: 'es',
        fnValidation: ({ key }) => key === 'things',
        fnGetTranslation,
      })!;
    translate((requests: any[][]) =>
      of(
        requests.flat().map((request) => ({
          ...request,
          TranslatedText: request.OriginalText === 'C' ? 'C' : `${request.OriginalText}-es`,
        })),
      ),
    ).subscribe();
    // Requests carry the English originals, so `a` becomes "A-es" and not "a-es-es".
    expect(strings).toMatchObject({ a: 'A-es', b: 'B-es', c: 'C' });
    // An empty answer list ends in an error and an empty stream delivers nothing; either way
    // nothing is installed.
    translate(() => of([])).subscribe({ error: failed });
    translate(() => EMPTY).subscribe();
    expect(failed).toHaveBeenCalled();
    expect(strings).toMatchObject({ a: 'A-es' });
  });

  it('stretches texts for tests', () => {
    Object.assign(strings, { yes: 'Yes', cancel: 'Cancel', none: '' });
    // Stretching starts from the registered originals, so the added keys must be registered first.
    OxLocalizationService.registerStrings(strings);
    localization.options(localization.testOptions);
    // "Yes" would grow to 3 + round(3.9) = 7 characters, but the minimum is 8: four fill
    // characters and the end mark. "Cancel" gets 6 + round(7.8) = 14.
    expect(strings).toMatchObject({
      $id: 'things',
      yes: 'Yes$$$$!',
      cancel: 'Cancel$$$$$$$!',
      none: '$$$$$$$!',
    });
    // `changeLocale` would return early, as English is already current; `load` rewrites the texts
    // regardless.
    localization.load('en-US', {});
    expect(strings['yes']).toBe('Yes');
  });
});
