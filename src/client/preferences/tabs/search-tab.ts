/*
 * Builds the search tab and answers whether the quick search has anything left to look in. The ids
 * of the quick search rows are constants because the rows, the check and the change handlers must
 * name the same ones. The component calls the check before it saves and refuses when it fails.
 * Stored values that no longer fit, such as the id of a vanished saved search, are replaced as
 * they are read.
 */
import { AppConstants } from '@client/data/constants/app-constants';
import { userPreferences } from '@client/data/constants/user-preferences';
import { appStrings } from '@client/strings/app-strings';
import type { PreferenceForm } from '../preference-form';
import { sortFieldOf } from '../preference-lists';
import type { PreferenceLists } from '../preference-lists';
import { choicesOf } from '../preference-table';
import type { PreferenceRow, PreferenceTab } from '../preference-table';

/**
 * This id and the next two are the places a quick search can look in. Another place needs its id
 * in isAnythingSearched as well, or choosing it alone would not count.
 */
const folders = 'usrpref-foldersInQS';
const inboxes = 'usrpref-inboxesInQS';
const documents = 'usrpref-documentsInQS';
/**
 * This id and the next belong to two options that may both be off but not both be turned on here.
 */
const wildcards = 'enableAutoWildcardQuickSearchId';
const quotes = 'autoQuoteQuickSearchId';

export function createSearchTab(lists: PreferenceLists): PreferenceTab {
  // The saved searches are needed twice, for the choices and for checking the stored id against
  // them.
  const { savedSearches, sortColumns } = lists;
  return {
    id: 'search',
    title: appStrings.search,
    groups: [
      {
        label: appStrings.rowEditChange,
        info: appStrings.rowEditChangeDesc,
        rows: [
          {
            id: 'usrpref-editOptions',
            control: 'radio',
            preference: userPreferences.rowEditChange,
            choices: choicesOf(['restoreRow', 'restoreRow'], ['saveRow', 'saveRow']),
          },
        ],
      },
      {
        label: appStrings.previewResize,
        info: appStrings.previewResizeDesc,
        rows: [
          {
            id: 'usrpref-previewResizeWidth',
            control: 'text',
            label: appStrings.width,
            preference: userPreferences.previewResizeWidth,
          },
        ],
      },
      {
        rows: [
          {
            id: 'usrpref-searchDefault',
            control: 'combo',
            label: appStrings.searchDefault,
            info: appStrings.searchDefaultDesc,
            preference: userPreferences.searchDefault,
            isOwn: true,
            initial: 'none',
            choices: savedSearches,
            // A saved search may be gone while its id is still stored. The id then reads as
            // 'none', the same value the row begins with.
            read: (id) => (savedSearches.some(({ value }) => value === id) ? id : 'none'),
            // No choice is stored as the word 'none', so that reading it back gives the same
            // result.
            write: (id) => id || 'none',
          },
          {
            id: 'usrpref-searchOptions',
            control: 'dropdown',
            label: appStrings.searchOptions,
            preference: userPreferences.searchOrderBy,
            initial: AppConstants.SF_TITLE,
            choices: sortColumns,
            read: sortFieldOf,
          },
          {
            id: 'usrpref-searchOrder',
            control: 'radio',
            label: appStrings.sort,
            preference: userPreferences.searchOrder,
            initial: AppConstants.ASC_TXT,
            choices: choicesOf(
              [AppConstants.ASC_TXT, 'ascending'],
              [AppConstants.DESC_TXT, 'descending'],
            ),
            // Anything but the descending constant counts as ascending, including a missing value,
            // so one of the two buttons is chosen in any case.
            read: (order) => (order === AppConstants.DESC_TXT ? order : AppConstants.ASC_TXT),
          },
        ],
      },
      {
        label: appStrings.timeSpan,
        rows: [
          {
            id: 'usrpref-recentDocumentsTimeSpan',
            control: 'number',
            label: appStrings.recentDocumentsTimeSpan,
            unit: appStrings.minutes,
            preference: userPreferences.itemsAndLocations,
            member: 'recentDocumentsTimeSpan',
            // Missing or zero minutes are shown as 5.
            read: (minutes) => minutes || 5,
          },
        ],
      },
      {
        label: appStrings.fields,
        rows: [
          {
            id: 'usrpref-wholeStringMatch',
            control: 'check',
            label: appStrings.wholeStringSearch,
            preference: userPreferences.searchFields,
            member: 'wholeStringMatch',
          },
        ],
      },
      {
        label: appStrings.quickSearch,
        info: appStrings.includeInQSDesc,
        rows: [
          quickSearchRow(folders, appStrings.includeFolders, 'foldersInQS'),
          quickSearchRow(inboxes, appStrings.includeInboxes, 'inboxesInQS'),
          quickSearchRow(documents, appStrings.includeDocuments, 'documentsInQS'),
          {
            ...quickSearchRow(
              wildcards,
              appStrings.autoWildcardQuickSearch,
              'enableAutoWildcardQuickSearch',
            ),
            // The handler is added over the plain row by spreading it. Turning wildcards on turns
            // quotes off, and the next row does the reverse.
            onChange: (form) => excludeOther(form, wildcards, quotes),
          },
          {
            ...quickSearchRow(quotes, appStrings.autoQuoteQuickSearch, 'autoQuoteQuickSearch'),
            onChange: (form) => excludeOther(form, quotes, wildcards),
          },
        ],
      },
    ],
  };
}

/** Whether the quick search would look for anything at all. */
export function isAnythingSearched(form: PreferenceForm): boolean {
  // One of the three is enough. The wildcard and quote options are left out on purpose of the
  // list: they say how to search, not where.
  return [folders, inboxes, documents].some((id) => form.get(id));
}

/**
 * Makes a check box for one member of the quick search preference. The member's type is taken from
 * what the preference's read function returns, so a name that isn't in that value fails to
 * compile.
 */
function quickSearchRow(
  id: string,
  label: string,
  member: keyof ReturnType<typeof userPreferences.quickSearch.read>,
): PreferenceRow {
  return { id, control: 'check', label, preference: userPreferences.quickSearch, member };
}

/**
 * Keeps two check boxes from being on together. It acts only when the chosen one has just been
 * turned on; turning it off leaves the other as it is.
 */
function excludeOther(form: PreferenceForm, chosen: string, other: string): void {
  // With wildcards on, quotes are set to false. Should that change run the handler of the quotes
  // row in turn, it would find its own box off and stop here, so the two can't call each other
  // without end.
  if (form.get(chosen)) {
    form.set(other, false);
  }
}
