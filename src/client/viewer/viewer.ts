import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { OxButton } from '@platform/components/button/button';
import { OxCard } from '@platform/components/card/card';
import { OxPullToRefresh } from '@platform/components/gestures/pull-to-refresh';
import type { OxPullToRefreshModel } from '@platform/components/gestures/pull-to-refresh';
import { OxBackgroundColor } from '@platform/core/background-color';
import { oxStrKey } from '@platform/core/utils/text';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxView } from '@platform/views/view/view';
import { ViewerEvents } from '@client/data/client-events';
import { VyrEventService } from '@client/data/event-service';
import type { ViewerEntry } from '@client/data/results/search-grid-result-service';
import { StepBar } from '@client/shell/controls/step-bar';
import type { StepNames } from '@client/shell/controls/step-bar';
import { appStrings } from '@client/strings/app-strings';
import { OpenDocument } from './open-document';
import { DocumentViewer } from './pages/document-viewer';

/**
 * Shows documents. Its address names one, as `Id`; the screen that opens it may hand over a series, as
 * `selection`. Without either, the last series is opened again.
 */
@Component({
  selector: 'app-viewer',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [DocumentViewer, OxButton, OxCard, OxPullToRefresh, OxView, RouterLink, StepBar],
  providers: [OpenDocument],
  templateUrl: './viewer.html',
  styleUrl: './viewer.scss',
})
export class Viewer {
  protected readonly strings = appStrings;
  protected readonly cardColor = OxBackgroundColor.OffWhite;
  protected readonly document = inject(OpenDocument);
  protected readonly view: OxViewModel = {
    title: oxStrKey(appStrings.$id, 'view'),
    showActions: false,
  };
  protected readonly pullModel: OxPullToRefreshModel = {
    oxOnRefresh: () =>
      !this.document.isMissing && this.events.broadcast(ViewerEvents.RefreshViewer),
  };
  protected readonly documentNames: StepNames = {
    first: appStrings.firstItem,
    previous: appStrings.previousItem,
    next: appStrings.nextItem,
    last: appStrings.lastItem,
  };
  /** The ways to a document, while none is shown. */
  protected readonly homeCards = [
    { id: 'search', text: 'search', icon: 'mdi mdi-magnify', address: '/retrieve' },
    { id: 'workflow', text: 'workflow', icon: 'mdi mdi-inbox', address: '/workflow' },
  ] as const;
  private readonly events = inject(VyrEventService);

  constructor() {
    const router = inject(Router);
    // The screen stays when another document is asked for.
    inject(ActivatedRoute)
      .queryParamMap.pipe(takeUntilDestroyed())
      .subscribe((query) => {
        const state = router.currentNavigation()?.extras.state;
        const selection = state?.['selection'] as ViewerEntry[] | undefined;
        const id = query.get('Id');
        this.document.open(selection?.map((entry) => entry.id) ?? (id ? [id] : []));
      });
  }
}
