import { Injectable, inject } from '@angular/core';
import { of } from 'rxjs';
import type { Observable } from 'rxjs';
import { AppConstants } from '@client/data/constants/app-constants';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { userPreferences } from '@client/data/constants/user-preferences';
import { BoolUtils } from '@client/data/conversions/bool-utils';
import { FlagUtils } from '@client/data/conversions/flag-utils';
import { tryParse } from '@client/data/conversions/json';
import { UserFlags } from '@client/data/enums/entity-enums';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import type { User } from '@client/data/records/session-records';
import type { SlimRole } from '@client/data/records/shared-records';
import { DataStoreService } from '@client/data/store/data-store-service';
import { appText } from '@client/strings/app-strings';

/** Groups of users that lists can be narrowed to; their labels are the texts of the same keys. */
export type UserCategory =
  'all' | 'instanceAdmin' | 'emailValidatedUser' | 'emailOptOutUser' | 'active' | 'disabled';

/** Which users a list shows. Read-only users and proxies are left out unless asked for. */
export interface UserFilter {
  /** Leaves out users who carry all bits of any of these; the proxies when not given. */
  excludedFlags?: readonly UserFlags[];
  siteUsersOnly?: boolean;
  readOnlyUsers?: boolean;
  category?: UserCategory;
}

/** The switches of the quick search. */
export interface QuickSearchPreferences {
  foldersInQS: boolean;
  inboxesInQS: boolean;
  documentsInQS: boolean;
  packagesInQS: boolean;
  enableAutoWildcardQuickSearch: boolean;
  autoQuoteQuickSearch: boolean;
  autoQuoteWildcardHyphens: boolean;
}

/** Lists of users for pickers, names for ids, and the switches of the quick search. */
@Injectable({ providedIn: 'root' })
export class Utility {
  private readonly dataStore = inject(DataStoreService);
  private readonly userPreferenceService = inject(UserPreferenceService);

  getUsers(users: readonly User[] | null | undefined, filter: UserFilter = {}): User[] {
    return (users ?? []).filter((user) => isShown(user, filter));
  }

  /** Names of the users by their ids; proxies under the names of their kinds. */
  getUsersDictionary(
    users: readonly User[] | null | undefined,
    filter?: UserFilter,
  ): Record<string, string> {
    return namesById(
      this.getUsers(users, filter).map((user) => [
        user.Id,
        this.getUserNameProxyTranslation(user.Username ?? ''),
      ]),
    );
  }

  /** Names of all stored users and roles by their ids. */
  getUserRolesDictionary(): Record<string, string> {
    const users = this.dataStore.peek<User[]>(DataStoreKeys.Users) ?? [];
    const roles = this.dataStore.peek<SlimRole[]>(DataStoreKeys.Roles) ?? [];
    return namesById([
      ...users.map((user) => [user.Id, user.Username] as const),
      ...roles.map((role) => [role.Id, role.Name] as const),
    ]);
  }

  /** The display name of a user; a proxy is named by its kind. */
  getUserNameProxyTranslation(userName: string): string {
    const kind = new RegExp(AppConstants.PROXY_USER_REGEX).exec(userName)?.at(-1);
    return (kind && appText(`${kind.toLowerCase()}Proxy`)) || userName;
  }

  getQuickSearchPreferences(): Observable<QuickSearchPreferences> {
    return of(this.readQuickSearchPreferences());
  }

  readQuickSearchPreferences(): QuickSearchPreferences {
    const search = this.userPreferenceService.read(userPreferences.quickSearch);
    const { Value } = this.userPreferenceService.readSetting(
      AppConstants.AUTO_QUOTE_WILDCARD_HYPHENS,
    );
    return {
      ...search,
      packagesInQS: BoolUtils.convertToBool(search.packagesInQS) ?? false,
      autoQuoteWildcardHyphens: BoolUtils.convertToBool(tryParse(Value) || Value) ?? false,
    };
  }

  isWrappedInQuotes(text: string): boolean {
    return text.length >= 2 && text.startsWith('"') && text.endsWith('"');
  }

  /** An object that leads from each value to its name. */
  reverseMapObject(object: Readonly<Record<string, string | number>>): Record<string, string> {
    return Object.fromEntries(Object.entries(object).map(([name, value]) => [value, name]));
  }
}

function isShown(user: User, filter: UserFilter): boolean {
  const { excludedFlags = [UserFlags.Proxy], category = 'all' } = filter;
  const flags = user.Flags === UserFlags.NoChange ? UserFlags.None : user.Flags;
  return (
    (filter.readOnlyUsers || !user.ReadOnlyUser) &&
    (!filter.siteUsersOnly || Boolean(user.SiteUser)) &&
    !excludedFlags.some((flag) => FlagUtils.hasFlag(flags, flag)) &&
    isInCategory(user, category)
  );
}

function isInCategory(user: User, category: UserCategory): boolean {
  switch (category) {
    case 'all':
      return true;
    case 'instanceAdmin':
      return Boolean(user.InstanceAdmin);
    case 'emailValidatedUser':
      return Boolean(user.EmailValidated);
    case 'emailOptOutUser':
      return FlagUtils.hasFlag(user.Flags, UserFlags.EmailOptOut);
    case 'active':
      return BoolUtils.convertToBool(user.Active) === true;
    case 'disabled':
      return BoolUtils.convertToBool(user.Active) === false;
  }
}

function namesById(
  entries: readonly (readonly [id: string | undefined, name: string | undefined])[],
): Record<string, string> {
  return Object.fromEntries(entries.map(([id, name]) => [id ?? '', name ?? '']));
}
