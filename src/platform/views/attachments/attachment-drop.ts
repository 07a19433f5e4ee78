import { Injectable, inject } from '@angular/core';
import { take } from 'rxjs';
import { OxDragDropService } from '@platform/components/drag-drop/drag-drop-service';
import type { OxDragEvent } from '@platform/components/drag-drop/drag-event';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { oxFormat } from '@platform/core/utils/text';
import type { OxActionItem } from '@platform/shell/actions/action-items';
import { ToastDefaults } from '@platform/shell/toasts/toast-defaults';
import type { OxToastConfig } from '@platform/shell/toasts/toast-options';
import { OxViewService } from '@platform/shell/view/view-service';
import { OxNavigationService } from '../navigation/navigation-service';
import { attachmentStrings } from './attachment-strings';

/** Where dropped files go. What is left out is that of the page that the navigation shows. */
export interface OxAttachmentTarget {
  currentSysPageId?: string;
  currentBinding?: string;
  /** What the panel for attachments is called. */
  title?: string;
}

/** How the toast about refused files looks. */
export const attachmentToast: OxToastConfig = new ToastDefaults({
  progressAnimation: 'decreasing',
  tapToDismiss: false,
  preventDuplicates: true,
});

/**
 * Hands files that are dropped on a view, a tree or a card to the application, which keeps
 * attachments. A screen takes them by an action; without one that can be used, it refuses them.
 */
@Injectable({ providedIn: 'root' })
export class OxAttachmentDrop {
  private readonly activities = inject(OxGenericActivityService);
  private readonly dragDrop = inject(OxDragDropService);
  private readonly navigation = inject(OxNavigationService);
  private readonly toasts = inject(OX_TOAST_PORT, { optional: true });
  private readonly viewService = inject(OxViewService);

  /** Whether files are dragged; a finger drags none. */
  hasFiles(event: OxDragEvent): boolean {
    return 'dataTransfer' in event && this.dragDrop.containsDataTransferFiles(event);
  }

  /** The action of the view on show that takes attachments. */
  get viewAction(): OxActionItem | undefined {
    return findAttachmentAction(this.viewService.model.view?.actions?.data);
  }

  get viewTitle(): string | undefined {
    return this.viewService.model.view?.title;
  }

  handOver(dragEvent: OxDragEvent, sourceModel: object, target: OxAttachmentTarget = {}): void {
    const page = this.navigation.getCurrentSysPage();
    dragEvent.dragData = { sourceModel };
    this.activities
      .performActivity(
        {
          dragEvent,
          currentSysPageId: page?.pageId,
          currentBinding: page?.oxBinding,
          ...target,
        },
        OxActivityPhase.onActivity,
        OxGenericActivityId.oxOnFileDrop,
      )
      .pipe(take(1))
      .subscribe();
  }

  /** Tells the user that the screen takes no files. */
  refuse(toastConfig = attachmentToast): void {
    this.toasts?.show({
      toastType: OxToastType.Warning,
      title: attachmentStrings.disabledTitle,
      message: attachmentStrings.disabled,
      toastConfig,
    });
  }
}

/** What the overlay says over something with a title: a text, or the string id of one. */
export function attachTo(title = ''): string {
  return oxFormat(attachmentStrings.attachTo, OxLocalizationService.getStringById(title));
}

export function findAttachmentAction(
  actions: readonly OxActionItem[] | undefined,
): OxActionItem | undefined {
  return actions?.find(({ sysType }) => sysType === 'attachment');
}

export function isUsable(action: OxActionItem | undefined): boolean {
  return !!action && !action.disabled && !action.hidden;
}
