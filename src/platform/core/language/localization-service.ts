import { Injectable } from '@angular/core';
import {
  defer,
  finalize,
  forkJoin,
  from,
  isObservable,
  map,
  of,
  shareReplay,
  take,
  tap,
} from 'rxjs';
import type { Observable } from 'rxjs';
import { OxEvents } from '../events';
import type { OxLocaleEntry } from '../intl/locale-lists';
import { OxLogService } from '../log/log-service';
import type { OxModel } from '../objects/model-object';
import { OxServiceBase } from '../objects/service-base';
import { OxSharedService } from '../objects/shared-service';
import { OxLocalStorageService } from '../storage/local-storage-service';
import { OxUtilsService } from '../utils-service';
import { OxInternationalConfigService } from './international-config-service';
import { OxLocaleResource } from './locale-resource';
import { getTestString } from './pseudo-translation';
import type { OxTestOptions } from './pseudo-translation';
import { isSystemTag, textKeysOf } from './string-bundle';
import type { OxLocaleTexts, OxStringBundle, OxStringRecord } from './string-bundle';
import {
  filterQuarl,
  formatStrings,
  getProgramID,
  readTranslations,
  validateStrings,
} from './string-translation';
import type { OxTranslationAnswer, OxTranslationRequest } from './string-translation';

interface OxLocalizationModel extends OxModel {
  testOptions: OxTestOptions;
}

export interface OxTranslationOptions {
  localeID: string;
  /** Asked once with the texts of all bundles; answers with one flat list. */
  fnGetTranslation: (requests: OxTranslationRequest[][]) => Observable<OxTranslationAnswer[]>;
  /** Chooses the bundles to translate; all of them when missing. */
  fnValidation?: (record: OxStringRecord) => boolean;
  programID?: string;
  setCurrent?: boolean;
  merge?: boolean;
  /** Whether the texts are installed; otherwise they are only delivered. */
  load?: boolean;
  /** The language id to ask for, where it differs from `localeID`. */
  customLocaleId?: string;
}

/** A service that translates the texts of one locale. */
interface Translator {
  options: OxTranslationOptions;
  /** Where its texts went, once they were shown. */
  resource?: OxLocaleResource;
  /** The bundles that came since it was asked. */
  newRecords: Set<OxStringRecord>;
}

const baseLocale = 'en-us';

/** Holds every registered string bundle and rewrites its texts when the language changes. */
@Injectable({ providedIn: 'root' })
export class OxLocalizationService extends OxServiceBase<OxLocalizationModel> {
  /** The registered bundles by id, in the order of their registration. */
  static readonly stringsStore = new Map<string, OxStringRecord>();
  private static current?: OxLocalizationService;

  /**
   * Registers a bundle with its English texts; it is shown in the current language at once. A bundle
   * that has gained texts since may be registered again.
   */
  static registerStrings(
    strings: OxStringBundle | null | undefined,
    id: string | undefined = strings?.$id,
  ): void {
    if (!strings || !id) {
      return;
    }
    const known = this.stringsStore.get(id);
    const record = known?.strings === strings ? known : { key: id, strings, sets: {} };
    record.sets[baseLocale] = { ...strings, ...record.sets[baseLocale] };
    this.stringsStore.set(id, record);
    this.current?.translate(record);
    if (this.current?.translator) {
      this.current.translator.newRecords.add(record);
      this.current.translateNewRecords();
    }
  }

  /** The text of a string id (bundle id, "~" and key), or nothing. */
  static findStringById(stringId: string): string | undefined {
    const [bundleId, key, ...rest] = stringId.split('~');
    const strings = this.stringsStore.get(bundleId)?.strings;
    const isKnown = strings && key !== undefined && !rest.length && Object.hasOwn(strings, key);
    return isKnown ? strings[key] : undefined;
  }

  /** The text of a string id. A text that is no known id comes back unchanged. */
  static getStringById(stringId: string): string {
    return (stringId && this.findStringById(stringId)) || stringId;
  }

  readonly filterQuarl = filterQuarl;
  readonly validateStrings = validateStrings;
  readonly formatStrings = formatStrings;
  readonly getProgramID = getProgramID;
  readonly isSystemTag = isSystemTag;

  private readonly baseResource = new OxLocaleResource(baseLocale);
  private curResource = this.baseResource;
  private readonly loading = new Map<string, Observable<OxLocaleResource>>();
  /** Counts the switches, so that a slow one doesn't undo a later one. */
  private latestSwitch = 0;
  private translator?: Translator;

  constructor(
    sharedService: OxSharedService,
    private readonly oxUtils: OxUtilsService,
    private readonly oxLocalStorage: OxLocalStorageService,
    private readonly internationalConfig: OxInternationalConfigService,
    private readonly log: OxLogService,
  ) {
    super(sharedService);
    OxLocalizationService.current = this;
  }

