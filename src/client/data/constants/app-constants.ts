/*
 * Gathers the client's fixed names, keys and numbers as static members, so callers read them
 * straight from the class and need no instance. Static fields are filled once, from top to bottom,
 * when the module is evaluated; the two workflow keys built from a shared prefix depend on that
 * order. The three e-signature getters work differently: they look into `deploymentSettings` at
 * each access. Statics of `StartConstants` are inherited, so its culture codes, which the
 * localization service uses, can be read through either class, and the base has to be evaluated
 * before this class is. `readonly` is checked by TypeScript only and doesn't freeze anything at
 * run time.
 */
import { deploymentSettings } from '@client/data/constants/deployment-settings';
import { StartConstants } from '@client/data/constants/start-constants';

/**
 * Fixed names and values that the client shares with the server and with stored data. Many are
 * misspelt or lack letters: that is how they are stored, so they stay as they stand.
 *
 * In each section the members after the blank line are carried for completeness; the client does
 * not use their values.
 */
export class AppConstants extends StartConstants {
  // Request headers, query parameters and cookie names
  static readonly KEYHEADER = 'qv-key';
  /**
   * HTTP matches header names without regard to case, so `qv-ip` and `QV-IP` are the same header.
   * That freedom doesn't extend to the texts further down that serve as keys of objects or stored
   * records: there another case is another key, and a lookup gives undefined instead of an error.
   */
  static readonly IPHEADER = 'qv-ip';
  static readonly SOURCEHEADER = 'qv-source';
  /**
   * This member and the two after it are values to go with the header name above, not names of
   * further headers. The receiver compares them as whole texts, so each has to be passed exactly
   * as it is written here.
   */
  static readonly SOURCEHEADER_CLIENTSERVICE = 'ClientService';
  static readonly SOURCEHEADER_SENDTO = 'SendTo';
  static readonly SOURCEHEADER_OFFICEINTEGRATION = 'Officeegration';

  static readonly REDIRECT_FROM_PROXY_COOKIE = 'redirectFromProxyCookie';
  static readonly PROXY_AUTH_ID_HEADER = 'proxyAuthIdHeader';
  static readonly PROXY_AUTH_INSTANCE_ID_HEADER = 'proxyAuthInstanceIdHeader';
  static readonly HEADERSERVICECONTEXT = 'headerservicecontext';
  static readonly HEADERNAMESPACE = 'headernamespace';
  static readonly NAMESPACEBASE = 'namespacebase';
  static readonly INSTANCEID = 'instanceid';
  static readonly REQUESTID = 'requestid';
  /**
   * Differs from `REQUESTID` only in the capital I: `requestid` and `requestId` are two separate
   * keys wherever case counts. Merging the two members would change the text that the users of one
   * of them read or write.
   */
  static readonly REQUEST_ID = 'requestId';
  static readonly AUTOREDIRECT = 'autoredirect';
  static readonly PROXYGUEST_COOKIE = 'proxyguestCookie';
  static readonly EMBEDDED = 'embedded';
  static readonly EMBEDDEDVIEWER = 'embeddedviewer';
  static readonly AUTO = 'auto';
  static readonly TYPE = 'type';
  static readonly ENTITYID = 'entityid';
  static readonly USERID = 'userid';
  static readonly USERNAME = 'username';
  static readonly ERROR = 'error';
  static readonly WF_LINK_ACTION = 'wfLinkAction';
  static readonly WF_EMAIL_LINK = 'wfEmailLink';
  static readonly WF_UPDATE_DUEDATE = 'wfUpdateDuedate';
  static readonly INCLUDE_STACK_TRACE_IN_RETURN = 'includeStackTraceInReturn';
  static readonly MOBILE_APP = 'mobileApp';
  static readonly VYR_MOBILE_APP = 'vyrMobileApp';

  // Sign-in and identity
  static readonly SOLWICK_URL = 'SolwickURL';
  static readonly PROXY_USER_REGEX = '^([a-zA-Z]+)@.+\\.ernal';

  static readonly ON_BEHALF_OF = 'onBehalfOf';
  static readonly LDAP_STD_PORT = 'ldapStdPort';
  static readonly LDAP_SSL_PORT = 'ldapSslPort';
  static readonly SAML_SET_META_XML = 'samlSetMetaXml';
  static readonly SAML_IDPROVIDER_ID = 'samlIdproviderId';
  static readonly SAML_IS_RESPONSE = 'samlIsResponse';
  static readonly INTEGRATED_AUTH_TYPE = 'integratedAuthType';
  /**
   * One of the few members not written in capitals throughout, like `TILE_MAX_Fields` and
   * `DF_EarliestDue`. Member names are case-sensitive, so `USERPIN` would not compile.
   */
  static readonly userPIN = 'userPIN';
  static readonly ZIDP_URI = 'zidpUri';
  static readonly ZIDP_SCOPE = 'zidpScope';
  static readonly PASSWORD_TOKEN = 'passwordToken';
  static readonly REMEMBER_ME = 'rememberMe';
  static readonly REMEMBER_LOGIN = 'rememberLogin';
  static readonly REMEMBER_AUTHPROVIDER = 'rememberAuthprovider';
  static readonly ALLOW_PROXY_USER_MODE = 'allowProxyUserMode';
  static readonly STDPORT = 'stdport';
  static readonly SSLPORT = 'sslport';
  static readonly SQL_CONNECTION_CREDENTIALS = 'sqlConnectionCredentials';
  static readonly SQL_CONNECTION_TRUSTED = 'sqlConnectionTrusted';
  static readonly USER_PIN_LENGTH = 'userPinLength';

  // Device fingerprint or face check
  static readonly BIOMETRIC_SUCCESS_ANDROID = 'biometric';
  /**
   * The word for success depends on the platform: `biometric`, `finger` or `face`. Code that
   * compares with just one of the three would take a success on another platform for something
   * else.
   */
  static readonly BIOMETRIC_SUCCESS_ANDROIDP = 'finger';
  static readonly BIOMETRIC_SUCCESS_IOS = 'face';

  static readonly BIOMETRIC_NOT_ENROLLED = 'biometricNotEnrolled';
  static readonly BIOMETRIC_SUCCESS = 'biometricSuccess';

