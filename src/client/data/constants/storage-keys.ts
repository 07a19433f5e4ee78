/**
 * Paths under which the client keeps its state in the settings of the device, and a few fixed
 * values. Some names also stand in `AppConstants` with another value.
 */
export class StorageKeys {
  // Settings paths
  static readonly VYR_TOKEN = 'vyr.Token';
  static readonly VYR_REMEMBER_ME = 'vyr.rememberMe';
  static readonly VYR_TERMS_ACCEPTED_VERSION = 'vyr.termsAcceptedVersion';
  static readonly VYR_LOGGING = 'vyr.logging';
  static readonly VYR_LOGGING_INCLUDE_STACK = 'vyr.logging.includeStack';
  static readonly VYR_LOGGING_INCLUDE_DATA = 'vyr.logging.includeData';
  static readonly VYR_LOGGING_LOG_TO_FILE = 'vyr.logging.logToFile';
  static readonly VYR_LOGGING_LOG_LEVEL = 'vyr.logging.logLevel';
  static readonly VYR_LOGGING_FUNCTIONAL_AREA = 'vyr.logging.functionalArea';
  static readonly VYR_LOGGING_USE_LOCAL_STORAGE = 'vyr.logging.useLocalStorage';
  static readonly VYR_LOGGING_USE_SERVER_STORAGE = 'vyr.logging.useServerStorage';
  static readonly ZIDP_CONN = 'qv-zidp-conn';
  static readonly VYR_BIOMETRIC_TOKEN = 'vyr.biometricToken';
  static readonly VYR_BIOMETRIC_FIRST_TIME_USER = 'vyr.biometricFirstTimeUser';
  static readonly EMAIL_LINK_REMEMBER = 'emailLinkRemeber';
  static readonly LANGUAGE_LOCALE_ID = 'languageLocaleId';
  /** What the viewer shows when it is opened without a document. */
  static readonly VIEWER_DATA = 'ViewerData';
  /** In the settings of each user. */
  static readonly SUPPORT_UPLOADS = 'vyr.supportUploads';

  // Fixed values
  /** Lowest server version that the client accepts. */
  static readonly MINIMUM_VERSION = '21.1.0';
  static readonly CREATED_ON = 'CreatedOn';
  static readonly USER_NAME = 'UserName';
  static readonly GUEST = 'Guest';
  static readonly ACTION_TYPE = 'ActionType';
  static readonly TITLE = 'Title';
  static readonly DESCRIPTION = 'Description';
  static readonly IP_ADDRESS = 'IPAddressStr';
  static readonly AUDIT_CLOSE_ID = 'auditClose';
  static readonly SORT_ORDER_DESC = 'desc';
  static readonly PAGE_ORDER = 'PageOrder';
  static readonly CERTIMO_STATUS = 'CertimoStatus';
  static readonly SECURE_DATE = 'SecureDate';
  static readonly CERTIMO_STATUS_NOTPRESENT = 'Not Present';
  static readonly APPROVAL = 'Approval';
}
