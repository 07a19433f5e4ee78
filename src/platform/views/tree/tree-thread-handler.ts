import type { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import type { OxEventService } from '@platform/core/event-service';
import { OxUIThreadHandler, OxUIThreadType } from '@platform/core/ui-thread-handler';

/** Knows whether many rows are being pasted, during which a tree is not built anew. */
export class OxTreeThreadHandler {
  private readonly handler: OxUIThreadHandler;

  /** The function lets the tree catch up, once, if it held something back. */
  constructor(
    activities: OxGenericActivityService,
    eventService: OxEventService,
    catchUp: () => void,
  ) {
    this.handler = new OxUIThreadHandler(activities, eventService, {
      onStart: ({ type, data }) =>
        !this.isActive && type === OxUIThreadType.MultiRowMod && !!data?.['isPasteInsert'],
      onEnd: () => {
        if (this.hasChanges) {
          catchUp();
        }
      },
    });
  }

  get isActive(): boolean {
    return this.handler.isActive;
  }

  get hasChanges(): boolean {
    return this.handler.hasChanges;
  }

  set hasChanges(hasChanges: boolean) {
    this.handler.hasChanges = hasChanges;
  }

  destroy(): void {
    this.handler.destroy();
  }
}
