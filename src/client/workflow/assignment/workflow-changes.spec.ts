/*
 * Runs WorkflowChanges against plain mock objects and reads from their calls what was sent, told
 * and shown. A test fills a dialog model, sets what the operation answers and calls `run`. Answers
 * made with `of` arrive synchronously, so the expectations can follow at once. The mocks and the
 * router's address are shared by the tests and set anew before each. Data store and preferences
 * aren't replaced, and one test puts its open document into the real store.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Subject, defer, of } from 'rxjs';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { RetrieveEvents, ViewerEvents } from '@client/data/client-events';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { EntityType } from '@client/data/enums/entity-enums';
import { VyrEventService } from '@client/data/event-service';
import { WorkflowService } from '@client/data/proxies/workflow-service';
import { SearchRequest } from '@client/data/records/search-records';
import { WFDocument } from '@client/data/records/workflow-records';
import { SearchGridResultService } from '@client/data/results/search-grid-result-service';
import { DataStoreService } from '@client/data/store/data-store-service';
import { ViewerDataModel } from '@client/data/viewer-data-model';
import { AssignWorkflowDialogModel } from './assign-workflow-dialog-model';
import type { WorkflowDialogData, WorkflowDialogName } from './assign-workflow-dialog-model';
import { WorkflowChanges } from './workflow-changes';

describe('WorkflowChanges', () => {
  const broadcast = vi.fn();
  const showToast = vi.fn();
  const showSelectedItems = vi.fn();
  // The address is a plain field because `run` reads it before sending and again when the answer
  // comes; assigning to it plays a user who goes elsewhere.
  const router = { url: '/retrieve', navigateByUrl: vi.fn() };
  const operations = {
    assignWorkflow: vi.fn(),
    changeAssignee: vi.fn(),
    resetWorkflows: vi.fn(),
    terminateWorkflows: vi.fn(),
    RemoveItemsFromWorkflow: vi.fn(),
    BatchAssignWorkflow: vi.fn(),
    BatchResetWorkflow: vi.fn(),
    getWFDocumentData: vi.fn(),
  };

  beforeEach(() => {
    // The reset takes return values away along with the recorded calls, so the router needs its
    // promise again: the way to the queue calls `then` on it. The address is put back because a
    // test changes it.
    vi.resetAllMocks();
    router.url = '/retrieve';
    router.navigateByUrl.mockResolvedValue(true);
    TestBed.configureTestingModule({
      providers: [
        { provide: WorkflowService, useValue: operations },
        { provide: VyrEventService, useValue: { broadcast } },
        { provide: OX_TOAST_PORT, useValue: { show: showToast } },
        { provide: SearchGridResultService, useValue: { showSelectedItems } },
        { provide: Router, useValue: router },
      ],
    });
  });

  // One workflow id is there by default, so the check for something to act on lets the dialog
  // pass. What a test hands over is spread last and replaces the defaults. `addActNone` keeps an
  // assignment from leading anywhere unless a test sets another option.
  function dialogFor(eventName: WorkflowDialogName, data: Partial<WorkflowDialogData> = {}) {
    const ids = { wfDocIds: ['wf'], versionIds: [], packageIds: [] };
    return new AssignWorkflowDialogModel({ eventName, ...ids, ...data }, 'addActNone');
  }

  // Each row names the event, the operation it must reach and the fields its request must hold. A
  // box set to false is sent as false, as with `ClearChat`, while the untouched one leaves
  // `Record` undefined.
  it.each<[WorkflowDialogName, keyof typeof operations, object]>([
    [RetrieveEvents.ChangeAssignee, 'changeAssignee', { Id: 'role', AssigneeId: 'role' }],
    [RetrieveEvents.RestartWorkFlow, 'resetWorkflows', { ClearChat: false, Record: undefined }],
    [RetrieveEvents.TerminateWorkflow, 'terminateWorkflows', {}],
    [ViewerEvents.RemoveFromWorkFlow, 'RemoveItemsFromWorkflow', {}],
  ])('%s sends %s, and tells of it unless it is refused', (eventName, operation, request) => {
    const changes = TestBed.inject(WorkflowChanges);
    const { RefreshWorkflow } = ViewerEvents;
    const dialog = dialogFor(eventName, { viewerEvent: RefreshWorkflow });
    Object.assign(dialog, { selectedUserGroup: 'role', removeChatHistoryEnabled: false });
    // A `Result` of false is a refusal: one toast, and no broadcast to anybody.
    operations[operation].mockReturnValue(of({ Result: false }));
    changes.run(dialog);
    expect([broadcast, showToast].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);

    // Many operations answer nothing when they succeed.
    operations[operation].mockReturnValue(of({ Result: null }));
    changes.run(dialog);
    expect(operations[operation].mock.lastCall![0]).toMatchObject({
      WFDocumentIds: ['wf'],
      ...request,
    });
    // The refused run added nothing here, so both calls come from the second run. The order
    // counts: first the viewer, with the dialog as payload, then the lists.
    expect(broadcast.mock.calls).toEqual([
      [RefreshWorkflow, dialog],
      [RetrieveEvents.RefreshGridResult],
    ]);

    // Without workflow ids `run` stops before sending, so the count stays at the two calls made
    // above.
    changes.run(dialogFor(eventName, { wfDocIds: [] }));
    expect(operations[operation]).toHaveBeenCalledTimes(2);
  });

  it('gives nobody a step that the user has not seen', () => {
    const seen = new WFDocument({ Id: 'wf', CurrentStepId: '1' });
    const dialog = dialogFor(ViewerEvents.ChangeAssignee, { seen });
    // The operation is called to build the request even if the request is then held back. Only a
    // function that runs on subscription shows whether it was really sent.
    const send = vi.fn(() => of({ Result: null }));
    operations.changeAssignee.mockReturnValue(defer(send));
    // The user saw step 1. In the first round the server reports step 2, so nothing may go out; in
    // the second it reports 1 and the change is sent. The check at the head of the loop judges the
    // first round when the second begins.
    for (const CurrentStepId of ['2', '1']) {
      expect(send).not.toHaveBeenCalled();
      operations.getWFDocumentData.mockReturnValue(of({ WFDocument: { Id: 'wf', CurrentStepId } }));
      TestBed.inject(WorkflowChanges).run(dialog);
    }
    expect(send).toHaveBeenCalledOnce();
  });

  it('lets who takes the open document over go on before it comes anew', () => {
    const open = new ViewerDataModel();
    Object.assign(open.getWFDocument(), { Id: 'wf', AssigneeId: 'Anna' });
    TestBed.inject(DataStoreService).setData(DataStoreKeys.ViewerData, open);
    // This is a separate object from the open document, so the new assignee found at the end must
    // have been written to the one in the store.
    const seen = new WFDocument({ Id: 'wf', AssigneeId: 'Anna' });
    const dialog = dialogFor(ViewerEvents.ChangeAssignee, { seen });
    dialog.selectedUserGroup = 'me';
    operations.getWFDocumentData.mockReturnValue(of({ WFDocument: seen }));
    operations.changeAssignee.mockReturnValue(of({ Result: null }));
    TestBed.inject(WorkflowChanges).run(dialog);
    expect(open.getWFDocument().AssigneeId).toBe('me');
  });

  it('changes all that the search has found, and nothing outside its folder', () => {
    const request = new SearchRequest({
      TextCriteria: 'oak',
      FolderId: 'folder',
      IncludeSubFolders: true,
      InboxId: 'inbox',
      ContentTypeId: 'type',
      ContainerName: 'Invoices',
      IncludePackages: true,
      SaveAsRecent: true,
      MaxRows: 500,
    });
    // With `search` set, the batch operation is used. The total of 568 must replace the 500 rows
    // that the list had asked for.
    const dialog = dialogFor(RetrieveEvents.BatchChangeWf, { search: { request, total: 568 } });
    dialog.selectedWorkflow = 'workflow';
    operations.BatchAssignWorkflow.mockReturnValue(of(true));
    TestBed.inject(WorkflowChanges).run(dialog);
    expect(operations.BatchAssignWorkflow.mock.lastCall![0]).toMatchObject({
      TextCriteria: 'oak',
      FolderId: 'folder',
      IncludeSubFolders: true,
      InboxId: 'inbox',
      ContentTypeId: 'type',
      ContainerName: undefined,
      IncludePackages: false,
      SaveAsRecent: false,
      MaxRows: 568,
      FieldedCriteria: [{ Concatenation: 1, GroupConcatenation: 1 }],
      Action: { WorkflowId: 'workflow', ReplaceWorkflow: true },
    });
  });

  it('leads on after an assignment, but not who has gone elsewhere', () => {
    const changes = TestBed.inject(WorkflowChanges);
    // No viewer event is set and a version id is given; the selected items are shown only under
    // both conditions.
    const dialog = dialogFor(RetrieveEvents.AssignWorkflow, { versionIds: ['version'] });
    operations.assignWorkflow.mockReturnValue(of(true));
    dialog.additionalActionOption = 'addActViewQueue';
    changes.run(dialog);
    expect(router.navigateByUrl).toHaveBeenCalledExactlyOnceWith('/workflow');
    dialog.additionalActionOption = 'addActViewItems';
    changes.run(dialog);
    const version = { id: 'version', type: EntityType.DocumentVersion };
    expect(showSelectedItems).toHaveBeenCalledExactlyOnceWith([version]);

    // The subject holds the answer back, so the address can change between sending and answering.
    // The call counted at the end is still the one from the run before.
    const answer = new Subject();
    operations.assignWorkflow.mockReturnValue(answer);
    changes.run(dialog);
    router.url = '/home';
    answer.next(true);
    expect(showSelectedItems).toHaveBeenCalledOnce();
  });
});
