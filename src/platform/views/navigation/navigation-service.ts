import { Injectable, NgZone } from '@angular/core';
import type { TemplateRef } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { dataLayer } from '@platform/data/data-layer';
import { OxViewService } from '@platform/shell/view/view-service';
import type {
  OxNavDataItem,
  OxNavigationModel,
  OxNavigationPage,
  OxTabTreeTemplate,
} from './navigation-model';

/** Knows the data-driven pages of the application, and which one is current. */
@Injectable({ providedIn: 'root' })
export class OxNavigationService extends OxServiceBase<OxNavigationModel> {
  /** The indexes of the nodes of the tree that are open. */
  expandedKeys = ['0'];
  expandNavLevel = 0;
  defaultExpandedKeys: string[] = [];
  defaultCollapsedKeys: string[] = [];
  /** The tab for which the tree was built last. */
  currentSelectedTab = '';
  disabledKeys: string[] = [];
  disabledPages: string[] = [];
  /** The data views that the pages of the tree are bound to. */
  relatedDataViews: string[] = [];
  initializedCaptionViews: string[] = [];
  readonly nodesMarkedForHiding: string[] = [];
  readonly gridCaptions = new BehaviorSubject<unknown[]>([]);
  /** The top nodes of the tree. */
  navDataItems?: OxNavDataItem[];
  /** The page viewed last in the tab that is being selected. */
  lastViewedTabPage?: string;
  /** The title that the view had before the navigation was switched on. */
  shellTitle?: string;
  userIsSelectingTreeNode?: boolean;
  /** Whether the configuration chose the older tree. */
  isNewNavDisabled = false;
  protected isTreeShown?: boolean;
  private readonly tabTreeTemplates = new Map<string, OxTabTreeTemplate>();
  private readonly pageChanges = new Subject<OxNavigationPage>();

  constructor(
    sharedService: OxSharedService,
    private readonly viewService: OxViewService,
    private readonly zone: NgZone,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxNavigationModel {
    return {
      objectName: 'OxNavigationService',
      configKey: 'ox.navigation',
      sysPageDataView: 'sysPages',
      sysTabDataView: 'sysTabs',
    };
  }

  override onInitialize(): void {
    this.isNewNavDisabled = this.useLegacyNavTree === true;
    super.onInitialize();
  }

  // Switches

  /** Whether the current view is laid out for navigation. */
  navigationEnabled(): boolean {
    return !!this.viewService.navigationEnabled();
  }

  showTree(): boolean | undefined {
    return this.isTreeShown;
  }

  get useLegacyNavTree(): boolean | undefined {
    return this.model.useLegacyNavTree;
  }

  set useLegacyNavTree(useLegacyNavTree: boolean | undefined) {
    this.model.useLegacyNavTree = useLegacyNavTree;
  }

  /** Chooses the tree unless that has been done. */
  setUseLegacyNavTreeFromConfig(useLegacyNavTree: boolean): void {
    if (this.useLegacyNavTree === undefined) {
      this.useLegacyNavTree = useLegacyNavTree;
      this.isNewNavDisabled ||= useLegacyNavTree;
    }
  }

  get hiddenPages(): string[] {
    return this.nodesMarkedForHiding;
  }

  // Current page

  /** Makes a page current; the focus follows when it is drawn. */
  setCurrentSysPage(page: OxNavigationPage): void {
    if (page === this.model.currentSysPage) {
      return;
    }
    this.model.currentSysPage = page;
    this.pageChanges.next(page);
    this.zone.runOutsideAngular(() => setTimeout(() => this.viewService.setFocus()));
  }

  getCurrentSysPage(): OxNavigationPage | undefined {
    return this.model.currentSysPage;
  }

  onSysPageChange(): Observable<OxNavigationPage> {
    return this.pageChanges.asObservable();
  }

  /** The page of the current row of the pages. */
  getPageID(): string {
    return (dataLayer.model?.view(this.model.sysPageDataView)?.get('pageId') as string) ?? '';
  }

  // Components and templates

  /** The live crumb bar. */
  get crumbBarNavModel(): unknown {
    return this.model.crumbBarNavModel?.componentInstance;
  }

  setTabContent(template: TemplateRef<unknown> | undefined): void {
    this.model.tabContentTemplate = template;
  }

  setTabHeaderContent(template: TemplateRef<unknown> | undefined): void {
    this.model.topRowContentTemplate = template;
  }

  registerTabTreeTemplate(tab: string, template: OxTabTreeTemplate): void {
    if (tab && template) {
      this.tabTreeTemplates.set(tab, template);
    }
  }

  getTabTreeTemplate(tab: string): OxTabTreeTemplate | undefined {
    return this.tabTreeTemplates.get(tab);
  }

  resetTabTree(): void {
    this.tabTreeTemplates.clear();
  }
}