  // Workflow arguments and task settings
  static readonly DATALINK_STORED_VALUE = '$doc.$storedField';

  static readonly ARGUMENT_SYSTEM = 'argumentSystem';
  static readonly ARGUMENT_DOC = 'argumentDoc';
  static readonly ARGUMENT_SLOT = 'argumentSlot';
  static readonly ARGUMENT_SLOTDOC = 'argumentSlotdoc';
  static readonly ARGUMENT_FIELDS = 'argumentFields';
  static readonly ARGUMENT_FIELDGROUPS = 'argumentFieldgroups';
  static readonly ARGUMENT_FOLDERS = 'argumentFolders';
  static readonly ARGUMENT_TEXT = 'argumentText';
  static readonly ARGUMENT_EXISTS = 'argumentExists';
  static readonly ARGUMENT_COUNT = 'argumentCount';
  static readonly OCR_SETTINGS_KEY = 'ocrSettingsKey';
  static readonly IMAGE_REGION_SETTINGS_KEY = 'imageRegionSettingsKey';
  static readonly REGEXPATTERN_SETTINGS_KEY = 'regexpatternSettingsKey';
  static readonly FOLDERPICKER_KEY = 'folderpickerKey';
  static readonly USER_GROUP = 'userGroup';
  static readonly VERIFY_SETTINGS_KEY = 'verifySettingsKey';
  static readonly COMMON_USER_INPUT_SETTINGS_KEY = 'commonUserInputSettingsKey';
  static readonly DEFAULT_VALUE_SETTING_KEY = 'defaultValueSettingKey';
  static readonly USER_PROMPT_KEY = 'userPromptKey';
  static readonly MAYBE_OPTIONAL_USER_PROMPT = 'maybeOptionalUserPrompt';
  static readonly PIN_REQUIRED_KEY = 'pinRequiredKey';
  static readonly UNTYPED_USER_PROMPT = 'untypedUserPrompt';
  static readonly DONT_INFER_TYPES = 'dontInferTypes';
  static readonly SMART_DEFAULTS = 'smartDefaults';
  static readonly EXPRESSION = 'expression';
  static readonly IMAGE_CLEANUP = 'imageCleanup';
  static readonly OCR_SETTINGS_DEFAULT_TIMEOUT = 'ocrSettingsDefaultTimeout';
  static readonly PERMISSIONS = 'permissions';
  static readonly COMPARISON_TYPE = 'comparisonType';
  static readonly CUSTOM_ARGUMENTS_KEY = 'customArgumentsKey';
  static readonly REQUEST_SIGNATURE = 'requestSignature';
  static readonly INCLUDE_USERS = 'includeUsers';
  static readonly STEP = 'step';
  static readonly LANGUAGE_BASE = 'languageBase';
  static readonly LOG_FAILURE_BASE = 'logFailureBase';
  static readonly STAMP_TEXT_OVERRIDE = 'stampTextOverride';
  static readonly GROUP_VALIDATION_SET_ID = 'groupValidationSetId';
  static readonly EXPORTED_CONTENT_PARAM = 'exportedContentParam';
  static readonly EXPORTED_META_PARAM = 'exportedMetaParam';
  static readonly SYS_MAP_CFGROUPNAME = 'sysMapCfgroupname';
  static readonly SYS_MAP_CFNAME = 'sysMapCfname';
  static readonly SYS_MAP_CFVALUE = 'sysMapCfvalue';
  /**
   * Has to stand above `WORKFLOW_EXCEPTION_KEY` and `WORKFLOW_RESULT_KEY`. Static fields are set
   * in the order in which they are written, so below them it would still be undefined when they
   * are put together. A new value here renames both of those keys at once.
   */
  static readonly WORKFLOW_SPECIAL_KEY_PREFIX = 'workflowSpecialKeyPrefix';
  static readonly APPROVAL_STAMP_DEFAULT_X_PREFIX = 'approvalStampDefaultXPrefix';
  static readonly APPROVAL_STAMP_DEFAULT_Y_PREFIX = 'approvalStampDefaultYPrefix';
  static readonly WF_INPUT_ARG = 'wfInputArg';
  static readonly WF_OUTPUT_ARG = 'wfOutputArg';
  static readonly SUBMISSIONTYPES_DOCUMENTSELECTED = 'submissiontypesDocumentselected';
  static readonly SUBMISSIONTYPES_SLOTMISSING = 'submissiontypesSlotmissing';
  static readonly SUBMISSIONTYPES_DOCUMENTNOTSELECTED = 'submissiontypesDocumentnotselected';
  /**
   * Put together once, when the class is evaluated: the prefix `workflowSpecialKeyPrefix` and the
   * ending give `workflowSpecialKeyPrefixException`. The class may refer to itself here because
   * its own name is already bound when its static fields are being filled.
   */
  static readonly WORKFLOW_EXCEPTION_KEY = `${AppConstants.WORKFLOW_SPECIAL_KEY_PREFIX}Exception`;
  /**
   * Shares the prefix with the key above and differs in the ending, so a test for the prefix alone
   * finds both. Compare the whole key to tell a result from an exception.
   */
  static readonly WORKFLOW_RESULT_KEY = `${AppConstants.WORKFLOW_SPECIAL_KEY_PREFIX}Result`;

  // Regular expressions

  static readonly PARAM_IDENTIFIER_REGEX = 'paramIdentifierRegex';
  /**
   * This section has no members before its blank line, so by the rule at the head of the class the
   * client works with none of these patterns. They are texts too, not RegExp objects, and have no
   * `test` or `exec` of their own.
   */
  static readonly STRING_LITERAL_REGEX = 'stringLiteralRegex';
  static readonly NUMERIC_LITERAL_REGEX = 'numericLiteralRegex';
  static readonly INVALID_PARAM_IDENTIFIER_REGEX = 'invalidParamIdentifierRegex';
  static readonly VALID_EMAIL_REGEX = 'validEmailRegex';
  static readonly STYLE_REGEX = 'styleRegex';
  static readonly ATTRIBUTE_REGEX = 'attributeRegex';
  static readonly ROWS_REGEX = 'rowsRegex';
  static readonly POSITION_REGEX = 'positionRegex';
  static readonly STYLE_VALUE_REGEX = 'styleValueRegex';
  static readonly RGB_REGEX = 'rgbRegex';
  static readonly CLASSNAME_REGEX = 'classnameRegex';
  static readonly GUID_REGEX = 'guidRegex';
  static readonly DECIMAL_NUMBER_REGEX = 'decimalNumberRegex';
  static readonly ARGUMENT_REGEX = 'argumentRegex';
  static readonly US_PHONE_REGEX = 'usPhoneRegex';
  static readonly US_SOCIAL_SECURITY_REGEX = 'usSocialSecurityRegex';
  static readonly NUMERIC_FORMAT_REGEX = 'numericFormatRegex';

