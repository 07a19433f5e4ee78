import { Injectable, inject } from '@angular/core';
import {
  EMPTY,
  catchError,
  concat,
  defaultIfEmpty,
  exhaustMap,
  forkJoin,
  map,
  takeWhile,
  tap,
} from 'rxjs';
import type { Observable } from 'rxjs';
import { emptyGuid } from '@platform/core/utils/guid';
import { OxConnectivityService } from '@platform/session/rest/connectivity-service';
import { AppConstants } from '@client/data/constants/app-constants';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import type { DataType } from '@client/data/enums/search-enums';
import { Utility } from '@client/data/lookups/utility';
import { FolderService } from '@client/data/proxies/folder-service';
import type { FolderWithPath } from '@client/data/proxies/folder-service';
import { InboxSvc } from '@client/data/proxies/inbox-svc';
import type { CustomFieldMeta } from '@client/data/records/custom-field-records';
import type { User } from '@client/data/records/session-records';
import type { SlimRole } from '@client/data/records/shared-records';
import { valuesOfField } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';
import { resultOf } from '@client/data/server/answers';
import type { ServerQuestion } from '@client/data/server/server-requests';
import { DataStoreService } from '@client/data/store/data-store-service';
import { appStrings } from '@client/strings/app-strings';

export type Names = ReadonlyMap<unknown, string>;

/** Names of what result rows hold as ids. A list that the store lacks is missing. */
export interface ResultNames {
  customFields: ReadonlyMap<string, { name: string; type?: DataType }>;
  contentTypes?: Names;
  freezes?: Names;
  packageTypes?: Names;
  recordCategories?: Names;
  securityClasses?: Names;
  workflows?: Names;
  roles: Names;
  users: Names;
  /** Names of users for the texts of approvals. */
  approvers: Names;
  /** The paths of the folders that the server has been asked for. */
  folders: Map<unknown, string>;
  inboxes: Map<unknown, string>;
}

/** A record of a stored list: some have their id and name one level deeper. */
interface NamedRecord {
  Id?: string;
  Name?: string;
  PackageType?: NamedRecord;
}

/** Collects the names for the rows of a list, once for each load. */
@Injectable({ providedIn: 'root' })
export class ResultNamesService {
  private readonly connectivity = inject(OxConnectivityService);
  private readonly dataStore = inject(DataStoreService);
  private readonly folderService = inject(FolderService);
  private readonly inboxSvc = inject(InboxSvc);
  private readonly utility = inject(Utility);

  /** The names that are in store. */
  read(): ResultNames {
    const users = this.dataStore.peek<User[]>(DataStoreKeys.Users) ?? [];
    const roles = this.dataStore.peek<SlimRole[]>(DataStoreKeys.Roles) ?? [];
    const folders = this.dataStore.peek<FolderWithPath[]>(DataStoreKeys.Folders) ?? [];
    const customFields = this.dataStore.peek<CustomFieldMeta[]>(DataStoreKeys.CustomFields) ?? [];
    return {
      customFields: new Map(
        customFields.map(({ Id, Name, Type }) => [Id!, { name: Name!, type: Type as DataType }]),
      ),
      contentTypes: this.namesIn(DataStoreKeys.ContentTypes),
      freezes: this.namesIn(DataStoreKeys.Freezes),
      packageTypes: this.namesIn(DataStoreKeys.PackageTypes),
      recordCategories: this.namesIn(DataStoreKeys.RecordCategories),
      securityClasses: this.namesIn(DataStoreKeys.SecurityClasses),
      workflows: this.namesIn(DataStoreKeys.Workflows),
      roles: new Map(roles.map(({ Id, Name }) => [Id, Name ?? ''])),
      users: new Map(users.map(({ Id, Username }) => [Id, Username ?? ''])),
      approvers: new Map(Object.entries(this.utility.getUsersDictionary(users))),
      folders: new Map(folders.map(({ Id, Path }) => [Id, Path ?? ''])),
      inboxes: new Map(),
    };
  }

  /**
   * Adds the names that only the server knows, for the columns that show them. Emits when all are there, at
   * once when none are needed. It also does after a failure, since the names then say that they couldn't be
   * loaded; they are asked for again when the server may be back.
   */
  addMissing(
    question: ServerQuestion,
    names: ResultNames,
    rows: readonly ResultRow[],
    fields: readonly (string | undefined)[],
  ): Observable<unknown> {
    const missing = this.loadMissing(names, rows, fields);
    const ask = (answer: typeof missing) =>
      question.ask(answer.pipe(map(() => true))).pipe(defaultIfEmpty(false));
    // The user has been told of the first failure.
    const askAgain = () => ask(missing.pipe(catchError(() => EMPTY)));
    return concat(ask(missing), this.connectivity.serverMayBeBack.pipe(exhaustMap(askAgain))).pipe(
      takeWhile((areThere) => !areThere, true),
    );
  }

  private loadMissing(
    names: ResultNames,
    rows: readonly ResultRow[],
    fields: readonly (string | undefined)[],
  ): Observable<void> {
    const idsFor = (field: string) => (fields.includes(field) ? idsIn(rows, field) : []);
    const folderIds = idsFor(AppConstants.DF_FOLDERID);
    const inboxIds = idsFor(AppConstants.DF_INBOXID);
    const answers: Observable<void>[] = [];
    if (folderIds.length) {
      const request = {
        FolderIds: folderIds,
        IncludePaths: true,
        SuppressSecurityExceptions: true,
      };
      answers.push(
        this.folderService
          .getFoldersWithPath(request)
          .pipe(map((folders) => addNames(names.folders, folderIds, folders, ({ Path }) => Path))),
      );
    }
    if (inboxIds.length) {
      answers.push(
        this.inboxSvc
          .getAllInboxes()
          .pipe(map((inboxes) => addNames(names.inboxes, inboxIds, inboxes, ({ Name }) => Name))),
      );
    }
    return forkJoin(answers).pipe(
      map(() => undefined),
      defaultIfEmpty(undefined),
      tap({
        error: () => {
          markMissing(names.folders, folderIds);
          markMissing(names.inboxes, inboxIds);
        },
      }),
    );
  }

  private namesIn(key: DataStoreKeys): Names | undefined {
    const records = this.dataStore.peek<NamedRecord[]>(key);
    return (
      records &&
      new Map(
        records
          .map((record) => record.PackageType ?? record)
          .map(({ Id, Name }) => [Id, Name ?? '']),
      )
    );
  }
}

/** The ids that the rows hold in a field, each once. */
function idsIn(rows: readonly ResultRow[], field: string): string[] {
  const ids = new Set(rows.flatMap((row) => valuesOfField(row, field) ?? []) as string[]);
  return [...ids].filter((id) => id && id !== emptyGuid);
}

/** Takes an answer over. Whatever it doesn't hold, the user may not see. */
function addNames<T extends { Id?: string }>(
  names: Map<unknown, string>,
  askedFor: readonly string[],
  answer: readonly T[] | null | undefined,
  nameOf: (record: T) => string | undefined,
): void {
  const records = new Map((resultOf(answer) ?? []).map((record) => [record.Id, record]));
  for (const id of askedFor) {
    const record = records.get(id);
    names.set(id, (record && nameOf(record)) || appStrings.hidden);
  }
}

function markMissing(names: Map<unknown, string>, askedFor: readonly string[]): void {
  for (const id of askedFor.filter((each) => !names.has(each))) {
    names.set(id, appStrings.notLoaded);
  }
}
