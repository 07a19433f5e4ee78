/*
 * Drives the two locale services through Angular's `TestBed`, with real formatting data and the
 * browser's `localStorage`. The first suite writes values in several locales and reads the texts
 * back, then checks renamed months and the lazy change of locale. The second stores a choice or
 * supplies a configuration, waits for the merge and looks at which one wins. The strings and the
 * list of locales are shared by all instances, so a change to them outlasts its test unless it is
 * put back.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { registerStartLocales } from '../intl/start-locales';
import { OxLocalStorageService } from '../storage/local-storage-service';
import { OxSysConfigService } from '../start/sys-config-service';
import { internationalStrings } from '../strings/international-strings';
import { OxInternationalConfigService } from './international-config-service';
import { OxInternationalizationService } from './internationalization-service';

/**
 * Months count from 0, so 2 is March. The two dates below are what remains of this one when a
 * format leaves out the seconds or the whole time.
 */
const moment = new Date(2024, 2, 5, 14, 30, 7);
const minute = new Date(2024, 2, 5, 14, 30);
const day = new Date(2024, 2, 5);

describe('OxInternationalizationService', () => {
  let intl: OxInternationalizationService;

  // Called inside each test, so that spies and storage are ready before the services are built.
  function start(): OxInternationalizationService {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    return TestBed.inject(OxInternationalizationService);
  }

  beforeEach(() => {
    // A locale stored by an earlier test would otherwise be read as the user's choice.
    localStorage.clear();
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    // Formatting fetches nothing by itself, so the Spanish and French rows need their data
    // registered beforehand.
    registerStartLocales();
  });

  it.each([
    ['en-US', 'd', '3/5/2024', day],
    ['en-US', 'g', '3/5/2024 2:30 PM', minute],
    ['en-US', 'G', '3/5/2024 2:30:07 PM', moment],
    ['es-MX', 'd', '05/03/2024', day],
    ['es-MX', 'g', '05/03/2024 2:30 p.m.', minute],
    ['fr-CA', 'd', '2024-03-05', day],
    ['fr-CA', 'g', '2024-03-05 14 h 30', minute],
    ['en-US', 'D', 'Tuesday, March 5, 2024', day],
    ['es-MX', 'f', 'martes, 5 de marzo de 2024 2:30 p.m.', minute],
    ['en-US', 's', '2024-03-05T14:30:07', moment],
    ['en-US', 'yyyy-MM-ddT00:00:00', '2024-03-05T00:00:00', day],
    ['en-US', 'EEEE, MMMM d, y h:mm a', 'Tuesday, March 5, 2024 2:30 PM', minute],
    ['es', "d 'de' MMMM 'de' y", '5 de marzo de 2024', day],
  ])('%s writes and reads dates by "%s"', (locale, format, text, date) => {
    intl = start();
    // Locale data may put no-break spaces into the text. With plain ones the rows stay readable,
    // and the reading below has to accept them too.
    const written = intl.formatDate(moment, format, locale).replace(/\s/g, ' ');
    expect(written).toBe(text);
    expect(intl.parseDate(text, format, locale)).toEqual(date);
  });

  it('reads the dates that people type, and nothing else', () => {
    intl = start();
    expect(intl.parseDate('3/5/24')).toEqual(day);
    expect(intl.parseDate('3/5/2024 2:30 pm')).toEqual(minute);
    expect(intl.parseDate('2024-03-05')).toEqual(day);
    expect(intl.parseDate('2024-03-05T14:30:07')).toEqual(moment);
    // "2/30/2024" must not roll over into March, as the `Date` constructor would have it.
    for (const text of ['42', '2024', '2/30/2024', 'soon', '', undefined]) {
      expect(intl.parseDate(text)).toBeUndefined();
    }
    expect(intl.formatDate(undefined)).toBe('');
  });

  it.each([
    ['en-US', 'n', 1234567.5, '1,234,567.5'],
    ['es', 'n2', -1234.5, '-1.234,50'],
    ['fr-CA', 'n', 1234.5, '1 234,5'],
    ['en-US', 'p', 0.29, '29%'],
    ['fr', 'p1', 0.295, '29,5 %'],
    ['es-MX', 'c', 1234.5, '$1,234.50'],
    ['fr', 'c', -1234.5, '-1 234,50 €'],
  ])('%s writes and reads numbers by "%s"', (locale, format, value, text) => {
    intl = start();
    expect(intl.formatNumber(value, format, locale).replace(/\s/g, ' ')).toBe(text);
    // Exact equality holds for percentages because "29%" becomes "29e-2" before `Number` reads it,
    // which gives 0.29.
    expect(intl.parseNumber(text, format, locale)).toBe(value);
  });

  it('writes by "n" where it knows no format, and logs that once', () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    intl = start();
    // The second call finds the formatter cached under locale and format, so only the first one
    // warns.
    expect(['x2', 'x2'].map((format) => intl.formatNumber(1234.5, format))).toEqual([
      '1,234.5',
      '1,234.5',
    ]);
    expect(warn).toHaveBeenCalledExactlyOnceWith('Unknown number format: "x2"');
  });

  // "1,2" lacks three digits behind the separator; "0,125" has them, but a group can't follow a
  // mere zero. A lone "-" holds no digit.
  it.each(['1,2', '0,125', '12abc', '1.2.3', '-', '', ' '])('reads no number from "%s"', (text) => {
    expect(start().parseNumber(text)).toBeUndefined();
  });

  it('names months in the language of the texts, each abbreviation once', () => {
    intl = start();
    // A copy, since the strings are one shared object that the next line changes in place.
    const english = { ...internationalStrings };
    Object.assign(internationalStrings, { june: 'juin', july: 'juillet', sunday: 'dimanche' });
    const config = TestBed.inject(OxInternationalConfigService);
    config.changeLocaleStrings('en-US');
    // Places 4 to 6 are May to July. "jui" begins both French names, so these grow to four letters
    // while "May" keeps three.
    expect(intl.dateFormatNames({ type: 'months', nameType: 'abbreviated' }).slice(4, 7)).toEqual([
      'May',
      'juin',
      'juil',
    ]);
    expect(intl.formatDate(new Date(2024, 6, 7), 'd MMMM')).toBe('7 juillet');
    // What names its locale may be sent or exported.
    expect(intl.formatDate(new Date(2024, 6, 7), 'd MMMM', 'en-US')).toBe('7 July');
    expect(intl.dateFormatNames({ type: 'days', nameType: 'short' })[0]).toBe('di');
    Object.assign(internationalStrings, english);
    // Restoring the strings isn't enough: the names written for the locale change only with this
    // call.
    config.changeLocaleStrings('en-US');
  });

  it('fetches a locale where needed and falls back for now when it cannot', async () => {
    intl = start();
    const settings = TestBed.inject(OxLocalStorageService);
    // Returns before the data is there, hence the wait. "de-DE" is served by the data of "de", yet
    // its own id is set and stored.
    intl.changeLocale('de-DE', false, true);
    await vi.waitFor(() => expect(intl.localeId).toBe('de-DE'));
    expect(intl.formatNumberToCurrentLocale(1234.5)).toBe('1.234,5');
    expect(settings.get('currentLocaleId')).toBe('de-DE');

    // A known id without a loader, for itself or for "it". The failure switches to the default
    // through `formatBy`, which stores nothing, so "de-DE" stays remembered.
    intl.changeLocale('it-IT', false, true);
    await vi.waitFor(() => expect(intl.localeId).toBe('en-US'));
    expect(settings.get('currentLocaleId')).toBe('de-DE');
    expect(console.error).toHaveBeenCalledWith(
      'Could not set it-IT locale because it is not deployed.',
    );
    expect(intl.changeLocale('xx')).toBe(false);
  });
});

