import { Injectable } from '@angular/core';
import { splitDateFormat } from '../intl/date-format';
import type { OxDatePart } from '../intl/date-format';
import { parseDate } from '../intl/date-parsing';
import { formatDate } from '../intl/date-writing';
import {
  dayNames,
  dayPeriodNames,
  eraNames,
  firstDayOfWeek,
  monthNames,
  numberSymbols,
  screenLocaleOf,
} from '../intl/locale-data';
import type { OxNameWidth } from '../intl/locale-data';
import type { OxLocaleEntry } from '../intl/locale-lists';
import { loadLocaleData } from '../intl/locale-loaders';
import { numberFormatOptions, parseDigits, parseNumber } from '../intl/number-format';
import type { OxNumberFormat } from '../intl/number-format';
import { OxLogService } from '../log/log-service';
import type { OxModel } from '../objects/model-object';
import { OxServiceBase } from '../objects/service-base';
import { OxSharedService } from '../objects/shared-service';
import { OxLocalStorageService } from '../storage/local-storage-service';
import { oxFormat } from '../utils/text';
import { OxInternationalConfigService } from './international-config-service';

export interface OxDateNameOptions {
  type: 'days' | 'months' | 'eras' | 'dayPeriods';
  nameType?: OxNameWidth;
}

const defaultLocale = 'en-US';

/**
 * Owns the locale by which dates and numbers are written, and writes and reads them. `datePatternOf`
 * and `OxNumberFormat` tell the formats. Without a locale, the current one is meant, with days and
 * months named in the language of the texts.
 */
@Injectable({ providedIn: 'root' })
export class OxInternationalizationService extends OxServiceBase {
  private readonly numberFormats = new Map<string, Intl.NumberFormat>();
  /** Counts the changes, so that a slow one doesn't undo a later one. */
  private latestChange = 0;

  constructor(
    sharedService: OxSharedService,
    private readonly oxLog: OxLogService,
    private readonly oxLocalStorage: OxLocalStorageService,
    private readonly internationalConfig: OxInternationalConfigService,
  ) {
    super(sharedService);
  }

  /** The current formatting locale; its data is always there. */
  get localeId(): string {
    const { currentLocaleId } = this.internationalConfig;
    return this.internationalConfig.isLocaleDeployed(currentLocaleId)
      ? currentLocaleId
      : defaultLocale;
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxInternationalizationService', configKey: 'ox.intl' };
  }

  /** Formats by the locale that was chosen earlier. */
  override onInitialize(): void {
    const { currentLocaleId } = this.internationalConfig;
    this.whenLoaded(currentLocaleId, () => this.internationalConfig.formatBy(currentLocaleId));
    super.onInitialize();
  }

  /**
   * Changes the formatting locale and remembers it. A lazy change fetches the locale's data where
   * it is missing; any other relies on it. Returns false when the locale can't be used.
   */
  changeLocale(id: string | null | undefined, reload = false, lazy = false): boolean {
    const localeId = this.internationalConfig.validateLocaleId(id);
    if (lazy) {
      this.setLazyLocale(localeId);
      return true;
    }
    if (!localeId || !this.internationalConfig.isLocaleDeployed(localeId)) {
      this.oxLog.error(`Could not set locale ${id} because it is not deployed.`);
      return false;
    }
    this.setLocale(localeId);
    if (reload) {
      window.location.reload();
    }
    return true;
  }

  setLocale(localeId: string): void {
    this.oxLocalStorage.set('currentLocaleId', localeId);
    this.internationalConfig.currentLocaleId = localeId;
  }

  /** Sets the locale once its data is there, or the default one when that can't be had. */
  setLazyLocale(localeId = defaultLocale): void {
    this.whenLoaded(localeId, () => this.setLocale(localeId));
  }

  /** Formats by the default locale for now; the user's choice stays remembered. */
  setDefaultLocale(): void {
    this.internationalConfig.formatBy(defaultLocale);
  }

  getCurrentLocaleObject(): OxLocaleEntry | undefined {
    return this.internationalConfig.getLocaleId(this.localeId);
  }

  /** The text with the value in place of "{0}". */
  format(text: string, value: unknown): string {
    return oxFormat(text, value);
  }

  /** A date or a number by its format, anything else as plain text. */
  override toString(value?: unknown, format?: string, locale?: string): string {
    if (value instanceof Date) {
      return this.formatDate(value, format, locale);
    }
    return typeof value === 'number'
      ? this.formatNumber(value, format, locale)
      : String(value ?? '');
  }

