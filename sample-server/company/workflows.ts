/*
 * Builds the sample workflows once, when the module loads, from short plans in which steps refer
 * to each other by position. The mapping turns those positions into ids, so that a branch carries
 * the id and name of the step it leads to, or the empty id when it ends the workflow. Ids are
 * computed from places in the lists, so the order of plans, steps, tasks and branches is part of
 * the data. A reduced list for choices is derived from the finished workflows.
 */
import { emptyId, idOf } from './ids.ts';
import { roleId, userId } from './people.ts';
import { named, slim, type Named } from './permissions.ts';

/**
 * Both flags are single, different bits, so adding them, as Second Opinion does, gives the same as
 * a bitwise or: a workflow that takes both kinds.
 */
const documentVersion = 67108864;
const packageEntity = 32768;

/** Something a user has to do before a document leaves its step. */
export interface Task {
  /**
   * Unique across the workflows, not just within a step, since the inputs of a document are kept
   * by task id.
   */
  TaskId: string;
  /** Clients can't do a print task; its users need a desktop program. */
  UIKey: 'DisplayMessageTask' | 'UserPromptTask' | 'UserApprovalTask' | 'PrintTask';
  /** A JSON text. */
  Settings: string;
}

export interface Branch {
  Id: string;
  StepId: string;
  /**
   * Counts from 1 in the order of the plan.
   */
  Sequence: number;
  Label: string;
  /** Which decision leads here; any when empty. */
  Condition: '' | 'IsApproved' | 'IsDenied';
  DestinationStepId: string;
  /**
   * Copied from the destination for display; empty when the branch ends the workflow.
   */
  DestinationStepName: string;
  IsEnabled: boolean;
}

export interface Step {
  Id: string;
  Name: string;
  /** A user or a role. */
  AssigneeId: string;
  /**
   * May be empty, as for Collect papers, where only a branch has to be chosen.
   */
  Tasks: Task[];
  /** Each leads to another step or, with the empty id, out of the workflow. */
  Branches: Branch[];
}

export interface Workflow extends Named {
  HideFromFilter: boolean;
  /** Kinds of things that the workflow takes, as flags. */
  EntityRequirement: number;
  /**
   * Must not be empty: a document starts at the first step, and stepOf falls back to it for an
   * unknown id.
   */
  Steps: Step[];
}

/**
 * A step in short form. Settings are plain objects here and become JSON texts later. A branch that
 * ends the workflow but has a condition needs undefined in the middle, as in 'Pay', because the
 * condition is the third item.
 */
interface StepPlan {
  name: string;
  assignee: string;
  tasks: [Task['UIKey'], object][];
  /** Labels with the position of the next step; none ends the workflow. */
  branches: [label: string, next?: number, condition?: Branch['Condition']][];
}

/**
 * Add new plans at the end: one put in between would shift the ids of all workflows after it, with
 * their steps, tasks and branches. Positions in branches count from 0 within the same plan, so
 * moving a step means adjusting the branches that point to it.
 */
