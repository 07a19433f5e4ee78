/*
 * Describes the capture tab as plain data, made anew with each call, for the shared form and row
 * component to work with. Neither row sets an initial value, so with nothing stored the form holds
 * undefined for it. The radio row has no label and is named by its group.
 */
import { userPreferences } from '@client/data/constants/user-preferences';
import { appStrings } from '@client/strings/app-strings';
import { choicesOf } from '../preference-table';
import type { PreferenceTab } from '../preference-table';

export function createCaptureTab(): PreferenceTab {
  return {
    id: 'capture',
    title: appStrings.capture,
    groups: [
      {
        label: appStrings.capturePreviewMode,
        rows: [
          {
            id: 'usrpref-capturePreviewMode',
            control: 'radio',
            preference: userPreferences.capturePreviewMode,
            choices: choicesOf(
              ['fullSizePreview', 'fullSizePreview'],
              ['thumbnailPreview', 'thumbnailPreview'],
            ),
          },
        ],
      },
      {
        label: appStrings.showConnectedOnlyOverride,
        rows: [
          {
            id: 'usrpref-showConnectedOnly',
            control: 'check',
            label: appStrings.showConnectedOnly,
            preference: userPreferences.showConnectedOnly,
          },
        ],
      },
    ],
  };
}
