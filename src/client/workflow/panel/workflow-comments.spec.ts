/*
 * Plays the server by hand: each comment gets a `Subject` as its answer, so the test decides when
 * it is added, refused or still on its way. It goes through one long sequence, in which each part
 * builds on the texts left by the one before.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxSessionScope } from '@platform/session/session-scope';
import { ViewerDataModel } from '@client/data/viewer-data-model';
import { HistoryService } from '../history/history-service';
import { WorkflowComments } from './workflow-comments';

function documentInWorkflow(Id: string): ViewerDataModel {
  return new ViewerDataModel({
    DocumentPackage: { WFDocumentDataPackage: { WFDocument: { Id } } },
  });
}

describe('WorkflowComments', () => {
  it('keeps each comment for its document and user until the server has it', () => {
    const answers: Subject<unknown>[] = [];
    const sent: string[] = [];
    // `answers` and `sent` grow together, so an index means the same comment in both.
    const addToChat = (_data: ViewerDataModel, text: string) => {
      sent.push(text);
      const answer = new Subject<unknown>();
      answers.push(answer);
      return answer;
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: HistoryService, useValue: { addToChat } },
        { provide: OX_TOAST_PORT, useValue: { show: vi.fn() } },
      ],
    });
    const scope = TestBed.inject(OxSessionScope);
    scope.serve('ana');
    const comments = TestBed.inject(WorkflowComments);
    const [one, other] = ['one', 'other'].map(documentInWorkflow);

    comments.write(one, 'first');
    comments.send(one);
    comments.write(one, 'second');
    comments.send(one);
    comments.write(one, 'third');
    comments.write(other, 'elsewhere');
    expect(sent).toEqual(['first']);
    answers[0].next('<p>first</p>');
    // The next comment waits for completion; a value alone would not let it go.
    answers[0].complete();
    expect(sent).toEqual(['first', 'second']);
    answers[1].next({ Result: false });
    answers[1].complete();
    // The refused "second" comes back in front of "third", which was written meanwhile.
    expect([one, other].map((data) => comments.read(data))).toEqual(['second third', 'elsewhere']);

    comments.send(one);
    comments.write(one, 'fourth');
    comments.send(one);
    // At the change of user, "second third" is on its way and "fourth" waits. Both are dropped,
    // and the late refusal must not bring anything back for the new user.
    scope.serve('ben');
    answers[2].next({ Result: false });
    answers[2].complete();
    expect([one, other].map((data) => comments.read(data))).toEqual(['', '']);
    expect(sent).toHaveLength(3);
  });
});
