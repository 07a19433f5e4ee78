/** How a user signs in. */
export enum OxAuthMethod {
  Unknown = 0,
  AzureAD = 1,
  /** An OpenID Connect identity provider. */
  IdP = 2,
  /** Windows single sign-on. */
  SSO = 3,
  UsernamePassword = 4,
}
