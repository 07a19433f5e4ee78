/*
 * Builds the tab for the e-mail options and for the outputs that use the client when it is
 * available. Short lists of ids and names are mapped to check boxes, and the rows of a group share
 * one preference, of which each row edits one member.
 */
import { userPreferences } from '@client/data/constants/user-preferences';
import { appStrings } from '@client/strings/app-strings';
import type { PreferenceTab } from '../preference-table';

export function createSettingsTab(): PreferenceTab {
  // In the first list the member's name is also the key of its label; in the second they differ,
  // as in 'email' and useClientForOutputEmail, so there the label key is listed too.
  const { clientWhenAvailable, emailOptions } = userPreferences;
  return {
    id: 'settings',
    title: appStrings.settings,
    groups: [
      {
        label: appStrings.settingsPreferences,
        rows: (
          [
            ['usrpref-emailToAddress', 'optionsToAddress'],
            ['usrpref-emailSubject', 'optionsSubject'],
            ['usrpref-emailBody', 'optionsBody'],
          ] as const
        ).map(([id, member]) => ({
          id,
          control: 'check',
          label: appStrings[member],
          preference: emailOptions,
          member,
        })),
      },
      {
        label: appStrings.clientWhenAvailable,
        rows: (
          [
            ['usrpref-email', 'email', 'useClientForOutputEmail'],
            ['usrpref-print', 'print', 'useClientForOutputPrint'],
            ['usrpref-savaACopy', 'resultActionsDownload', 'useClientForOutputSaveACopy'],
          ] as const
        ).map(([id, label, member]) => ({
          id,
          control: 'check',
          label: appStrings[label],
          preference: clientWhenAvailable,
          member,
        })),
      },
    ],
  };
}
