/*
 * Checks that a change goes out only while the document stands where its user saw it. The mocked
 * workflow service says where it stands now, and the notices show whether the user was told
 * instead. Sources such as a subject stand for the change itself, so each test decides when it
 * answers, fails or ends. The session scope is the real one, which lets a test switch users.
 */
import { HttpRequest } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Subject, defer, of, throwError } from 'rxjs';
import { OxSessionScope } from '@platform/session/session-scope';
import { WorkflowState } from '@client/data/enums/workflow-enums';
import { VyrEventService } from '@client/data/event-service';
import { Notices } from '@client/data/notices';
import { WorkflowService } from '@client/data/proxies/workflow-service';
import { WFDocument } from '@client/data/records/workflow-records';
import { OverridableException } from '@client/data/server/overridable-exception';
import { StepChanges } from './step-changes';

describe('StepChanges', () => {
  const getWFDocumentData = vi.fn();
  const GetWFDocumentByVersion = vi.fn();
  const show = vi.fn();
  const place = { Id: 'id', State: WorkflowState.AtUIAction, CurrentStepId: '1', AssigneeId: 'me' };
  const seen = new WFDocument(place);
  // Sets what the next look at the server finds: the place that was seen, with some fields
  // replaced. The look happens on subscribing, so a test may move the document between two
  // changes.
  const standAt = (changes: object) =>
    getWFDocumentData.mockReturnValue(of({ WFDocument: { ...place, ...changes } }));
  let changes: StepChanges;

  beforeEach(() => {
    // Wipes calls and answers of the mocks, which all tests share. The default place must
    // therefore be set after it.
    vi.resetAllMocks();
    standAt({});
    TestBed.configureTestingModule({
      providers: [
        { provide: WorkflowService, useValue: { getWFDocumentData, GetWFDocumentByVersion } },
        { provide: Notices, useValue: { show } },
        { provide: VyrEventService, useValue: { broadcast: vi.fn() } },
      ],
    });
    changes = TestBed.inject(StepChanges);
  });

  // The last number is how often the change's answer arrives. An action that the seen document
  // lacks counts as an empty text, so '2' differs from it and nothing is sent.
  it.each([
    ['where it was seen', {}, 1],
    ['at the next step', { CurrentStepId: '2' }, 0],
    ['at the next action of its step', { CurrentActionId: '2' }, 0],
    ['at its end', { State: WorkflowState.Terminated }, 0],
    ["in somebody else's hands", { AssigneeId: 'David' }, 0],
  ])('with the document %s, sends or tells', (_, now, sent) => {
    standAt(now);
    const received = vi.fn();
    changes.make(of('done'), seen).subscribe(received);
    expect(received).toHaveBeenCalledTimes(sent);
    // Either the answer arrives or the user is told: 1 sent means 0 notices, 0 sent means 1.
    expect(show).toHaveBeenCalledTimes(1 - sent);
    expect(changes.isRunning(seen)).toBe(false);
  });

  it('tells that the workflow is gone, also where the server knows it no longer', () => {
    const observer = { next: vi.fn(), error: vi.fn() };
    const submit = () =>
      changes
        .make(of('done'), new WFDocument({ ...place, VersionId: 'version' }))
        .subscribe(observer);
    // First case: the server answers, but with no document. Its empty fields differ from the seen
    // ones, which counts as having moved.
    getWFDocumentData.mockReturnValue(of({ Result: null }));
    submit();
    const failure = { error: { Message: 'Nothing has this id.' } };
    getWFDocumentData.mockReturnValue(throwError(() => failure));
    // Second case: the id is refused, and the version leads to no document either. That ends in a
    // notice, not in an error.
    GetWFDocumentByVersion.mockReturnValue(of({ Result: null }));
    submit();
    expect(show).toHaveBeenCalledTimes(2);
    expect(observer.error).not.toHaveBeenCalled();

    // Third case: the version leads to the same id, so the document still exists and the refusal
    // had another cause. The first failure is then passed on.
    GetWFDocumentByVersion.mockReturnValue(of(place));
    submit();
    expect(observer.error).toHaveBeenCalledExactlyOnceWith(failure);
    expect(observer.next).not.toHaveBeenCalled();
  });

  it('drops a change that waits when another user takes over', () => {
    const first = new Subject<string>();
    const second = vi.fn(() => of('done'));
    const scope = TestBed.inject(OxSessionScope);
    scope.serve('ann');
    changes.make(first, seen).subscribe({ error: () => undefined });
    // The deferred function is called only when the change is subscribed to, so its calls show
    // whether the waiting change ever had its turn.
    changes.make(defer(second), seen).subscribe();
    // The end of the first change would normally start the second. Here it comes after the user
    // change, when nobody may be waiting any more.
    scope.afterUserChange(() => first.error(new Error('Ended.')));
    scope.serve('bob');
    expect(second).not.toHaveBeenCalled();
  });

  it('lets a second change wait for the first, and look anew', () => {
    const first = new Subject();
    const second = vi.fn();
    changes.make(first, seen).subscribe();
    changes.make(of('done'), seen).subscribe(second);
    // The first change has already looked and found step 1. Only the second, whose look comes
    // after the first has completed, meets step 2.
    standAt({ CurrentStepId: '2' });
    first.complete();
    expect(second).not.toHaveBeenCalled();
    expect(show).toHaveBeenCalledOnce();
  });

  it('looks again before it overrides an objection', () => {
    const send = vi.fn(() => of());
    const request = new HttpRequest('GET', '');
    const offer = vi.fn();
    const error = { Message: 'Frozen.' } as never;
    const objection = new OverridableException(error, request, send, offer);
    const [failed, received] = [vi.fn(), vi.fn()];
    changes
      .make(
        throwError(() => ({ error: objection })),
        seen,
      )
      .subscribe(received);
    expect(offer).toHaveBeenCalledOnce();
    standAt({ CurrentStepId: '2' });
    // The guard that was put on the objection looks at the server before resending. Its error
    // reaches this subscriber directly, as only the outer method turns it into a notice.
    objection.overrideException().subscribe({ error: failed });
    expect(failed).toHaveBeenCalledOnce();
    expect(send).not.toHaveBeenCalled();
    standAt({});
    objection.overrideException().subscribe();
    expect(send).toHaveBeenCalledOnce();
    // The answer to the insisting goes to whoever asked for the change at first.
    objection.answer.next('done');
    expect(received).toHaveBeenCalledExactlyOnceWith('done');
  });
});
