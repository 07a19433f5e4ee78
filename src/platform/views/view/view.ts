import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewInit, OnDestroy, OnInit, TemplateRef } from '@angular/core';
import { take } from 'rxjs';
import { OxBaseComponent } from '@platform/components/base/base-component';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxDroppableDirective } from '@platform/components/drag-drop/droppable';
import type { OxDroppableModel } from '@platform/components/drag-drop/droppable';
import { OxEvents } from '@platform/core/events';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OX_HOT_KEY_PORT } from '@platform/core/ports/hot-key-port';
import { OxMenuBarService } from '@platform/shell/menu-bar/menu-bar-service';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxViewService } from '@platform/shell/view/view-service';
import { OxAttachmentDrop, attachTo, isUsable } from '../attachments/attachment-drop';
import { OxAttachmentOverlay } from '../attachments/attachment-overlay';
import { OxCrumbBarNav } from '../navigation/crumb-bar/crumb-bar-nav';
import { OxNavigationService } from '../navigation/navigation-service';
import { OxTabStripNav } from '../navigation/tabs/tab-strip-nav';
import { OxTabStripNavMobile } from '../navigation/tabs/tab-strip-nav-mobile';
import { fullViewEvent } from './full-view';
import type { OxFullViewModel } from './full-view';
import { OxHeroBar } from './hero-bar';
import { OxViewActivity } from './view-activity';
import { OxViewHeader } from './view-header';
import { OxViewLock } from './view-lock';
import { viewStrings } from './view-strings';

/** The action that takes files dropped on the header. */
const attachmentsAction = 'erp-attachments';

/**
 * The frame of a screen: its header, which stays in sight while the content scrolls, and its content.
 * On phones the bar of the shell shows title, status and actions. The view on show is known to the
 * view service and to the shell service by its model.
 *
 * The page scrolls. Content that fills the rest of the page and scrolls by itself, as a viewer does,
 * stands in an element with the class "ox-view-fill" directly in the view.
 */
