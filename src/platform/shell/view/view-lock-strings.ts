/*
 * Holds the texts about long-running work that locks a view, and registers them with the
 * localization service as soon as the module loads.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts of view locks, and the settings path under which an answer is remembered. */
export const OxViewLockStrings = {
  $id: 'ox.view.lock',
  $source: 'Quarl',
  fallbackSlidingPanelTitle: 'Long Running Process',
  fallbackSlidingPanelMessage:
    'The request has not finished processing. You have the option to keep waiting or enable the UI to interact with it.\n  ' +
    'Be aware that changes may occur if you decide to enable the UI and the request finishes processing while you interact with it.',
  doNotAskMeAgainCheckboxLabel: "Don't ask me again",
  yesButton: 'Unlock',
  noButton: 'Wait',
  userLockUIPreferenceStorageKey: 'UserLockUIPreference',
  indicator: 'Please wait',
  confirmRouteChange:
    'There is an activity running that will continue processing even if you leave. Are you sure you wish to leave the application?',
};

// Runs once, on the first import, so a module that imports these texts finds them registered
// before its own code starts.
OxLocalizationService.registerStrings(OxViewLockStrings);
