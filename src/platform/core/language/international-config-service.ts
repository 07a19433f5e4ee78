import { Injectable } from '@angular/core';
import { OxEvents } from '../events';
import { addLocaleData, findLocaleData, writeCalendarNames } from '../intl/locale-data';
import { createOtherLocales, deployedLocales } from '../intl/locale-lists';
import type { OxLocaleEntry } from '../intl/locale-lists';
import { shortestDistinct } from '../intl/short-names';
import { OxLogService } from '../log/log-service';
import type { OxModel } from '../objects/model-object';
import { OxServiceBase } from '../objects/service-base';
import { OxSharedService } from '../objects/shared-service';
import { OxLocalStorageService } from '../storage/local-storage-service';
import { internationalStrings } from '../strings/international-strings';

interface OxInternationalConfigModel extends OxModel {
  /** Decides how dates and numbers are written. */
  currentLocaleId: string;
  /** Decides the language of the texts. */
  languageLocaleId: string;
  /** The folder of the client's text files. */
  appLocalesFolder: string;
}

type LocaleSetting = 'currentLocaleId' | 'languageLocaleId';

const baseLocaleId = 'en-US';

/** Knows the locales, and which of them the user has chosen. */
@Injectable({ providedIn: 'root' })
export class OxInternationalConfigService extends OxServiceBase<OxInternationalConfigModel> {
  /** The locales that screens offer. */
  static readonly localesList: OxLocaleEntry[] = deployedLocales;
  private static otherLocales?: OxLocaleEntry[];

  /** Every other known locale. */
  static get otherLocalesList(): OxLocaleEntry[] {
    return (this.otherLocales ??= createOtherLocales());
  }

  /**
   * Makes the framework format dates and numbers in a locale. The regions of a language that no
   * screen offered so far are offered from now on.
   */
  static registerLocale(localeData: unknown[], id: string): void {
    addLocaleData(localeData, id);
    const language = languageOf(id);
    if (!this.localesList.some(({ localeId }) => languageOf(localeId) === language)) {
      this.localesList.push(
        ...this.otherLocalesList.filter(
          ({ localeId }) => languageOf(localeId) === language && localeId.includes('-'),
        ),
      );
    }
  }

  readonly baseLocaleId = baseLocaleId;
  /** The folder of the platform's text files. */
  readonly sysLocalesFolder = 'locales';
  readonly globalStrings = internationalStrings;
  /** What the start address, the settings or the user have chosen; it outranks the configuration. */
  private readonly chosen: Partial<Record<LocaleSetting, string>> = {};

