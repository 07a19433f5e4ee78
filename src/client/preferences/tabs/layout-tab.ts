/*
 * Builds the tab of switches that show or hide the main tabs and the parts of the layout. Both
 * groups come from one helper, which gives every switch in a group the same preference and a
 * member of its own. Stored are the words 'show' and 'hide', while the switches work with
 * booleans, so the rows translate in both directions.
 */
import type { Preference } from '@client/data/constants/preference-forms';
import { userPreferences } from '@client/data/constants/user-preferences';
import type {
  LayoutAppearance,
  LayoutTabs,
  Visibility,
} from '@client/data/constants/user-preferences';
import { appStrings } from '@client/strings/app-strings';
import type { PreferenceGroup, PreferenceTab } from '../preference-table';

export function createLayoutTab(): PreferenceTab {
  return {
    id: 'uilayout',
    title: appStrings.uilayout,
    groups: [
      switchesFor<LayoutTabs>('uiLayoutTabs', userPreferences.layoutTabs, [
        'home',
        'search',
        'capture',
        'workflow',
        'reports',
        'forms',
        'packages',
        'admin',
      ]),
      switchesFor<LayoutAppearance>('uiLayoutAppearance', userPreferences.layoutAppearance, [
        'navpanel',
        'metapanel',
        'approvalAccordion',
        'fieldGroupsAccordion',
        'fieldsAccordion',
        'formFieldsAccordion',
        'historyAccordion',
        'relatedDocumentsAccordion',
        'versioningAccordion',
        'workflowAccordion',
        'eSigPackagesAccordion',
        'certimoAccordion',
        'formSetAccordion',
      ]),
    ],
  };
}

/** A switch for each thing that can be shown or hidden; the texts of their names label them. */
function switchesFor<T>(
  label: 'uiLayoutTabs' | 'uiLayoutAppearance',
  preference: Preference<T>,
  members: (keyof T & keyof typeof appStrings)[],
): PreferenceGroup {
  // A member's name is used three times: as the key in the preference, as the key of its text and
  // in the row's id, such as usrpref-uiLayoutTabs-home. The parameter type therefore admits only
  // names known to both the preference and the texts.
  return {
    label: appStrings[label],
    rows: members.map((member) => ({
      id: `usrpref-${label}-${member}`,
      control: 'switch',
      label: appStrings[member],
      preference,
      member,
      // A member that was never stored is undefined and reads as off, just like 'hide'.
      read: (visibility: Visibility | undefined) => visibility === 'show',
      write: (isShown: boolean | undefined): Visibility => (isShown ? 'show' : 'hide'),
    })),
  };
}
