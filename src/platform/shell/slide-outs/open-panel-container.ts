/*
 * Turns a panel into a stream: subscribing completes the caller's options with the subscriber and
 * some defaults, then loads the container component and has the shell show it.
 */
import { Observable } from 'rxjs';
import type { OxShellService } from '../shell-service';
import type { OxSlidingPanelAnswer, OxSlidingPanelContainerModel } from './sliding-panel-model';

const defaultWidth = 600;

/**
 * Opens, on subscription, a slide-out panel with a template of the caller's, and delivers how the
 * panel ended.
 */
export function openPanelContainer<T>(
  shellService: OxShellService,
  options: OxSlidingPanelContainerModel,
): Observable<OxSlidingPanelAnswer<T>> {
  return new Observable((observer) => {
    options.observer = observer as typeof options.observer;
    // `??=` fills in only null or undefined, so the caller's own function stands, as does a width
    // of 0 below.
    options.collapseOnOutsideClick ??= () => false;
    options.width ??= defaultWidth;
    options.shouldDestroyOnClose = true;
    if (options.title) {
      options.showTitle ??= true;
    }
    import('@platform/panels/sliding-panel-container')
      .then(({ OxBaseSlidingPanelContainerComponent }) => {
        // The subscriber may have left while the component was loading; no panel opens for it
        // then.
        if (!observer.closed) {
          shellService.showSlidePanel(OxBaseSlidingPanelContainerComponent, options);
        }
      })
      .catch((error: unknown) => observer.error(error));
  });
}