const plans: { name: string; takes: number; hidden?: boolean; steps: StepPlan[] }[] = [
  {
    name: 'Invoice Approval',
    takes: documentVersion,
    steps: [
      {
        name: 'Check invoice',
        assignee: roleId('Accounts'),
        tasks: [
          [
            'UserPromptTask',
            { Type: 'String', UserPromptString: 'Who ordered this?', IsRequired: true },
          ],
        ],
        branches: [['Correct', 1], ['Send back']],
      },
      {
        name: 'Approve payment',
        assignee: userId('Anna Keller'),
        tasks: [
          [
            'UserApprovalTask',
            { UserPromptString: 'May this be paid?', IsPINRequired: true, IsRequired: true },
          ],
          [
            'UserPromptTask',
            { Type: 'String', UserPromptString: 'Note for the bank', IsRequired: false },
          ],
          ['UserPromptTask', { Type: 'Date', UserPromptString: 'Pay on', IsRequired: true }],
        ],
        branches: [
          ['Pay', undefined, 'IsApproved'],
          ['Ask again', 0, 'IsDenied'],
        ],
      },
    ],
  },
  {
    name: 'Contract Review',
    takes: documentVersion,
    steps: [
      {
        name: 'Review terms',
        assignee: userId('Anna Keller'),
        tasks: [
          [
            'DisplayMessageTask',
            { UserPromptString: 'Compare the prices with the current list.', IsRequired: false },
          ],
          [
            'UserPromptTask',
            { Type: 'Boolean', UserPromptString: 'Terms are our own', IsRequired: false },
          ],
        ],
        branches: [['Ready to sign', 1]],
      },
      {
        name: 'Sign',
        assignee: userId('Olivia Hart'),
        tasks: [['UserApprovalTask', { UserPromptString: 'Sign the contract?', IsRequired: true }]],
        branches: [
          ['Signed', undefined, 'IsApproved'],
          ['Back to review', 0, 'IsDenied'],
        ],
      },
    ],
  },
  {
    name: 'Goods Receipt',
    takes: documentVersion,
    steps: [
      {
        name: 'Count pallets',
        assignee: roleId('Warehouse'),
        tasks: [
          ['UserPromptTask', { Type: 'Integer', UserPromptString: 'Pallets', IsRequired: true }],
        ],
        branches: [['Complete'], ['Something is missing']],
      },
    ],
  },
  {
    name: 'New Employee',
    takes: packageEntity,
    steps: [
      {
        name: 'Collect papers',
        assignee: roleId('Human Resources'),
        tasks: [],
        branches: [['All there']],
      },
    ],
  },
  {
    name: 'Second Opinion',
    takes: documentVersion + packageEntity,
    steps: [
      {
        name: 'Give an opinion',
        assignee: roleId('Management'),
        tasks: [
          ['UserPromptTask', { Type: 'String', UserPromptString: 'Opinion', IsRequired: true }],
        ],
        branches: [['Done']],
      },
    ],
  },
  {
    name: 'Nightly Filing',
    takes: documentVersion,
    hidden: true,
    steps: [
      {
        name: 'File',
        assignee: roleId('Everyone'),
        tasks: [['PrintTask', { IsRequired: false }]],
        branches: [['Filed']],
      },
    ],
  },
  {
    name: 'Supplier Check',
    takes: documentVersion,
    steps: [
      {
        name: 'Find the address',
        assignee: userId('Lukas Brandt'),
        tasks: [
          [
            'UserPromptTask',
            { Type: 'String', UserPromptString: 'Where is the sawmill?', IsRequired: true },
          ],
        ],
        branches: [['Found', 1]],
      },
      {
        name: 'Read the terms',
        assignee: userId('Lukas Brandt'),
        tasks: [
          [
            'DisplayMessageTask',
            { UserPromptString: 'Without a discount we need a second offer.', IsRequired: false },
          ],
        ],
        branches: [['Read', 2]],
      },
      {
        name: 'Leave a remark',
        assignee: userId('Lukas Brandt'),
        tasks: [
          ['UserPromptTask', { Type: 'String', UserPromptString: 'Remark', IsRequired: false }],
        ],
        branches: [['Go on', 3]],
      },
      {
        name: 'Approve the supplier',
        assignee: userId('Lukas Brandt'),
        tasks: [['UserApprovalTask', { UserPromptString: 'May we buy there?', IsRequired: true }]],
        branches: [
          ['Yes', 4, 'IsApproved'],
          ['No', undefined, 'IsDenied'],
        ],
      },
      {
        name: 'Approve the credit',
        assignee: userId('Lukas Brandt'),
        tasks: [
          ['UserApprovalTask', { UserPromptString: 'May we pay in advance?', IsRequired: true }],
        ],
        branches: [
          ['Yes', undefined, 'IsApproved'],
          ['No', undefined, 'IsDenied'],
        ],
      },
    ],
  },
];

/**
 * The next position is compared with undefined because 0 is a real destination: 'Ask again' leads
 * back to the first step, while 'Send back' has no position and gets the empty id. A position
 * beyond the steps of its plan makes the lookup of the name throw while the module loads.
 */
export const workflows: Workflow[] = plans.map((plan, workflowIndex) => {
  // Called for the step itself and for both ends of its branches, so the same index has to give
  // the same id each time. The first workflow has the numbers 10 and 11, the seventh 70 to 74. An
  // eleventh step would run into the next workflow's numbers, since 10 + 10 is 20. Tasks and
  // branches have the same limit of ten per step: the third task of 'Approve payment' is 100 + 10
  // + 2 = 112.
  const stepId = (index: number) => idOf('workflowStep', (workflowIndex + 1) * 10 + index);
  return {
    ...named(idOf('workflow', workflowIndex + 1), plan.name),
    HideFromFilter: plan.hidden ?? false,
    EntityRequirement: plan.takes,
    Steps: plan.steps.map((step, index) => ({
      Id: stepId(index),
      Name: step.name,
      AssigneeId: step.assignee,
      Tasks: step.tasks.map(([UIKey, settings], taskIndex) => ({
        TaskId: idOf('workflowTask', (workflowIndex + 1) * 100 + index * 10 + taskIndex),
        UIKey,
        Settings: JSON.stringify(settings),
      })),
      Branches: step.branches.map(([Label, next, Condition = ''], branchIndex) => ({
        Id: idOf('workflowBranch', (workflowIndex + 1) * 100 + index * 10 + branchIndex),
        StepId: stepId(index),
        Sequence: branchIndex + 1,
        Label,
        Condition,
        DestinationStepId: next === undefined ? emptyId : stepId(next),
        DestinationStepName: next === undefined ? '' : plan.steps[next]!.name,
        IsEnabled: true,
      })),
    })),
  };
});

/**
 * One approval task among others is enough, whether it is required or not. Entering such a step,
 * or changing its assignee, requests an approval from the assignee.
 */
export function asksForApproval({ Tasks }: Step): boolean {
  return Tasks.some((task) => task.UIKey === 'UserApprovalTask');
}

/** The workflows as lists of choices hold them. */
export const slimWorkflows = workflows.map((workflow) => ({
  ...slim(workflow),
  HideFromFilter: workflow.HideFromFilter,
  EntityRequirement: workflow.EntityRequirement,
}));
