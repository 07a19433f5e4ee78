import { Injectable } from '@angular/core';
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

/** The failure of a page that is older than the application on the server. The user knows. */
export class OxOutdatedPageError extends Error {
  override readonly name = 'OxOutdatedPageError';
}

/**
 * An update may take away parts of the application that open pages have not loaded yet. This finds out
 * when one is missing, and offers to load the page anew.
 */
@Injectable({ providedIn: 'root' })
export class OxNewVersion {
  private offer?: OxDialogRef;

  constructor(private readonly dialogs: OxDialogService) {}

  /** Fails as something has failed, or with an `OxOutdatedPageError` where an update was the reason. */
  explain(failure: unknown): Observable<never> {
    return isLostPart(failure) ? defer(() => this.examine(failure)) : throwError(() => failure);
  }

  /** Tells of a failure, unless an update was the reason. */
  report(failure: unknown, tell: () => void): void {
    if (isLostPart(failure)) {
      this.explain(failure).subscribe({
        error: (reason) => reason instanceof OxOutdatedPageError || tell(),
      });
    } else {
      tell();
    }
  }

  private async examine(failure: unknown): Promise<never> {
    if (!(await isPageOutdated())) {
      throw failure;
    }
    this.offerReload();
    throw new OxOutdatedPageError(dialogStrings.newVersion);
  }

  private offerReload(): void {
    // Several parts of a screen may be missing.
    if (this.offer?.isClosed === false) {
      return;
    }
    this.offer = this.dialogs.confirm({
      message: dialogStrings.newVersion,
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

/** Whether the server's start page begins with another script than this one. */
async function isPageOutdated(): Promise<boolean> {
  const script = document.querySelector('script[src^="main"]')?.getAttribute('src');
  try {
    const answer = await fetch(pageAddress(), {
      cache: 'no-store',
      signal: AbortSignal.timeout(patience),
    });
    return answer.ok && !!script && !(await answer.text()).includes(script);
  } catch {
    return false;
  }
}