  override getDefaultModel(): OxLocalizationModel {
    return {
      objectName: 'OxLocalizationService',
      configKey: 'ox.localization',
      testOptions: {
        testEnabled: false,
        testExpandRatio: 1.3,
        testMinChars: 8,
        testFillChar: '$',
        testEndingChar: '!',
      },
    };
  }

  /** Shows the language that the user chose earlier. */
  override onInitialize(): void {
    this.showLocale(this.internationalConfig.languageLocaleId).subscribe();
    super.onInitialize();
  }

  findStringById(stringId: string): string | undefined {
    return OxLocalizationService.findStringById(stringId);
  }

  /** The text of a string id. A text that is no known id comes back unchanged. */
  getStringById(stringId: string): string {
    return OxLocalizationService.getStringById(stringId);
  }

  /** The text of a bundle's key; an empty text when the bundle isn't registered. */
  getString(bundleId: string, key: string): string | undefined {
    const strings = this.getStringSet(bundleId);
    return strings ? strings[key] : '';
  }

  getStringSet(bundleId: string): OxStringBundle | undefined {
    return this.getStringResourceSet(bundleId)?.strings;
  }

  getStringResourceSet(bundleId: string): OxStringRecord | undefined {
    return OxLocalizationService.stringsStore.get(bundleId);
  }

  iterateResources(action: (record: OxStringRecord) => void): void {
    OxLocalizationService.stringsStore.forEach((record) => action(record));
  }

  /** Whether the text has the form of a string id. */
  stringIsKey(text: string | null | undefined): boolean {
    return (text ?? '').indexOf('~') > 0;
  }

  /** The locale of the texts shown, in lower case. */
  currentLocale(): string {
    return this.curResource.localeId;
  }

  baseLocale(): string {
    return this.baseResource.localeId;
  }

  /** The list entry of the language that the user chose. */
  getCurrentLanguageLocale(): OxLocaleEntry | undefined {
    return this.internationalConfig.getLocaleId(this.internationalConfig.languageLocaleId);
  }

  compareLocale(a: string | null | undefined, b: string | null | undefined): boolean {
    return (a ?? '').toLowerCase() === (b ?? '').toLowerCase();
  }

  /**
   * Makes a locale the language of the texts and remembers it. The switch starts on subscription;
   * it delivers whether texts were found.
   */
  changeLocale(localeId: string): Observable<boolean> {
    return defer(() => {
      const chosen =
        this.internationalConfig.validateLanguageLocaleId(localeId) ??
        this.internationalConfig.validateLocaleId(localeId, true);
      if (!chosen) {
        return of(false);
      }
      if (this.internationalConfig.languageLocaleId !== chosen) {
        this.internationalConfig.languageLocaleId = chosen;
        this.oxLocalStorage.set('languageLocaleId', chosen);
      }
      return this.showLocale(chosen);
    });
  }

  /** Installs client texts for a locale, beside or in place of those it has. */
  load(localeId: string, resources: OxLocaleTexts, setCurrent = true, merge = true): void {
    if (!localeId) {
      return;
    }
    const resource =
      [this.baseResource, this.curResource].find((known) =>
        this.compareLocale(known.localeId, localeId),
      ) ?? new OxLocaleResource(localeId);
    resource.appResource = merge ? { ...resource.appResource, ...resources } : resources;
    resource.appLoaded = true;
    if (setCurrent) {
      this.latestSwitch++;
      this.curResource = resource;
    }
    this.translateAll();
  }

  /** As `load`, with texts that come by a promise or a stream, whose first value is taken. */
  loadCustom(
    source: Observable<OxLocaleTexts> | PromiseLike<OxLocaleTexts>,
    localeId: string,
    setCurrent = true,
    merge = true,
  ): void {
    (isObservable(source) ? source : from(source))
      .pipe(take(1))
      .subscribe((resources) => this.load(localeId, resources, setCurrent, merge));
  }

  /**
   * Has the English texts translated by the caller's service and installs the result. As long as it is
   * shown, the service is also asked for the texts of bundles that come later.
   */
  translateRegisteredStrings(options: OxTranslationOptions): Observable<OxLocaleTexts> | undefined {
    const { localeID, setCurrent = true, merge = true, load = true } = options;
    if (!localeID) {
      return undefined;
    }
    const translator: Translator = { options, newRecords: new Set() };
    if (load) {
      this.translator = translator;
    }
    const records = [...OxLocalizationService.stringsStore.values()];
    return this.askForTranslation(records, options).pipe(
      tap((texts) => {
        if (load) {
          this.load(localeID, texts, setCurrent, merge);
          translator.resource = this.curResource;
          this.translateNewRecords();
        }
      }),
    );
  }