  // UI languages

  static readonly PRE_LOGIN_USER_UI_CULTURECODE = 'preLoginUserUiCulturecode';
  static readonly POST_LOGIN_USER_UI_CULTURECODE = 'postLoginUserUiCulturecode';
  /**
   * Not among the keys of `cultureNames` in the localization service, so `getSupportedLangauges`
   * doesn't list this language. A language appears there only when it is a key of that table and
   * the platform's `localesList` has an entry with the same `localeId`; adding a constant here is
   * not enough.
   */
  static readonly SIMPLE_CHINESE_CULTURE_CODE = 'simpleChineseCultureCode';

  // Company and system setting names
  static readonly COMPANY_DEFAULT_USER_PREFERENCES = 'companyDefaultUserPreferences';
  static readonly AUTO_QUOTE_WILDCARD_HYPHENS = 'autoQuoteWildcardHyphens';
  /**
   * Begins with a capital, as do `MaxWebPrPageCount` and `TriggerRemindererval`, while other
   * setting names in this section begin with a small letter. The case is part of the name, so
   * bringing them into one style would make lookups miss the stored setting.
   */
  static readonly DISABLE_EMAIL_ATTACHMENT = 'DisableEmailAttachment';

  static readonly SETTING_DO_NOT_MOVE_FILES = 'settingDoNotMoveFiles';
  /**
   * The value is shorter than the member name suggests: it has `Pr` where the member has `PRINT`.
   * Search stored data for the value, since a search for the spelt-out word finds nothing under
   * this key.
   */
  static readonly MAX_WEB_PRINT_PAGE_COUNT = 'MaxWebPrPageCount';
  static readonly MAX_AUDIT_ROW_COUNT = 'maxAuditRowCount';
  static readonly SERVER_RESOURCE_INFO_KEY = 'serverResourceInfoKey';
  static readonly CLIENT_RESOURCE_INFO_KEY = 'clientResourceInfoKey';
  static readonly MAR_EXPIRATION_DAYS = 'marExpirationDays';
  static readonly MAR_BASE_URL = 'marBaseUrl';
  static readonly INCLUDE_OPTOUT_LINK = 'includeOptoutLink';
  static readonly INDEX_VERSION_SUFFIX = 'indexVersionSuffix';
  static readonly INDEX_BASE_DIR_DEFAULT = 'indexBaseDirDefault';
  static readonly MAX_TEXT_LENGTH = 'maxTextLength';
  static readonly SOLRSC_DIRECTORY_DEFAULT = 'solrscDirectoryDefault';
  static readonly COMPANY_SYNC_FORM_RENDERING = 'companySyncFormRendering';
  static readonly COMPANY_CULTURE_CODE = 'companyCultureCode';
  static readonly COMPANY_UI_CULTURE_CODE = 'companyUiCultureCode';
  static readonly COMPANY_PUSH_ALERTS = 'companyPushAlerts';
  static readonly COMPANY_OMIT_OWNER_ALERTS = 'companyOmitOwnerAlerts';
  static readonly COMPANY_MOBILE_URLS = 'companyMobileUrls';
  static readonly COMPANY_WAIT_FOR_IMPORT_COMPLETE = 'companyWaitForImportComplete';
  static readonly MAX_MOBILE_FILE_SIZE = 'maxMobileFileSize';
  static readonly TRIGGER_REMINDER_INTERVAL = 'TriggerRemindererval';
  static readonly FORMS_REQUIRES_VALUE_PLACEHOLDER = 'formsRequiresValuePlaceholder';
  static readonly WORKFLOW_RECORDING_USERS = 'workflowRecordingUsers';
  static readonly WORKFLOW_HISTORY_PROTECTED = 'workflowHistoryProtected';
  static readonly IMPORT_JOB_EMAIL_RECIPIENTS = 'importJobEmailRecipients';
  static readonly AUTO_WILDCARD_QUICK_SEARCH = 'autoWildcardQuickSearch';
  static readonly COLLAPSE_NEW_USER_PANEL = 'collapseNewUserPanel';
  static readonly LOCK_UILAYOUT_SETTINGS = 'lockUilayoutSettings';
  static readonly ENABLE_WAITFORTASK_POLLING = 'enableWaitfortaskPolling';
  static readonly SHOWNATIVEICON = 'shownativeicon';
  static readonly HTMLFILEPREVIEW = 'htmlfilepreview';
  static readonly WORKFLOW_LAST_CHECKED = 'workflowLastChecked';
  static readonly SINGLE_USE_SCAN_SETTING_ID = 'singleUseScanSettingId';
  static readonly DQ_LOG_RETENTION_DAYS_SETTING_KEY = 'dqLogRetentionDaysSettingKey';
  static readonly OFFICE_CONVERT_PROGRESS = 'officeConvertProgress';

  // Limits, markers and paths
  static readonly MAX_INT32_FLAG = 2147483647;
  /**
   * A true number, as is the limit above, so it can be compared with a length directly.
   * `GRID_PAGE_SIZE` and `GRID_MAX_ROWS` further down are texts and need converting first.
   */
  static readonly MAX_SIGNALR_MESSAGE = 15360;
  /**
   * The colons at both ends belong to the marker. A comparison has to use the whole text; the
   * words alone, without the colons, are not equal to it.
   */
  static readonly GONE_OOP = '::gone-out-of-process::';
  /**
   * A fixed text outside the translated `appStrings`, so a change of the display language leaves
   * it as it is. That keeps it fit for comparison with stored titles, which don't change with the
   * language either.
   */
  static readonly TITLE_DEFAULT = 'Default';
  /**
   * Has no slash at either end, unlike the e-signature paths below, so whoever joins it to a
   * folder or an address has to supply the separators.
   */
  static readonly PATH_EMAILSUPPORT = '_emailsupport';
  /**
   * As a non-empty text this is truthy, so a test such as `if (id)` doesn't tell it from a real
   * id. Where an id may be empty in this sense, compare it with this member as well as checking
   * for null or undefined.
   */
  static readonly GUID_EMPTY = '00000000-0000-0000-0000-000000000000';

