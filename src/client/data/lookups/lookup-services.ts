/*
 * Gives filters and pickers typed access to lists in the data store. Each getter passes one fixed
 * key to DataStoreService.lookUp and returns its stream unchanged, without a check or conversion
 * of what is stored. The services keep no state besides the injected store and need no order of
 * calls among themselves. What a picker shows therefore depends on whether the list was stored
 * before.
 */
import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import type { CustomFieldMeta } from '@client/data/records/custom-field-records';
import type { PackageTypePackage } from '@client/data/records/package-records';
import type { DataLinkQuery } from '@client/data/records/session-records';
import type { SlimInbox, SlimRole } from '@client/data/records/shared-records';
import { DataStoreService } from '@client/data/store/data-store-service';

// Lists for filters and pickers, answered at once from the data store and never from the server.
// A list that isn't stored comes as nothing.

@Injectable({ providedIn: 'root' })
export class AdminService {
  private readonly dataStore = inject(DataStoreService);

  /**
   * Undefined means that no roles are stored, and callers must allow for it before they map the
   * list; an empty array is a stored list without entries.
   */
  getSlimRoles(): Observable<SlimRole[] | undefined> {
    return this.dataStore.lookUp(DataStoreKeys.Roles);
  }

  /**
   * SlimInbox is the record type for freezes too, not only for inboxes.
   */
  getSlimFreezes(): Observable<SlimInbox[] | undefined> {
    return this.dataStore.lookUp(DataStoreKeys.Freezes);
  }

  /**
   * Reads the same key as RecordCategoryService.getSlimRecordCategories, so a change to what is
   * stored there reaches the callers of both.
   */
  getRecordCategories(): Observable<SlimInbox[] | undefined> {
    return this.dataStore.lookUp(DataStoreKeys.RecordCategories);
  }
}

@Injectable({ providedIn: 'root' })
export class CustomFieldsService {
  private readonly dataStore = inject(DataStoreService);

  getCustomFieldMetas(): Observable<CustomFieldMeta[] | undefined> {
    return this.dataStore.lookUp(DataStoreKeys.CustomFields);
  }
}

@Injectable({ providedIn: 'root' })
export class DatalinkLocalService {
  private readonly dataStore = inject(DataStoreService);

  getDataLinkQueries(): Observable<DataLinkQuery[] | undefined> {
    return this.dataStore.lookUp(DataStoreKeys.DataLinkQueries);
  }
}

@Injectable({ providedIn: 'root' })
export class InboxService {
  private readonly dataStore = inject(DataStoreService);

  getSlimInboxes(): Observable<SlimInbox[] | undefined> {
    return this.dataStore.lookUp(DataStoreKeys.Inboxes);
  }
}

@Injectable({ providedIn: 'root' })
export class PackageService {
  private readonly dataStore = inject(DataStoreService);

  getPackageTypes(): Observable<PackageTypePackage[] | undefined> {
    return this.dataStore.lookUp(DataStoreKeys.PackageTypes);
  }
}

@Injectable({ providedIn: 'root' })
export class RecordCategoryService {
  private readonly dataStore = inject(DataStoreService);

  /**
   * The counterpart of AdminService.getRecordCategories: same key, same record type.
   */
  getSlimRecordCategories(): Observable<SlimInbox[] | undefined> {
    return this.dataStore.lookUp(DataStoreKeys.RecordCategories);
  }
}

@Injectable({ providedIn: 'root' })
export class SecurityClassService {
  private readonly dataStore = inject(DataStoreService);

  /**
   * Security classes also come as SlimInbox records, so a change to that type touches this list as
   * well.
   */
  getSlimSecurityClasses(): Observable<SlimInbox[] | undefined> {
    return this.dataStore.lookUp(DataStoreKeys.SecurityClasses);
  }
}
