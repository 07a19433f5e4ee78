/*
 * Exercises the approval service against real view models and a real data store, while the server
 * proxies, the shell, the toast port and the event service are mocks. Tests build a document or
 * package with certain approvals, open the panel through `decide` and press its OK handler, then
 * look at what was sent, shown and broadcast. One table instead renders the buttons and compares
 * the actions they emit. The answers are mostly synchronous observables, so a decision has run its
 * course when `decide` returns. All tests share the mocks, which is why they are reset before each
 * one.
 */
import { TestBed } from '@angular/core/testing';
import { defer, of } from 'rxjs';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { ApprovalActions } from '@client/data/constants/approval-actions';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { ApprovalState as State, WorkflowState } from '@client/data/enums/workflow-enums';
import { VyrEventService } from '@client/data/event-service';
import { DocumentService } from '@client/data/proxies/document-service';
import { PackageWorksSvc } from '@client/data/proxies/package-works-svc';
import { WorkflowService } from '@client/data/proxies/workflow-service';
import { User } from '@client/data/records/session-records';
import { DataStoreService } from '@client/data/store/data-store-service';
import { ViewerDataModel } from '@client/data/viewer-data-model';
import { OpenDocument } from '@client/viewer/open-document';
import { ApprovalButtons } from './approval-buttons';
import { MyApprovalService } from './my-approval-service';
import type { ApprovalAction, MyApprovalViewModel } from './my-approval-view-model';

const { Approve, Deny, RecallApproval, RecallDenial } = ApprovalActions;

