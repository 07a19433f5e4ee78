/*
 * Checks how links to the identity provider are opened with a one-time code, which roles count as
 * an administrator's, and when a foreign page in the container is taken to have come back. HTTP
 * answers, the browser's window and the container's plug-in are all replaced, so nothing leaves
 * the test.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { containerGlobals } from '@platform/core/start/container';
import { openForeignPage } from '@platform/device/in-app-browser';
import { OxAuthMethod } from '../auth-method';
import { OxSessionService } from '../session-service';
import { OxIdPAuthService } from './idp-auth-service';

describe('OxIdPAuthService', () => {
  let service: OxIdPAuthService;
  // Shared by the tests, which is why its calls are cleared before each one.
  const open = vi.spyOn(window, 'open').mockReturnValue(null);

  beforeEach(() => {
    localStorage.clear();
    open.mockClear();
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    service = TestBed.inject(OxIdPAuthService);
  });

  it('opens links so that the user arrives signed in, or else as they are', () => {
    const address = 'https://id.example/admin?tab=users';
    service.redirectLinkUsingOTAC(address).subscribe();
    expect(open).toHaveBeenLastCalledWith(address, '_blank');

    const idpSettings = { Endpoint: 'https://id.example' };
    TestBed.inject(OxSessionService).setConnection({ authMethod: OxAuthMethod.IdP, idpSettings });
    // A function, because each subscription sends a request of its own. The target is encoded as a
    // whole, or its "&idpEnabled=true" would count as a parameter of the outer address.
    const answer = () =>
      TestBed.inject(HttpTestingController).expectOne(
        `https://id.example/api/otac/Generate?redirectUrl=${encodeURIComponent(`${address}&idpEnabled=true`)}`,
      );
    service.redirectLinkUsingOTAC(address, 'provider').subscribe();
    // The slash in the code has to arrive as %2F in the address that is opened.
    answer().flush('a/b');
    expect(open).toHaveBeenLastCalledWith(
      'https://id.example/api/OTAC/Autologin?otac=a%2Fb',
      'provider',
    );
    // A failed request opens the plain address, without idpEnabled.
    service.redirectLinkUsingOTAC(address).subscribe();
    answer().flush('', { status: 500, statusText: 'Failed' });
    expect(open).toHaveBeenLastCalledWith(address, '_blank');
  });

  // Roles may come as one string, as a list or not at all.
  it.each([
    ['ApplicationAdministrator', true],
    [['User', 'InfrastructureAdministrator'], true],
    ['User', false],
    [undefined, false],
  ])('takes the role %j for that of an administrator: %s', (roles, isAdministrator) => {
    expect(service.hasAdminRole(roles)).toBe(isAdministrator);
  });
});

describe('openForeignPage', () => {
  it('waits until the page leads back to the application', async () => {
    // The map's own set method serves as addEventListener, so the test can fire an event by its
    // name.
    const listeners = new Map<string, (event: { url?: string }) => void>();
    const close = vi.fn();
    containerGlobals().cordova = {
      InAppBrowser: { open: () => ({ addEventListener: listeners.set.bind(listeners), close }) },
    };
    const { returned } = openForeignPage('https://id.example', 'https://app.example');
    // The application's address stands only in the query here, which must not close the page.
    listeners.get('loadstart')!({ url: 'https://id.example/?next=https://app.example' });
    expect(close).not.toHaveBeenCalled();
    listeners.get('loadstart')!({ url: 'https://app.example/?code=1' });
    expect(await returned).toBe('https://app.example/?code=1');
    expect(close).toHaveBeenCalled();
    delete containerGlobals().cordova;
  });
});
