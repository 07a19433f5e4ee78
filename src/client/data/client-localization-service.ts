import { Location } from '@angular/common';
import { Injectable, Injector, inject } from '@angular/core';
import { Router } from '@angular/router';
import { defer, finalize, firstValueFrom, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import type { OxLocaleEntry } from '@platform/core/intl/locale-lists';
import { OxInternationalConfigService } from '@platform/core/language/international-config-service';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { StartConstants } from '@client/data/constants/start-constants';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { Notices } from '@client/data/notices';
import { UserService } from '@client/data/proxies/user-service';
import { ClientRouteReuseStrategy } from '@client/data/route-reuse-strategy';
import { ClientSession } from '@client/data/session/client-session';
import { appStrings } from '@client/strings/app-strings';

/** The client's languages, each under its own name. */
const cultureNames: Readonly<Record<string, string>> = {
  [StartConstants.DEFAULT_UI_CULTURE_CODE]: 'English (United States)',
  [StartConstants.SPANISH_MEXICAN_CULTURE_CODE]: 'español (México)',
  [StartConstants.FRENCH_CANADIAN_CULTURE_CODE]: 'français (Canada)',
};

/**
 * Switches the display language and keeps the choice, on the device and with the user. Dates and
 * numbers follow the language, unless a format was set apart from it.
 */
@Injectable({ providedIn: 'root' })
export class LocalizationService {
  private readonly oxLocalization = inject(OxLocalizationService);
  private readonly internationalConfig = inject(OxInternationalConfigService);
  private readonly oxLocalStorage = inject(OxLocalStorageService);
  private readonly location = inject(Location);
  private readonly notices = inject(Notices);
  private readonly router = inject(Router);
  private readonly routeReuse = inject(ClientRouteReuseStrategy);
  private readonly session = inject(ClientSession);
  private readonly userService = inject(UserService);
  private readonly injector = inject(Injector);

  constructor() {
    // Formats come with the texts, and not without them: 9/3 would become 03/09 under English texts.
    inject(OxEventService)
      .on(OxEvents.OxLocaleLoaded)
      .subscribe(() => this.formatByLanguage());
  }

  /** The language in use, whichever way it was chosen. */
  private get culture(): string {
    return this.internationalConfig.languageLocaleId;
  }

  /**
   * Switches the language once its texts are there, and answers with the one in use then. Texts that
   * can't be had leave all as it was, and the user is told. With `reload`, the choice is saved with the
   * user's preferences, too, and the open screen is built anew.
   */
  async onLocaleChange(culture: string, reload = false): Promise<OxLocaleEntry | undefined> {
    const isFound = await firstValueFrom(this.oxLocalization.changeLocale(culture));
    // A choice that another one has followed changes nothing any more.
    const isLatest = culture === this.culture;
    if (isLatest && isFound) {
      this.oxLocalStorage.set(StorageKeys.LANGUAGE_LOCALE_ID, culture);
      if (reload) {
        this.setLocaleIdtoPreference();
        this.reloadScreen();
      }
    } else if (isLatest) {
      this.oxLocalization.changeLocale(this.oxLocalization.currentLocale()).subscribe();
      this.notices.fail(appStrings.languageNotLoaded);
    }
    return this.oxLocalization.getCurrentLanguageLocale();
  }

  /** The language in use, once its texts are there. */
  getCurrentLanguageLocale(): Observable<OxLocaleEntry | undefined> {
    return defer(() => this.oxLocalization.changeLocale(this.culture)).pipe(
      map(() => this.oxLocalization.getCurrentLanguageLocale()),
    );
  }

  /** The client's languages that the platform offers. */
  getSupportedLangauges(): OxLocaleEntry[] {
    return Object.entries(cultureNames).flatMap(([culture, name]) => {
      const locale = this.internationalConfig.localesList.find(
        ({ localeId }) => localeId === culture,
      );
      return locale ? [Object.assign(locale, { localeName: name })] : [];
    });
  }

  /** Saves the language with the user's preferences, so that it follows to other devices. */
  setLocaleIdtoPreference(updateStore = true, culture = this.culture): void {
    const preference = { Key: StartConstants.USERPREFS_UI_CULTURE_CODE, Value: culture };
    this.userService.setPreferences([preference], updateStore).subscribe();
  }

  /** Shows the address with its screens built anew; the state is what they are opened with. */
  async refreshPage(address: string, state?: Record<string, unknown>): Promise<void> {
    this.routeReuse.rebuilds++;
    try {
      await this.router.navigateByUrl(address, { onSameUrlNavigation: 'reload', state });
    } finally {
      this.routeReuse.rebuilds--;
    }
  }

  /**
   * Builds the open screen anew, from the state that it was opened with and `isRebuilt`. A user who is
   * on the way to another screen isn't called back.
   */
  rebuildScreen(): Promise<void> {
    return this.reopenScreen({ isRebuilt: true });
  }

  /** Opens the screen on show once more: unlike a rebuilt one, it begins without its former rows. */
  restartScreen(): Promise<void> {
    return this.reopenScreen({ isRebuilt: false });
  }

  private async reopenScreen(change: Record<string, unknown>): Promise<void> {
    if (this.router.currentNavigation()) {
      return;
    }
    const state = this.location.getState() as Record<string, unknown> | null;
    // The router may not know which document of a series the address names.
    await this.refreshPage(this.location.path(), { ...state, ...change });
  }

  private formatByLanguage(): void {
    const { hasOwnFormat } = this.internationalConfig;
    if (!hasOwnFormat && this.internationalConfig.isLocaleDeployed(this.culture)) {
      this.internationalConfig.formatBy(this.culture);
    }
  }

  /** Fetches the field names in the new language first; a failure leaves the old ones. */
  private reloadScreen(): void {
    const fields = this.session.token ? this.loadFieldNames() : of(true);
    fields.pipe(finalize(() => void this.rebuildScreen())).subscribe();
  }

  /** Nobody needs the service and its records before the sign-in. */
  private loadFieldNames(): Observable<unknown> {
    return defer(() => import('@client/data/store/bulk-data-service')).pipe(
      switchMap(({ BulkDataService }) =>
        this.injector.get(BulkDataService).setDataBaseFeildsToStore(),
      ),
    );
  }
}
