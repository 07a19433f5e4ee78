import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { BoolUtils } from '@client/data/conversions/bool-utils';
import { FlagUtils } from '@client/data/conversions/flag-utils';
import { GatewayPermission } from '@client/data/enums/entity-enums';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { Utility } from '@client/data/lookups/utility';
import type { User } from '@client/data/records/session-records';
import { DataStoreService } from '@client/data/store/data-store-service';

/** The users of the company and the signed-in user, answered from the data store. */
@Injectable({ providedIn: 'root' })
export class UserLocalService {
  private readonly dataStore = inject(DataStoreService);
  private readonly userPref = inject(UserPreferenceService);
  private readonly utility = inject(Utility);

  /** The stored users, at once, and each later change of the list. */
  getUsers(): Observable<User[]> {
    return this.dataStore.getDataStoreSubject$(DataStoreKeys.Users);
  }

  /** The signed-in user, at once when known, and each later change. */
  getCurrentUser(): Observable<User> {
    return this.dataStore.getDataStoreSubject$(DataStoreKeys.CurrentUser);
  }

  getGatewayPermissions(): Observable<GatewayPermission | null | undefined> {
    return this.dataStore.getData(DataStoreKeys.GatewayPermissions);
  }

  /** Whether the signed-in user may see the workflow queues of others. */
  mayChooseQueue(): boolean {
    const permissions = this.dataStore.peek<GatewayPermission>(DataStoreKeys.GatewayPermissions);
    return !this.areQueuesRestricted() || FlagUtils.hasFlag(permissions, GatewayPermission.WFAdmin);
  }

  /** The users whose workflow queues the given one, the signed-in user, may see. */
  getFilteredUserQueues(currentUser: User): User[] {
    return this.mayChooseQueue()
      ? this.utility.getUsers(this.dataStore.peek<User[]>(DataStoreKeys.Users), {
          siteUsersOnly: true,
        })
      : [currentUser];
  }

  private areQueuesRestricted(): boolean {
    const setting = this.userPref.readSetting('workflowQueuesRestricted');
    return BoolUtils.convertToBool(setting.Value) ?? false;
  }
}
