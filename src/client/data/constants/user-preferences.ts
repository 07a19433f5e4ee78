import type { OxGridColumn } from '@platform/grid/model/grid-column';
import { AppConstants } from '@client/data/constants/app-constants';
import {
  flagPreference,
  jsonPreference,
  listPreference,
  numberPreference,
  recordPreference,
  textPreference,
} from '@client/data/constants/preference-forms';
import type { Preference } from '@client/data/constants/preference-forms';
import { AuditInfoDisplay, FavouritesPreference } from '@client/data/enums/client-enums';
import { ViewerType } from '@client/data/enums/document-enums';
import type { EmailOptions, RememberedSendOptions } from '@client/data/records/send-records';

// The words below are stored, so they stay whatever the language; texts of the string table are
// only their labels.

export type HistorySortOrder = 'Newest To Oldest' | 'Oldest To Newest';
export type HistoryTab = 'Comments' | 'System' | 'All' | 'Approvals';
export type SubmitOption =
  'submitNone' | 'submitNext:Referred' | 'submitNext:Retrieve' | 'submitNext:Workflow';
export type Visibility = 'show' | 'hide';

export interface AutoSelectFirstDocument {
  autoSelectFirstDocRetrive: boolean;
  autoSelectFirstDocWorkFlow: boolean;
  autoSelectFirstDocApproval: boolean;
}

export interface QuickSearchOptions {
  inboxesInQS: boolean;
  foldersInQS: boolean;
  documentsInQS: boolean;
  enableAutoWildcardQuickSearch: boolean;
  autoQuoteQuickSearch: boolean;
  packagesInQS?: boolean;
}

/** A missing tab counts as shown in the menus and as hidden in the preferences, except `search`. */
export interface LayoutTabs {
  search: Visibility;
  admin?: Visibility;
  capture?: Visibility;
  forms?: Visibility;
  home?: Visibility;
  reports?: Visibility;
  workflow?: Visibility;
  packages?: Visibility;
  approvalRequests?: Visibility;
  view?: Visibility;
}

/** Panels of the viewer and the shell; only "show" shows one. */
export interface LayoutAppearance {
  navpanel?: Visibility;
  metapanel?: Visibility;
  approvalAccordion?: Visibility;
  fieldGroupsAccordion?: Visibility;
  fieldsAccordion?: Visibility;
  formFieldsAccordion?: Visibility;
  historyAccordion?: Visibility;
  relatedDocumentsAccordion?: Visibility;
  versioningAccordion?: Visibility;
  workflowAccordion?: Visibility;
  eSigPackagesAccordion?: Visibility;
  certimoAccordion?: Visibility;
  formSetAccordion?: Visibility;
}

/** A column of a result list as its owner left it. */
export interface StoredColumn extends OxGridColumn {
  field: string;
  title: string;
}

/** An action that the user marked in an action menu. */
export interface StoredFavourite {
  id: string;
  favorite: true;
}

export interface StoredEmail {
  EmailOptions?: Omit<Partial<EmailOptions>, 'CompressedFilePassword'>;
  SendOptions?: Omit<Partial<RememberedSendOptions>, 'Password'>;
}

/** State of a panel beside the pages of the viewer. */
export interface StoredPanelState {
  pos: number;
  val: 'open' | 'closed';
  isBottom: boolean;
}

/** Whole number that the preferences leave empty in place of 0. */
const emptyForZero = (value: number): string => (value ? String(value) : '');

