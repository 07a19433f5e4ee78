/*
 * Builds the environment tab as plain data: groups of rows that tie a control to a preference and,
 * where needed, to one member of it. The stored landing page comes in from the caller because the
 * choices depend on it, so the tab has to be built anew for another set of preferences. Companies,
 * deputies and formats come from the shared lists. The read and write functions of the rows turn
 * missing or out-of-range values into usable ones on their way in and out, and nothing here keeps
 * state.
 */
import { AppConstants } from '@client/data/constants/app-constants';
import { userPreferences } from '@client/data/constants/user-preferences';
import { appStrings } from '@client/strings/app-strings';
import type { PreferenceLists } from '../preference-lists';
import { choicesOf } from '../preference-table';
import type { PreferenceRow, PreferenceTab } from '../preference-table';

/**
 * These names are both the stored values and the texts of the choices, so renaming one would
 * orphan what users have stored.
 */
const landingPages = ['home', 'search', 'capture', 'workflow'] as const;
/** Shown when they are stored, but no longer offered. */
const formerLandingPages = ['forms', 'admin'] as const;

/** @param landingPage the stored one */
export function createEnvironmentTab(lists: PreferenceLists, landingPage: string): PreferenceTab {
  // In the first group the id, the label key and the member are listed apart because they differ:
  // the member autoSelectFirstDocRetrive is labelled by autoSelectFirstDocSearch. The const
  // assertion keeps them literal, so that the compiler can check them against the texts and the
  // preference.
  return {
    id: 'environment',
    title: appStrings.environment,
    groups: [
      {
        label: appStrings.autoSelectFirstDoc,
        rows: (
          [
            [
              'usrpref-autoSelectFirstDocRetrive',
              'autoSelectFirstDocSearch',
              'autoSelectFirstDocRetrive',
            ],
            [
              'usrpref-autoSelectFirstDocWorkflow',
              'autoSelectFirstDocWorkflow',
              'autoSelectFirstDocWorkFlow',
            ],
            [
              'usrpref-autoSelectFirstDocApproval',
              'autoSelectFirstDocApproval',
              'autoSelectFirstDocApproval',
            ],
          ] as const
        ).map(([id, label, member]) => ({
          id,
          control: 'check',
          label: appStrings[label],
          preference: userPreferences.autoSelectFirstDocument,
          member,
        })),
      },
      { rows: createOtherRows(lists, landingPage) },
      {
        label: [appStrings.grid, appStrings.rows, appStrings.fieldOptions].join(' '),
        rows: [
          {
            id: 'usrpref-maxRows',
            control: 'number',
            label: `${appStrings.max} ${appStrings.rows}`,
            preference: userPreferences.gridMaxRows,
            initial: 500,
            min: 25,
            max: 500,
            read: withinRowLimits,
            write: withinRowLimits,
          },
          {
            id: 'usrpref-rowSize',
            control: 'number',
            label: appStrings.rowSize,
            preference: userPreferences.gridPageSize,
            initial: 25,
            min: 1,
            // An empty or zero size is stored as 25, the same number the row begins with.
            write: (rows) => rows || 25,
          },
        ],
      },
      {
        label: appStrings.tileOptionSection,
        rows: [
          {
            id: 'usrpref-tileMaxFields',
            control: 'number',
            label: appStrings.noOfFieldsInTileLayout,
            preference: userPreferences.tileMaxFields,
            initial: 2,
            min: 2,
            // Empty or zero becomes 2, which is also the minimum of the row.
            write: (fields) => fields || 2,
          },
        ],
      },
    ],
  };
}

/**
 * Makes the rows of the group without a label. The landing page decides which choices its combo
 * box gets; the other rows don't depend on it.
 */
function createOtherRows(lists: PreferenceLists, landingPage: string): PreferenceRow[] {
  // A former page joins the offer only while it is the stored one: with 'forms' stored the choices
  // are home, search, capture, workflow and forms, with 'search' stored just the first four.
  // Without this, users of a former page would see it replaced by 'home'.
  const offeredPages = [
    ...landingPages,
    ...formerLandingPages.filter((former) => former === landingPage),
  ];
  return [
    {
      id: 'usrpref-CompanyLst',
      control: 'combo',
      label: appStrings.defaultInstance,
      info: appStrings.defaultInstanceDesc,
      preference: userPreferences.defaultInstance,
      isOwn: true,
      choices: lists.companies,
    },
    {
      id: 'usrpref-optOutOfEmails',
      control: 'check',
      label: appStrings.emailOptOut,
      info: appStrings.emailOptOutDesc,
      preference: userPreferences.emailOptOut,
      isOwn: true,
    },
    {
      id: 'usrpref-comboboxMenuWrap',
      control: 'check',
      label: appStrings.comboboxMenuWrap,
      info: appStrings.comboboxMenuWrapDesc,
      preference: userPreferences.comboboxMenuWrap,
    },
    {
      id: 'usrpref-defaultLandingPage',
      control: 'combo',
      label: appStrings.defaultLandingPage,
      preference: userPreferences.defaultLandingPage,
      initial: AppConstants.HOME_TXT,
      choices: choicesOf(...offeredPages.map((page) => [page, page] as const)),
      // A stored page that isn't among the choices is shown as 'home', since the box would have no
      // entry for it.
      read: (page) => (offeredPages.some((offered) => offered === page) ? page : 'home'),
      // Without a choice the home constant is stored instead of an empty value.
      write: (page) => page || AppConstants.HOME_TXT,
    },
    {
      id: 'usrpref-outOfOffice',
      control: 'combo',
      label: appStrings.outOfOffice,
      info: appStrings.outOfOfficeDesc,
      preference: userPreferences.outOfOffice,
      isOwn: true,
      choices: lists.deputies,
    },
    {
      id: 'usrpref-dateTimeOverrideOptions',
      control: 'combo',
      label: appStrings.companyCultureCodeOverride,
      info: appStrings.companyCultureCodeOverrideDesc,
      preference: userPreferences.formattingLocale,
      choices: lists.formats,
    },
  ];
}

/**
 * Serves for reading and writing, so a number outside the limits is corrected whichever way it
 * passes.
 */
function withinRowLimits(rows: unknown): number {
  // What isn't a number, and zero too, counts as 500 before the limits apply: 10 gives 25, 900
  // gives 500, but 0 gives 500 and not 25.
  return Math.min(Math.max(Number(rows) || 500, 25), 500);
}
