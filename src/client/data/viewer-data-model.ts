import { FlagUtils } from '@client/data/conversions/flag-utils';
import { Utilities } from '@client/data/conversions/utilities';
import { ValidationUtils } from '@client/data/conversions/validation-utils';
import { ViewerType } from '@client/data/enums/document-enums';
import { SecurityPermission } from '@client/data/enums/entity-enums';
import { ApprovalState, WorkflowState } from '@client/data/enums/workflow-enums';
import type { Approval } from '@client/data/records/approval-records';
import { DocumentGetPackage } from '@client/data/records/document-records';
import type { ContentItem, DocumentPackage, Page } from '@client/data/records/document-records';
import type { PackageGetPackage } from '@client/data/records/package-records';
import type { SigPackage } from '@client/data/records/signature-records';
import type {
  TaskUIData,
  WFBranch,
  WFDocument,
  WFDocumentDataPackage,
} from '@client/data/records/workflow-records';

/** The pages of a document, counted by its files. */
export interface PageCount {
  /** Pages of each content item, in their order. */
  numPagesPerContentItem: number[];
  /** Pages that each part of a form hides when it is shown as one. */
  numFormPartPagesRemoved: number[];
  pages: number;
}

/**
 * One opened document or package with the questions that screens ask of it. It holds both packages;
 * the one that the server didn't send is empty.
 */
export class ViewerDataModel extends DocumentGetPackage {
  /** The action that a dialog is opened for, such as one of `ApprovalActions`. */
  event?: string;
  /** How the entity is shown; set before any question about pages. */
  viewerType?: ViewerType;
  numPagesPerContentItemAsSinglePage?: PageCount;
  numPagesPerContentItem?: PageCount;
  /** Whether the user is editing the entity's form. */
  inFormEdit = false;
  /** The page or file that the viewer shows, from 1. */
  currentPage?: number;
  pageViewed = 1;
  /** Whether the viewer shows pages, and not a file itself or its signed copy. */
  isPageShown = false;

  getEntity(): DocumentPackage | PackageGetPackage {
    return this.isPackageGetPackage() ? this.PackagePackage : this.DocumentPackage;
  }

  /** Whether a package was opened, not a document. */
  isPackageGetPackage(): boolean {
    return Boolean(this.packageId()) && !this.documentId() && !this.versionId();
  }

  documentId(): string | null {
    return this.DocumentPackage.Document.Id ?? null;
  }

  versionId(): string | null {
    return this.DocumentPackage.Version.Id ?? null;
  }

  packageId(): string | null {
    return this.PackagePackage.Package.Id ?? null;
  }

  entityId(): string | null {
    return this.isPackageGetPackage() ? this.packageId() : this.versionId();
  }

  getSigPackages(): SigPackage[] {
    return this.getEntity().SigPackages;
  }

  /** The first of the entity's e-signature envelopes. */
  envelopId(): string | undefined {
    return this.getSigPackages()[0]?.Id;
  }

  isSignedDocument(): boolean {
    return this.getSigPackages().some((envelope) => envelope.ContentItems.length > 0);
  }

  getPages(): number {
    return this.DocumentPackage.Pages.length;
  }

  /** The MIME type of the file at the index. */
  getMimeType(index: number): string | undefined {
    const item = this.DocumentPackage.ContentItems[index];
    return item && this.MimeTypes.find((entry) => entry.Key === item.Id)?.Value;
  }

  /** The change stamp that goes back with a save. */
  getModifiedTicks(): unknown {
    return this.DocumentPackage.ModifiedTicks ?? '';
  }

  /** Runs the step at once: the model keeps no changes of its own. */
  savePendingChanges(step: () => void): void {
    step();
  }

  getWFDocument(): WFDocument {
    return this.getWorkflowData().WFDocument;
  }

  getWorkflowData(): WFDocumentDataPackage {
    return this.getEntity().WFDocumentDataPackage;
  }

  /**
   * Whether the workflow's state isn't inactive, or else, whether it is complete. An entity in no
   * workflow counts as not inactive.
   */
  isInWorkflow(notInactive?: boolean, complete?: boolean): boolean {
    const document = this.getWFDocument();
    document.State ??= WorkflowState.Undefined;
    if (notInactive) {
      return !FlagUtils.hasFlag(document.State, WorkflowState.Inactive);
    }
    return !complete || FlagUtils.hasFlag(document.State, WorkflowState.Complete);
  }

  hasHistoryItems(): boolean {
    return this.getEntity().Approvals.length > 0 || Boolean(this.getWFDocument().Id);
  }

  /** The user's decision that stands, or else their first entry. */
  getMyApproval(userId: string | null | undefined): Approval | null {
    const own = this.getEntity().Approvals.filter(({ UserId }) => userId && UserId === userId);
    const decision = own.find((approval) => this.isApproved(approval) || this.isDenied(approval));
    return decision ?? own[0] ?? null;
  }

  /** Whether the decision has been taken back. */
  wasApproved(approval: Approval): boolean {
    return FlagUtils.hasFlag(approval.State, ApprovalState.Was);
  }

