/*
 * Tests what a change of language does to the open screen, the formats and the list of languages.
 * `setUp` opens an address in a real router with the loading of texts stubbed, and hands back the
 * service. The routed components do nothing but note their construction in `built`, so a screen
 * that is built anew shows up as a further entry.
 */
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, RouterOutlet, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { of } from 'rxjs';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { registerStartLocales } from '@platform/core/intl/start-locales';
import { OxInternationalConfigService } from '@platform/core/language/international-config-service';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { LocalizationService } from './client-localization-service';
import { provideServerAccess } from './server/provide-server-access';
import { ClientSession } from './session/client-session';
import { BulkDataService } from './store/bulk-data-service';

/**
 * Shared by the components and the tests in order of construction; `setUp` replaces it, so no
 * entries carry over.
 */
let built: string[] = [];

@Component({
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [RouterOutlet],
  template: '<router-outlet />',
})
class SignInShell {
  constructor() {
    built.push('sign-in');
  }
}

@Component({ changeDetection: ChangeDetectionStrategy.Eager, template: '' })
class Screen {
  constructor() {
    built.push('screen');
  }
}

describe('LocalizationService', () => {
  async function setUp(address: string) {
    // Settings are kept in the browser's storage and would otherwise reach the next test.
    localStorage.clear();
    registerStartLocales();
    built = [];
    TestBed.configureTestingModule({
      providers: [
        provideServerAccess(),
        provideHttpClientTesting(),
        { provide: OX_TOAST_PORT, useValue: {} },
        provideRouter([
          { path: 'login', component: SignInShell, children: [{ path: '', component: Screen }] },
          { path: 'viewer/documentversion', component: Screen },
        ]),
      ],
    });
    // Answers true at once, so no language texts are requested.
    vi.spyOn(TestBed.inject(OxLocalizationService), 'changeLocale').mockReturnValue(of(true));
    await RouterTestingHarness.create(address);
    return TestBed.inject(LocalizationService);
  }

  it('builds the open screen anew, once, and keeps its address', async () => {
    const address = '/viewer/documentversion?Id=1&from=list';
    const localization = await setUp(address);
    const router = TestBed.inject(Router);
    TestBed.inject(ClientSession).setToken('abc');
    const reloadFields = vi
      .spyOn(TestBed.inject(BulkDataService), 'setDataBaseFeildsToStore')
      .mockReturnValue(of(true));
    TestBed.inject(OxInternationalConfigService).languageLocaleId = 'es-MX';
    // Not awaited; the next line polls until the second screen stands beside the one that `setUp`
    // opened.
    void localization.onLocaleChange('es-MX', true);
    await vi.waitFor(() => expect(built).toEqual(['screen', 'screen']));
    expect(reloadFields).toHaveBeenCalled();
    expect(TestBed.inject(OxLocalStorageService).get('languageLocaleId')).toBe('es-MX');
    expect(router.url).toBe(address);
    // Only the query differs, for which the router normally keeps the component. A third entry
    // would mean that the forced rebuild had outlasted the change of language.
    await router.navigateByUrl('/viewer/documentversion?Id=2');
    expect(built).toHaveLength(2);
  });

  it('leaves the sign-in screen as it is', async () => {
    const localization = await setUp('/login');
    await localization.refreshPage('/login');
    // Both entries stem from the first navigation, the shell before its child; a rebuild would
    // have added more.
    expect(built).toEqual(['sign-in', 'screen']);
  });

  it('writes dates and numbers as the language does, and stores no format', async () => {
    await setUp('/login');
    // Announces by hand that the texts are there, which is when the format is brought into line
    // with the language.
    const textsCame = () => TestBed.inject(OxEventService).broadcast(OxEvents.OxLocaleLoaded);
    const config = TestBed.inject(OxInternationalConfigService);
    config.languageLocaleId = 'es-MX';
    textsCame();
    expect(config.currentLocaleId).toBe('es-MX');
    expect(TestBed.inject(OxLocalStorageService).get('currentLocaleId')).toBeUndefined();

    // A format that was set apart from the language stays.
    config.currentLocaleId = 'en-GB';
    // The format is en-GB while the language was es-MX, so it no longer follows: the change to
    // fr-CA leaves it alone.
    config.languageLocaleId = 'fr-CA';
    textsCame();
    expect(config.currentLocaleId).toBe('en-GB');
  });

  it('offers its three languages under their own names', async () => {
    const localization = await setUp('/login');
    // Compares the order as well; Spanish and French write the names of languages in lower case.
    expect(localization.getSupportedLangauges().map(({ localeName }) => localeName)).toEqual([
      'English (United States)',
      'español (México)',
      'français (Canada)',
    ]);
  });
});
