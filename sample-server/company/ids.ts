// Two hexadecimal digits tell what an id belongs to, which helps when reading a log.
const prefixes = {
  user: 'a1',
  role: 'a2',
  contentType: 'b1',
  customField: 'b2',
  fieldGroup: 'b3',
  fieldGroupEntry: 'b4',
  securityClass: 'c1',
  recordCategory: 'c2',
  inbox: 'c3',
  folder: 'c4',
  freeze: 'c5',
  document: 'd1',
  version: 'd2',
  contentItem: 'd3',
  page: 'd4',
  fieldValue: 'd5',
  approvalSet: 'd6',
  approval: 'd7',
  comment: 'd8',
  workflow: 'e1',
  workflowStep: 'e2',
  workflowDocument: 'e3',
  workflowTask: 'e4',
  workflowBranch: 'e5',
  packageType: 'f1',
  packageSlot: 'f2',
  package: 'fd',
  submissionType: 'f3',
  formTemplate: 'f4',
  formSet: 'f5',
  formSetSlot: 'f6',
  dataLink: 'f7',
  scanSettings: 'f8',
  savedSearch: 'f9',
  instance: 'fa',
  customList: 'fb',
  libraryAction: 'fc',
  envelope: '91',
  recipient: '92',
};

export const emptyId = '00000000-0000-0000-0000-000000000000';

/** The id of the nth thing of a kind; the same in every run. */
export function idOf(kind: keyof typeof prefixes, n: number): string {
  return `${prefixes[kind]}000000-0000-4000-8000-${String(n).padStart(12, '0')}`;
}
