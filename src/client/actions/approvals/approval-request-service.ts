/*
 * Sends approval requests and changes of the required number to the server, then brings the client
 * up to date. Documents and packages have separate proxies, so each operation first sorts out
 * which kind it deals with. The answers pass through one shared step that turns a refusal into a
 * failure and reports success, so the grid is refreshed or the open record updated only after the
 * server has accepted.
 */
import { Injectable, inject } from '@angular/core';
import { tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { RetrieveEvents } from '@client/data/client-events';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { DocumentService } from '@client/data/proxies/document-service';
import type { ApprovalSet } from '@client/data/proxies/document-service';
import { PackageWorksSvc } from '@client/data/proxies/package-works-svc';
import type { ResultRow } from '@client/data/results/result-row';
import { resultOf, textOf } from '@client/data/server/answers';
import type { ViewerDataModel } from '@client/data/viewer-data-model';
import { appStrings } from '@client/strings/app-strings';
import { takeApprovals } from '@client/workflow/my-approval/my-approval-service';
import { documentsOf, openDocumentOf } from '../records/chosen-document';
import type { ChosenDocument } from '../records/chosen-document';
import { whenAccepted } from '../refusal';
import { selectionOf } from '../selection';
import { DocumentApprovalRequest, PackageApprovalRequest } from './approval-requests';
import type { ApprovalWish } from './approval-requests';

/** Asks users and groups to approve documents and packages, and sets how many must. */
@Injectable({ providedIn: 'root' })
export class ApprovalRequestService {
  private readonly documentService = inject(DocumentService);
  private readonly events = inject(VyrEventService);
  private readonly notices = inject(Notices);
  private readonly packageWorks = inject(PackageWorksSvc);

  /** For the documents and packages among the rows. */
  requestForRows(rows: readonly ResultRow[], wish: ApprovalWish): void {
    // A selection with both kinds leads to two calls, so the grid is refreshed once for each that
    // is accepted.
    this.request(documentsOf(rows), selectionOf(rows).packageIds, wish, () =>
      this.events.broadcast(RetrieveEvents.RefreshGridResult),
    );
  }

  requestForOpen(data: ViewerDataModel, wish: ApprovalWish): void {
    const isPackage = data.isPackageGetPackage();
    const documents = isPackage ? [] : [openDocumentOf(data)];
    const packageIds = isPackage ? [data.packageId()!] : [];
    // Exactly one of the two lists has an entry, so a single call is made and the first set in its
    // answer belongs to the open record. An answer without a set leaves the viewer's data as it
    // was.
    this.request(documents, packageIds, wish, (sets) => {
      const set = resultOf(sets)?.[0];
      if (set) {
        takeApprovals(data, set);
      }
    });
  }

  /** Sets how many approvals the open document or package needs. */
  changeRequired(data: ViewerDataModel, NumberRequired: number): void {
    const isPackage = data.isPackageGetPackage();
    const answer = isPackage
      ? this.packageWorks.setApprovalsRequired({ PackageId: data.packageId()!, NumberRequired })
      : this.documentService.setApprovalsRequired({
          DocumentId: data.documentId()!,
          VersionId: data.versionId()!,
          NumberRequired,
        });
    this.confirm<unknown>(answer).subscribe((id) => {
      // Without an id in the answer, the open record keeps its old values. The set id is written
      // to the package or to the document's version, the number to the entity that the viewer
      // shows.
      const ApprovalSetId = textOf(id);
      if (ApprovalSetId) {
        const owner = isPackage ? data.PackagePackage.Package : data.DocumentPackage.Version;
        owner.ApprovalSetId = ApprovalSetId;
        data.getEntity().ApprovalsRequired = NumberRequired;
      }
    });
  }

  /** Documents and packages go their own ways: when one request fails, the other still counts. */
  private request(
    documents: readonly ChosenDocument[],
    packageIds: readonly string[],
    wish: ApprovalWish,
    take: (sets: ApprovalSet[]) => void,
  ): void {
    // An empty list makes no call. Three documents and two packages make two calls, with three and
    // two requests, and the callback runs once for each accepted call.
    if (documents.length) {
      const requests = documents.map(
        (document) => new DocumentApprovalRequest({ ...document, ...wish }),
      );
      this.confirm(this.documentService.requestApproval(requests)).subscribe(take);
    }
    if (packageIds.length) {
      const requests = packageIds.map(
        (PackageId) => new PackageApprovalRequest({ PackageId, ...wish }),
      );
      this.confirm(this.packageWorks.requestApproval(requests)).subscribe(take);
    }
  }

  /** Says when the server has made a change. A refusal is a failure. */
  private confirm<Answer>(change: Observable<Answer>): Observable<Answer> {
    // The order matters: a refusal has to become an error before the notice, or success would be
    // reported for it. The notice also comes before the subscriber's own follow-up.
    return change.pipe(
      whenAccepted(),
      tap(() => this.notices.succeed(appStrings.changesSavedSuccess)),
    );
  }
}