  /** The date as text; an empty text for no date. A value that is a text already stays as it is. */
  formatDate(
    value: Date | string | null | undefined,
    format = 'd',
    locale: string = screenLocaleOf(this.localeId),
  ): string {
    return value instanceof Date ? formatDate(value, format, locale) : (value ?? '');
  }

  /**
   * The date that a text gives, or nothing. Without a format, the locale's own forms and the ISO
   * form are read.
   */
  parseDate(
    text: Date | string | null | undefined,
    format?: string,
    locale: string = screenLocaleOf(this.localeId),
  ): Date | undefined {
    if (text instanceof Date) {
      return text;
    }
    return text ? parseDate(text, format, locale) : undefined;
  }

  /**
   * Writes numbers by a format; its resolved options tell the decimals. Made once for each format,
   * since lists write thousands of numbers by it. An unknown format is logged and means "n".
   */
  numberFormat(format: OxNumberFormat, locale: string = this.localeId): Intl.NumberFormat {
    const key = locale + JSON.stringify(format);
    let numberFormat = this.numberFormats.get(key);
    if (!numberFormat) {
      const options = numberFormatOptions(format, locale);
      if (!options) {
        this.oxLog.warn(`Unknown number format: ${JSON.stringify(format)}`);
      }
      numberFormat = new Intl.NumberFormat(
        [locale, defaultLocale],
        options ?? numberFormatOptions('n', locale),
      );
      this.numberFormats.set(key, numberFormat);
    }
    return numberFormat;
  }

  formatNumber(
    value: number | null | undefined,
    format: OxNumberFormat = 'n',
    locale: string = this.localeId,
  ): string {
    return value === null || value === undefined
      ? ''
      : this.numberFormat(format, locale).format(value);
  }

  formatNumberToCurrentLocale(value: number | null | undefined): string {
    return this.formatNumber(value);
  }

  /** The number that a text gives, or nothing. */
  parseNumber(
    text: number | string | null | undefined,
    format: OxNumberFormat = 'n',
    locale: string = this.localeId,
  ): number | undefined {
    if (typeof text === 'number') {
      return text;
    }
    return text ? parseNumber(text, format, locale) : undefined;
  }

  /** All digits of the number that a text gives, with a point, however many they are. */
  parseDigits(
    text: string,
    format: OxNumberFormat = 'n',
    locale: string = this.localeId,
  ): string | undefined {
    return parseDigits(text, format, locale);
  }

  /** The name of a date field, such as "day" or "hour". */
  dateFieldName({ type }: { type: string }, locale: string = this.localeId): string | undefined {
    const { day, month, year } = this.internationalConfig.globalStrings;
    const translated = new Map([
      ['day', day],
      ['month', month],
      ['year', year],
    ]);
    return (
      translated.get(type) ?? new Intl.DisplayNames(locale, { type: 'dateTimeField' }).of(type)
    );
  }

  /** The names of the days from Sunday, of the months from January, of the eras or day periods. */
  dateFormatNames(
    { type, nameType = 'wide' }: OxDateNameOptions,
    locale: string = screenLocaleOf(this.localeId),
  ): string[] {
    switch (type) {
      case 'days':
        return dayNames(locale, nameType);
      case 'months':
        return monthNames(locale, nameType);
      case 'eras':
        return eraNames(locale, nameType);
      case 'dayPeriods':
        return dayPeriodNames(locale);
    }
  }

  splitDateFormat(format: string, locale: string = this.localeId): OxDatePart[] {
    return splitDateFormat(format, locale);
  }

  numberSymbols(locale: string = this.localeId) {
    return numberSymbols(locale);
  }

  /** The first day of the week, 0 for Sunday. */
  firstDay(locale: string = this.localeId): number {
    return firstDayOfWeek(locale);
  }

  /** Runs the action when the locale's data is there, at once if it can. */
  private whenLoaded(localeId: string, action: () => void): void {
    const change = ++this.latestChange;
    const loading = loadLocaleData(localeId);
    if (!loading) {
      action();
      return;
    }
    loading.then(
      () => change === this.latestChange && action(),
      (error: unknown) => {
        this.oxLog.error(`Could not set ${localeId} locale because it is not deployed.`, error);
        if (change === this.latestChange) {
          this.setDefaultLocale();
        }
      },
    );
  }
}
