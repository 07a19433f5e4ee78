/*
 * Builds the sample company's documents as plain nested objects from papers, which bring the
 * title, field values, files and age in days. createDocuments numbers the papers by their place in
 * one joined list, and createDocument derives ids, sizes, priority and approval outcomes from that
 * number n, so the same order gives the same numbers again. Workflow, inbox, folder and classes
 * are looked up in the lists of other modules. markChanged later alters such an object in place
 * and moves its stamp forward.
 */
import { decide, requestApproval, type Approval } from './approvals.ts';
import { createArchive } from './archive.ts';
import { contentTypes } from './content-types.ts';
import { createEnvelopes } from './envelopes.ts';
import { createFieldValue } from './field-values.ts';
import { fieldNamed } from './fields.ts';
import { emptyId, idOf } from './ids.ts';
import { createOffers } from './offers.ts';
import { createPackageLinks } from './packages.ts';
import { createPapers, type Paper } from './paperwork.ts';
import { userId } from './people.ts';
import { permission, slim } from './permissions.ts';
import { byName, folders, freezes, inboxes, recordCategories, securityClasses } from './places.ts';
import { readingMatter } from './reading-matter.ts';
import { createWorkflowDocument, stepOf, type WorkflowDocument } from './workflow-documents.ts';
import { asksForApproval, workflows, type Workflow } from './workflows.ts';

const documentStates = { draft: 0, published: 128 };
/**
 * Only a paper with isRendered set to exactly false gets formatNotSupported; one that leaves it
 * out counts as imaged.
 */
const imageStates = { imaged: 1, formatNotSupported: 3 };

/** A document in the shape in which a viewer gets it. */
export type StoredDocument = ReturnType<typeof createDocument>;

/** A change stamp: tenths of microseconds since the year 1, which is too long for a number. */
function ticksOf(date: Date): bigint {
  // With a last part that shows who can't keep all digits.
  return BigInt(date.getTime()) * 10_000n + 621_355_968_000_004_567n;
}

/** The decisions that its workflow asks for at the current step, or has got at the end. */
function createApprovals(workflow: Workflow, document: WorkflowDocument, n: number): Approval[] {
  // While the workflow still runs, only the current step matters: it yields an open request dated
  // from the assignment, or nothing if that step asks for no approval.
  if (!document.Completed) {
    const step = stepOf(workflow, document.CurrentStepId);
    return asksForApproval(step) ? requestApproval([], step.AssigneeId, document.AssignedOn) : [];
  }
  // Every 17th number is a refusal, so a finished document 34 is denied and 35 is approved. The
  // outcome holds for all approvers of the document alike.
  const isDenied = n % 17 === 0;
  return workflow.Steps.filter(asksForApproval).flatMap(({ AssigneeId }) =>
    decide(
      [],
      { Id: AssigneeId, RoleMembership: [] },
      isDenied ? 'denied' : 'approved',
      isDenied ? 'The price is not the agreed one.' : '',
      document.Completed!,
    ),
  );
}

