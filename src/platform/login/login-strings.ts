/*
 * Holds the English texts of the login screen, and a second set with the ERP platform's wording
 * for three sign-in failures. Both sets are plain objects that name themselves with $id, and both
 * are registered with the localization service as the module loads, so importing the file is
 * enough. The login component takes its status and dialog texts straight from the first object.
 */
import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts of the login screen and of failed sign-ins. */
export const loginStrings = {
  $id: 'ox.login',
  $source: 'Quarl',
  login: 'Log in',
  enterCredentials: 'Please enter your credentials to sign in.',
  userName: 'User Name',
  password: 'Password',
  server: 'Server',
  tenantId: 'Tenant ID',
  missingServer: 'Please provide your server name to login.',
  missingUserName: 'Please provide your username to login.',
  youForgotPassword: 'Please provide your password to login.',
  useDemoAccount: 'Use Demo Account',
  scanQRPhrase: 'Scan a QR code with connection information',
  termsOfService: 'Terms of service',
  termsQuestion: 'Please review and accept the terms of service agreement to get started.',
  welcome: 'Welcome!',
  iaccept: 'I accept',
  noAccount: "Don't have an account yet?",
  invalidQR: 'Invalid QR code format',
  invalidQRData: 'Invalid connection info in QR code',
  continue: 'Continue',
  revision: 'revision',
  resetApp: 'Reset application back to defaults',
  resetAppConfirm: 'Are you sure you wish to reset the application?',
  resetTitle: 'Reset Application?',
  tokenAuthError: 'Token authentication may not be enabled on your server.',
  connectionUserPassword:
    'Connection failed, please review the username and password and try again.',
  connectionPasswordExpired:
    'Connection failed, the current password has expired. Please change your password.',
  invalidErpUserMapping:
    'The authenticated user is not mapped to a valid ERP user. Please contact your system administrator.',
  mismatchedDemoCredentials: 'The provided demo username or password is invalid.',
  selectAuthMethod: 'User Account Type',
  aadName: 'Azure Active Directory',
  IdpName: 'Oxbrel Identity Provider',
  userPwdName: 'Oxbrel Basic',
};

/** Failed sign-ins in the words of the ERP platform, for its applications. */
export const erpLoginStrings = {
  $id: 'ox.erp.login',
  $source: 'Quarl',
  tokenAuthError:
    'Token authentication may not be enabled on your ERP server. Please refer to the Oxbrel Administration Console.',
  connectionUserPassword:
    'Connection failed, please review the username and password and try again.',
  connectionPasswordExpired:
    'Connection failed, the current password has expired. Please change your password',
};

// The login component uses this same object through its strings field, so a key renamed here must
// be renamed there too. The registration runs before the importing module's own code.
OxLocalizationService.registerStrings(loginStrings);
// Three keys, such as tokenAuthError, occur in both sets; what tells them apart is the $id,
// ox.login or ox.erp.login.
OxLocalizationService.registerStrings(erpLoginStrings);
