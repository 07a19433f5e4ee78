/*
 * Holds the default preferences of users and turns preferences from one form into another.
 * createDefaultPreferences makes a map from the fixed table and the number of documents,
 * readPreferences takes pairs out of a JSON text, and toKeyValues makes objects with Key and Value
 * from such pairs.
 */
import { ServerError } from '../protocol.ts';

const panels = [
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
];

const tabs = ['admin', 'capture', 'forms', 'home', 'reports', 'workflow', 'packages', 'search'];

/**
 * A JSON text that gives each name the value "show", such as {"admin":"show","capture":"show"}.
 */
function showAll(names: string[]): string {
  return JSON.stringify(Object.fromEntries(names.map((name) => [name, 'show'])));
}

/**
 * A JSON text that sets each name to false. As a constant it must stand above the table, which
 * calls it while the module loads.
 */
const never = (...names: string[]) =>
  JSON.stringify(Object.fromEntries(names.map((name) => [name, false])));

/**
 * All values are texts, also numbers and booleans. Where the value is itself a JSON string, the
 * inner quotes belong to it, as in '"None"'.
 */
const preferences: [string, string][] = [
  // Rows per page and fields per tile really have these names.
  ['50', '25'],
  ['2', '3'],
  ['defaultLandingPage', 'home'],
  ['desiredView', '["1","0","6"]'],
  [
    'includeInQS',
    JSON.stringify({
      documentsInQS: true,
      foldersInQS: true,
      inboxesInQS: true,
      packagesInQS: false,
      enableAutoWildcardQuickSearch: true,
      autoQuoteQuickSearch: false,
    }),
  ],
  ['searchDefault', 'none'],
  ['searchFieldsPreferences', '{"wholeStringMatch":false}'],
  ['searchOrder', 'desc'],
  ['searchOrderBy', 'modified'],
  ['subOpt', 'submitNone'],
  ['uiLayoutAppearance', showAll(panels)],
  ['uiLayoutTabs', showAll(tabs)],
  ['viewAuditInfo', 'inherit'],
  ['wfAddAction', 'addActNone'],
  ['wf_NotificationFlags', 'MailNormally'],
  ['workflowTabRefreshOption', 'Refresh'],
  ['zoomlevel', 'width'],
  ['annotationEditMode', 'exitEditMode'],
  [
    'autoSelectFirstDoc',
    never('autoSelectFirstDocRetrive', 'autoSelectFirstDocWorkFlow', 'autoSelectFirstDocApproval'),
  ],
  ['barcodeType', '"*"'],
  ['burstAndDeleteWithoutConfirmation', 'false'],
  ['capturePreviewMode', 'fullSizePreview'],
  ['checkAssigneeBeforeWFSubmit', 'false'],
  [
    'clientWhenAvailable',
    never('useClientForOutputEmail', 'useClientForOutputPrint', 'useClientForOutputSaveACopy'),
  ],
  ['comboboxMenuWrap', 'false'],
  ['emailOptOut', 'false'],
  ['enhancementOption', '"None"'],
  ['itemsAndLocationsPreferences', '{"recentDocumentsTimeSpan":5}'],
  ['lineItemsLimit', '100'],
  ['mouseWheelBehavior', 'scroll'],
  ['OcrChrFilter', '0'],
  ['OcrIncreaseMaxSize', 'false'],
  ['OcrLanguageCode', 'en-US'],
  ['OcrLegacyMode', 'false'],
  ['OcrModule', '0'],
  ['outOfOffice', 'none'],
  ['ReadMode', '1'],
  ['relatedDocumentAlignmentOption', 'left'],
  ['rowEditChange', 'restoreRow'],
  ['settingsPreferences', never('optionsToAddress', 'optionsSubject', 'optionsBody')],
  ['showConnectedOnly', 'false'],
  ['stickyHeaderPosition', '0'],
  ['thumbnails', 'thumbnailleft'],
  ['wfDoNotAutoZoomRegion', 'false'],
];

/**
 * What holds for a user who has chosen nothing else. Structured values are JSON texts. "1000" is how
 * many rows a search asks for: who wants very many documents wants to see them all.
 */
export function createDefaultPreferences(documentCount: number): Map<string, string> {
  // 9,999 documents still give 500 rows; 10,000 give 10,000.
  const rowsPerSearch = documentCount < 10_000 ? 500 : documentCount;
  // A new map on each call, so changing one leaves the table and other maps as they are.
  return new Map([...preferences, ['1000', String(rowsPerSearch)]]);
}

/** The company setting in which administrators keep what holds for everybody. */
export const defaultPreferencesName = 'companyDefaultUserPreferences';

/** Reads preferences out of the text of a company setting. */
export function readPreferences(text: unknown): [string, string][] {
  // A text that is not JSON fails here with a SyntaxError, before the check below.
  const pairs: unknown = JSON.parse(String(text));
  // An empty list passes. An entry that is null or has an empty Key makes the whole list fail, so
  // no part of it is taken over.
  if (!Array.isArray(pairs) || !pairs.every((pair) => pair?.Key)) {
    throw new ServerError('The default preferences must be a list of keys and values.');
  }
  return pairs.map(({ Key, Value }) => [Key, Value]);
}

/** Preferences as they travel. */
export function toKeyValues(preferences: Iterable<[string, string]>) {
  // Takes a Map as well as a list of pairs, since a Map yields its entries as pairs, and keeps
  // their order.
  return Array.from(preferences, ([Key, Value]) => ({ Key, Value }));
}