/** Every user preference that the client reads or writes. */
export const userPreferences = {
  // Start and layout
  defaultLandingPage: textPreference<string>(
    AppConstants.USERPREFS_DEFAULT_LANDING_PAGE,
    AppConstants.HOME_TXT,
  ),
  defaultInstance: textPreference<string>(AppConstants.USERPREFS_DEFAULTINSTANCE, ''),
  userInterfaceLocale: textPreference<string>(
    AppConstants.USERPREFS_UI_CULTURE_CODE,
    AppConstants.DEFAULT_UI_CULTURE_CODE,
  ),
  formattingLocale: textPreference<string>(
    AppConstants.USERPREFS_COMPANY_CULTURE_CODE_OVERRIDE,
    '',
  ),
  layoutTabs: recordPreference<LayoutTabs>(AppConstants.USERPREFS_UILAYOUT_TABS, {
    search: 'show',
  }),
  layoutAppearance: recordPreference<LayoutAppearance>(
    AppConstants.USERPREFS_UILAYOUT_APPEARANCE,
    {},
  ),
  outOfOffice: textPreference<string>(AppConstants.USERPREFS_OUTOFOFFICE, ''),
  emailOptOut: flagPreference(AppConstants.USERPREFS_EMAILOPTOUT),
  comboboxMenuWrap: flagPreference(AppConstants.USERPREFS_COMBOBOX_MENU_WRAP),

  // Search and result lists
  searchOrder: textPreference<'asc' | 'desc'>(
    AppConstants.USERPREFS_SEARCHORDER,
    AppConstants.ASC_TXT,
  ),
  searchOrderBy: textPreference<string>(
    AppConstants.USERPREFS_SEARCHORDERBY,
    AppConstants.SF_TITLE,
  ),
  /** Id of a saved search, or "none". */
  searchDefault: textPreference<string>(AppConstants.USERPREFS_SEARCH_DEFAULT, 'none'),
  quickSearch: recordPreference<QuickSearchOptions>(AppConstants.USERPREFS_INCLUDEINQS, {
    inboxesInQS: false,
    foldersInQS: false,
    documentsInQS: false,
    enableAutoWildcardQuickSearch: false,
    autoQuoteQuickSearch: false,
  }),
  searchFields: recordPreference(AppConstants.USERPREFS_SEARCH_FIELDS, { wholeStringMatch: false }),
  /** Minutes that a document counts as recent; the preferences screen shows 0 as 5. */
  itemsAndLocations: recordPreference(AppConstants.USERPREFS_ITEMS_AND_LOCATIONS, {
    recentDocumentsTimeSpan: 5,
  }),
  autoSelectFirstDocument: recordPreference<AutoSelectFirstDocument>(
    AppConstants.USERPREFS_AUTOSELECTFIRSTDOC,
    {
      autoSelectFirstDocRetrive: false,
      autoSelectFirstDocWorkFlow: false,
      autoSelectFirstDocApproval: false,
    },
  ),
  /** Most rows that a list search asks for; the preferences screen starts from 500 instead. */
  gridMaxRows: numberPreference(AppConstants.GRID_MAX_ROWS, 10000),
  gridPageSize: numberPreference(AppConstants.GRID_PAGE_SIZE, 25),
  /** Fields of a result tile; kept as a number, not as text. */
  tileMaxFields: numberPreference(AppConstants.TILE_MAX_Fields, 2, (value) => value),
  rowEditChange: textPreference<'restoreRow' | 'saveRow'>(
    AppConstants.USERPREFS_ROWEDITCHANGE,
    'restoreRow',
  ),
  previewResizeWidth: textPreference<string>(AppConstants.USERPREFS_PREVIEW_RESIZE_WIDTH, ''),
  searchColumns: listPreference<StoredColumn>('search'),
  workflowColumns: listPreference<StoredColumn>('wfItems'),
  approvalRequestColumns: listPreference<StoredColumn>('aprReqItems'),

  // Viewer
  desiredView: listPreference<ViewerType>(AppConstants.USERPREFS_DESIREDVIEW, [
    ViewerType.Image,
    ViewerType.Native,
    ViewerType.ESignature,
  ]),
  zoomLevel: textPreference<'width' | 'height' | 'window'>(
    AppConstants.USERPREFS_ZOOM_LEVEL,
    'width',
  ),
  auditInfo: textPreference<AuditInfoDisplay>(
    AppConstants.USERPREFS_AUDITINFO,
    AuditInfoDisplay.Inherit,
  ),
  annotationEditMode: textPreference<'exitEditMode' | 'remainInEditMode'>(
    AppConstants.USERPREFS_ANNOTATIONEDITMODE,
    'exitEditMode',
  ),
  mouseWheelBehavior: textPreference<'zoom' | 'scroll'>(
    AppConstants.USERPREFS_MOUSEWHEELBEHAVIOR,
    'scroll',
  ),
  relatedDocumentAlignment: textPreference<'left' | 'center' | 'right'>(
    AppConstants.USERPREFS_RELATEDDOCUMENTALIGNMENTOPTION,
    'left',
  ),
  /** "1" top, "2" bottom, "0" off. */
  stickyHeaderPosition: textPreference<'0' | '1' | '2'>(
    AppConstants.USERPREFS_STICKYHEADERPOSITION,
    '0',
  ),
  thumbnails: textPreference<'thumbnailleft' | 'thumbnailright' | 'thumbnailoff'>(
    AppConstants.USERPREFS_THUMBNAILS,
    'thumbnailleft',
  ),
  burstAndDeleteWithoutConfirmation: flagPreference(
    AppConstants.USERPREFS_BURSTANDDELETE_WITHOUT_CONFIRMATION,
  ),
  lineItemsLimit: numberPreference(AppConstants.USERPREFS_LINEITEMS_LIMIT, 1, (value) =>
    String(value || 1),
  ),
  historySortOrder: textPreference<HistorySortOrder>(
    AppConstants.USERPREFS_HISTORY_SORT_ORDER,
    'Newest To Oldest',
  ),
  historyTab: textPreference<HistoryTab>('histTab', 'All'),

  // Recognition
  /** Name of a barcode type, or "*" for all. */
  barcodeType: jsonPreference<string>(AppConstants.USERPREFS_BARCODE_TYPE, '*'),
  enhancementOption: jsonPreference<string>(AppConstants.USERPREFS_ENHANCEMENT_OPTION, ''),
  readMode: numberPreference(AppConstants.USERPREFS_READ_MODE, 0),
  band: numberPreference(AppConstants.USERPREFS_BAND, 0, emptyForZero),
  spiralRadius: numberPreference(AppConstants.USERPREFS_SPIRAL_RADIUS, 0, emptyForZero),
  spiralStepAmount: numberPreference(AppConstants.USERPREFS_SPIRAL_STEP_AMT, 0, emptyForZero),
  ocrLanguageCode: textPreference<string>(AppConstants.USERPREFS_OCR_LANGUAGE_CODE, ''),
  ocrModule: numberPreference(AppConstants.USERPREFS_OCR_MODULE, 0),
  ocrCharacterFilter: numberPreference(AppConstants.USERPREFS_OCR_CHR_FILTER, 0),
  ocrLegacyMode: flagPreference(AppConstants.USERPREFS_OCR_LEGACYMODE),
  ocrIncreaseMaxSize: flagPreference(AppConstants.USERPREFS_OCR_INCREACE_MAX_SIZE),

  // Capture, e-mail and output
  /** The last e-mail that was sent, as far as `emailOptions` lets it be kept. No password is. */
  lastEmailOptions: recordPreference<StoredEmail>('lastEmailOptions', {}),
  /** What the last copies were saved as; of use only when `RememberSettingsChecked` is set. */
  lastDownloadOptions: recordPreference<Omit<Partial<RememberedSendOptions>, 'Password'>>(
    'lastDownloadOptions',
    {},
  ),
  capturePreviewMode: textPreference<'fullSizePreview' | 'thumbnailPreview'>(
    AppConstants.USERPREFS_CAPTUREPREVIEWMODE,
    'fullSizePreview',
  ),
  showConnectedOnly: flagPreference(AppConstants.USERPREFS_SHOWCONNECTEDONLY),
  emailOptions: recordPreference(AppConstants.USERPREFS_SETTINGS_EMAIL_OPTIONS, {
    optionsToAddress: false,
    optionsSubject: false,
    optionsBody: false,
  }),
  clientWhenAvailable: recordPreference(AppConstants.USERPREFS_USECLIENTWHENAVAILABLEFOROUTPUT, {
    useClientForOutputEmail: false,
    useClientForOutputPrint: false,
    useClientForOutputSaveACopy: false,
  }),

  // Workflow
  workflowAddAction: textPreference<'addActViewItems' | 'addActViewQueue' | 'addActNone'>(
    AppConstants.USERPREFS_WFADDACTION,
    'addActNone',
  ),
  workflowNotification: textPreference<'MailNormally' | 'MailSuppressed' | 'MailDigest'>(
    AppConstants.USERPREFS_WORKFLOWNOTIFICATION,
    'MailNormally',
  ),
  workflowTabRefresh: textPreference<'None' | 'Refresh'>(
    AppConstants.USERPREFS_WORKFLOWREFRESH,
    'None',
  ),
  workflowDoNotAutoZoomRegion: flagPreference(AppConstants.USERPREFS_WORKFLOWSDONOTAUTOZOOMREGION),
  workflowSubmit: textPreference<SubmitOption>(
    AppConstants.USERPREFS_WORKFLOWSUBMITOPTIONS,
    'submitNone',
  ),
  checkAssigneeBeforeSubmit: flagPreference('checkAssigneeBeforeWFSubmit'),
  /** Queue and workflow that the workflow screen showed last. */
  workflowFilters: recordPreference<{ userId?: string; workflowId?: string | null }>(
    'wf_filters',
    {},
  ),
  workflowExcludeGroups: flagPreference('wfItemsExcludeGroups'),

  // Favourites of the action menus
  retrieveFavourites: listPreference<StoredFavourite>(
    FavouritesPreference.RetrieveActionsFavourites,
  ),
  viewerFavourites: listPreference<StoredFavourite>(FavouritesPreference.ViewerActionsFavourites),
  workflowFavourites: listPreference<StoredFavourite>(
    FavouritesPreference.WorkflowActionsFavourites,
  ),
  approvalRequestFavourites: listPreference<StoredFavourite>(
    FavouritesPreference.ApprovalRequestsActionsFavourites,
  ),
};

/** Columns of the related documents of one content type. */
export function relatedDocumentColumns(contentTypeId: string): Preference<readonly StoredColumn[]> {
  return listPreference(AppConstants.USERPREFS_RELATEDDOCUMENT_PREF_KEY + contentTypeId);
}

/** Keys of the states of the viewer's panels. */
export type ViewerPanelKey =
  | 'app_acc'
  | 'cfg_acc'
  | 'field_acc'
  | 'formfield_acc'
  | 'pkgslots_acc'
  | 'hist_acc'
  | 'rd_acc'
  | 'vers_acc'
  | 'wf_acc'
  | 'esig_acc'
  | 'ct_acc'
  | 'fs_acc';

/** State of one panel of the viewer; the defaults belong to the panel. */
export function viewerPanelState(
  key: ViewerPanelKey,
  defaults: StoredPanelState,
): Preference<StoredPanelState> {
  return recordPreference(key, defaults);
}
