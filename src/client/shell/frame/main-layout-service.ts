import { Injectable, inject } from '@angular/core';
import {
  defaultIfEmpty,
  defer,
  forkJoin,
  map,
  of,
  retry,
  shareReplay,
  startWith,
  switchMap,
  take,
} from 'rxjs';
import type { Observable } from 'rxjs';
import { OxConnectivityService } from '@platform/session/rest/connectivity-service';
import { UiLayoutEvents } from '@client/data/client-events';
import { AppConstants } from '@client/data/constants/app-constants';
import { FlagUtils } from '@client/data/conversions/flag-utils';
import { tryParse } from '@client/data/conversions/json';
import { SecurityPermission } from '@client/data/enums/entity-enums';
import { VyrEventService } from '@client/data/event-service';
import { ContentTypeService } from '@client/data/proxies/content-type-service';
import { UserService } from '@client/data/proxies/user-service';
import type { ContentTypePackage } from '@client/data/records/content-type-records';
import { resultOf, textOf } from '@client/data/server/answers';
import { ServerQuestion } from '@client/data/server/server-requests';
import type { MainLayout } from './main-entries';

/** Works out which main screens are offered, once for the menu, the footer and the home screen. */
@Injectable({ providedIn: 'root' })
export class MainLayoutService {
  private readonly connectivity = inject(OxConnectivityService);
  private readonly contentTypeService = inject(ContentTypeService);
  private readonly question = new ServerQuestion();
  private readonly userService = inject(UserService);

  /**
   * The layout now and at each change of the preference. It is forgotten with its last follower, so
   * the next user gets one of their own. After a failure all screens are offered until the server
   * may be back.
   */
  readonly layout: Observable<MainLayout> = inject(VyrEventService)
    .on<string | undefined>(UiLayoutEvents.RefreshUiLayoutSettings)
    .pipe(
      startWith(undefined),
      switchMap((text) => this.workOut(text)),
      shareReplay({ bufferSize: 1, refCount: true }),
    );

  private workOut(text: string | undefined): Observable<MainLayout> {
    const layout = defer(() => this.load(text));
    const laterLayout = this.connectivity.serverMayBeBack.pipe(
      take(1),
      switchMap(() => layout),
      // The first failure has been told.
      retry(),
      startWith(layoutOf(text, true)),
    );
    return this.question.ask(layout).pipe(
      defaultIfEmpty(undefined),
      switchMap((answer) => (answer ? of(answer) : laterLayout)),
    );
  }

  private load(text: string | undefined): Observable<MainLayout> {
    return forkJoin([
      this.contentTypeService.getContentTypes(),
      text
        ? of(text)
        : this.userService
            .getPreferenceByName(AppConstants.USERPREFS_UILAYOUT_TABS)
            .pipe(map(textOf)),
    ]).pipe(map(([types, tabs]) => layoutOf(tabs, mayAddTo(resultOf(types)))));
  }
}

function layoutOf(tabs: string | undefined, canCapture: boolean): MainLayout {
  return { tabs: tryParse(tabs) || undefined, canCapture };
}

/** Whether the user may add documents of some type; without any type nothing speaks against it. */
function mayAddTo(types: ContentTypePackage[] | null | undefined): boolean {
  return (
    !types?.length ||
    types.some(({ Permissions }) => FlagUtils.hasFlag(Permissions, SecurityPermission.Add_To))
  );
}