  static readonly FAILED_TXT = 'failedTxt';
  static readonly EET_DEV = 'eetDev';
  static readonly DATE_ICON_PUBLIC_IMAGE_ID = 'dateIconPublicImageId';
  static readonly DATETIME_ICON_PUBLIC_IMAGE_ID = 'datetimeIconPublicImageId';
  static readonly ADD_ICON_PUBLIC_IMAGE_ID = 'addIconPublicImageId';
  static readonly DELETE_ICON_PUBLIC_IMAGE_ID = 'deleteIconPublicImageId';
  static readonly TITLE_SYS_DEFAULT = 'titleSysDefault';
  static readonly USE_DEFAULT_PLANT = 'useDefaultPlant';
  static readonly INBOXES = 'inboxes';
  static readonly FOLDERS = 'folders';
  static readonly INHERIT_OPTION = 'inheritOption';
  static readonly PRIMARY_CLIENT_RESOURCE = 'primaryClientResource';
  static readonly LOCKEDEXT = 'lockedext';
  static readonly DEFAULT_CHUNK_SIZE = 'defaultChunkSize';
  static readonly REPORTS_CUSTOM_CMD_EMAIL = 'reportsCustomCmdEmail';
  /**
   * Holds `PrReport`, with the words in the other order than in the member name. It is a command
   * name to be matched as a whole, not a text to show to the user.
   */
  static readonly REPORTS_CUSTOM_CMD_PRINT = 'PrReport';
  static readonly CHATTERY = 'chattery';
  static readonly SYSCHATTERY = 'syschattery';
  static readonly HARNESS_64BIT_IDENTIFIER = 'harness64bitIdentifier';
  static readonly PATH_IMPROVO = 'pathImprovo';
  static readonly MAX_TITLE_LENGTH = 'maxTitleLength';
  static readonly MAX_SCAN_SETTING_NAME_LENGTH = 'maxScanSettingNameLength';
  static readonly IMAGING_TEMP_FOLDER = 'imagingTempFolder';
  static readonly UNITTEST_PUBLICIP = 'unittestPublicip';
  static readonly UNITTEST_ALL_IPS = 'unittestAllIps';
  static readonly CLIENTCOMPONENT_NUANCE = 'clientcomponentNuance';
  static readonly CLIENTCOMPONENT_OMNIPAGE = 'clientcomponentOmnipage';
  static readonly CLIENTCOMPONENT_OMNIPAGE64 = 'clientcomponentOmnipage64';
  static readonly CLIENTCOMPONENT_ACCUSOFT_IMAGEXPRESS = 'clientcomponentAccusoftImagexpress';
  static readonly CLIENTCOMPONENT_ACCUSOFT_PDFXPRESS = 'clientcomponentAccusoftPdfxpress';
  static readonly CLIENTCOMPONENT_ACCUSOFT_BARCODEXPRESS = 'clientcomponentAccusoftBarcodexpress';
  static readonly CLIENTCOMPONENT_ACCUSOFT_IMAGEGEAR = 'clientcomponentAccusoftImagegear';
  static readonly CLIENTCOMPONENT_EMC = 'clientcomponentEmc';
  static readonly CLIENTCOMPONENT_IMAGING64 = 'clientcomponentImaging64';
  static readonly TRUNCATE_LENGTH_FOR_CELL_IN_EXCEL = 'truncateLengthForCellInExcel';

  // E-signature service
  /** Set by the deployment. */
  static get DOCUSIGN_DOMAIN(): string {
    // Read at the moment of access, not copied when the class is evaluated. A setting that is
    // filled in after this module has loaded is therefore still seen, which a `static readonly`
    // field would miss. Callers that keep the result in a constant of their own lose that
    // advantage.
    return deploymentSettings.docuSignDomain;
  }
  /** Set by the deployment. */
  static get DOCUSIGN_TRIAL_DOMAIN(): string {
    // A setting of its own, with no fallback to the regular domain: the getter hands back whatever
    // the settings hold. The choice between the two domains is left to the caller.
    return deploymentSettings.docuSignTrialDomain;
  }
  /**
   * Two OAuth scopes in one text, since OAuth separates the entries of a scope list by a space.
   * The space has to be encoded when the text goes into a query string, for instance with
   * `encodeURIComponent`, which gives `signature%20impersonation`.
   */
  static readonly DOCUSIGN_DESIG_USER_SCOPE = 'signature impersonation';
  /**
   * The first of the two scopes above on its own. It doesn't include `impersonation`, which is
   * what lets an application act for a user who isn't present, so the two members can't stand in
   * for each other.
   */
  static readonly DOCUSIGN_SIGNATURE = 'signature';
  /** Set by the deployment. */
  static get DOCUSIGN_CLIENT_ID(): string {
    // There is no setter, so an assignment to the member fails; the value is changed in
    // `deploymentSettings` alone. The same holds for the two domains above.
    return deploymentSettings.docuSignClientId;
  }
  /**
   * Begins with a slash and names no host. Put an origin without a closing slash before it, or the
   * address gets two slashes in a row.
   */
  static readonly DOCUSIGN_REDIRECT_URL = '/DocuSignHandlers/DocuSignAuthenticationHandler.ashx';
  /**
   * Has a slash at both ends, so an account id can be appended directly: with the id `42` it
   * becomes `/restapi/v2/accounts/42`. Anything that follows the id has to bring its own slash.
   */
  static readonly DOCUSIGN_API_BASE_PATH = '/restapi/v2/accounts/';

  static readonly DOCUSIGN_SETTINGS_KEY = 'docusignSettingsKey';

