import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { OxPosition } from '@platform/core/enums/shell-enums';
import { OxEvents } from '@platform/core/events';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxSessionService } from '@platform/session/session-service';
import { OxViewService } from '../view/view-service';
import type { OxSidebar } from './sidebar';

const extensionSuffix = '_extension';
const widthSuffix = '_width';

/** Knows the side bars of the page together, and where the widths of their panels are kept. */
@Injectable({ providedIn: 'root' })
export class OxSidebarService extends OxServiceBase {
  /** Tells panels that size themselves to read their widths again. */
  readonly panelChange = new BehaviorSubject(false);
  private readonly sidebars = new Set<OxSidebar>();

  constructor(
    sharedService: OxSharedService,
    private readonly session: OxSessionService,
    private readonly settings: OxLocalStorageService,
    private readonly viewService: OxViewService,
  ) {
    super(sharedService);
    sharedService.oxEventSvc.on(OxEvents.OxViewInitialized).subscribe(() => this.coverView());
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxSidebarService', configKey: 'ox.sidebar.service' };
  }

  notifyPanelChange(): void {
    this.panelChange.next(true);
  }

  // Widths

  /** The settings path of a panel's width, or of the width of its extension, for this user. */
  getStorageKey(objectName: string, extension = false): string {
    const user = this.session.userId?.toLowerCase() || 'user';
    // A point would make a deeper path.
    const name = objectName.replaceAll('.', '_');
    return `${user}.${name}${extension ? extensionSuffix : ''}${widthSuffix}`;
  }

  getWidth(objectName: string, extension = false): number | string | undefined {
    return this.settings.get(this.getStorageKey(objectName, extension));
  }

  saveWidth(objectName: string, width: number | string | undefined, extension = false): void {
    this.settings.set(this.getStorageKey(objectName, extension), width);
  }

  clearStoragePanelWidthByKey(objectName: string, extension = false): void {
    this.settings.clear(this.getStorageKey(objectName, extension));
  }

  // Opening and closing

  add(sidebar: OxSidebar): void {
    this.sidebars.add(sidebar);
  }

  remove(sidebar: OxSidebar): void {
    this.sidebars.delete(sidebar);
    this.coverView();
  }

  announceOpened(sidebar: OxSidebar): void {
    this.sharedService.oxEventSvc.broadcast(OxEvents.SidebarOpened, sidebar.model);
  }

  /** Right-hand side bars are announced together, once none of them is open any more. */
  announceClosed(sidebar: OxSidebar): void {
    if (sidebar.model.position === OxPosition.Right) {
      const others = [...this.sidebars].filter(
        (other) => other !== sidebar && other.model.position === OxPosition.Right,
      );
      if (others.some(({ isExpanded }) => isExpanded)) {
        return;
      }
      // Their turns in the queue of the user's actions end with this announcement.
      others.forEach((other) => other.finishClosing());
    }
    this.sharedService.oxEventSvc.broadcast(OxEvents.SidebarClosed, sidebar.model);
  }

  /**
   * Takes the screen out of reach while a side bar lies over it. The whole content, since a scrolled one
   * would still be a stop for the keyboard. The frame gives it back to each next screen, which may be one
   * without a view: sign-in.
   */
  coverView(): void {
    const view = this.viewService.model.view?.componentElementRef?.nativeElement;
    const content = view?.closest('main');
    if (content) {
      content.inert = [...this.sidebars].some(
        ({ isExpanded, isPinned }) => isExpanded && !isPinned,
      );
    }
  }
}
