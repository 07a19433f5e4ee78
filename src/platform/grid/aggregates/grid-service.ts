/*
 * Keeps hold of one summary popup, so that code which has only the grid port can close it. A popup
 * is handed over through takeSummaryPopup, and later calls act on that reference.
 */
import { Injectable, inject } from '@angular/core';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OX_GRID_PORT } from '@platform/core/ports/grid-port';
import type { OxPopupRef } from '@platform/kit/popup/popup-ref';

/** Knows the popup in which a user chooses what a grid computes, for the shell to close it. */
@Injectable({ providedIn: 'root' })
export class OxGridService extends OxServiceBase {
  private summaryPopup?: OxPopupRef;

  constructor(sharedService: OxSharedService) {
    super(sharedService);
    // The port gets this function only once the service is constructed, so something must inject
    // the service first.
    inject(OX_GRID_PORT).removeSummaryPopup = () => this.removeSummaryPopup();
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxGridService', configKey: 'ox.grid' };
  }

  get isSummaryPopupOpen(): boolean {
    return !!this.summaryPopup?.isOpen;
  }

  takeSummaryPopup(popup: OxPopupRef): void {
    this.summaryPopup = popup;
  }

  /**
   * Does nothing before a popup was taken. The reference stays after closing, so
   * isSummaryPopupOpen has to ask the popup itself.
   */
  removeSummaryPopup(): void {
    this.summaryPopup?.close();
  }
}