  // Secure-date stamp
  static readonly CERTIMO_STATUS_VALID = 'Valid';
  /**
   * The status is one of several texts, not a yes or no. `Invalid` doesn't cover `NotPresent`,
   * `FileContentNotValid` or `DateNotValid`, so a check for this value alone lets those three
   * through as if nothing were the matter. To ask whether a stamp holds, compare with `Valid`.
   */
  static readonly CERTIMO_STATUS_INVALID = 'Invalid';
  static readonly CERTIMO_STATUS_NOTPRESENT = 'NotPresent';
  static readonly CERTIMO_STATUS_FILECONTENTNOTVALID = 'FileContentNotValid';
  static readonly CERTIMO_STATUS_DATENOTVALID = 'DateNotValid';
  /**
   * The name of a setting, not a further status, although it stands in the same group. It never
   * equals any of the status texts above.
   */
  static readonly ENABLE_CERTIMO = 'EnableCertimo';

  static readonly CERTIMO_STATUS = 'certimoStatus';
  static readonly CERTIMO_CHECK_FOR_LEGACY_STAMP_SETTINGS_KEY =
    'certimoCheckForLegacyStampSettingsKey';

  // User preference keys
  static readonly USERPREFS_ANNOTATIONEDITMODE = 'annotationEditMode';
  /**
   * Keys like this one go into the `Key` of a preference record, beside a `Value`, as
   * `setLocaleIdtoPreference` in the localization service shows. The key for the display language
   * isn't in this list; it is `USERPREFS_UI_CULTURE_CODE`, inherited from `StartConstants`.
   * Changing the text of a key cuts users off from what they have saved under the old one.
   */
  static readonly USERPREFS_AUDITINFO = 'viewAuditInfo';
  static readonly USERPREFS_AUTOSELECTFIRSTDOC = 'autoSelectFirstDoc';
  static readonly USERPREFS_BURSTANDDELETE_WITHOUT_CONFIRMATION =
    'burstAndDeleteWithoutConfirmation';
  static readonly USERPREFS_BARCODE_TYPE = 'barcodeType';
  /**
   * Starts with a capital, like the `Ocr` and `Spiral` keys and `ReadMode`, while most keys around
   * it start with a small letter. Preferences looked up as `band` and `Band` are two different
   * entries.
   */
  static readonly USERPREFS_BAND = 'Band';
  static readonly USERPREFS_CAPTUREPREVIEWMODE = 'capturePreviewMode';
  static readonly USERPREFS_COMBOBOX_MENU_WRAP = 'comboboxMenuWrap';
  static readonly USERPREFS_COMPANY_CULTURE_CODE_OVERRIDE = 'companyCultureCodeOverride';
  static readonly USERPREFS_DEFAULT_LANDING_PAGE = 'defaultLandingPage';
  static readonly USERPREFS_DEFAULTINSTANCE = 'defaultInstance';
  static readonly USERPREFS_DESIREDVIEW = 'desiredView';
  static readonly USERPREFS_EMAILOPTOUT = 'emailOptOut';
  static readonly USERPREFS_ENHANCEMENT_OPTION = 'enhancementOption';
  /**
   * This member and the two after it are values, not preference keys, and they are texts like the
   * `Value` of a preference. Convert them before calculating or comparing: `'50' + 1` gives
   * `'501'`, and `'1000' < '50'` is true because texts are compared character by character.
   * `Number(...)` gives 50 and 1000, which makes 20 full pages up to the row limit.
   */
  static readonly GRID_PAGE_SIZE = '50';
  static readonly GRID_MAX_ROWS = '1000';
  static readonly TILE_MAX_Fields = '2';
  static readonly USERPREFS_INCLUDEINQS = 'includeInQS';
  static readonly USERPREFS_ITEMS_AND_LOCATIONS = 'itemsAndLocationsPreferences';
  static readonly USERPREFS_MOUSEWHEELBEHAVIOR = 'mouseWheelBehavior';
  static readonly USERPREFS_OCR_CHR_FILTER = 'OcrChrFilter';
  static readonly USERPREFS_OCR_LEGACYMODE = 'OcrLegacyMode';
  static readonly USERPREFS_OCR_MODULE = 'OcrModule';
  static readonly USERPREFS_OCR_LANGUAGE_CODE = 'OcrLanguageCode';
  /**
   * The member says `INCREACE`, the stored key says `Increase`. Code has to use the first spelling
   * and a search through saved preferences the second.
   */
  static readonly USERPREFS_OCR_INCREACE_MAX_SIZE = 'OcrIncreaseMaxSize';
  static readonly USERPREFS_OUTOFOFFICE = 'outOfOffice';
  static readonly USERPREFS_LINEITEMS_LIMIT = 'lineItemsLimit';
  static readonly USERPREFS_READ_MODE = 'ReadMode';
  static readonly USERPREFS_RELATEDDOCUMENTALIGNMENTOPTION = 'relatedDocumentAlignmentOption';
  /**
   * The closing underscore is part of the text, so whatever is joined to it needs no separator of
   * its own: with `12` it becomes `relatedDocItems_12`. A lookup for such a joined key has to
   * build it in the same way.
   */
  static readonly USERPREFS_RELATEDDOCUMENT_PREF_KEY = 'relatedDocItems_';
  static readonly USERPREFS_ROWEDITCHANGE = 'rowEditChange';
  static readonly USERPREFS_PREVIEW_RESIZE_WIDTH = 'previewResizeWidth';
  /**
   * This key is also the beginning of the next one, `searchOrderBy`. Pick preferences by the whole
   * key, as a `startsWith` test would take both.
   */
  static readonly USERPREFS_SEARCHORDER = 'searchOrder';
  static readonly USERPREFS_SEARCHORDERBY = 'searchOrderBy';
  static readonly USERPREFS_SEARCH_DEFAULT = 'searchDefault';
  static readonly USERPREFS_SEARCH_FIELDS = 'searchFieldsPreferences';
  static readonly USERPREFS_SETTINGS_EMAIL_OPTIONS = 'settingsPreferences';
  static readonly USERPREFS_SHOWCONNECTEDONLY = 'showConnectedOnly';
  static readonly USERPREFS_SPIRAL_RADIUS = 'SpiralRadius';
  static readonly USERPREFS_SPIRAL_STEP_AMT = 'SpiralStepAmt';
  static readonly USERPREFS_STICKYHEADERPOSITION = 'stickyHeaderPosition';
  static readonly USERPREFS_THUMBNAILS = 'thumbnails';
  static readonly USERPREFS_UILAYOUT_TABS = 'uiLayoutTabs';
  static readonly USERPREFS_UILAYOUT_APPEARANCE = 'uiLayoutAppearance';
  static readonly USERPREFS_USECLIENTWHENAVAILABLEFOROUTPUT = 'clientWhenAvailable';
  static readonly USERPREFS_WFADDACTION = 'wfAddAction';
  static readonly USERPREFS_WORKFLOWNOTIFICATION = 'wf_NotificationFlags';
  static readonly USERPREFS_WORKFLOWREFRESH = 'workflowTabRefreshOption';
  static readonly USERPREFS_WORKFLOWSDONOTAUTOZOOMREGION = 'wfDoNotAutoZoomRegion';
  /**
   * Shares hardly anything with its member name, so the link between `subOpt` and the submit
   * options is visible only here. The same goes for `wf_NotificationFlags` above, which has an
   * underscore inside the key.
   */
  static readonly USERPREFS_WORKFLOWSUBMITOPTIONS = 'subOpt';
  static readonly USERPREFS_ZOOM_LEVEL = 'zoomlevel';
  static readonly USERPREFS_HISTORY_SORT_ORDER = 'historySortOrder';