  isApproved(approval: Approval): boolean {
    return !this.wasApproved(approval) && FlagUtils.hasFlag(approval.State, ApprovalState.Approved);
  }

  isDenied(approval: Approval): boolean {
    return !this.wasApproved(approval) && FlagUtils.hasFlag(approval.State, ApprovalState.Denied);
  }

  /** Whether the step waits for nothing but the user's approval. */
  IsUserApprovalOnlyInput(taskInputs: readonly TaskUIData[]): boolean {
    return taskInputs.length === 1 && Boolean(taskInputs[0]?.UIKey?.includes('UserApprovalTask'));
  }

  hasApprovalCondition(branches: readonly WFBranch[]): boolean {
    return branches.some(({ Condition }) => /IsApproved|IsDenied/.test(Condition ?? ''));
  }

  /** Whether a package asks for another number of approvals than its type. */
  doesApprovalsRequiredDiffer(): boolean {
    const { PackageType } = this.PackagePackage.PackageTypePackage;
    return (
      !PackageType.Id || this.PackagePackage.ApprovalsRequired !== PackageType.ApprovalsRequired
    );
  }

  effectivePermissions(): SecurityPermission | undefined {
    return this.isPackageGetPackage()
      ? this.PackagePackage.EffectivePermissions
      : this.DocumentPackage.Document.EffectivePermissions;
  }

  canI(permission: SecurityPermission): boolean {
    return Utilities.checkSP(this.effectivePermissions(), permission);
  }

  hasFormPart(): boolean {
    return this.ciHasFormPart(this.DocumentPackage.ContentItems);
  }

  isFormComplete(): boolean {
    return this.ciIsFormComplete(this.DocumentPackage.ContentItems);
  }

  ciHasFormPart(items: readonly ContentItem[]): boolean {
    return items.some((item) => item.FormPartId);
  }

  /** Whether the items hold parts of a form, and all of them are complete. */
  ciIsFormComplete(items: readonly ContentItem[]): boolean {
    return this.ciHasFormPart(items) && items.every((item) => !item.FormPartId || item.Complete);
  }

  editingFormPart(): boolean {
    return (
      this.canI(SecurityPermission.Modify) &&
      this.canI(SecurityPermission.Modify_Content) &&
      this.inFormEdit &&
      this.hasFormPart() &&
      !this.isFormComplete()
    );
  }

  getPagesPerContentItem(item: ContentItem | null | undefined): Page[] {
    return item?.Id
      ? this.DocumentPackage.Pages.filter((page) => page.ContentItemId === item.Id)
      : [];
  }

  /** The page that the user reads, or the first one of a file that is shown itself. */
  getViewedPage(): Page | undefined {
    const item = this.DocumentPackage.ContentItems[this.getCurrentPage() - 1];
    return this.getPagesPerContentItem(item)[this.pageViewed - 1];
  }

  /** Counts the pages once; a part of a form counts as one page when it is being edited. */
  getNumPages(asSinglePage = false): PageCount {
    return asSinglePage
      ? (this.numPagesPerContentItemAsSinglePage ??= this.countPages(true))
      : (this.numPagesPerContentItem ??= this.countPages(false));
  }

  /** The last item that the viewer steps to: files of a native or image view, else pages. */
  getMaxPage(asSinglePage = false): number {
    const stepsThroughFiles =
      this.viewerType === ViewerType.Native || this.viewerType === ViewerType.Image;
    return stepsThroughFiles
      ? this.DocumentPackage.ContentItems.length
      : this.getNumPages(asSinglePage).pages || 1;
  }

  getCurrentPage(): number {
    this.currentPage ||= this.DocumentPackage.Document.StartPage || 1;
    return toRange(this.currentPage, this.getMaxPage());
  }

  setCurrentPage(page: number): void {
    this.currentPage = toRange(page, this.getNumPages().pages);
  }

  /** The place of the shown item among all pages, those that parts of a form hide included. */
  getActualPage(): number {
    const current = this.currentPage || this.getCurrentPage();
    const { numFormPartPagesRemoved } = this.getNumPages(this.editingFormPart());
    const hidden = numFormPartPagesRemoved
      .slice(0, current - 1)
      .reduce((sum, pages) => sum + Math.max(pages, 0), 0);
    return toRange(current + hidden, this.getMaxPage());
  }

  private countPages(asSinglePage: boolean): PageCount {
    const count: PageCount = { numPagesPerContentItem: [], numFormPartPagesRemoved: [], pages: 0 };
    for (const item of this.DocumentPackage.ContentItems) {
      let { length } = this.getPagesPerContentItem(item);
      if (asSinglePage && item.FormPartId) {
        count.numFormPartPagesRemoved.push(length - 1);
        length = 1;
      }
      count.numPagesPerContentItem.push(length);
      count.pages += length || 1;
    }
    return count;
  }
}

function toRange(page: number, last: number): number {
  return ValidationUtils.textRangeCheck(1, last, page) ?? 1;
}
