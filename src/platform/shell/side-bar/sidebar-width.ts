import { Injectable, inject } from '@angular/core';
import { sideBarWidth } from '@platform/core/constants';
import { OxMessageStatus } from '@platform/core/enums/dialog-enums';
import { OxPosition } from '@platform/core/enums/shell-enums';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { toCamelCase } from '@platform/core/utils/text';
import { OxViewService } from '../view/view-service';
import type { OxSidebar } from './sidebar';
import { OxSidebarService } from './sidebar-service';

/** What the width of a side bar depends on. */
type Sidebar = Pick<OxSidebar, 'model' | 'panelInstance'>;
type Width = number | string | undefined;

/** Panels that need more room than others, by their object names. */
const leastWidths: Record<string, number> = { OxShellSocialPanel: 580 };
const menuPanelName = 'OxShellMenuPanel';
const containerPanelName = 'OxBaseSlidingPanelContainerComponent';
/** The name under which all error panels keep one width. */
const errorPanelName = 'error-panel';

/** Decides how wide side bars are, and keeps the widths that the user gives them. */
@Injectable({ providedIn: 'root' })
export class OxSidebarWidth {
  private readonly settings = inject(OxLocalStorageService);
  private readonly sidebarService = inject(OxSidebarService);
  private readonly viewService = inject(OxViewService);

  /** The width that the user gave the panel, else the panel's own, else the present one. */
  getInitial(sidebar: Sidebar): Width {
    const { model, panelInstance } = sidebar;
    const panel = panelInstance?.model;
    const stored = this.getStored(sidebar);
    if (panel?.objectName === menuPanelName) {
      const extension = panel.extensionModel?.extended
        ? (this.sidebarService.getWidth(menuPanelName, true) ?? sideBarWidth)
        : 0;
      return Math.min(Number(stored ?? sideBarWidth) + Number(extension), window.innerWidth);
    }
    const own = model.position === OxPosition.Right ? panel?.width : undefined;
    return stored || own || model.width;
  }

  /** The width that the user gave the panel. */
  getStored(sidebar: Sidebar): Width {
    const path = this.findPath(sidebar);
    return path ? this.settings.get(path) : undefined;
  }

  /** How narrow the user may make the panel, in pixels. */
  getLeast({ panelInstance }: Sidebar): number {
    return leastWidths[panelInstance?.objectName ?? ''] ?? sideBarWidth;
  }

  save(sidebar: Sidebar): void {
    const { storageKey, position, width } = sidebar.model;
    const panel = sidebar.panelInstance?.model;
    const path = this.findPath(sidebar);
    if (!storageKey && position === OxPosition.Left && panel?.extensionModel?.extended) {
      // The panel itself stays as it was; the rest belongs to its extension.
      const base = Number(this.getStored(sidebar) ?? sideBarWidth);
      const extension = Math.max(parseInt(String(width), 10) - base, sideBarWidth);
      this.sidebarService.saveWidth(panel.objectName!, extension, true);
    } else if (path) {
      this.settings.set(path, width);
    }
  }

  /** The settings path of the panel's width; nothing when no width is kept. */
  private findPath(sidebar: Sidebar): string | undefined {
    const name = this.findName(sidebar);
    return sidebar.model.storageKey || (name && this.sidebarService.getStorageKey(name));
  }

  private findName(sidebar: Sidebar): string | undefined {
    const { statusValue, position } = sidebar.model;
    if (statusValue === OxMessageStatus.Error) {
      return errorPanelName;
    }
    if (position === OxPosition.Right) {
      return this.nameOfRightPanel(sidebar);
    }
    return position === OxPosition.Left ? sidebar.panelInstance?.model.objectName : undefined;
  }

  private nameOfRightPanel({ model, panelInstance }: Sidebar): string {
    const panel = panelInstance?.model;
    const title =
      model.componentModel?.title ||
      (panel?.objectName === containerPanelName && panel.title) ||
      panel?.objectName ||
      this.viewService.model.view?.title ||
      'view';
    return toCamelCase(title);
  }
}
