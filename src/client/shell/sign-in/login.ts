import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OnDestroy } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, RouterOutlet } from '@angular/router';
import { OxCard } from '@platform/components/card/card';
import { OxSignInFrame } from '@platform/components/sign-in-frame/sign-in-frame';
import { OxOpenLayers } from '@platform/shell/open-layers';
import { OxShellService } from '@platform/shell/shell-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { AuthenticationService } from '@client/data/session/authentication-service';
import { ClientSession } from '@client/data/session/client-session';
import { sessionEndInfo } from '@client/data/session/sign-in-navigation';
import { keepWantedScreen } from '@client/data/session/wanted-screen';
import { appStrings } from '@client/strings/app-strings';
import { CutOffEdits } from '../cut-off-edits';
import { textOfReason } from './sign-in-reason';

/** The frame of all sign-in steps, with the message that they share. */
@Component({
  selector: 'app-login',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxCard, OxSignInFrame, RouterOutlet],
  templateUrl: './login.html',
})
export class Login implements OnDestroy {
  protected readonly strings = appStrings;
  protected readonly loginModel = inject(AuthenticationService).model;
  private readonly router = inject(Router);
  private readonly session = inject(ClientSession);
  private readonly shell = inject(OxShellService);

  constructor() {
    this.shell.oxMenuBarService.menuBar.disabled = true;
    inject(OxOpenLayers).closeAll();
    const cutOffEdits = inject(CutOffEdits);
    const scope = inject(OxSessionScope);
    inject(ActivatedRoute)
      .queryParamMap.pipe(takeUntilDestroyed())
      .subscribe((parameters) => {
        // Only the client itself ends a session; an address from outside can say what it likes.
        const endsSession = this.router.currentNavigation()?.extras.info === sessionEndInfo;
        const [message, wanted] = [parameters.get('message'), parameters.get('return')];
        this.takeReason(message, endsSession);
        if (cutOffEdits.address) {
          // The user may have been on the way to another screen, as soon as they were saved.
          keepWantedScreen(cutOffEdits.address, scope.owner);
        } else if (endsSession) {
          // A log-out names no screen: somebody else may come next.
          keepWantedScreen(wanted ?? '', this.isJustOpened ? undefined : scope.owner);
        } else if (wanted && !message) {
          keepWantedScreen(wanted);
        }
      });
  }

  ngOnDestroy(): void {
    this.shell.oxMenuBarService.menuBar.disabled = false;
  }

  /** Whether the message tells of a success: only that of a sent link does. */
  protected get tellsOfSuccess(): boolean {
    return this.loginModel.statusText === this.strings.PasswordResetSentToEmailAddress;
  }

  /**
   * Whether the address is that of a link, or was typed: the page has shown no screen yet. Then whoever
   * signs in has asked for it, and not the user whose session was still stored here.
   */
  private get isJustOpened(): boolean {
    const [entry] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
    return entry?.type === 'navigate' && !this.router.currentNavigation()?.previousNavigation;
  }

  private takeReason(message: string | null, endsSession: boolean): void {
    this.loginModel.statusText = textOfReason(message, endsSession);
    if (endsSession && this.session.token) {
      this.session.dropToken();
    }
  }
}
