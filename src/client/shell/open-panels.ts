import { Injectable, inject } from '@angular/core';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxShellService } from '@platform/shell/shell-service';
import { OxViewLockService } from '@platform/shell/view/view-lock-service';

/** What lies over the screens: dialogs, slide-outs, the side bar and the locks of running work. */
@Injectable({ providedIn: 'root' })
export class OpenPanels {
  private readonly dialogs = inject(OxDialogService);
  private readonly shell = inject(OxShellService);
  private readonly viewLocks = inject(OxViewLockService);

  /** Closes all of it without a question: it shows the data of a session that has ended. */
  closeAll(): void {
    this.shell.popSlidePanel('all');
    this.shell.oxMenuBarService.collapseSidebar();
    this.dialogs.closeAll();
    this.viewLocks.closeAllViewLocks();
  }
}
