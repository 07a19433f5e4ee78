import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { defer, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxDialogRef } from './dialogs/dialog-ref';
import { OxDialogService } from './dialogs/dialog-service';
import { dialogStrings } from './strings/dialog-strings';
import { pageAddress } from './utils/addresses';

/** How browsers and the framework speak of a part of the application that did not arrive. */
const lostPartText =
  /dynamically imported module|module script failed|valid JavaScript MIME type|^NG0750/;
/** How long the server may take to send its start page, in milliseconds. */
const patience = 10_000;
/** Milliseconds until a server that didn't answer is asked again. */
const pause = 5_000;

/** The failure of a part that needs the page to be loaded anew. The user knows. */
export class OxOutdatedPageError extends Error {
  override readonly name = 'OxOutdatedPageError';
}

/**
 * An update may take away parts of the application that open pages have not loaded yet, and some browsers
 * never ask again for one that a lost network has kept back. This finds out when a part is missing, and
 * offers to load the page anew.
 */
@Injectable({ providedIn: 'root' })
export class OxNewVersion {
  private offer?: OxDialogRef;
  /** The start page, as soon as the server answers again. */
  private waiting?: Promise<string>;

  constructor(
    private readonly dialogs: OxDialogService,
    private readonly router: Router,
  ) {}

  /**
   * Fails as something has failed, or with an `OxOutdatedPageError` where loading the page anew would
   * help.
   */
  explain(failure: unknown): Observable<never> {
    return this.examine(failure, (reason) => this.offerReload(reason));
  }

  /** As `explain`, but loads the page anew at once, for users who have nothing to lose yet. */
  reloadAt(address: string, failure: unknown): Observable<never> {
    return this.examine(failure, () => {
      history.replaceState(null, '', address);
      window.location.reload();
      // Until the page has gone, its callers must not lead it elsewhere.
      return new Promise<never>(() => undefined);
    });
  }

  /** Tells of a failure, unless loading the page anew would help. */
  report(failure: unknown, tell: () => void): void {
    if (isLostPart(failure)) {
      this.explain(failure).subscribe({
        error: (reason) => reason instanceof OxOutdatedPageError || tell(),
      });
    } else {
      tell();
    }
  }

  private examine(failure: unknown, help: (reason: string) => unknown): Observable<never> {
    if (!isLostPart(failure)) {
      return throwError(() => failure);
    }
    return defer(async () => {
      const startPage = await this.readStartPage(failure as Error);
      if (startPage === undefined) {
        throw failure;
      }
      const isSameVersion = startPage.includes(mainScript());
      const reason = isSameVersion ? dialogStrings.partNotLoaded : dialogStrings.newVersion;
      await help(reason);
      throw new OxOutdatedPageError(reason);
    });
  }

  /** The start page that the server has now; nothing while it doesn't answer. */
  private async readStartPage({ message }: Error): Promise<string | undefined> {
    // No press asks again for what stands within a screen, nor for the first screen.
    const canWait = message.startsWith('NG0750') || !this.router.navigated;
    const startPage = await fetchStartPage();
    return startPage === undefined && canWait ? (this.waiting ??= this.waitForServer()) : startPage;
  }

  private async waitForServer(): Promise<string> {
    let startPage: string | undefined;
    while (startPage === undefined) {
      await new Promise((resolve) => setTimeout(resolve, pause));
      startPage = await fetchStartPage();
    }
    this.waiting = undefined;
    return startPage;
  }

  private offerReload(message: string): void {
    // Several parts of a screen may be missing.
    if (this.offer?.isClosed === false) {
      return;
    }
    this.offer = this.dialogs.confirm({
      message,
      hideTitle: true,
      buttons: [
        { id: 'cancel', labelText: dialogStrings.cancel },
        { id: 'default', labelText: dialogStrings.reload, primary: true },
      ],
    });
    void this.offer?.promise.then(({ action }) => {
      if (action.id === 'default') {
        window.location.reload();
      }
    });
  }
}

/** Whether a part of the application itself could not be loaded. */
export function isLostPart(failure: unknown): boolean {
  return lostPartText.test((failure as Error | undefined | null)?.message ?? '');
}

/** The name of the script that this page began with; it changes with each version. */
function mainScript(): string {
  return document.querySelector('script[src^="main"]')?.getAttribute('src') ?? '';
}

async function fetchStartPage(): Promise<string | undefined> {
  try {
    const answer = await fetch(pageAddress(), {
      cache: 'no-store',
      signal: AbortSignal.timeout(patience),
    });
    return answer.ok ? await answer.text() : undefined;
  } catch {
    return undefined;
  }
}