  private askForTranslation(
    records: readonly OxStringRecord[],
    { customLocaleId, fnGetTranslation, fnValidation, localeID, programID }: OxTranslationOptions,
  ): Observable<OxLocaleTexts> {
    const english = records.map((record) => ({
      ...record,
      strings: { ...record.sets[baseLocale] },
    }));
    const wanted = validateStrings(fnValidation, english);
    return fnGetTranslation(formatStrings(customLocaleId || localeID, programID, wanted)).pipe(
      map((answers) => readTranslations(wanted, answers)),
    );
  }

  /** Asks at once for all bundles that came together, with one part of the application. */
  private translateNewRecords(): void {
    queueMicrotask(() => {
      const { newRecords, options, resource } = this.translator ?? {};
      if (!options || !newRecords || !this.isShown(resource, options.localeID)) {
        return;
      }
      const records = validateStrings(options.fnValidation, newRecords);
      newRecords.clear();
      if (!records.length) {
        return;
      }
      defer(() => this.askForTranslation(records, options)).subscribe({
        next: (texts) => {
          if (this.isShown(resource, options.localeID)) {
            this.load(options.localeID, texts, false);
          }
        },
        error: (error: unknown) => this.log.warn('Some texts could not be translated.', error),
      });
    });
  }

  /** Whether the texts of a locale that were put into a resource are still those on show. */
  private isShown(resource: OxLocaleResource | undefined, localeId: string): boolean {
    return resource === this.curResource && this.compareLocale(localeId, this.currentLocale());
  }

  get testOptions(): OxTestOptions {
    return this.model.testOptions;
  }

  /** Stretches all texts at once; the next change of language brings the real ones back. */
  set testOptions(options: OxTestOptions) {
    this.model.testOptions = options;
    this.iterateResources(({ strings, sets }) => {
      for (const key of textKeysOf(strings)) {
        strings[key] = getTestString(sets[baseLocale][key] ?? '', options);
      }
    });
  }

  /** The test options; a given value is set first. */
  options(value?: OxTestOptions): OxTestOptions {
    if (value) {
      this.testOptions = value;
    }
    return this.testOptions;
  }

  /** Shows the texts of a valid locale; delivers whether there were any. */
  private showLocale(localeId: string): Observable<boolean> {
    const turn = ++this.latestSwitch;
    if (this.compareLocale(localeId, this.currentLocale())) {
      return of(true);
    }
    if (this.compareLocale(localeId, baseLocale)) {
      this.curResource = this.baseResource;
      this.translateAll();
      return of(true);
    }
    const shown = this.loadLocale(localeId).pipe(
      map((resource) => {
        const isFound = resource.appLoaded || resource.sysLoaded;
        if (isFound && turn === this.latestSwitch) {
          this.curResource = resource;
          this.translateAll();
        }
        return isFound;
      }),
      shareReplay(1),
    );
    // Who asked may be gone before the texts arrive; they are wanted all the same.
    shown.subscribe();
    return shown;
  }

  /** Reads the text files of a locale; those of the full id replace whole bundles. */
  private loadLocale(localeId: string): Observable<OxLocaleResource> {
    const underway = this.loading.get(localeId);
    if (underway) {
      return underway;
    }
    const resource = new OxLocaleResource(localeId);
    const { appLocalesFolder } = this.internationalConfig.model;
    const { sysLocalesFolder } = this.internationalConfig;
    const names = [...new Set([resource.language, resource.localeId])];
    const read = (folder: string, prefix: string) =>
      forkJoin(
        names.map((name) =>
          this.oxUtils.loadJsonAsync<OxLocaleTexts>(
            this.sharedService.assetsPath(`${folder}/${prefix}${name}.json`),
          ),
        ),
      );
    const loading = forkJoin([
      read(appLocalesFolder, 'locale-'),
      read(sysLocalesFolder, 'ox-locale-'),
    ]).pipe(
      map(([appTexts, sysTexts]) => {
        resource.appResource = Object.assign({}, ...appTexts);
        resource.appLoaded = appTexts.some(Boolean);
        resource.sysResource = Object.assign({}, ...sysTexts);
        resource.sysLoaded = sysTexts.some(Boolean);
        return resource;
      }),
      finalize(() => this.loading.delete(localeId)),
      shareReplay(1),
    );
    this.loading.set(localeId, loading);
    return loading;
  }

  private translateAll(): void {
    this.iterateResources((record) => this.translate(record));
    this.internationalConfig.changeLocaleStrings();
    // Screen readers choose their voice by it.
    document.documentElement.lang = this.currentLocale();
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxLocaleLoaded, this.currentLocale());
  }

  private translate(record: OxStringRecord): void {
    const texts = this.curResource.textsOf(record);
    if (this.curResource !== this.baseResource) {
      record.sets[this.currentLocale()] = texts;
    }
    Object.assign(record.strings, record.sets[baseLocale], texts);
  }
}
