import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { catchError, defer, map, of, switchMap, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxNewVersion } from '@platform/core/new-version';
import { OxSessionScope } from '@platform/session/session-scope';
import { UserService } from '@client/data/proxies/user-service';
import { textOf } from '@client/data/server/answers';
import { takeWantedScreen } from '@client/data/session/wanted-screen';
import { UnsentWork } from '../unsent-work';

/** Addresses by the values of the user's preference. */
const pages = new Map([
  ['home', '/home'],
  ['capture', '/capture'],
  ['search', '/retrieve'],
  ['workflow', '/workflow'],
]);

/** Opens the screen that the user asked for before the sign-in, or wants to see first. */
@Injectable({ providedIn: 'root' })
export class LandingPage {
  private readonly location = inject(Location);
  private readonly newVersion = inject(OxNewVersion);
  private readonly router = inject(Router);
  private readonly scope = inject(OxSessionScope);
  private readonly unsentWork = inject(UnsentWork);
  private readonly userService = inject(UserService);

  open(): Observable<unknown> {
    const wanted = takeWantedScreen(this.scope.owner);
    const address = wanted
      ? of(wanted)
      : this.userService
          .getPreferenceByName('defaultLandingPage')
          .pipe(map((preference) => pages.get(textOf(preference)) ?? '/home'));
    return address.pipe(switchMap((url) => this.show(url)));
  }

  /** Opens a user's first screen. Its code may have been lost while the sign-in was on show. */
  show(url: string): Observable<unknown> {
    // The browser's way back must not lead to the sign-in, which would lead here again.
    return defer(() => this.router.navigateByUrl(url, { replaceUrl: true })).pipe(
      catchError((failure: unknown) =>
        this.unsentWork.isThere
          ? throwError(() => failure)
          : this.newVersion.reloadAt(this.location.prepareExternalUrl(url), failure),
      ),
    );
  }
}
