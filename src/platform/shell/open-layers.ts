import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import { OxMenuBarService } from './menu-bar/menu-bar-service';
import { OxShellService } from './shell-service';
import { OxViewLockService } from './view/view-lock-service';

/**
 * What lies over the screen, from the top: popups, message boxes, slide-out panels and the panels of
 * the menu bar. It belongs to the screen and goes with it.
 */
@Injectable({ providedIn: 'root' })
export class OxOpenLayers {
  private readonly dialogs = inject(OxDialogService);
  private readonly menuBarService = inject(OxMenuBarService);
  private readonly popups = inject(OxPopupService);
  private readonly router = inject(Router);
  private readonly shellService = inject(OxShellService);
  private readonly viewLocks = inject(OxViewLockService);
  private address = '';

  constructor() {
    // The router writes the new address just before it takes the old screen away.
    inject(Location).onUrlChange(() => this.followAddress());
  }

  /**
   * Lets what lies on top close in its own way, which may be to ask or to stay. Answers whether there
   * was anything.
   */
  dismissTopmost(): boolean {
    return (
      this.popups.dismissTopmost() ||
      this.dismissDialog() ||
      !!this.shellService.shell.slidingPanelComponent?.dismissTop() ||
      this.closeMenu()
    );
  }

  /** Closes all of it without a question, pinned panels too, when the user's session has ended. */
  closeAll(): void {
    this.closeForNextScreen();
    this.shellService.popSlidePanel('all');
    this.menuBarService.unpinAndCollapse();
  }

  private closeForNextScreen(): void {
    this.popups.closeAll();
    this.dialogs.closeForNextScreen();
    this.shellService.popForNextScreen();
    this.viewLocks.closeAllViewLocks();
  }

  private dismissDialog(): boolean {
    const dialog = this.dialogs.previous();
    if (!dialog || dialog.isOverlapped) {
      return false;
    }
    dialog.escape();
    return true;
  }

  private closeMenu(): boolean {
    if (this.menuBarService.menuBar.ellipsesActive) {
      this.menuBarService.collapseEllipses();
      return true;
    }
    const { sidebarComponent } = this.shellService.shell;
    const isOpen = !!sidebarComponent?.isExpanded && !sidebarComponent.isPinned;
    if (isOpen) {
      this.menuBarService.collapseSidebar();
    }
    return isOpen;
  }

  /** A reload of the same address, or a step to an anchor, leaves everything as it is. */
  private followAddress(): void {
    const [address] = this.router.url.split('#');
    const isOther = address !== this.address;
    this.address = address;
    if (isOther && this.router.navigated) {
      this.closeForNextScreen();
    }
  }
}