  static readonly USERPREFS_DOCUMENTZOOMLEVELGROUP = 'userprefsDocumentzoomlevelgroup';
  static readonly USERPREFS_DOCUMENTATTACHMENTSBAR = 'userprefsDocumentattachmentsbar';
  static readonly USERPREFS_FOLDERSELECTIONDIALOGSIZE = 'userprefsFolderselectiondialogsize';
  static readonly USERPREFS_FORMELEMENTCONDITIONSACCSTATE =
    'userprefsFormelementconditionsaccstate';
  static readonly USERPREFS_FORMELEMENTCONTROLSSETTINGS = 'userprefsFormelementcontrolssettings';
  static readonly USERPREFS_FORMSACCORDIONHEIGHTS = 'userprefsFormsaccordionheights';
  static readonly USERPREFS_FORMSDONOTSHOWCREATEFORMPROMPT =
    'userprefsFormsdonotshowcreateformprompt';
  static readonly USERPREFS_FORMSDONOTSHOWCREATEFORMSETPROMPT =
    'userprefsFormsdonotshowcreateformsetprompt';
  static readonly USERPREFS_FORMSREMAININEDITMODE = 'userprefsFormsremainineditmode';
  static readonly USERPREFS_FORMSSHOWGUIDELINES = 'userprefsFormsshowguidelines';
  static readonly USERPREFS_FORMSSHOWDRAGGUIDELINES = 'userprefsFormsshowdragguidelines';
  static readonly USERPREFS_FORMSSHOWRULERS = 'userprefsFormsshowrulers';
  static readonly USERPREFS_ITEMS_AND_LOCATIONS_RECENTDOCUMENTSTIMESPAN =
    'userprefsItemsAndLocationsRecentdocumentstimespan';
  static readonly USERPREFS_LASTPRINTOPTIONS = 'lastPrOptions';
  static readonly USERPREFS_MAR_FIELDS = 'userprefsMarFields';
  static readonly USERPREFS_MAR_FIELDGROUPS = 'userprefsMarFieldgroups';
  static readonly USERPREFS_OCRRECOGNITIONPREFERENCES = 'userprefsOcrrecognitionpreferences';
  static readonly USERPREFS_OI_EXCLUDEEMAILBODY = 'userprefsOiExcludeemailbody';
  static readonly USERPREFS_OI_SPLITATTACHMENTS = 'userprefsOiSplitattachments';
  static readonly USERPREFS_PACKAGES_MAX_ITEMS = 'userprefsPackagesMaxItems';
  static readonly USERPREFS_PACKAGES_SORT_BY = 'userprefsPackagesSortBy';
  static readonly USERPREFS_PACKAGES_SORT_ORDER = 'userprefsPackagesSortOrder';
  static readonly USERPREFS_PREPROCESSINGIMPORT = 'userprefsPreprocessingimport';
  static readonly USERPREFS_PACKAGESREFRESH = 'userprefsPackagesrefresh';
  static readonly USERPREFS_PREVIEWRESIZE = 'userprefsPreviewresize';
  static readonly USERPREFS_RECOGNITIONPREFERENCES = 'userprefsRecognitionpreferences';
  static readonly USERPREFS_REPORTPARAMETERSCONTAINERHEIGHT =
    'userprefsReportparameterscontainerheight';
  static readonly USERPREFS_SEARCHCOL_PREF = 'userprefsSearchcolPref';
  static readonly USERPREFS_SEARCH_LOCATIONS = 'userprefsSearchLocations';
  static readonly USERPREFS_SHOWANNOTATIONS = 'userprefsShowannotations';
  static readonly USERPREFS_SUBMISSIONTYPEMETHOD = 'userprefsSubmissiontypemethod';
  /**
   * The key of the connection preference. The member `USERPREFS_SYSTRAYCONNECTION_DEFAULT` at the
   * end of this section belongs to it.
   */
  static readonly USERPREFS_SYSTRAYCONNECTION = 'systrayConnection';
  static readonly USERPREFS_USECLIENTFOROUTPUT_EMAIL = 'userprefsUseclientforoutputEmail';
  static readonly USERPREFS_USECLIENTFOROUTPUT_PRINT = 'useClientForOutputPr';
  static readonly USERPREFS_USECLIENTFOROUTPUT_SAVEACOPY = 'userprefsUseclientforoutputSaveacopy';
  static readonly USERPREFS_USERAUTOMATCH_DIALOG_SETTINGS = 'userprefsUserautomatchDialogSettings';
  static readonly USERPREFS_USERAUTOMATCH_TARGET_PREFIX = 'userprefsUserautomatchTargetPrefix';
  static readonly USERPREFS_USERAUTOMATCH_SOURCE_PREFIX = 'userprefsUserautomatchSourcePrefix';
  static readonly USERPREFS_VIEWMETA = 'userprefsViewmeta';
  static readonly USERPREFS_REMEMBERPIN_OPTION = 'userprefsRememberpinOption';
  static readonly USERPREFS_REMEMBERPIN_TIMESPAN = 'userprefsRememberpinTimespan';
  /**
   * A value, not a key, despite the `USERPREFS_` in front. It goes with the key
   * `systrayConnection`; used as a key itself, it would name a preference of its own.
   */
  static readonly USERPREFS_SYSTRAYCONNECTION_DEFAULT = 'noSelection';

