/*
 * Turns the criteria of a search into one function that tells whether an entry is found. Fields,
 * operators and values are checked while that function is built, so a bad criterion fails before
 * any entry is looked at. How values compare is left to the kind of the field's type.
 */
import { databaseFields, type DatabaseField } from '../company/fields.ts';
import { searchOperators, type FieldedCriterion } from '../company/searches.ts';
import { ServerError } from '../protocol.ts';
import type { SearchEntry } from './entries.ts';
import { fieldKinds } from './field-kinds.ts';

/** Whether a search finds an entry. */
export type Condition = (entry: SearchEntry) => boolean;

const orConcatenation = 2;

/** Columns that are no fields, by which lists can be sorted all the same. */
const columns: DatabaseField[] = [
  ['appDisplay', 'Approvals', 'String'],
  ['DFWfStep', 'Workflow Step', 'String'],
  ['dueDate', 'Due Date', 'DateTime'],
  ['extension', 'Type', 'String'],
].map(([id, name, type]) => ({
  Id: id!,
  DisplayName: name!,
  ActualName: id!,
  SystemField: true,
  EntityList: false,
  Type: type!,
  NonIndexed: true,
}));
/**
 * Where names coincide, the later entry wins, so a column replaces a database field.
 */
const fields = new Map([...databaseFields, ...columns].map((field) => [field.ActualName, field]));

/** The field that a search names. */
export function fieldCalled(name: unknown): DatabaseField {
  const field = fields.get(String(name));
  if (!field) throw new ServerError(`There is no field "${name}".`);
  return field;
}

/** Fails when a criterion can't be understood. */
export function readCriteria(
  criteria: readonly FieldedCriterion[],
  wholeString: boolean,
): Condition {
  const conditions = criteria.map((criterion) => ({
    isAlternative: criterion.Concatenation === orConcatenation,
    isMet: readCriterion(criterion, wholeString),
  }));
  // Goes from left to right without precedence: A, or B, and C means (A or B) and C. No criteria
  // find everything. The first one can't be an alternative, since "true or A" would find
  // everything too.
  return (entry) =>
    conditions.reduce(
      (isFound, { isAlternative, isMet }, index) =>
        isAlternative && index > 0 ? isFound || isMet(entry) : isFound && isMet(entry),
      true,
    );
}

function readCriterion(criterion: FieldedCriterion, wholeString: boolean): Condition {
  const field = fieldCalled(criterion.DatabaseField);
  const { operators, keyOf, createTest } = fieldKinds[field.Type]!;
  const operator = operators.find((name) => searchOperators[name] === criterion.SearchOperator);
  if (!operator) {
    const { SearchOperator } = criterion;
    throw new ServerError(
      `${field.DisplayName} can't be searched with operator ${SearchOperator}.`,
    );
  }
  const isEqual = operator === 'Equals' || operator === 'DoesNotEqual';
  const text = String(criterion.DatabaseFieldValue ?? '');
  const test = createTest(operator, text, wholeString || field.Type !== 'String');
  // Equals without a value finds entries that have none. Other operators without a test find
  // entries with at least one value.
  const isMet: Condition =
    operator === 'HasNoValue' || (isEqual && !test)
      ? (entry) => !entry.valuesOf(field).length
      : (entry) => entry.valuesOf(field).some((value) => !test || test(keyOf(value)));
  // Negates the whole answer, not each value: an entry with the values A and B is not found by
  // "does not equal A".
  return operator === 'DoesNotEqual' ? (entry) => !isMet(entry) : isMet;
}
