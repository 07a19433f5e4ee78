/**
 * The members of `AppConstants` that the sign-in needs. They stand apart, so that the first page
 * doesn't load the hundreds of others.
 */
export class StartConstants {
  static readonly TOKENHEADER = 'qv-token';
  static readonly OPTIONSHEADER = 'qv-options';
  static readonly DEFAULT_UI_CULTURE_CODE = 'en-US';
  static readonly SPANISH_MEXICAN_CULTURE_CODE = 'es-MX';
  static readonly FRENCH_CANADIAN_CULTURE_CODE = 'fr-CA';
  static readonly USERPREFS_UI_CULTURE_CODE = 'UserUICultureCode';
}