@Component({
  selector: 'ox-view',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    OxAttachmentOverlay,
    OxCrumbBarNav,
    OxDroppableDirective,
    OxHeroBar,
    OxTabStripNav,
    OxTabStripNavMobile,
    OxViewHeader,
    OxViewLock,
  ],
  templateUrl: './view.html',
  styleUrl: './view.scss',
})
export class OxView
  extends OxBaseComponent<OxViewModel>
  implements OnInit, AfterViewInit, OnDestroy
{
  @Output() readonly oxOnHelpClick = new EventEmitter<OxComponentEventArgs>();

  readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  protected readonly strings = viewStrings;
  protected contentWidth = '100%';
  /** Whether files are held over the header that the screen would take. */
  protected isFileOver = false;
  protected isCardInFullView = false;
  protected readonly dropModel: OxDroppableModel = {
    oxOnDragEnter: ({ event }) =>
      (this.isFileOver = this.attachments.hasFiles(event) && this.takesFiles),
    oxOnDragLeave: () => (this.isFileOver = false),
    oxOnDropItem: ({ event }) => this.takeFiles(event),
  };

  private readonly attachments = inject(OxAttachmentDrop);
  private readonly hotKeys = inject(OX_HOT_KEY_PORT);
  private readonly menuBarService = inject(OxMenuBarService);
  private readonly navigation = inject(OxNavigationService);
  private readonly shellService = inject(OxShellService);
  private readonly viewActivity = inject(OxViewActivity);
  private readonly viewService = inject(OxViewService);
  /** Takes the hero bar of a phone away again. */
  private closeHeroBar?: () => void;
  private readonly openHeroBar = () => this.showMobileHeroBar();

  constructor() {
    super();
    this.oxComponentShared.oxEvents.broadcast(OxEvents.OxViewCreated, { oxView: this });
    this.viewActivity.onPreViewInit({ model: this.model }).pipe(take(1)).subscribe();
  }

  override getDefaultModel(): Partial<OxViewModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxView',
      configKey: 'ox-view',
      title: '',
      showTitleBadge: false,
      showStatus: false,
      showActions: true,
      showHeroBar: false,
      enableNavigation: false,
      showViewHelp: false,
      autoTabIndex: true,
      showMenuButton: true,
    };
  }

  // Life cycle

  override ngOnInit(): void {
    super.ngOnInit();
    this.subs.sink = this.oxComponentShared.oxEvents
      .on<OxFullViewModel>(fullViewEvent)
      .subscribe((card) => (this.isCardInFullView = !!card.fullView));
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    const { model } = this;
    this.viewService.model.view = model;
    this.shellService.view = model;
    if (model.actions) {
      this.viewService.setActionsModel(model.actions);
    }
    this.oxComponentShared.oxEvents.broadcast(OxEvents.OxViewInitialized, { oxView: this });
    this.viewActivity.onPostViewInit({ model }).pipe(take(1)).subscribe();
  }

  override ngDoCheck(): void {
    super.ngDoCheck();
    const { menuBar } = this.menuBarService;
    if (this.isMobile && this.isHeroBarShown) {
      menuBar.oxOnTitleClick = this.openHeroBar;
    } else if (menuBar.oxOnTitleClick === this.openHeroBar) {
      menuBar.oxOnTitleClick = undefined;
    }
  }

  override ngOnDestroy(): void {
    const { menuBar } = this.menuBarService;
    this.closeHeroBar?.();
    if (menuBar.oxOnTitleClick === this.openHeroBar) {
      menuBar.oxOnTitleClick = undefined;
    }
    // Another view may have come before this one leaves.
    if (this.viewService.model.view === this.model) {
      this.viewService.model.view = undefined;
      this.shellService.view = {};
      this.hotKeys.cleanActionHotkeys();
      this.shellService.setActionData([]);
      menuBar.showBackButton = false;
    }
    super.ngOnDestroy();
  }

  // What the view shows

  @Input()
  get designerWidth(): string {
    return this.contentWidth;
  }

  set designerWidth(size: { width: string }) {
    this.contentWidth = size.width;
  }

  get title(): string {
    return this.getString(this.model.title);
  }

  /** The page that the navigation shows; an empty text for none. */
  get currentSysPageId(): string {
    return this.navigation.getCurrentSysPage()?.pageId ?? '';
  }

  protected get hasCrumbBar(): boolean {
    return !!this.navigation.crumbBarNavModel;
  }

  get topRowTemplate(): TemplateRef<unknown> | undefined {
    return this.navigation.model.topRowContentTemplate;
  }

  /** Whether the view is edited in a designer, which places the header as it is. */
  protected get isInDesigner(): boolean {
    return this.viewService.isDesignMode;
  }

  get menuBarVisible(): boolean {
    return !this.isMobile && !this.menuBarService.menuBar.disabled;
  }

  protected get isPanelBeside(): boolean {
    return this.shellService.isSlidingPanelOpened;
  }

  protected get isHeroBarShown(): boolean {
    return !!this.model.showHeroBar && !!this.model.heroBar;
  }

  /** Shows the hero bar of a phone until the way back is taken. */
  private showMobileHeroBar(): void {
    const { model } = this;
    if (model.showMobileHeroBar) {
      return;
    }
    const { menuBar } = this.menuBarService;
    const { showBackButton, oxOnBackButton } = menuBar;
    const close = () => {
      model.showMobileHeroBar = false;
      this.closeHeroBar = undefined;
      if (menuBar.oxOnBackButton === close) {
        Object.assign(menuBar, { showBackButton, oxOnBackButton });
      }
    };
    model.showMobileHeroBar = true;
    this.closeHeroBar = close;
    Object.assign(menuBar, { showBackButton: true, oxOnBackButton: close });
  }

  // Files dropped on the header

  /** Whether the screen has an enabled action for attachments. */
  private get takesFiles(): boolean {
    return isUsable(this.model.actions?.data?.find(({ id }) => id === attachmentsAction));
  }

  protected get fileOverText(): string {
    return attachTo(this.title);
  }

  private takeFiles(event: DragEvent): void {
    this.isFileOver = false;
    if (!this.attachments.hasFiles(event)) {
      return;
    }
    if (this.takesFiles) {
      const { currentSysPageId } = this;
      this.attachments.handOver(event, this.model, { currentSysPageId });
    } else {
      this.attachments.refuse();
    }
  }
}
