/*
 * Stands between the open document and its action menu. It hands out the data from which a menu is
 * built, with itself as the receiver of the chosen action, and passes that action on together with
 * the document open at that moment. Apart from this it listens for the audit display chosen by the
 * user and saves it as a preference, for as long as the service lives.
 */
import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { MenuActionsService } from '@client/actions/menu-actions-service';
import { ViewerEvents } from '@client/data/client-events';
import { userPreferences } from '@client/data/constants/user-preferences';
import type { AuditInfoDisplay } from '@client/data/enums/client-enums';
import { VyrEventService } from '@client/data/event-service';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import type { MenuActionsPort } from '@client/data/ports/menu-actions-port';
import { UserService } from '@client/data/proxies/user-service';
import { MyApprovalService } from '@client/workflow/my-approval/my-approval-service';
import { OpenDocument } from './open-document';
import { ViewerActionsMenuModel } from './viewer-actions-menu-model';
import type { ViewerMenuData } from './viewer-actions-menu-model';

/** Gathers what the action menu of the open document needs, and keeps what is chosen there. */
@Injectable()
export class ViewerActions implements MenuActionsPort {
  /** Whether a file is shown itself, and not its pages. */
  isNative = false;
  private readonly document = inject(OpenDocument);
  private readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  private readonly menuActions = inject(MenuActionsService);
  private readonly myApproval = inject(MyApprovalService);
  private readonly preferences = inject(UserPreferenceService);
  private readonly userService = inject(UserService);

  constructor() {
    // takeUntilDestroyed without an argument needs an injection context, so the subscription has
    // to be set up while the service is being constructed.
    inject(VyrEventService)
      .on<AuditInfoDisplay>(ViewerEvents.AuditInfoAction)
      .pipe(takeUntilDestroyed())
      .subscribe((display) => this.saveAuditInfo(display));
  }

  /** Runs an action on the document that is on the screen now: the menu may be older. */
  triggerAction(actionId: string): void {
    const { document } = this;
    // An action chosen while the document isn't ready is dropped, not kept for later. The place is
    // updated first, so the action starts after that has been done.
    if (document.isReady) {
      document.updatePlace();
      this.menuActions.triggerAction(actionId, document.package);
    }
  }

  /** Nothing while the wanted document isn't here. */
  createMenuData(): ViewerMenuData | undefined {
    // Each call makes a new view model, not yet initialized; its initialize expects the very
    // object returned here. The value of isNative is taken at the call, so a later change shows
    // only in menu data created after it.
    const { document, isMobile, isNative, preferences } = this;
    const { package: data } = document;
    if (!data || !document.isReady) {
      return undefined;
    }
    // There is a single decision, so approve and deny are never both true; any value other than
    // these two leaves both false, and the menu then offers Approve and Deny without their
    // recalls.
    const decision = this.myApproval.findDecision(data);
    return {
      viewModel: new ViewerActionsMenuModel(this, preferences, isMobile),
      bulkViewerDataPackage: data,
      hideForNativeOption: isNative,
      hideApprovalOptions: {
        approve: decision === 'Approved',
        deny: decision === 'Denied',
      },
    };
  }

  private saveAuditInfo(display: AuditInfoDisplay): void {
    // Written under the same preference from which the menu model reads its audit mark.
    const entry = this.preferences.entryOf(userPreferences.auditInfo, display);
    this.userService.setPreferences([entry]).subscribe();
  }
}
