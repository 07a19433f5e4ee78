/*
 * Checks what a `ViewerDataModel` works out from its packages: page counts and positions, the kind
 * of entity, permissions, workflow and approval states. Most tests build a small document with
 * `documentOf` and then set fields such as `viewerType` or `State` directly, before they ask the
 * model.
 */
import { FlagUtils } from '@client/data/conversions/flag-utils';
import { ViewerType } from '@client/data/enums/document-enums';
import { SecurityPermission } from '@client/data/enums/entity-enums';
import { ApprovalState, WorkflowState } from '@client/data/enums/workflow-enums';
import { Approval } from '@client/data/records/approval-records';
import { ViewerDataModel } from '@client/data/viewer-data-model';

interface Item {
  pages: number;
  form?: boolean;
}

/** A document whose files hold these numbers of pages. */
function documentOf(items: Item[], StartPage?: number): ViewerDataModel {
  // Editing a form needs both `Modify` and `Modify_Content`, so the document grants everything.
  const EffectivePermissions = SecurityPermission.Full;
  return new ViewerDataModel({
    DocumentPackage: {
      Document: { Id: 'document', StartPage, EffectivePermissions },
      ContentItems: items.map(({ form }, Id) => ({
        Id: `${Id}`,
        FormPartId: form ? 'part' : null,
      })),
      Pages: items.flatMap(({ pages }, id) => Array(pages).fill({ ContentItemId: `${id}` })),
    },
  });
}

describe('ViewerDataModel', () => {
  it('counts a file without pages as one page', () => {
    const model = documentOf([{ pages: 2 }, { pages: 0 }, { pages: 5 }]);

    expect(model.getNumPages().pages).toBe(8);
    expect(model.getNumPages(true).pages).toBe(8);
  });

  it('keeps the page within what the viewer steps through', () => {
    const model = documentOf([{ pages: 4 }, { pages: 2 }], 9);

    // The start page 9 stays in `currentPage` and is narrowed on each read: to 6 for the 4 + 2
    // pages here, then to 2 for the two files of an image view.
    model.viewerType = ViewerType.ImagePreview;
    expect(model.getCurrentPage()).toBe(6);
    model.viewerType = ViewerType.Image;
    expect(model.getCurrentPage()).toBe(2);
    model.setCurrentPage(-1);
    expect(model.currentPage).toBe(1);
    expect(documentOf([], 0).getCurrentPage()).toBe(1);
  });

  it('finds the true page behind the parts of a form that is being edited', () => {
    const model = documentOf([{ pages: 4, form: true }, { pages: 2 }]);
    Object.assign(model, { viewerType: ViewerType.FormEdit, inFormEdit: true, currentPage: 2 });

    expect(model.getNumPages(true)).toEqual({
      numPagesPerContentItem: [1, 2],
      numFormPartPagesRemoved: [3],
      pages: 3,
    });
    // Item 2 follows the form, which hides 3 of its 4 pages, so its true place is 2 + 3 = 5,
    // within the 6 pages of the full count.
    expect(model.getActualPage()).toBe(5);

    model.DocumentPackage.ContentItems[0].Complete = true;
    expect(model.editingFormPart()).toBe(false);
  });

  it('tells a package from a document by what the answer held', () => {
    const document = documentOf([]);
    const EffectivePermissions = SecurityPermission.View;
    // The null must end up as an empty document package, because the model reads `Document.Id` and
    // `Version.Id` from it to rule out a document.
    const model = new ViewerDataModel({
      DocumentPackage: null,
      PackagePackage: { Package: { Id: 'package' }, EffectivePermissions },
    });

    expect([document.isPackageGetPackage(), document.getEntity()]).toEqual([
      false,
      document.DocumentPackage,
    ]);
    expect([model.getEntity(), model.entityId()]).toEqual([model.PackagePackage, 'package']);
    expect(model.canI(SecurityPermission.View)).toBe(true);
    expect(model.canI(SecurityPermission.Modify)).toBe(false);
  });

  it('counts an entity in no workflow as active, and as not complete', () => {
    const model = documentOf([]);

    expect(model.isInWorkflow(true)).toBe(true);
    expect(model.isInWorkflow(false, true)).toBe(false);
    model.getWFDocument().State = WorkflowState.Complete;
    // The first answer turns false because the complete state carries the `Inactive` flag too.
    expect([model.isInWorkflow(true), model.isInWorkflow(false, true)]).toEqual([false, true]);
  });

  // States are combined flags: `FromGroup` beside `Approved` doesn't hide the approval, while a
  // decision that was taken back counts neither as approved nor as denied.
  it.each([
    [FlagUtils.or(ApprovalState.Approved, ApprovalState.FromGroup), true, false],
    [ApprovalState.WasApproved, false, false],
    [ApprovalState.Denied, false, true],
    [undefined, false, false],
  ])('reads the approval state %s', (State, approved, denied) => {
    const model = documentOf([]);
    const approval = new Approval({ State });

    expect([model.isApproved(approval), model.isDenied(approval)]).toEqual([approved, denied]);
  });
});
