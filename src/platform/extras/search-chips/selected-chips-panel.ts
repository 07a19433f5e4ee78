/*
 * Opens and closes one slide-out per control through the shell, and remembers its request to find
 * it again. A handler registered on creation completes such requests before the activity starts.
 * Creation needs an injection context, and destroy must be called to take the handler back.
 */
import { inject } from '@angular/core';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxShellService } from '@platform/shell/shell-service';
import { OxSlidingPanelActivity } from '@platform/shell/slide-outs/sliding-panel-activity';
import { OxSlidingPanelId } from '@platform/shell/slide-outs/sliding-panel-model';
import type { OxSlidingPanelRequest } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxViewMorePanel } from './view-more-panel';
import type { OxViewMorePanelModel } from './view-more-panel';

/** The slide-out with all chips of a control, which goes through the activity of such panels. */
export class SelectedChipsPanel {
  private readonly shellService = inject(OxShellService);
  private readonly activity = inject(OxSlidingPanelActivity);
  private readonly handlerId = this.activity.registerHandler(
    OxActivityPhase.onBeforeActivity,
    supplyPanel,
  );
  private request?: OxSlidingPanelRequest;

  open(model: OxViewMorePanelModel): void {
    // Opening again does nothing while the shell still lists the panel. A remembered request that
    // is no longer listed gives way to a new one.
    if (!this.request || !this.shellService.passingPanels.includes(this.request.model!)) {
      const id = OxSlidingPanelId.SearchChipSelection;
      this.request = { id, component: OxViewMorePanel, model, returnHandler: () => true };
      this.shellService.showSlidePanelActivity(this.request);
    }
  }

  close(): void {
    if (this.request) {
      this.shellService.popSlidePanel(this.request.model!);
      this.request = undefined;
    }
  }

  destroy(): void {
    this.close();
    this.activity.unregisterHandler(this.handlerId);
  }
}

function supplyPanel(request: OxSlidingPanelRequest): OxSlidingPanelRequest {
  if (request.id === OxSlidingPanelId.SearchChipSelection) {
    const doNothing = () => undefined;
    request.component = OxViewMorePanel;
    // The request's own handlers win over the empty ones. The model becomes a new object here,
    // which is why open and close read it from the request.
    request.model = { onOkHandler: doNothing, onCancelHandler: doNothing, ...request.model };
  }
  return request;
}