  constructor(
    sharedService: OxSharedService,
    private readonly oxLog: OxLogService,
    private readonly oxLocalStorage: OxLocalStorageService,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxInternationalConfigModel {
    return {
      objectName: 'OxInternationalConfigService',
      configKey: 'ox.intl',
      currentLocaleId: baseLocaleId,
      languageLocaleId: baseLocaleId,
      appLocalesFolder: 'locales',
    };
  }

  /** Reads the choice only now: the configuration may have named other settings. */
  override onInitialize(): void {
    this.readChoice();
    this.applyChoice();
    super.onInitialize();
  }

  get localesList(): OxLocaleEntry[] {
    return OxInternationalConfigService.localesList;
  }

  get configuration(): OxInternationalConfigModel {
    return this.model;
  }

  get currentLocaleId(): string {
    return this.model.currentLocaleId;
  }

  /** Sets a format for dates and numbers that no longer follows the language. */
  set currentLocaleId(localeId: string) {
    this.chosen.currentLocaleId = localeId;
    this.formatBy(localeId);
  }

  /** Whether address, settings, configuration or user have set a format apart from the language. */
  get hasOwnFormat(): boolean {
    const configured = this.validateLocaleId(this.config['currentLocaleId']);
    return Boolean(this.chosen.currentLocaleId ?? configured);
  }

  /** Writes dates and numbers by a locale from now on. That is no choice, and nothing is stored. */
  formatBy(localeId: string): void {
    this.model.currentLocaleId = localeId;
    this.sharedService.oxEventSvc.broadcast(OxEvents.OxLocaleChanging, localeId);
    this.changeLocaleStrings(localeId);
  }

  get languageLocaleId(): string {
    return this.model.languageLocaleId;
  }

  set languageLocaleId(localeId: string) {
    this.chosen.languageLocaleId = localeId;
    this.model.languageLocaleId = localeId;
  }

  /** The id in its usual spelling, that of the bare language for an unknown region, or nothing. */
  validateLocaleId(id: string | null | undefined, logError = false): string | undefined {
    // The configuration may name anything.
    const localeId = typeof id === 'string' ? this.getLocaleId(id)?.localeId : undefined;
    if (id && !localeId && logError) {
      this.oxLog.error(`Could not set locale ${id} because it is not deployed.`);
    }
    return localeId;
  }

  /** The id in its usual spelling, or nothing when exactly that locale is unknown. */
  validateLanguageLocaleId(id: string | null | undefined, logError = false): string | undefined {
    const localeId = typeof id === 'string' ? findEntry(id)?.localeId : undefined;
    if (id && !localeId && logError) {
      this.oxLog.error(`Could not set language locale ${id} because it is not deployed.`);
    }
    return localeId;
  }

  /** The list entry of the id in any case, else that of its language. */
  getLocaleId(id: string): OxLocaleEntry | undefined {
    return findEntry(id) ?? (id.includes('-') ? findEntry(languageOf(id)) : undefined);
  }

  /** Whether dates and numbers can be formatted in the locale. */
  isLocaleDeployed(id: string): boolean {
    return findLocaleData(id) !== undefined;
  }

  /** Has dates name their days and months in the language of the texts. */
  changeLocaleStrings(id: string = this.currentLocaleId): void {
    const texts = internationalStrings;
    const days = [
      texts.sunday,
      texts.monday,
      texts.tuesday,
      texts.wednesday,
      texts.thursday,
      texts.friday,
      texts.saturday,
    ];
    const months = [
      texts.january,
      texts.february,
      texts.march,
      texts.april,
      texts.may,
      texts.june,
      texts.july,
      texts.august,
      texts.september,
      texts.october,
      texts.november,
      texts.december,
    ];
    writeCalendarNames(id, {
      days: { short: days.map((name) => name.slice(0, 2)), wide: days },
      months: { abbreviated: shortestDistinct(months, 3), wide: months },
    });
  }

  private readChoice(): void {
    const { chosen, oxLocalStorage } = this;
    const format = (id?: string) => this.validateLocaleId(id, true);
    const language = (id?: string) => this.validateLanguageLocaleId(id, true);
    const storedFormat = oxLocalStorage.get<string>('currentLocaleId');
    chosen.currentLocaleId ??=
      this.readArgument('currentLocaleId', format) ??
      // The default gets stored without anybody having chosen it.
      (storedFormat === baseLocaleId ? undefined : format(storedFormat));
    chosen.languageLocaleId ??=
      this.readArgument('languageLocaleId', language) ??
      language(oxLocalStorage.get('languageLocaleId'));
  }

  /**
   * What the start address chooses. It is stored for the next reload: the first step to another
   * screen takes the arguments out of the address.
   */
  private readArgument(
    name: LocaleSetting,
    validate: (id?: string) => string | undefined,
  ): string | undefined {
    const localeId = validate(this.sharedService.getInputArgument(name));
    return localeId && this.oxLocalStorage.set(name, localeId);
  }

  private applyChoice(): void {
    const { model, chosen } = this;
    model.currentLocaleId =
      chosen.currentLocaleId ?? this.validateLocaleId(model.currentLocaleId, true) ?? baseLocaleId;
    model.languageLocaleId =
      chosen.languageLocaleId ??
      this.validateLanguageLocaleId(model.languageLocaleId, true) ??
      baseLocaleId;
  }
}

function findEntry(id: string): OxLocaleEntry | undefined {
  const wanted = id.toLowerCase();
  const matches = ({ localeId }: OxLocaleEntry) => localeId.toLowerCase() === wanted;
  return (
    OxInternationalConfigService.localesList.find(matches) ??
    OxInternationalConfigService.otherLocalesList.find(matches)
  );
}

function languageOf(id: string): string {
  return id.split('-')[0].toLowerCase();
}
