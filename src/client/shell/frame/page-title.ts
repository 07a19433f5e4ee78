import { Injectable, Injector, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { ViewerEvents } from '@client/data/client-events';
import { VyrEventService } from '@client/data/event-service';
import { isSignInAddress } from '@client/data/session/sign-in-navigation';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { appStrings } from '@client/strings/app-strings';

const product = 'Oxbrel';

/** Names the screen, and the open document, in the browser's tab. It lives as long as the page. */
@Injectable({ providedIn: 'root' })
export class PageTitle {
  /** Asked for anew when texts of another language have come. */
  private screen = () => '';
  private document = '';
  /** The id of the document that screen readers were told of. */
  private toldId?: string | null;
  private readonly injector = inject(Injector);

  constructor() {
    inject(Router).events.subscribe((event) => {
      if (event instanceof NavigationEnd) {
        this.startScreen(event.urlAfterRedirects);
      }
    });
    const platformEvents = inject(OxEventService);
    platformEvents
      .on<{ oxView: { title: string } }>(OxEvents.OxViewInitialized)
      .subscribe(({ oxView }) => this.show({ screen: () => oxView.title }));
    platformEvents.on(OxEvents.OxLocaleLoaded).subscribe(() => this.show({}));
    inject(VyrEventService)
      .on<ViewerDataModel | undefined>(ViewerEvents.OnBulkViewerDataPackageUpdate)
      .subscribe((data) => this.showDocument(data));
  }

  /** The screen's view, which the sign-in lacks, names itself right after this. */
  private startScreen(address: string): void {
    if (!address.startsWith('/viewer')) {
      this.showDocument();
    }
    if (isSignInAddress(address)) {
      this.show({ screen: () => appStrings.login });
    }
  }

  private showDocument(data?: ViewerDataModel): void {
    const document = data?.DocumentPackage.Version.Title ?? '';
    const id = data?.entityId();
    if (document && id !== this.toldId) {
      void this.announce(document);
    }
    this.toldId = id;
    this.show({ document });
  }

  /** The first page does without what this needs. If that gets lost, the title tells all the same. */
  private async announce(text: string): Promise<void> {
    const file = await import('@platform/kit/announcer').catch(() => undefined);
    if (file) {
      this.injector.get(file.OxAnnouncer).announce(text);
    }
  }

  private show({ screen = this.screen, document = this.document }): void {
    Object.assign(this, { screen, document });
    window.document.title = [document, screen(), product].filter(Boolean).join(' - ');
  }
}
