import { databaseFields } from './fields.ts';
import { emptyId, idOf } from './ids.ts';
import { userId } from './people.ts';

/** Who has kept a search: its user by name, or the server among the latest ones. */
export const savedSearchTypes = { userDefined: 0, recent: 1 };

/** The operators of conditions by the numbers under which they travel. */
export const searchOperators = {
  Equals: 1,
  Contains: 2,
  HasNoValue: 4,
  GreaterThanOrEqualTo: 5,
  LessThanOrEqualTo: 6,
  Between: 7,
  Before: 8,
  After: 9,
  Today: 10,
  Yesterday: 11,
  LastSevenDays: 12,
  LastThirtyDays: 13,
  Month: 14,
  Year: 15,
  DoesNotEqual: 16,
} as const;

/** A condition on one field, as it travels. */
export interface FieldedCriterion {
  DatabaseField?: string;
  SearchOperator?: number;
  DatabaseFieldValue?: unknown;
  /** Name of the field's data type. */
  Type?: string;
  /** How the condition joins those before it. */
  Concatenation?: number;
}

/** All members that a condition can have. */
export const criterionMembers = [
  'DatabaseField',
  'DatabaseFieldOperator',
  'SearchOperator',
  'Exclude',
  'DatabaseFieldValue',
  'Has',
  'Type',
  'Concatenation',
  'GroupConcatenation',
  'GroupId',
];

/** What a kept search says when nothing else was chosen. */
const emptySearch = {
  Name: '',
  IncludeFolders: false,
  IncludeInboxes: false,
  IncludeDocuments: false,
  IncludePackages: false,
  Category: '',
  ContentTypeId: emptyId,
  InboxId: emptyId,
  FolderId: emptyId,
  MaxRows: 25,
  TextCriteria: '',
  SortBy: 'modified',
  SortOrder: 'desc',
  PredefinedSearch: 0,
  /** A JSON text. */
  Columns: null as string | null,
  FieldedCriteria: [] as FieldedCriterion[],
};

export type SearchContent = typeof emptySearch;

export interface SavedSearch extends SearchContent {
  Id: string;
  UserId: string;
  SavedSearchType: number;
  EntryDate: Date;
}

/** What is kept of a search. All other members are ignored. */
export function contentOf(search: Partial<SearchContent>): SearchContent {
  const members = Object.entries(emptySearch).map(([name, value]) => [
    name,
    search[name as keyof SearchContent] ?? value,
  ]);
  return Object.fromEntries(members);
}

type Plan = Partial<SearchContent> & { Name: string };

function criterion(
  fieldName: string,
  operator: keyof typeof searchOperators,
  value: string,
): FieldedCriterion {
  const { ActualName, Type } = databaseFields.find((field) => field.DisplayName === fieldName)!;
  return {
    DatabaseField: ActualName,
    SearchOperator: searchOperators[operator],
    DatabaseFieldValue: value,
    Type,
    Concatenation: 1,
  };
}

function plansOf(dayBefore: (days: number) => string): { kept: Plan[]; recent: Plan[] } {
  const lastQuarter = `${dayBefore(90)} - ${dayBefore(0)}`;
  return {
    kept: [
      { Name: 'Unpaid invoices', FieldedCriteria: [criterion('Paid', 'Equals', 'False')] },
      {
        Name: 'Large invoices',
        FieldedCriteria: [criterion('Net Amount', 'GreaterThanOrEqualTo', '5000')],
      },
      { Name: 'Harbour Hotel Group', TextCriteria: '"Harbour Hotel Group"' },
      { Name: 'New this month', FieldedCriteria: [criterion('Created', 'After', dayBefore(30))] },
      {
        Name: 'Invoices of three months',
        FieldedCriteria: [criterion('Invoice Date', 'Between', lastQuarter)],
      },
    ],
    recent: ['oak*', 'brightwell*', 'contract*'].map((text) => ({
      Name: text,
      TextCriteria: text,
    })),
  };
}

/** What another client has kept for Lukas Brandt. */
const offerSearches: Plan[] = [
  { Name: 'Tender with its package', TextCriteria: 'Hollerbach', IncludePackages: true },
  {
    Name: 'Not by Ben Ortiz',
    FieldedCriteria: [criterion('Created By', 'DoesNotEqual', userId('Ben Ortiz'))],
  },
  {
    // Folder, content type and user have been deleted since.
    Name: 'From the old archive',
    ContentTypeId: idOf('contentType', 999),
    FolderId: idOf('folder', 999),
    FieldedCriteria: [criterion('Created By', 'Equals', idOf('user', 999))],
  },
];

/** What users have kept, and what the sample user has looked for lately. */
export function createSavedSearches(now: Date): SavedSearch[] {
  const dateBefore = (days: number) => new Date(now.getTime() - days * 86_400_000);
  const { kept, recent } = plansOf((days) =>
    new Date(dateBefore(days).setUTCHours(0, 0, 0, 0)).toISOString(),
  );
  return [...kept, ...recent, ...offerSearches].map((plan, index) => ({
    ...contentOf({ IncludeDocuments: true, ...plan }),
    Id: idOf('savedSearch', index + 1),
    UserId: userId(offerSearches.includes(plan) ? 'Lukas Brandt' : 'Anna Keller'),
    SavedSearchType: recent.includes(plan) ? savedSearchTypes.recent : savedSearchTypes.userDefined,
    EntryDate: dateBefore(index),
  }));
}