  // Words inside preference values, and list names
  static readonly SHOW_TXT = 'show';
  static readonly HIDE_TXT = 'hide';
  static readonly ADMIN_TXT = 'admin';
  static readonly CAPTURE_TXT = 'capture';
  static readonly FORMS_TXT = 'forms';
  static readonly HOME_TXT = 'home';
  static readonly REPORTS_TXT = 'reports';
  static readonly WORKFLOW_TXT = 'workflow';
  static readonly PACKAGES_TXT = 'packages';
  static readonly SEARCH_TXT = 'search';
  static readonly RETRIEVE_TXT = 'retrieve';
  static readonly NAVPANEL_TXT = 'navpanel';
  static readonly METAPANEL_TXT = 'metapanel';
  /**
   * The accordion words can't be worked out from their member names. `RELATED_DOC` becomes
   * `relatedDocumentsAccordion`, `ESIGN_PACKAGES` becomes `eSigPackagesAccordion` without the n,
   * and `FORMS_SET` becomes `formSetAccordion` in the singular. Take them from here instead of
   * building them, or the saved state of a panel isn't found.
   */
  static readonly APPROVAL_ACCORDION_TXT = 'approvalAccordion';
  static readonly FIELD_GROUPS_ACCORDION_TXT = 'fieldGroupsAccordion';
  static readonly FIELDS_ACCORDION_TXT = 'fieldsAccordion';
  static readonly FORM_FIELDS_ACCORDION_TXT = 'formFieldsAccordion';
  static readonly HISTORY_ACCORDION_TXT = 'historyAccordion';
  static readonly RELATED_DOC_ACCORDION_TXT = 'relatedDocumentsAccordion';
  static readonly VERSIONING_ACCORDION_TXT = 'versioningAccordion';
  static readonly WORKFLOW_ACCORDION_TXT = 'workflowAccordion';
  static readonly ESIGN_PACKAGES_ACCORDION_TXT = 'eSigPackagesAccordion';
  static readonly CERTIMO_ACCORDION_TXT = 'certimoAccordion';
  static readonly FORMS_SET_ACCORDION_TXT = 'formSetAccordion';
  static readonly DESC_TXT = 'desc';
  static readonly ASC_TXT = 'asc';

  // Quick-search members and selection tags
  static readonly QUICKSEARCH_FOLDERS = 'foldersInQS';
  static readonly QUICKSEARCH_INBOXES = 'inboxesInQS';
  static readonly QUICKSEARCH_DOCUMENTS = 'documentsInQS';
  static readonly QUICKSEARCH_PACKAGES = 'packagesInQS';

  /**
   * Close to `AUTO_WILDCARD_QUICK_SEARCH` among the system settings, but that one holds
   * `autoWildcardQuickSearch` without `enable` in front. They are two names, and reading one
   * doesn't give the value kept under the other.
   */
  static readonly QUICKSEARCH_ENABLEAUTOWILDCARD = 'enableAutoWildcardQuickSearch';
  static readonly QUICKSEARCH_AUTOQUOTEQUICKSEARCH = 'autoQuoteQuickSearch';

  // Search limits
  static readonly MOBILE_INFINITE_SCROLL_MAX_ROWS = 500;
  static readonly MAXRECENTSEARCHES_DEFAULT = 10;
  /**
   * Written out, not derived from the 10 above, so a change to one limit leaves the other as it
   * was. Both are numbers and need no conversion.
   */
  static readonly MAXRECENTSEARCHESINUI_DEFAULT = 5;

  static readonly DEFAULT_SEARCH_MAXROW = 'defaultSearchMaxrow';
  static readonly MAXRECENTSEARCHES = 'maxrecentsearches';

  // Fields of result rows: system fields
  static readonly SF_TITLE = 'title';
  static readonly SF_KEYWORDS = 'keywords';
  static readonly SF_CREATED = 'created';
  static readonly SF_MODIFIED = 'modified';
  /**
   * Written entirely in small letters, as is `contenttypeid`. A row read with `securityClassId`
   * gives undefined without any error, so a slip in case shows up as an empty cell.
   */
  static readonly SF_SECURITYCLASS_ID = 'securityclassid';
  static readonly SF_CONTENTTYPE_ID = 'contenttypeid';
  static readonly SF_EXTENSION = 'extension';

  static readonly SF_ID = 'sfId';
  static readonly SF_TYPE = 'sfType';
  static readonly SF_ACCESSED = 'sfAccessed';
  static readonly SF_NON_INDEXED_META = 'sfNonIndexedMeta';
  static readonly SF_DOCUMENT_TEXT = 'sfDocumentText';
  static readonly SF_DOCUMENT_TEXT_DISPLAY = 'sfDocumentTextDisplay';

