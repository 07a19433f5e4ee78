import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { UserService } from '@client/data/proxies/user-service';
import { textOf } from '@client/data/server/answers';

/** Addresses by the values of the user's preference. */
const pages = new Map([
  ['home', '/home'],
  ['capture', '/capture'],
  ['search', '/retrieve'],
  ['workflow', '/workflow'],
]);

/** Opens the screen that the user wants to see first. */
@Injectable({ providedIn: 'root' })
export class LandingPage {
  private readonly router = inject(Router);
  private readonly userService = inject(UserService);

  open(): Observable<unknown> {
    return this.userService.getPreferenceByName('defaultLandingPage').pipe(
      switchMap((preference) =>
        // The browser's way back must not lead to the password step, which would lead here again.
        this.router.navigateByUrl(pages.get(textOf(preference)) ?? '/home', { replaceUrl: true }),
      ),
    );
  }
}
