import { Injectable, inject } from '@angular/core';
import { map, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { RetrieveEvents, ViewerEvents } from '@client/data/client-events';
import { Utilities } from '@client/data/conversions/utilities';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { AdministrationService } from '@client/data/proxies/administration-service';
import { DocumentService } from '@client/data/proxies/document-service';
import { date, flag, id, text } from '@client/data/records/field-kinds';
import { record } from '@client/data/records/record';
import { DocumentSavePackage } from '@client/data/records/save-records';
import type { SlimInbox } from '@client/data/records/shared-records';
import { resultOf } from '@client/data/server/answers';
import { appStrings } from '@client/strings/app-strings';
import { whenAccepted } from '../refusal';
import type { ChosenDocument } from './chosen-document';

/** Holds documents back from disposal. */
class Freeze extends record({
  Id: id,
  Name: text,
  Reason: text,
  EffectiveDate: date,
  Active: flag,
}) {}

/** Changes how long documents are kept, and why. */
@Injectable({ providedIn: 'root' })
export class RecordsService {
  private readonly administration = inject(AdministrationService);
  private readonly documentService = inject(DocumentService);
  private readonly events = inject(VyrEventService);
  private readonly notices = inject(Notices);

  /** An empty id takes the documents out of their categories. */
  setCategory(documents: readonly ChosenDocument[], RecordCategoryId: string): Observable<unknown> {
    return this.update(documents, { RecordCategoryId });
  }

  /** An empty text takes the date off. */
  setCutoffDate(documents: readonly ChosenDocument[], CutoffDate: string): Observable<unknown> {
    // The viewer needs the new change stamp, or the server would refuse what it saves next.
    const refreshViewer = () => this.events.broadcast(ViewerEvents.RefreshViewer);
    return this.update(documents, { CutoffDate }).pipe(tap(refreshViewer));
  }

  freeze(documents: readonly ChosenDocument[], FreezeId: string): Observable<unknown> {
    const request = { FreezeId, DocumentIds: idsOf(documents) };
    return this.confirm(this.administration.FreezeDocuments(request), documents);
  }

  /** Makes a freeze that holds no document yet. */
  createFreeze(Name: string, Reason: string): Observable<SlimInbox> {
    const freeze = new Freeze({ Name, Reason, Active: true, EffectiveDate: new Date() });
    return this.administration.CreateFreeze(freeze).pipe(whenAccepted());
  }

  /** The freezes that hold any of the documents. */
  findFreezes(documents: readonly ChosenDocument[]) {
    return this.administration
      .GetFreezesForDocs(idsOf(documents))
      .pipe(map((answer) => resultOf(answer) ?? []));
  }

  unfreeze(documents: readonly ChosenDocument[], FreezeId: string): Observable<unknown> {
    const request = { FreezeId, DocumentIds: idsOf(documents) };
    return this.confirm(this.administration.UnFreezeDocuments(request), documents);
  }

  private update(
    documents: readonly ChosenDocument[],
    change: Partial<Pick<DocumentSavePackage, 'RecordCategoryId' | 'CutoffDate'>>,
  ): Observable<unknown> {
    const packages = documents.map(
      (document) => new DocumentSavePackage({ ...document, ...change }),
    );
    // The server leaves out those that have changed since they were loaded, whoever did it.
    return this.confirm(
      this.documentService.updateManySlim(packages),
      documents,
      (answer) => answer?.ResultByVerId?.length ?? 0,
    );
  }

  /** Tells of a change: all documents have it, unless the answer says how many. */
  private confirm<Answer>(
    change: Observable<Answer>,
    { length: wanted }: readonly ChosenDocument[],
    countIn = (_answer: Answer) => wanted,
  ): Observable<Answer> {
    const { changesSavedSuccess, notAllChanged, nothingChanged } = appStrings;
    return change.pipe(
      whenAccepted(),
      tap((answer) => {
        const count = countIn(answer);
        if (count >= wanted) {
          this.notices.succeed(changesSavedSuccess);
        } else {
          const text = count ? notAllChanged : nothingChanged;
          this.notices.show(Utilities.FormatString(text, count, wanted), OxToastType.Warning);
        }
        this.events.broadcast(RetrieveEvents.RefreshGridResult);
      }),
    );
  }
}

function idsOf(documents: readonly ChosenDocument[]): string[] {
  return documents.map(({ DocumentId }) => DocumentId);
}