describe('OxInternationalConfigService', () => {
  beforeEach(() => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
  });

  function start(stored: object): OxInternationalConfigService {
    // Must come before the injection, as the service reads the stored choice when it initializes.
    localStorage.setItem('appData', JSON.stringify(stored));
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    return TestBed.inject(OxInternationalConfigService);
  }

  it('starts with what the user chose, as far as it is known', async () => {
    // The format falls back to the bare language, "fr"; the language of the texts needs an exact
    // match and ends at the default.
    const config = start({ currentLocaleId: 'fr-xx', languageLocaleId: 'fr-xx' });
    TestBed.inject(OxSysConfigService).load({});
    await config.mergeConfigIntoModel();
    expect(config.currentLocaleId).toBe('fr');
    expect(config.languageLocaleId).toBe('en-US');
    expect(console.error).toHaveBeenCalledWith(
      'Could not set language locale fr-xx because it is not deployed.',
    );
  });

  it.each([5, {}, ['es-MX']])('starts with its defaults where %j is configured', async (id) => {
    const config = start({});
    const configured = { currentLocaleId: id, languageLocaleId: id };
    TestBed.inject(OxSysConfigService).load({ 'ox.intl': configured });
    await config.mergeConfigIntoModel();
    expect([config.currentLocaleId, config.languageLocaleId]).toEqual(['en-US', 'en-US']);
    expect(config.hasOwnFormat).toBe(false);
    // One error for each setting. `hasOwnFormat` validates the configured id again, but without
    // logging.
    expect(console.error).toHaveBeenCalledTimes(2);
  });

  // A stored "en-US" counts as nobody's choice, whereas a configured one counts.
  it.each([
    ['nothing', undefined, undefined, false],
    ['the default, which nobody chose', 'en-US', undefined, false],
    ['a setting', 'en-GB', undefined, true],
    ['the configuration', 'en-US', 'en-US', true],
  ])('knows a format set by %s', async (_by, stored, configured, isOwn) => {
    const config = start({ currentLocaleId: stored });
    TestBed.inject(OxSysConfigService).load({ 'ox.intl': { currentLocaleId: configured } });
    await config.mergeConfigIntoModel();
    // Changes the current locale but not the recorded choice, so `hasOwnFormat` must answer as
    // before.
    config.formatBy('es-MX');
    expect(config.currentLocaleId).toBe('es-MX');
    expect(config.hasOwnFormat).toBe(isOwn);
  });

  it('offers the regions of a language once its data is registered', async () => {
    const config = start({});
    const { default: italian } = await import('@angular/common/locales/it');
    OxInternationalConfigService.registerLocale(italian, 'it');
    // The second call finds Italian regions listed already and adds none twice. The bare "it"
    // isn't offered, since only ids with a hyphen are added.
    OxInternationalConfigService.registerLocale(italian, 'it');
    const ids = config.localesList.map(({ localeId }) => localeId);
    expect(ids.filter((id) => id.startsWith('it'))).toEqual(['it-IT', 'it-CH']);
    expect(config.getLocaleId('ES-419')?.localeName).toBe('Spanish (Latin America)');
  });
});
