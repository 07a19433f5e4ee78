import type { OxDemoAccount } from './login-service';

/** What the section "ox.login" of the configuration decides about the login screen. */
export interface OxLoginConfig extends OxDemoAccount {
  enableDemoOption: boolean;
  enableQRCode: boolean;
  enableTerms: boolean;
  /** Whether each revision of the terms must be accepted. */
  enableTermsRevisions: boolean;
  enableLoginReset: boolean;
  showPasswordEnabled: boolean;
  /** Whether the application's own fields stay for the demo account. */
  demoExtensionTemplate: boolean;
  /** The server of users who enter none. */
  defaultServerUrl?: string;
  termsRevisionNumber?: number | string;
  customImage?: string;
  hideServerUrl?: boolean;
}

export const loginDefaults: OxLoginConfig = {
  enableDemoOption: false,
  enableQRCode: false,
  enableTerms: false,
  enableTermsRevisions: false,
  enableLoginReset: true,
  showPasswordEnabled: true,
  demoExtensionTemplate: true,
};
