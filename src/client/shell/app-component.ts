import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  Injector,
  inject,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { OxAppRootComponent } from '@platform/app/app-root-component';
import type { OxAppRootModel } from '@platform/app/app-root-model';
import { isInContainer } from '@platform/core/start/container';
import { OxOpenLayers } from '@platform/shell/open-layers';
import { OxShellService } from '@platform/shell/shell-service';
import { SearchEvents } from '@client/data/client-events';
import { VyrEventService } from '@client/data/event-service';
import { LocalizationService } from '@client/data/client-localization-service';
import { ClientRouteReuseStrategy } from '@client/data/route-reuse-strategy';
import { AuthenticationService } from '@client/data/session/authentication-service';
import { ClientSession } from '@client/data/session/client-session';
import { authGuard } from './auth-guard';
import { PageTitle } from './frame/page-title';
import { SignedInFrame } from './frame/signed-in-frame';
import { prepareMenuBar } from './prepare-menu-bar';
import { SlowStartNotice } from './slow-start';

/** The client's root component: the platform's frame with the screens, and the shortcuts below. */
@Component({
  selector: 'app-root',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxAppRootComponent, SignedInFrame, SlowStartNotice],
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100dvh;
    }

    /* Firefox adds an empty page otherwise. */
    @media print {
      :host {
        overflow: hidden;
      }
    }

    ox-app-root {
      display: block;
      flex: 1;
      min-height: 0;
    }
  `,
  template: `
    <ox-app-root [model]="model" />
    <app-slow-start-notice />
    @if (isSignedIn) {
      @defer (on immediate) {
        <app-signed-in-frame />
      }
    }
  `,
})
export class AppComponent {
  protected readonly model: OxAppRootModel;
  /** Whether a screen is on show that only signed-in users reach. */
  protected isSignedIn = false;
  private readonly changeDetector = inject(ChangeDetectorRef);
  private readonly layers = inject(OxOpenLayers);
  private readonly routeReuse = inject(ClientRouteReuseStrategy);

  constructor() {
    const authentication = inject(AuthenticationService);
    const injector = inject(Injector);
    const router = inject(Router);
    const session = inject(ClientSession);
    const shell = inject(OxShellService);
    this.model = { loginModel: authentication.model };

    inject(VyrEventService)
      .on(SearchEvents.Collapse)
      .pipe(takeUntilDestroyed())
      .subscribe(() => shell.collapseSlidingPanel());
    router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        const route = router.routerState.snapshot.root.firstChild?.routeConfig;
        this.isSignedIn = route?.canActivate?.includes(authGuard) ?? false;
      });
    // Sees to it that dates and numbers follow the language, on every screen.
    inject(LocalizationService);
    inject(PageTitle);
    session.changedElsewhere.pipe(takeUntilDestroyed()).subscribe(() => this.clearPage());
    prepareMenuBar(shell.oxMenuBarService);

    // The container keeps its cookies longer than it runs.
    const isOldSession = isInContainer() || !session.isOfThisRun;
    if (session.token && isOldSession && !authentication.doRememberMe) {
      session.dropToken();
    }
    // The page starts in the container once the device is ready.
    if (isInContainer()) {
      void import('./start-on-device').then(({ startOnDevice }) => startOnDevice(injector));
    }
  }

  /** Takes away all that a user sees; the next navigation brings a frame and a screen anew. */
  private clearPage(): void {
    this.layers.closeAll();
    this.routeReuse.removeScreen();
    this.isSignedIn = false;
    this.changeDetector.detectChanges();
  }
}