  // Fields of result rows: dynamic fields and row keys
  static readonly DF_MODIFIED_TICKS = 'modifiedTicks';
  /**
   * From here on the `DF` in front is part of the field name itself, followed by a capital.
   * `DF_MODIFIED_TICKS` just above is an exception: its text is `modifiedTicks`, so the prefix
   * can't be added to or cut from these names by rule.
   */
  static readonly DF_FOLDERID = 'DFFolderId';
  static readonly DF_INBOXID = 'DFInboxId';
  /**
   * The field shortens workflow to `Wf`, as do the assignee and owner fields below. The member
   * name spells the word out, so it is no guide to the text in the row.
   */
  static readonly DF_WORKFLOW_ID = 'DFWfId';
  static readonly DF_WORKFLOW_ASSIGNEE_ID = 'DFWfAssigneeId';
  static readonly DF_WORKFLOW_OWNER_ID = 'DFWfOwnerId';
  static readonly DF_APPROVAL_REQUESTS = 'DFApprovalRequests';
  static readonly DF_MODIFIED_BY_ID = 'DFModifiedById';
  static readonly DF_CREATED_BY_ID = 'DFCreatedById';
  static readonly DF_APPROVAL_USERS = 'DFApprovalUsers';
  static readonly DF_DENY_USERS = 'DFDenyUsers';
  static readonly DF_RECORDCATEGORYID = 'DFRecordCategoryId';
  static readonly DF_FREEZEID = 'DFFreezeId';
  static readonly DF_PRIORITY = 'DFPriority';
  static readonly DF_CURRENT_STATE = 'DFCurrentState';
  static readonly DF_PACKAGE_TYPE_ID = 'DFPackageTypeId';
  static readonly DF_APPROVALS_STRINGS = 'DFApprovalss';
  /**
   * Equals the field above with `ToolTip` added, yet it is written out in full. If the name of the
   * first field changes, this one has to be changed by hand to stay its partner.
   */
  static readonly DF_APPROVALS_STRINGS_TOOLTIP = 'DFApprovalssToolTip';
  static readonly DF_SIG_SIGNED = 'DFSigSigned';
  /**
   * The text `appDisplay` shows no kinship with the `DFApproval` fields above, and it has no `DF`
   * in front either. It is a row key of its own and can't replace any of them.
   */
  static readonly APPROVALS = 'appDisplay';
  static readonly VERSIONID = 'versionId';
  static readonly WFDOCID = 'wfDocId';

  static readonly DF_APPROVALS_REQUIRED = 'dfApprovalsRequired';
  static readonly DF_PAGE_COUNT = 'dfPageCount';
  static readonly DF_WORKFLOW_NAME = 'dfWorkflowName';
  static readonly DF_WORKFLOW_STEP = 'dfWorkflowStep';
  static readonly DF_WORKFLOW_ACTIVE = 'dfWorkflowActive';
  static readonly DF_WORKFLOW_ASSIGNED_ON = 'dfWorkflowAssignedOn';
  static readonly DF_CUTOFF_DATE = 'dfCutoffDate';
  static readonly DF_DISPOSITION_DATE = 'dfDispositionDate';
  static readonly DF_IS_APPROVED = 'dfIsApproved';
  static readonly DF_IS_DENIED = 'dfIsDenied';
  static readonly DF_APPROVAL_COUNT = 'dfApprovalCount';
  static readonly DF_HAS_DRAFT = 'dfHasDraft';
  static readonly DF_HAS_CF_SET = 'dfHasCfSet';
  static readonly DF_HAS_VERSIONS = 'dfHasVersions';
  static readonly DF_STATUS = 'dfStatus';
  static readonly DF_EXCEPTION = 'dfException';
  static readonly DF_ANNOTATION_TEXT = 'dfAnnotationText';
  /**
   * Differs from `SF_DOCUMENT_TEXT` in the first letter only, `dfDocumentText` against
   * `sfDocumentText`. The two are separate fields, so the prefix of the member decides which one
   * is read.
   */
  static readonly DF_DOCUMENT_TEXT = 'dfDocumentText';
  static readonly DF_ARCHIVED = 'dfArchived';
  static readonly DF_RECEIVED = 'dfReceived';
  static readonly DF_READY = 'dfReady';
  static readonly DF_EarliestDue = 'dfEarliestDue';
  static readonly DF_IMPORT_JOB_ID = 'dfImportJobId';
  static readonly DF_SIG_ANY = 'dfSigAny';
  static readonly DF_SIG_PENDING = 'dfSigPending';
  static readonly DF_START_PAGE = 'dfStartPage';
  static readonly DUEDATE = 'duedate';
  /**
   * All in small letters, unlike `wfDocId` further up, and not a part of it in a case-sensitive
   * search. A row key such as `docId` would match neither of the two.
   */
  static readonly DOCID = 'docid';
  static readonly WFID = 'wfid';
  static readonly APPID = 'appid';
  static readonly CN_ENTITY_ID = 'cnEntityId';
  static readonly DOCTYPE = 'doctype';

  // Audit columns, capture fields and system fields

  static readonly AUDIT_ACTIONTYPE = 'auditActiontype';
  /**
   * This whole section stands after its blank line, so by the rule at the head of the class the
   * client works with none of the members from here to the end. One that comes into use belongs
   * above the blank line, where the members in use are kept.
   */
  static readonly AUDIT_ENTITYTYPE = 'auditEntitytype';
  static readonly AUDIT_DATE = 'auditDate';
  static readonly AUDIT_TITLE = 'auditTitle';
  static readonly AUDIT_DESCRIPTION = 'auditDescription';
  static readonly AUDIT_USERNAME = 'auditUsername';
  static readonly AUDIT_GUEST = 'auditGuest';
  static readonly AUDIT_IP = 'auditIp';
  static readonly CAP_CONTENTTYPE_ID = 'capContenttypeId';
  static readonly CAP_SECURITYCLASS_ID = 'capSecurityclassId';
  static readonly CAP_WORKFLOW_ID = 'capWorkflowId';
  static readonly CAP_INBOX_ID = 'capInboxId';
  static readonly CAP_FOLDER_ID = 'capFolderId';
  static readonly CAP_FOLDER_PATH = 'capFolderPath';
  static readonly FIELD_ID_CREATED = 'fieldIdCreated';
  static readonly FIELD_ID_MODIFIED = 'fieldIdModified';
  static readonly FIELD_ID_ACCESSED = 'fieldIdAccessed';
  /**
   * One of three constants for a title, beside `SF_TITLE` with `title` and `AUDIT_TITLE` with
   * `auditTitle`. The texts differ, so the prefix has to fit the kind of record at hand.
   */
  static readonly FIELD_ID_TITLE = 'fieldIdTitle';
  static readonly FIELD_ID_KEYWORDS = 'fieldIdKeywords';
  static readonly FIELD_ID_STATUS = 'fieldIdStatus';
  static readonly FIELD_ID_SIGNATURE = 'fieldIdSignature';
}
