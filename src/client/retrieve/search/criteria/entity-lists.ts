/*
 * Turns names the client already holds, two enums and one server answer into entries of id and
 * name, from which a search value is picked. The field id decides the source: workflows are asked
 * from the server, while the other lists are built from local data on each call, without a copy
 * being kept here. A second path leads from a stored value back to an entry, so that a value its
 * list lacks can still be shown.
 */
import { Injectable, inject } from '@angular/core';
import { map, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { isGuid } from '@platform/core/utils/guid';
import { AppConstants } from '@client/data/constants/app-constants';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { DocumentState } from '@client/data/enums/document-enums';
import { enumNames } from '@client/data/enums/enum-names';
import type { NumericEnum } from '@client/data/enums/enum-names';
import { Priority } from '@client/data/enums/workflow-enums';
import { Utility } from '@client/data/lookups/utility';
import { WorkflowService } from '@client/data/proxies/workflow-service';
import type { User } from '@client/data/records/session-records';
import { resultOf } from '@client/data/server/answers';
import { DataStoreService } from '@client/data/store/data-store-service';
import { ResultNamesService } from '@client/shell/results/values/result-names';
import type { Names } from '@client/shell/results/values/result-names';
import { appStrings, appText } from '@client/strings/app-strings';

/** Something that a field can hold. */
export interface EntityItem {
  /**
   * Text even for numeric codes: the criteria row compares it with the entered value by strict
   * equality, and a number 3 would not match "3".
   */
  Id: string;
  Name: string;
}

/** The values of true-or-false fields, which are the same in every language. */
export const booleanItems: readonly EntityItem[] = ['True', 'False'].map((text) => ({
  Id: text,
  Name: text,
}));

/** Lists what can be searched for in fields that hold ids or codes. */
@Injectable({ providedIn: 'root' })
export class EntityLists {
  private readonly dataStore = inject(DataStoreService);
  private readonly resultNames = inject(ResultNamesService);
  private readonly utility = inject(Utility);
  private readonly workflowService = inject(WorkflowService);

  /** Emits once, at once unless only the server knows the list. Fields of custom lists have none. */
  getEntityList(fieldId: string | undefined): Observable<readonly EntityItem[]> {
    // The local list is read when this method is called, not on subscription, so after a change of
    // names or language it has to be asked for again. An answer without a result becomes an empty
    // list.
    return fieldId === AppConstants.DF_WORKFLOW_ID
      ? this.workflowService
          .getSlim()
          .pipe(
            map((answer) =>
              (resultOf(answer) ?? []).map(({ Id = '', Name = '' }) => ({ Id, Name })),
            ),
          )
      : of(this.readList(fieldId));
  }

  /** An entry for a value that no list offers: by its name if it has one, such as a former user's. */
  describe(value: string): EntityItem {
    const names = this.resultNames.read();
    const { contentTypes, folders, freezes, recordCategories, roles, users, workflows } = names;
    // The first list with a non-empty name wins; lists that aren't there are skipped.
    const name = [contentTypes, folders, freezes, recordCategories, roles, users, workflows]
      .map((list) => list?.get(value))
      .find(Boolean);
    // An id without a name would tell the user nothing, so a text stands in for it. Anything else
    // is shown as it is: "7" becomes an entry with both Id and Name "7".
    return { Id: value, Name: name ?? (isGuid(value) ? appStrings.notAvailable : value) };
  }

  private readList(fieldId: string | undefined): readonly EntityItem[] {
    const names = this.resultNames.read();
    switch (fieldId) {
      case AppConstants.SF_SECURITYCLASS_ID:
        return itemsOf(names.securityClasses);
      case AppConstants.DF_APPROVAL_REQUESTS:
      case AppConstants.DF_WORKFLOW_ASSIGNEE_ID:
      case AppConstants.DF_WORKFLOW_OWNER_ID:
        // Roles come first, then users, and nothing in an entry tells the two apart.
        return [...itemsOf(names.roles), ...this.readUsers()];
      case AppConstants.DF_MODIFIED_BY_ID:
      case AppConstants.DF_CREATED_BY_ID:
      case AppConstants.DF_APPROVAL_USERS:
      case AppConstants.DF_DENY_USERS:
        return this.readUsers();
      case AppConstants.DF_RECORDCATEGORYID:
        return itemsOf(names.recordCategories);
      case AppConstants.DF_FREEZEID:
        return itemsOf(names.freezes);
      case AppConstants.DF_CURRENT_STATE:
        return codesOf(DocumentState, 'ds_');
      case AppConstants.DF_PRIORITY:
        return codesOf(Priority, 'pl_');
      case AppConstants.DF_PACKAGE_TYPE_ID:
        return itemsOf(names.packageTypes);
      default:
        // Also reached when there is no field id.
        return [];
    }
  }

  private readUsers(): EntityItem[] {
    const users = this.dataStore.peek<User[]>(DataStoreKeys.Users);
    const names = this.utility.getUsersDictionary(users, { siteUsersOnly: true });
    return Object.entries(names).map(([Id, Name]) => ({ Id, Name }));
  }
}

function itemsOf(names: Names | undefined): EntityItem[] {
  return Array.from(names ?? [], ([id, Name]) => ({ Id: String(id), Name }));
}

function codesOf(codes: NumericEnum, prefix: string): EntityItem[] {
  // The code is stored and the name is only for display: a member X with code 3 under the prefix
  // "ds_" gets the Id "3" and the text found for "ds_X", or plain "X" if there is none.
  return enumNames(codes).map((name) => ({
    Id: String(codes[name]),
    Name: appText(prefix + name) ?? name,
  }));
}
