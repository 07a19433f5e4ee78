import { columnOf, fieldNamed } from './fields.ts';
import { emptyId, idOf } from './ids.ts';
import { userId } from './people.ts';

const operators = { equals: 1, greaterThanOrEqualTo: 5 };
const savedByUser = 0;
const recent = 1;

export type SavedSearch = ReturnType<typeof createSearch>;

interface Plan {
  name: string;
  text?: string;
  /** The field and the least value it must have, or the exact one. */
  criterion?: { field: string; type: string; operator: number; value: string };
  kind: number;
}

const plans: Plan[] = [
  {
    name: 'Unpaid invoices',
    criterion: { field: 'Paid', type: 'Boolean', operator: operators.equals, value: 'False' },
    kind: savedByUser,
  },
  {
    name: 'Large invoices',
    criterion: {
      field: 'Net Amount',
      type: 'Decimal',
      operator: operators.greaterThanOrEqualTo,
      value: '5000',
    },
    kind: savedByUser,
  },
  { name: 'Harbour Hotel Group', text: '"Harbour Hotel Group"', kind: savedByUser },
  { name: 'oak*', text: 'oak*', kind: recent },
  { name: 'brightwell*', text: 'brightwell*', kind: recent },
  { name: 'contract*', text: 'contract*', kind: recent },
];

function createSearch(plan: Plan, index: number, now: Date) {
  const { criterion } = plan;
  return {
    Id: idOf('savedSearch', index + 1),
    UserId: userId('Anna Keller'),
    Name: plan.name,
    IncludeFolders: false,
    IncludeInboxes: false,
    IncludeDocuments: true,
    IncludePackages: false,
    Category: null,
    ContentTypeId: emptyId,
    InboxId: emptyId,
    FolderId: emptyId,
    MaxRows: 25,
    TextCriteria: plan.text ?? '',
    SortBy: 'modified',
    SortOrder: 'desc',
    PredefinedSearch: 0,
    Columns: null,
    SavedSearchType: plan.kind,
    EntryDate: new Date(now.getTime() - index * 86_400_000),
    FieldedCriteria: criterion
      ? [
          {
            DatabaseField: columnOf(fieldNamed(criterion.field)),
            SearchOperator: criterion.operator,
            Exclude: false,
            DatabaseFieldValue: criterion.value,
            Has: [],
            Type: criterion.type,
            Concatenation: 1,
            GroupConcatenation: 1,
            GroupId: '',
          },
        ]
      : [],
  };
}

/** What the sample user has kept or looked for lately. */
export function createSavedSearches(now: Date): SavedSearch[] {
  return plans.map((plan, index) => createSearch(plan, index, now));
}
