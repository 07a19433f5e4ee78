import { readableText } from '@client/data/conversions/date-text';
import { tryParse } from '@client/data/conversions/json';
import type { TaskUIData } from '@client/data/records/workflow-records';
import { toAnswer, toEditorValue } from './prompt-answers';
import type { UserPromptTaskFields } from './prompt-answers';

/** The tasks that this client can do. The server's keys contain these names. */
export enum WorkflowTasks {
  DisplayMessageTask = 'DisplayMessageTask',
  UserPromptTask = 'UserPromptTask',
  UserApprovalTask = 'UserApprovalTask',
}

interface TaskSettings {
  Type?: UserPromptTaskFields;
  UserPromptString?: string;
  IsRequired?: boolean;
  IsPINRequired?: boolean;
}

const emptyAnswers: readonly unknown[] = [undefined, null, '', '{}', false, 0];

/** A task of the step at which a document waits, with what the user answers. */
export class WorkflowTaskEntry {
  /** Nothing for a task that needs another program. */
  readonly kind?: WorkflowTasks;
  readonly settings: TaskSettings;
  /** What the editor shows. */
  value: unknown;
  /** Whether the answer was missing when the user wanted to submit. */
  isRequiredFailed = false;
  /** Whether the editor holds a text that it can't read; the answer is still the former one. */
  isUnreadable = false;
  /** Whether the user has answered what hasn't been sent yet. */
  isAnswered = false;
  /** Whether the answer is on its way: what is typed now would get lost. */
  isSent = false;

  constructor(public taskData: TaskUIData) {
    const { Data, Settings, UIKey } = taskData;
    this.kind = Object.values(WorkflowTasks).find((kind) => UIKey?.includes(kind));
    this.settings = tryParse<TaskSettings>(Settings) || {};
    this.value = toEditorValue(this.settings.Type, Data);
  }

  answer(value: unknown): void {
    this.value = value;
    this.taskData.Data = toAnswer(value);
    this.isAnswered = true;
    this.isRequiredFailed = false;
  }

  /** Whether this is the same task as one that the server sends anew. */
  matches({ Settings, TaskId }: TaskUIData): boolean {
    return this.taskData.TaskId === TaskId && this.taskData.Settings === Settings;
  }

  /** Takes the task as the server has it now, but for what the user has answered since. */
  update(taskData: TaskUIData): this {
    if (this.isAnswered) {
      taskData.Data = this.taskData.Data;
    } else if (readableText(taskData.Data) !== readableText(this.taskData.Data)) {
      this.value = toEditorValue(this.settings.Type, taskData.Data);
    }
    this.taskData = taskData;
    this.isRequiredFailed &&= this.isMissing;
    return this;
  }

  /** Whether the answer can be sent. The task is marked when it needs one and has none. */
  check(): boolean {
    this.isRequiredFailed = this.isMissing;
    return !this.isRequiredFailed && !this.isUnreadable;
  }

  private get isMissing(): boolean {
    return this.settings.IsRequired === true && emptyAnswers.includes(this.taskData.Data);
  }
}

/** The answers of a step as one text. That of an approval is an object, all others are texts. */
export function writeInputs(tasks: readonly WorkflowTaskEntry[]): string {
  const members = tasks.map(({ kind, taskData: { Data, TaskId } }) => {
    const answer = readableText(Data);
    const isObject = kind === WorkflowTasks.UserApprovalTask;
    return `"${TaskId}" : ${isObject ? answer || '{}' : JSON.stringify(answer)}`;
  });
  return `{${members.join(',')}}`;
}
