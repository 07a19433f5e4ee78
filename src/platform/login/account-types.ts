import { OxAuthMethod } from '@platform/session/auth-method';
import type { OxAzureRegistration } from '@platform/session/azure-ad/azure-ad-auth-service';
import { loginStrings } from './login-strings';

/** An entry of the list of account types: a method, or a registration at Azure AD by its code. */
export interface OxAccountType {
  code: OxAuthMethod | string;
  value: string;
}

const longestDescription = 50;

/** The account types of a server, by their texts. */
export function listAccountTypes(
  methods: readonly OxAuthMethod[],
  registrations: readonly OxAzureRegistration[],
): OxAccountType[] {
  const names = new Map([
    [OxAuthMethod.IdP, loginStrings.IdpName],
    [OxAuthMethod.UsernamePassword, loginStrings.userPwdName],
  ]);
  return [
    ...methods
      .filter((method) => method !== OxAuthMethod.AzureAD)
      .map((method) => ({ code: method, value: names.get(method) ?? OxAuthMethod[method] })),
    ...registrations.map((registration) => ({
      code: codeOfRegistration(registration),
      value: [loginStrings.aadName, registration.Description?.trim().slice(0, longestDescription)]
        .filter(Boolean)
        .join(': '),
    })),
  ].sort((one, other) => one.value.localeCompare(other.value));
}

/** What tells the registrations of a server apart. */
export function codeOfRegistration({ DirectoryID, WebAppID }: OxAzureRegistration): string {
  return `${DirectoryID ?? ''}|${WebAppID ?? ''}`;
}

export function findRegistration(
  registrations: readonly OxAzureRegistration[],
  code: string,
): OxAzureRegistration | undefined {
  const plain = (text: string) => text.trim().toLowerCase();
  return registrations.find((entry) => plain(codeOfRegistration(entry)) === plain(code));
}
