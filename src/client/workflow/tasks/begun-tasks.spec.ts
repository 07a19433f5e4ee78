/*
 * Uses the real map together with the real register of unsent work, so the test also proves that
 * the map reports its answers there.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { UnsentWork } from '@client/shell/unsent-work';
import { BegunTasks } from './begun-tasks';
import type { WorkflowTaskEntry } from './workflow-task-entry';

describe('BegunTasks', () => {
  it('keeps the answers to other documents when one goes on in its workflow', () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideRouter([])] });
    const begunTasks = TestBed.inject(BegunTasks);
    const answered = [{ isAnswered: true } as WorkflowTaskEntry];
    begunTasks.set('7 first', answered);
    begunTasks.set('77 first', answered);
    // The space after the id decides: '77 first' starts with '7' but not with '7 ', so only '7
    // first' goes.
    begunTasks.leaveOtherSteps('7 second', '7');
    expect([...begunTasks.keys()]).toEqual(['77 first']);
    expect(TestBed.inject(UnsentWork).isThere).toBe(true);
    begunTasks.leaveOtherSteps('77 second', '77');
    expect(TestBed.inject(UnsentWork).isThere).toBe(false);
  });
});
