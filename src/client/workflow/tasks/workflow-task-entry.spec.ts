import { textToJSDate } from '@client/data/conversions/date-text';
import { TaskUIData } from '@client/data/records/workflow-records';
import { WorkflowTaskEntry, writeInputs } from './workflow-task-entry';

function createTask(Type: string, Data: unknown, settings = {}): WorkflowTaskEntry {
  const Settings = JSON.stringify({ Type, ...settings });
  return new WorkflowTaskEntry(
    new TaskUIData({ TaskId: 'a', UIKey: 'UserPromptTask', Settings, Data }),
  );
}

describe('WorkflowTaskEntry', () => {
  const dateText = '2027-03-05T14:30:00.123Z';
  const march5 = new Date(2027, 2, 5, 14, 30);

  it.each<[type: string, data: unknown, shown: unknown, sent: string]>([
    ['Boolean', true, true, 'true'],
    ['Boolean', 'true', true, 'true'],
    ['Date', '3/5/2027, 2:30:00 PM', march5, '3/5/2027, 2:30:00 PM'],
    ['DateTime', 'soon', null, 'soon'],
    ['Integer', 'many', null, 'many'],
    ['Long', '9007199254740993', '9007199254740993', '9007199254740993'],
    ['Decimal', undefined, null, ''],
    ['String', 'a "b" \\', 'a "b" \\', 'a "b" \\'],
    ['String', textToJSDate(dateText), dateText, dateText],
    ['String', textToJSDate('/Date(0)/'), '1970-01-01T00:00:00Z', '1970-01-01T00:00:00Z'],
  ])('shows %s with %o as %o, and sends the same', (type, data, shown, sent) => {
    const task = createTask(type, data);
    expect(task.value).toEqual(shown);
    expect(JSON.parse(writeInputs([task]))).toEqual({ a: sent });
  });

  it('sends answers in one form, and keeps them when the server sends the task anew', () => {
    const task = createTask('Date', null, { IsRequired: true });
    expect(task.check()).toBe(false);
    task.answer(march5);
    task.update(new TaskUIData({ ...task.taskData, Data: 'old' }));
    expect([task.check(), task.value]).toEqual([true, march5]);
    expect(writeInputs([task])).toBe('{"a" : "3/5/2027, 2:30:00 PM"}');
    task.answer(null);
    expect(task.check()).toBe(false);
    expect(task.update(new TaskUIData(task.taskData)).isRequiredFailed).toBe(true);

    const approval = new TaskUIData({ TaskId: 'b', UIKey: 'UserApprovalTask', Data: '{"c":1}' });
    const inputs = writeInputs([task, new WorkflowTaskEntry(approval)]);
    expect(inputs).toBe('{"a" : "","b" : {"c":1}}');
  });
});
