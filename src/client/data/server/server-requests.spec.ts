/*
 * Compares how a question and a change treat overlapping, failing and abandoned requests. Steps
 * written as text drive either class through follow, which returns all that was heard plus the
 * final busy state as one line. The last test covers the failure text that load leaves behind.
 */
import {
  EnvironmentInjector,
  createEnvironmentInjector,
  runInInjectionContext,
} from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject, of, throwError } from 'rxjs';
import type { Observable } from 'rxjs';
import { GlobalErrorHandler } from '@client/data/log/global-error-handler';
import { ServerChange, ServerQuestion } from './server-requests';

/** What a screen hears while the steps happen, and whether it still waits at the end. */
function follow(Request: typeof ServerQuestion | typeof ServerChange, steps: string): string {
  // An injector of its own stands for the screen, so destroying it ends the request's surroundings
  // without touching the test's injector.
  const screen = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
  const heard: string[] = [];
  const hear = (text: string) => heard.push(text);
  const request = runInInjectionContext(screen, () => new Request(hear));
  const answers: Record<string, Subject<string>> = { A: new Subject(), B: new Subject() };
  const actions: Record<string, (name: string) => void> = {
    send: (name) => {
      const answer = answers[name];
      const sent = request instanceof ServerQuestion ? request.ask(answer) : request.run(answer);
      // The busy state must be cleared before the caller hears the answer, or the text gains 'too
      // early' and the comparison fails. Failures arrive through the hear function given to the
      // constructor, as this subscription handles none.
      sent.subscribe((text) => hear(request.isBusy ? `${text} too early` : text));
    },
    answer: (name) => {
      answers[name].next(name);
      answers[name].complete();
    },
    fail: (name) => answers[name].error(new Error(`no ${name}`)),
    leave: () => screen.destroy(),
  };
  for (const step of steps.split(', ')) {
    const [action, name] = step.split(' ');
    actions[action](name);
  }
  return [...heard, request.isBusy ? 'waits' : 'rests'].join(', ');
}

describe('ServerQuestion and ServerChange', () => {
  beforeEach(() => {
    const extractMessage = ({ message }: Error) => message;
    TestBed.configureTestingModule({
      providers: [{ provide: GlobalErrorHandler, useValue: { extractMessage } }],
    });
  });

  // A second question replaces the first, so only B counts; a second change is ignored while A
  // runs. Leaving drops a question's answer, but a change is still heard.
  it.each([
    ['send A, send B, answer A', 'waits', 'A, rests'],
    ['send A, send B, answer B', 'B, rests', 'waits'],
    ['send A, fail A, send B, answer B', 'no A, B, rests', 'no A, B, rests'],
    ['send A, leave, answer A', 'rests', 'A, rests'],
  ])('%s: a question %s; a change %s', (steps, question, change) => {
    expect(follow(ServerQuestion, steps)).toBe(question);
    expect(follow(ServerChange, steps)).toBe(change);
  });

  it('tells why there is nothing to show until it is there', () => {
    const question = TestBed.runInInjectionContext(() => new ServerQuestion());
    const answers = [throwError(() => new Error('Not today.')), of({ Result: false }), of('rows')];
    // One question serves all three answers, so the last one also shows that success clears an
    // earlier failure. They arrive during subscribe, which lets failure be read right after it.
    const failures = answers.map((answer) => {
      question.load(answer as Observable<unknown>).subscribe();
      return question.failure;
    });
    expect(failures).toEqual(['Not today.', 'An error has occurred.', '']);
  });
});
