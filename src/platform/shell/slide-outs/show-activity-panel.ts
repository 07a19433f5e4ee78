/*
 * Hands a request to the handlers of an activity, puts the first complete answer on the stack and
 * ties the panel's Ok, Cancel and No to the request's owner, who may refuse the closing.
 */
import type { Subscription } from 'rxjs';
import type { OxSlidingPanel } from './sliding-panel';
import type { OxSlidingPanelActivity } from './sliding-panel-activity';
import { OxSlidingPanelAction } from './sliding-panel-model';
import type { OxSlidingPanelRequest } from './sliding-panel-model';

/** Shows the panel that the handlers of the activity supply; without one nothing happens. */
export function showActivityPanel(
  panels: OxSlidingPanel,
  activity: OxSlidingPanelActivity,
  request: OxSlidingPanelRequest,
): Subscription {
  const { showButtons, showTitle } = request.model ?? {};
  return activity.onSlidingPanelOpen(request).subscribe((results) => {
    // The other handlers hand back what they don't know.
    const answer = results
      .map(({ result }) => result as OxSlidingPanelRequest | undefined)
      .find((candidate) => candidate?.component && candidate.model);
    if (!answer?.component || !answer.model) {
      return;
    }
    const { component, model } = answer;
    // With a panel open the new one goes on top, as `show` would replace those that don't survive.
    if (panels.hasSlidingPanel()) {
      panels.push(component, model);
    } else {
      panels.show(component, model);
    }
    // What the request says wins over the handler's model, and an explicit false counts too.
    model.showButtons = showButtons ?? model.showButtons;
    model.showTitle = showTitle ?? model.showTitle;
    const end = (action: OxSlidingPanelAction) => (closeData?: unknown) => {
      // Without a `returnHandler`, or when it returns undefined, the panel closes; false keeps it.
      const mayClose = answer.returnHandler?.({ id: request.id, closeData, action }) ?? true;
      if (mayClose) {
        panels.pop(model);
      }
    };
    model.onOkHandler = end(OxSlidingPanelAction.Ok);
    model.onCancelHandler = end(OxSlidingPanelAction.Cancel);
    model.onNoHandler = end(OxSlidingPanelAction.No);
  });
}
