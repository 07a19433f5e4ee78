import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxSessionScope } from '@platform/session/session-scope';
import { OxSessionService } from '@platform/session/session-service';
import type { OxConnection } from '@platform/session/session-service';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { openSignInAfterLogout } from '@client/data/session/sign-in-navigation';

/**
 * The client's session with its server: the one place that writes and drops the token. Whatever is
 * held in memory for the former session is emptied first.
 */
@Injectable({ providedIn: 'root' })
export class ClientSession {
  private readonly oxLocalStorage = inject(OxLocalStorageService);
  private readonly oxSessionService = inject(OxSessionService);
  private readonly scope = inject(OxSessionScope);
  private readonly router = inject(Router);

  constructor() {
    inject(OxEventService)
      .on(OxEvents.OxSessionLogout)
      .subscribe(() => {
        this.dropToken();
        openSignInAfterLogout(this.router);
      });
  }

  /** The token that goes with every server call; nothing while nobody is signed in. */
  get token(): string | undefined {
    return this.oxLocalStorage.get(StorageKeys.VYR_TOKEN) || undefined;
  }

  /** Starts the session that the token stands for. */
  setToken(token: string): void {
    if (token !== this.token) {
      this.scope.clear();
      this.oxLocalStorage.set(StorageKeys.VYR_TOKEN, token);
    }
  }

  dropToken(): void {
    this.scope.clear();
    this.oxLocalStorage.clear(StorageKeys.VYR_TOKEN);
  }

  /** Names the server and user of later calls; the token of another one never travels to it. */
  connect(connection: OxConnection): void {
    if (this.oxSessionService.isOtherSession(connection)) {
      this.dropToken();
    }
    this.oxSessionService.setConnection(connection);
  }
}
