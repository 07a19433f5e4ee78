import { Injectable } from '@angular/core';
import { of, timeout } from 'rxjs';
import type { Observable } from 'rxjs';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import type { AuthProviderType } from '@client/data/enums/request-enums';
import { KeyValueList } from '@client/data/key-value-list';
import type { KeyValueEntry } from '@client/data/key-value-list';
import {
  keepTexts,
  loaded,
  once,
  post,
  stored,
  storedInFull,
} from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';
import type { Sent } from '@client/data/records/record';
import type { User } from '@client/data/records/session-records';
import type { SlimRole } from '@client/data/records/shared-records';

/** For how long users wait for the answer to their log-out, in milliseconds. */
const logoutTime = 5000;

export interface SignInAnswer {
  /** The session token of later calls. */
  Token?: string;
}

/** The identity provider of a user's company. */
export interface ZidpConnection {
  Authority?: string;
  /** The id under which this client is registered there. */
  JSClientId?: string;
}

/** Users, their sign-in and their preferences. */
@Injectable({ providedIn: 'root' })
export class UserService extends serviceProxy('HostingV2/User.svc/rest', 'User', {
  login: post<{ Username: string; Password?: string }, SignInAnswer>('LogIn'),
  logInOxbrelIDP: post<{ OxbrelToken: string; UserName: string }, SignInAnswer>('LogInOxbrelIDP'),
  /** The request is the key of an approval link, a secret that signs its owner in. */
  LogInMobileApproval: post<string, { MAR?: { VersionId?: string } }>('LogInMobileApproval', {
    secretRecord: true,
  }),
  setPassword: post<{ OldPassword: string; NewPassword: string }>('SetPassword', once),
  forgotPassword: post<{ UserName: string; Zone?: string }>('ForgotPassword'),
  checkPIN: post<{ PIN: string }>('CheckPIN'),
  getAuthenticationProvidersForUser: post<string, AuthProviderType[]>(
    'GetAuthenticationProvidersForUser',
  ),
  /** The identity provider of the named user. */
  getZIDPConnectionSlim: post<string, ZidpConnection>('GetZIDPConnectionSlim'),

  /** Always asks the server. */
  getCurrentUser: loaded<Sent<User>>('GetCurrent', DataStoreKeys.CurrentUser, { force: true }),
  /** The company's users; null when only a short list is stored. */
  getUsers: storedInFull<User[]>(DataStoreKeys.Users),
  getGroups: stored<SlimRole[]>(DataStoreKeys.Roles),

  getPreferences: post<void, KeyValueEntry[]>('GetPreferences', keepTexts),
  getDefaultPreferences: post<void, KeyValueEntry[]>('GetDefaultPreferences', keepTexts),
  /** The value's text, read through `textOf`. */
  getPreferenceByName: post<string>('GetPreferenceByName'),
  /** Lets the company's defaults hold again for the signed-in user. */
  deleteAllPreferences: post<void>('DeleteAllPreferences'),
  deleteAllPreferencesForUsers: post<string[]>('DeleteAllPreferencesForUsers'),
  deleteAllPreferencesForRoles: post<string[]>('DeleteAllPreferencesForRoles'),
}) {
  /** Empties what is held for the session, then tells the server. */
  logout(): Observable<unknown> {
    this.bustAllCache();
    // Nobody waits for a server that is away, or doesn't answer, only to leave it.
    return this.call('LogOut', undefined, { ignoreOutage: true }).pipe(
      timeout({ first: logoutTime, with: () => of(undefined) }),
    );
  }

  /** Saves the preferences, and keeps the stored ones in step unless told otherwise. */
  setPreferences(preferences: KeyValueEntry[], updateStore = true): Observable<unknown> {
    const save = () => this.call('SetPreferences', preferences);
    // Where none are stored, these few would pass for all of them.
    return updateStore && this.dataStore.hasSuppliedTypeData(DataStoreKeys.UserSettings)
      ? this.dataStore.updateItem(
          DataStoreKeys.UserSettings,
          KeyValueList.create(preferences),
          save,
        )
      : save();
  }
}
