import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterNextRender,
  inject,
} from '@angular/core';
import type { DoCheck } from '@angular/core';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import type { Navigation } from '@angular/router';
import { of } from 'rxjs';
import { OxButton } from '@platform/components/button/button';
import { OxCard } from '@platform/components/card/card';
import { OxPullToRefresh } from '@platform/components/gestures/pull-to-refresh';
import type { OxPullToRefreshModel } from '@platform/components/gestures/pull-to-refresh';
import { OxSplitter } from '@platform/components/splitter/splitter';
import { OxSplitterPane } from '@platform/components/splitter/splitter-pane';
import { OxBackgroundColor } from '@platform/core/background-color';
import { oxStrKey } from '@platform/core/utils/text';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxView } from '@platform/views/view/view';
import { ViewerEvents } from '@client/data/client-events';
import { FormFactor } from '@client/data/enums/client-enums';
import { VyrEventService } from '@client/data/event-service';
import type { ViewerEntry } from '@client/data/results/search-grid-result-service';
import { createMenuOpeners } from '@client/shell/action-menu/action-menu-openers';
import { askBeforeLeaving } from '@client/shell/ask-before-leaving';
import { StepBar } from '@client/shell/controls/step-bar';
import type { StepNames } from '@client/shell/controls/step-bar';
import { whenOpenedAgain } from '@client/shell/opened-again';
import { appStrings } from '@client/strings/app-strings';
import { WorkflowPanelViewModel } from '@client/workflow/panel/workflow-panel-view-model';
import { OpenDocument } from './open-document';
import { DocumentViewer } from './pages/document-viewer';
import { MetaViewer } from './side-panel/meta-viewer';
import { ViewerMetaPanelModel } from './side-panel/viewer-meta-panel-model';
import { ViewerActions } from './viewer-actions';
import { Waiting } from './waiting';

/**
 * Shows documents. Its address names one, as `Id`; the screen that opens it may hand over a series, as
 * `selection`, and the `place` to begin at. Without an `Id` and these, the last series is opened again.
 */
@Component({
  selector: 'app-viewer',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [
    DocumentViewer,
    MetaViewer,
    NgTemplateOutlet,
    OxButton,
    OxCard,
    OxPullToRefresh,
    OxSplitter,
    OxSplitterPane,
    OxView,
    RouterLink,
    StepBar,
    Waiting,
  ],
  providers: [OpenDocument, ViewerActions, ViewerMetaPanelModel, WorkflowPanelViewModel],
  templateUrl: './viewer.html',
  styleUrl: './viewer.scss',
  host: { '(window:resize)': 'arrange()' },
})
export class Viewer implements DoCheck {
  protected readonly strings = appStrings;
  protected readonly cardColor = OxBackgroundColor.OffWhite;
  protected readonly document = inject(OpenDocument);
  protected readonly actions = inject(ViewerActions);
  /** Begins to load what stands in the cards while the document is on its way. */
  protected readonly cards = inject(ViewerMetaPanelModel);
  /** They are off until the wanted document is there: an action would reach another one. */
  private readonly menuOpeners = createMenuOpeners(inject(OxShellService), 'viewer', () =>
    this.actions.createMenuData(),
  );
  protected readonly view: OxViewModel = {
    title: oxStrKey(appStrings.$id, 'view'),
    actions: { data: this.menuOpeners },
  };
  protected readonly emptyView: OxViewModel = {
    title: oxStrKey(appStrings.$id, 'view'),
    showActions: false,
  };
  protected readonly pullModel: OxPullToRefreshModel = {
    oxOnRefresh: () => this.events.broadcast(ViewerEvents.RefreshViewer),
  };
  /** How a phone divides its height between the pages and what stands below them. */
  protected split: 'even' | 'pages' | 'panels' = 'even';
  /** Whether what belongs to the document stands beside its pages, not below. */
  protected isWide = false;
  protected isRotateBarShown = false;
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
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly events = inject(VyrEventService);
  private readonly route = inject(ActivatedRoute);

  constructor() {
    this.arrange();
    afterNextRender(() => this.takeFocus());
    askBeforeLeaving(() => this.document.mayLeave());
    this.open(inject(Router).currentNavigation());
    // The screen stays when another document is asked for.
    whenOpenedAgain((navigation) => this.openAgain(navigation!));
  }

  ngDoCheck(): void {
    const isOff = !this.document.isReady;
    this.menuOpeners.forEach((opener) => (opener.disabled = isOff));
  }

  private get wantedId(): string | null {
    return this.route.snapshot.queryParamMap.get('Id');
  }

  private open(navigation: Navigation | null): void {
    const { wantedId } = this;
    const state = navigation?.extras.state;
    const selection = state?.['selection'] as ViewerEntry[] | undefined;
    const ids = selection?.map(({ id }) => id) ?? (wantedId ? [wantedId] : []);
    this.document.open(ids, state?.['place'] as number | undefined);
  }

  private openAgain(navigation: Navigation): void {
    const { document, wantedId } = this;
    const addressBefore = navigation.previousNavigation?.finalUrl?.toString();
    if (navigation.finalUrl?.toString() !== addressBefore) {
      this.open(navigation);
      return;
    }
    // The router knows only with which document a series was opened, and asks nobody on the way to it.
    const isOnShow = !wantedId || wantedId === document.package?.entityId();
    (isOnShow ? of(false) : document.mayLeave()).subscribe((isLeft) =>
      isLeft ? this.open(navigation) : document.writeAddress(),
    );
  }

  /** Until the document is there, nothing else could take the focus from the row that has led here. */
  private takeFocus(): void {
    if (document.activeElement === document.body) {
      this.element.querySelector<HTMLElement>('.ox-view')?.focus();
    }
  }

  protected arrange(): void {
    this.isWide = window.innerWidth > FormFactor.Medium;
  }
}
