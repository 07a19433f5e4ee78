/*
 * Signs users in by password, identity provider or approval link, and manages their passwords and
 * preferences. Each way in finds an account and ends with company.signIn, whose result is the
 * token for later calls; operations marked as needing no token are those used before that.
 * Preferences are read as the company's defaults overlaid with the user's own, so clearing the
 * latter brings the defaults back.
 */
import type { User } from '../company/people.ts';
import { toKeyValues } from '../company/preferences.ts';
import type { Call, Service } from '../operation.ts';
import { loginRequired, ServerError } from '../protocol.ts';
import { requireAdministrator } from './document-rights.ts';
import { authorityOf, clientId } from './identity-provider.ts';

function preferenceValues({ company, user }: Call): Map<string, string> {
  // Later entries of a Map replace earlier ones with the same key, so the user's value wins: a
  // default 'window' and an own 'height' give 'height'.
  return new Map([...company.defaultPreferences, ...user.preferences]);
}

/** All preferences that hold for the user, as they travel. */
export function preferencesOf(call: Call) {
  return toKeyValues(preferenceValues(call));
}

/** Ways to sign in by the numbers under which they travel. */
const signInKinds = { password: 0, identityProvider: 2 };

function isStrong(password: string): boolean {
  // Asks for 8 to 128 characters with at least one digit and one of the listed signs, and allows
  // nothing but unaccented letters, digits, spaces and those signs. "handbook1!" passes, while
  // "handbook1" lacks a sign.
  return /^(?=.*\d)(?=.*[!@#$%^&*])[A-Za-z\d !@#$%^&*]{8,128}$/.test(password);
}

/** Lets the defaults hold again for the chosen users. */
function deletePreferences({ company, user }: Call, isChosen: (user: User) => boolean): true {
  // Stands before the loop, so a refused call has cleared nothing.
  requireAdministrator(user);
  for (const { preferences, record } of company.accounts) {
    if (isChosen(record)) preferences.clear();
  }
  return true;
}

export const userService: Service = {
  GetAuthenticationProvidersForUser: {
    needsToken: false,
    // An unknown name gets an empty list, not an error.
    run: ({ company, request }) => company.findUser(request)?.providers ?? [],
  },
  LogIn: {
    needsToken: false,
    run: ({ company, request }) => {
      const account = company.findUser(request?.Username);
      // An unknown name, an account without password sign-in and a wrong password give the same
      // answer, so it doesn't tell which of them was the case.
      if (
        !account?.providers.includes(signInKinds.password) ||
        account.password !== request.Password
      ) {
        throw loginRequired('Credentials');
      }
      // Checked after the password, so only someone who knows it learns that the account is
      // disabled.
      if (!account.record.Active) throw loginRequired('Disabled');
      account.record.LastLogon = new Date();
      return { Token: company.signIn(account) };
    },
  },
  GetZIDPConnectionSlim: {
    needsToken: false,
    // Null tells the client that this name can't sign in through the identity provider, whether it
    // is unknown or uses another way.
    run: (call) =>
      call.company.findUser(call.request)?.providers.includes(signInKinds.identityProvider)
        ? { Authority: authorityOf(call), JSClientId: clientId }
        : null,
  },
  LogInOxbrelIDP: {
    needsToken: false,
    run: ({ company, request }) => {
      const account = company.identityProvider.accessTokens.get(request.OxbrelToken);
      // The token has to belong to the very account that the name leads to. A valid token with
      // another user's name is refused.
      if (!account || company.findUser(request.UserName) !== account) {
        throw loginRequired('Credentials');
      }
      return { Token: company.signIn(account) };
    },
  },
  LogInMobileApproval: {
    needsToken: false,
    run: ({ company, request }) => {
      const link = company.approvalLinks.get(request);
      if (!link) throw loginRequired('Credentials');
      return { Token: company.signIn(link.account), MAR: { VersionId: link.versionId } };
    },
  },
  ForgotPassword: {
    needsToken: false,
    // Whether the user exists is nobody's business before the sign-in.
    run: () => true,
  },
  LogOut: {
    run: ({ company, token }) => company.sessions.delete(token),
  },
  GetCurrent: { run: ({ user }) => user.record },
  SetPassword: {
    run: ({ user, request }) => {
      if (request?.OldPassword !== user.password) {
        throw new ServerError('The current password is not correct.');
      }
      // String() lets a missing or non-text value run through the pattern as text.
      if (!isStrong(String(request.NewPassword))) {
        throw new ServerError('The new password does not meet the rules for passwords.');
      }
      user.password = request.NewPassword;
      return true;
    },
  },
  CheckPIN: { run: ({ user, request }) => request?.PIN === user.pin },

  GetPreferenceByName: { run: (call) => preferenceValues(call).get(call.request) ?? null },
  GetPreferences: { run: preferencesOf },
  GetDefaultPreferences: { run: ({ company }) => toKeyValues(company.defaultPreferences) },
  SetPreferences: {
    run: ({ user, request }) => {
      for (const { Key, Value } of request) user.preferences.set(Key, Value);
      return true;
    },
  },
  DeleteAllPreferencesForUsers: {
    run: (call) => deletePreferences(call, ({ Id }) => call.request.includes(Id)),
  },
  DeleteAllPreferencesForRoles: {
    run: (call) =>
      deletePreferences(call, ({ RoleMembership }) =>
        RoleMembership.some((id) => call.request.includes(id)),
      ),
  },
  DeleteAllPreferences: {
    // Clears just the caller's own preferences, and so needs no administrator.
    run: ({ user }) => {
      user.preferences.clear();
      return true;
    },
  },
};