/** The nth document of the company. Some have never been changed. */
export function createDocument(paper: Paper, n: number, created: Date, changed: Date | null) {
  // A paper with an id of its own keeps it wherever it stands in the list, while the version id
  // still follows n.
  const id = paper.id ?? idOf('document', n);
  const versionId = idOf('version', n);
  // The main file comes first and so gets index 0, which also becomes its PageOrder.
  const files = [{ fileName: paper.fileName, pages: paper.pages }, ...(paper.moreFiles ?? [])];
  // Leaves room for 100 files per document: the second file of document 12 gets number 1201. Index
  // 100 would run into the numbers of document 13. Field values are numbered in the same way, and
  // pages with room for 1000.
  const fileId = (index: number) => idOf('contentItem', n * 100 + index);
  const type = byName(contentTypes, paper.contentType);
  // Version and files get the creation date if nothing was changed, whereas Document.ModifiedOn
  // stays null then.
  const modified = changed ?? created;
  const author = userId(paper.author);
  const workflowId = paper.workflowId || type.DefaultWorkflowId;
  // An id that matches no workflow is no error: the document then gets the empty workflow id, a
  // null WFDocument and no approvals.
  const workflow = workflows.find((candidate) => candidate.Id === workflowId);
  const ids = { Id: idOf('workflowDocument', n), EntityId: id, VersionId: versionId };
  const workflowDocument = workflow
    ? createWorkflowDocument(workflow, ids, n, paper, created)
    : null;
  // Looks at all steps, not just the current one, and leads to an ApprovalsRequired of 1 however
  // many steps ask.
  const needsApproval = workflow?.Steps.some(asksForApproval);
  // Age decides below whether this is used: the inbox counts for paper younger than 40 days, the
  // folder for paper from 10 days on, so a document of 20 days can have both.
  const inbox = inboxes.find((candidate) => candidate.Id === type.DefaultInboxId);
  const folder = paper.folder && byName(folders, paper.folder);

  // A field with a list of values becomes one field value per entry, all numbered in one run.
  // Length only varies with n: document 10 has 48,000 + 79,190 = 127,190. PageNumber starts again
  // in each file while TruePageNumber runs on, so files of two and one pages give 1, 2, 1 and 1,
  // 2, 3. The record category and security class of the content type must exist in their lists, or
  // reading Name throws.
  return {
    Document: {
      Id: id,
      ContentTypeId: type.Id,
      ContentTypeName: type.Name,
      StartPage: 1,
      CreatedOn: created,
      ModifiedOn: changed,
      AccessedOn: modified,
      CutoffDate: null as Date | null,
      RecordCategoryId: type.DefaultRecordCategoryId,
      RecordCategoryName: recordCategories.find(
        (category) => category.Id === type.DefaultRecordCategoryId,
      )!.Name,
      Deleted: false,
      SecurityClassId: type.SecurityClassId,
      SecurityClassName: securityClasses.find(
        (securityClass) => securityClass.Id === type.SecurityClassId,
      )!.Name,
      IsTemporary: false,
      EffectivePermissions: permission.full,
    },
    Version: {
      Id: versionId,
      DocumentId: id,
      Title: paper.title,
      Keywords: paper.keywords,
      Status: paper.isDraft ? documentStates.draft : documentStates.published,
      CreatedOn: created,
      ModifiedOn: modified,
      AccessedOn: modified,
      CreatedBy: author,
      ModifiedBy: author,
      Priority: n % 12 === 0 ? 2 : 1,
      DueDate: paper.daysAgo < 30 ? new Date(created.getTime() + 14 * 86_400_000) : null,
      ApprovalSetId: idOf('approvalSet', n),
      Major: 1,
      Minor: 0,
      CustomFieldValues: Object.entries(paper.values)
        .flatMap(([name, value]) => [value].flat().map((single) => ({ name, value: single })))
        .map(({ name, value }, index) =>
          createFieldValue(idOf('fieldValue', n * 100 + index), versionId, fieldNamed(name), value),
        ),
    },
    ContentItems: files.map(({ fileName }, index) => ({
      Id: fileId(index),
      FileName: fileName,
      Length: 48_000 + ((n * 7919) % 900_000),
      PageOrder: index,
      CreatedOn: created,
      ModifiedOn: modified,
      AccessedOn: modified,
      CreatedBy: author,
      ModifiedBy: author,
      ImageState: paper.isRendered === false ? imageStates.formatNotSupported : imageStates.imaged,
      // Photographs come without a secure date.
      ...(fileName.endsWith('.jpg')
        ? { CertimoStatus: 'NotPresent', SecureDate: null }
        : { CertimoStatus: 'Valid', SecureDate: created }),
    })),
    Pages: files
      .flatMap(({ pages }, index) =>
        pages.map((lines, place) => ({ lines, place, fileId: fileId(index) })),
      )
      .map((page, index) => ({
        Id: idOf('page', n * 1000 + index),
        ContentItemId: page.fileId,
        PageNumber: page.place + 1,
        TruePageNumber: index + 1,
        Rotation: 0,
        RezX: 200,
        RezY: 200,
        Text: page.lines.join('\n'),
      })),
    ModifiedTicks: ticksOf(modified),
    VersionStateInfo: {
      DocumentId: id,
      VersionCount: 1,
      LatestVersionId: versionId,
      PublishedVersionId: paper.isDraft ? null : versionId,
      DraftVersionId: paper.isDraft ? versionId : null,
      DraftOwnerId: paper.isDraft ? author : null,
      DraftOwnerName: paper.isDraft ? paper.author : null,
    },
    Packages: createPackageLinks(type.Id, Object.values(paper.values)),
    // New paper waits in an inbox until somebody has filed it.
    Inbox: inbox && paper.daysAgo < 40 ? slim(inbox) : null,
    Folders: folder && paper.daysAgo >= 10 ? [slim(folder)] : [],
    FreezeIds: freezes
      .filter((freeze) => freeze.Name === `Claim against ${paper.values['Supplier']}`)
      .map((freeze) => freeze.Id),
    ApprovalsRequired: needsApproval ? 1 : 0,
    Approvals: workflowDocument ? createApprovals(workflow!, workflowDocument, n) : [],
    WorkflowId: workflow?.Id ?? emptyId,
    WFDocument: workflowDocument,
    SigPackages: createEnvelopes(paper.envelopes ?? [], versionId, paper.title, n, created),
  };
}

/** Notes who has changed a document, which gives it another stamp. */
export function markChanged(stored: StoredDocument, userId: string): void {
  const now = new Date();
  const ticks = ticksOf(now);
  // The dates of the content items stay as they are; only the document and its version count as
  // changed.
  stored.Document.ModifiedOn = now;
  stored.Version.ModifiedOn = now;
  // The parameter hides the imported function of the same name, so the caller passes the id
  // itself.
  stored.Version.ModifiedBy = userId;
  // The stamp has to grow with each change, but the clock only counts milliseconds. A second
  // change within the same one would give the same ticks, ending in 4567, and so gets 4568
  // instead.
  stored.ModifiedTicks = ticks > stored.ModifiedTicks ? ticks : stored.ModifiedTicks + 1n;
}

/** The papers of the last two years, and as many from the archive as make up the count. */
export function createDocuments(count: number, now: Date): StoredDocument[] {
  const papers = createPapers(now);
  const offers = createOffers(now);
  const others = papers.length + offers.length + readingMatter.length;
  // The archive stands in the middle, so another count shifts the numbers of the offers and the
  // reading matter behind it.
  return [...papers, ...createArchive(count - others, now), ...offers, ...readingMatter].map(
    (paper, index) => {
      const n = index + 1;
      // Paper 73 is created 1 + 3 = 4 hours before its full days are reckoned back, and changed 23
      // minutes later. As a change follows within 49 minutes and creation lies at least an hour
      // back, none falls after now unless daysAgo is negative. Papers 50, 100 and so on stay
      // unchanged.
      const created = now.getTime() - paper.daysAgo * 86_400_000 - (1 + (n % 10)) * 3_600_000;
      const changed = n % 50 ? new Date(created + (n % 50) * 60_000) : null;
      return createDocument(paper, n, new Date(created), changed);
    },
  );
}