describe('MyApprovalService', () => {
  const decideDocument = vi.fn();
  const decidePackage = vi.fn();
  const pushSlidePanel = vi.fn();
  const showToast = vi.fn();
  const broadcast = vi.fn();
  const getWFDocumentData = vi.fn();

  beforeEach(() => {
    // Without this, `lastCall` in `decide` could find the panel of an earlier test, and the toast
    // counts would add up.
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [
        { provide: DocumentService, useValue: { setCurrentUserApproval: decideDocument } },
        { provide: PackageWorksSvc, useValue: { setCurrentUserApproval: decidePackage } },
        { provide: WorkflowService, useValue: { getWFDocumentData } },
        { provide: OxShellService, useValue: { pushSlidePanel, collapseSlidingPanel: vi.fn() } },
        { provide: OX_TOAST_PORT, useValue: { show: showToast } },
        { provide: OpenDocument, useValue: { isReady: true } },
        { provide: VyrEventService, useValue: { broadcast } },
      ],
    });
    // The approvals of `me` are the user's own from here on. The store can be injected only once
    // the testing module is configured, as the first `inject` closes the configuration.
    TestBed.inject(DataStoreService).setData(DataStoreKeys.CurrentUser, new User({ Id: 'me' }));
  });

  // The denial of another user stands first in each document, so code that took just the first
  // entry would be caught: with no states at all, "Approve" must still offer an approval.
  function documentWith(states: readonly State[], workflow = {}): ViewerDataModel {
    const Approvals = [
      { UserId: 'other', State: State.Denied },
      ...states.map((state) => ({ UserId: 'me', State: state })),
    ];
    const Version = { Id: 'version' };
    return new ViewerDataModel({
      DocumentPackage: { Version, Approvals, WFDocumentDataPackage: workflow },
    });
  }

  /** Opens the panel and agrees. */
  function decide(action: ApprovalAction, data: ViewerDataModel): string | undefined {
    TestBed.inject(MyApprovalService).open(action, data);
    // The last call counts, because a test may decide twice. If no panel was opened, there is no
    // model: nothing is confirmed, and the title is undefined.
    const model = pushSlidePanel.mock.lastCall?.[1] as OxSlidingPanelModel | undefined;
    model?.onOkHandler?.();
    return model?.title;
  }

  /** What users read then, by the title of the panel. */
  const notices: Record<string, string> = {
    Approve: 'Approved.',
    Deny: 'Denied.',
    Recall: 'Changes were saved',
    '': 'nothing to recall',
  };

  // Each row has the user's own entries, the action, the title of the panel and the state that is
  // sent. An action whose decision already stands turns into a recall: `Approved` with `Approve`
  // sends `None`. Entries such as `WasApproved` don't stand, so a recall of one opens no panel,
  // and the last two columns stay undefined.
  it.each<[State[], ApprovalAction, string | undefined, State?]>([
    [[], Approve, 'Approve', State.Approved],
    [[State.Requested], Deny, 'Deny', State.Denied],
    [[State.Approved], Approve, 'Recall', State.None],
    [[State.Approved], RecallApproval, 'Recall', State.None],
    [[State.Approved], Deny, 'Deny', State.Denied],
    [[State.Denied], Deny, 'Recall', State.None],
    [[State.WasDenied, State.Approved], RecallApproval, 'Recall', State.None],
    [[State.WasApproved, State.Requested], Approve, 'Approve', State.Approved],
    [[State.WasApproved], RecallApproval, undefined],
    [[State.Approved], RecallDenial, undefined],
    [[], RecallApproval, undefined],
  ])('for entries of the states %o, "%s" offers %s', (states, action, title, sent) => {
    decideDocument.mockReturnValue(of([]));
    expect(decide(action, documentWith(states))).toBe(title);
    expect(decideDocument.mock.lastCall?.[0].State).toBe(sent);
    // Matching the whole list of calls also proves that there was exactly one notice. Without a
    // panel, the empty key picks the text for a pointless recall.
    expect(showToast.mock.calls).toMatchObject([
      [{ message: expect.stringContaining(notices[title ?? '']) }],
    ]);
  });

  // The buttons keep their places, and only the one whose decision stands changes: with
  // `Requested` and `Approved`, the first reads "Recall" and emits `RecallApproval`, while "Deny"
  // stays. The last column is what `findDecision` returns, undefined if nothing stands.
  it.each<[State[], texts: string[], actions: ApprovalAction[], standing?: string]>([
    [[], ['Approve', 'Deny'], [Approve, Deny]],
    [[State.Requested], ['Approve', 'Deny'], [Approve, Deny]],
    [[State.WasApproved], ['Approve', 'Deny'], [Approve, Deny]],
    [[State.Requested, State.Approved], ['Recall', 'Deny'], [RecallApproval, Deny], 'Approved'],
    [[State.WasApproved, State.Denied], ['Approve', 'Recall'], [Approve, RecallDenial], 'Denied'],
  ])(
    'for entries of the states %o, there are the buttons %o',
    (states, texts, actions, standing) => {
      const data = documentWith(states);
      expect(TestBed.inject(MyApprovalService).findDecision(data)).toBe(standing);
      const fixture = TestBed.createComponent(ApprovalButtons);
      fixture.componentRef.setInput('bulkViewerDataPackage', data);
      const chosen: ApprovalAction[] = [];
      // Has to come before the clicks, since an output doesn't repeat what it emitted earlier.
      fixture.componentInstance.decide.subscribe((action) => chosen.push(action));
      fixture.detectChanges();
      const buttons = [...(fixture.nativeElement as HTMLElement).querySelectorAll('button')];
      buttons.forEach((button) => button.click());
      expect(buttons.map(({ textContent }) => textContent.trim())).toEqual(texts);
      expect(chosen).toEqual(actions);
    },
  );

  describe('in a workflow that has moved on', () => {
    const { AtUIAction, Terminated } = WorkflowState;
    // The document keeps its id `wf` at both steps, so only the step, its tasks or branches and
    // its state tell them apart.
    const stepAt = (CurrentStepId: string, more: object = {}, state = AtUIAction) => ({
      WFDocument: { Id: 'wf', CurrentStepId, State: state },
      ...more,
    });
    // The approval stands beside another task, so that it must be found among several.
    const task = { TaskUIData: [{ UIKey: 'UserPromptTask' }, { UIKey: 'UserApprovalTask' }] };
    // `defer` calls this at each subscription, so it counts the decisions that really go out, not
    // the requests that are merely prepared.
    const sending = vi.fn(() => of([]));
    const condition = { WFBranches: [{ Condition: 'IsDenied' }] };

    // `seen` is the step at which the panel was opened, `present` what the server tells
    // afterwards. The decision is held back as soon as one of the two asks for it. A branch with a
    // condition asks as much as a task does, but not at a step that is `Terminated`: that row has
    // the same condition as the one before it, and is sent.
    it.each<[string, seen: object, present: object | null, isSent: boolean]>([
      ['neither step asks for a decision', stepAt('1'), stepAt('2'), true],
      ['the step that was seen asks for one', stepAt('1', task), stepAt('2'), false],
      ['the present step asks for one', stepAt('1'), stepAt('2', task), false],
      ['the present step goes by one', stepAt('1'), stepAt('2', condition), false],
      ['the present step is its last', stepAt('1'), stepAt('2', condition, Terminated), true],
      ['the document has left it', stepAt('1'), null, true],
      ['the document has left a step that asks', stepAt('1', condition), null, false],
    ])('where %s, it sends a decision or tells', (_, seen, present, isSent) => {
      // A document that has left its workflow is answered by a null result.
      getWFDocumentData.mockReturnValue(of(present ?? { Result: null }));
      decideDocument.mockReturnValue(defer(sending));
      decide(Approve, documentWith([], seen));
      expect(sending).toHaveBeenCalledTimes(isSent ? 1 : 0);
      const text = isSent ? 'Approved.' : 'This workflow has changed meanwhile';
      expect(showToast.mock.calls).toMatchObject([[{ message: expect.stringContaining(text) }]]);
    });
  });

  it('takes over the new approvals before it tells others', () => {
    // The branch makes the workflow go by the decision, which is why `RefreshWorkflow` is expected
    // first.
    const workflow = {
      WFDocument: { State: WorkflowState.AtUIAction },
      WFBranches: [{ Condition: 'IsApproved' }],
    };
    const data = documentWith([], workflow);
    const Approvals = [{ UserId: 'me', State: State.Approved }];
    decideDocument.mockReturnValue(of([{ Id: 'set', NumberRequired: 2, Approvals }]));
    // The check runs within each broadcast. After `decide` it would pass even if the events had
    // gone out before the approvals were taken over.
    broadcast.mockImplementation(() => {
      expect(data.DocumentPackage).toMatchObject({ Approvals, ApprovalsRequired: 2 });
    });
    decide(Approve, data);
    const events = ['RefreshWorkflow', 'RefreshMetaViewer', 'RefreshViewer', 'RefreshGridResult'];
    expect(broadcast.mock.calls.map(([event]) => event)).toEqual(events);
    // The lists of ids go in pairs: a document without a package has null in the place of the
    // package.
    expect(decideDocument).toHaveBeenCalledWith({
      State: State.Approved,
      Reason: undefined,
      VersionIds: ['version'],
      PackageIds: [null],
    });

    // Empties the list of events, so that the next comparison sees those of the recall alone.
    broadcast.mockReset();
    // Relies on the approval that the first decision has put into `data`; without it there would
    // be nothing to recall. A recall doesn't broadcast `RefreshWorkflow`.
    decide(RecallApproval, data);
    expect(broadcast.mock.calls.map(([event]) => event)).toEqual(events.slice(1));
  });

  it('reports a refusal, and keeps what the package had and the user wrote', () => {
    const Approvals = [{ UserId: 'me', State: State.Denied }];
    const PackagePackage = { Package: { Id: 'package' }, Approvals };
    // With a package and no document, the decision goes to the other proxy, and null stands for
    // the version.
    const data = new ViewerDataModel({ DocumentPackage: null, PackagePackage });
    decidePackage.mockReturnValue(of({ Result: false }));
    decide(Approve, data);
    expect(decidePackage.mock.lastCall?.[0]).toMatchObject({
      VersionIds: [null],
      PackageIds: ['package'],
    });
    expect(data.PackagePackage.Approvals).toMatchObject(Approvals);
    expect(showToast).toHaveBeenCalledOnce();
    expect(broadcast).not.toHaveBeenCalled();

    const { data: refused } = pushSlidePanel.mock.lastCall![1] as { data: MyApprovalViewModel };
    // Does what typing into the panel would do.
    refused.reason = 'All is well';
    // Only a cancelable event records `preventDefault`, by which the page asks before it drops the
    // unsent reason.
    const reload = new Event('beforeunload', { cancelable: true });
    window.dispatchEvent(reload);
    expect(reload.defaultPrevented).toBe(true);
    decide(Approve, data);
    // `decide` types nothing, so the reason must have been carried over from the refused attempt.
    expect(decidePackage.mock.lastCall![0].Reason).toBe('All is well');
  });
});
