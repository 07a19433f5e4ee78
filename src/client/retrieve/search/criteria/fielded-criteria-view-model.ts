import { DateUtils } from '@client/data/conversions/date-utils';
import { Utilities } from '@client/data/conversions/utilities';
import { ValidationUtils } from '@client/data/conversions/validation-utils';
import { Concatenation, DataType, SearchOperator } from '@client/data/enums/search-enums';
import type { DatabaseField } from '@client/data/records/custom-field-records';
import { DateCriteria, rangeSeparator } from '@client/data/records/date-criteria';
import { FieldedCriterion } from '@client/data/records/search-records';
import { appStrings, appText } from '@client/strings/app-strings';
import { ValidationErrors } from '../validation-errors';
import { operatorsOf, relativeDates } from './criterion-operators';

/** What the user has entered: a date for fields that hold dates. */
export type CriterionValue = string | Date | null | undefined;

/** The value, or the beginning of a range, and its end. */
export type CriterionValueName = 'fieldValue1' | 'fieldValue2';

/** Which control a value is entered in. */
export type CriterionInput = 'date' | 'list' | 'text';

/** Types that are checked, and named in errors, like another one. */
const checkedAs: Readonly<Record<string, keyof typeof DataType>> = {
  Int16: 'Int32',
  Double: 'Decimal',
};

/** Operators that compare with a part of a text, or with its place in the alphabet. */
const textOperators: readonly (SearchOperator | undefined)[] = [
  SearchOperator.Between,
  SearchOperator.Contains,
  SearchOperator.DoesNotContain,
  SearchOperator.StartsWith,
];

const withoutValue: readonly (SearchOperator | undefined)[] = [
  ...relativeDates,
  SearchOperator.HasNoValue,
  SearchOperator.NotSet,
];

/** One condition on a field, from the choice of the field to the checked value that is sent. */
export class FieldedCriteriaViewModel {
  readonly fieldedCriteria: FieldedCriterion;
  errors = new ValidationErrors();
  fieldValue1: CriterionValue;
  fieldValue2: CriterionValue;
  /** Where something was typed that is no date, or no entry of the list. */
  readonly unreadable = new Set<CriterionValueName>();
  /** Whether the operator is shown. Fields of lists begin with "Equals" and have no choice. */
  showsOperator = true;

  /** A criterion that was saved is copied, so that it stays as it is while the user edits. */
  constructor(saved?: FieldedCriterion) {
    this.fieldedCriteria = new FieldedCriterion(
      saved ?? {
        Concatenation: Concatenation.AND,
        GroupConcatenation: Concatenation.AND,
        GroupId: '',
      },
    );
    if (saved) {
      if (this.isOfList) {
        this.fieldedCriteria.SearchOperator ||= SearchOperator.Equals;
        // Other clients save others. The box stays when its user chooses "Equals" there.
        this.showsOperator = this.fieldedCriteria.SearchOperator !== SearchOperator.Equals;
      }
      this.readValue();
    }
  }

  /** What can be chosen, with the operator of a saved criterion, which may be another client's. */
  get operators(): readonly SearchOperator[] {
    const { SearchOperator: operator, Type } = this.fieldedCriteria;
    const operators = operatorsOf(Type);
    return !operator || operators.includes(operator) ? operators : [...operators, operator];
  }

  get input(): CriterionInput {
    const { SearchOperator: operator, Type } = this.fieldedCriteria;
    if (Type === 'Date' || Type === 'DateTime') {
      return 'date';
    }
    return this.isOfList && !textOperators.includes(operator) ? 'list' : 'text';
  }

  private get isOfList(): boolean {
    return this.fieldedCriteria.Type === 'Object' || this.fieldedCriteria.Type === 'Boolean';
  }

  get isRange(): boolean {
    return this.fieldedCriteria.SearchOperator === SearchOperator.Between;
  }

  get takesValue(): boolean {
    return !withoutValue.includes(this.fieldedCriteria.SearchOperator);
  }

  /** An operator that the new field doesn't have is dropped, or it would be sent without being seen. */
  chooseField(field: DatabaseField | undefined): void {
    const { fieldedCriteria } = this;
    fieldedCriteria.DatabaseField = field?.ActualName;
    fieldedCriteria.Type = field?.Type;
    this.showsOperator = !this.isOfList;
    if (!this.showsOperator) {
      fieldedCriteria.SearchOperator = SearchOperator.Equals;
    } else if (!operatorsOf(field?.Type).includes(fieldedCriteria.SearchOperator!)) {
      fieldedCriteria.SearchOperator = undefined;
    }
    this.resetValues();
  }

  chooseOperator(operator: SearchOperator | undefined): void {
    this.fieldedCriteria.SearchOperator = operator;
    this.resetValues();
  }

  /** Writes what was entered into the criterion. Relative dates are counted from today. */
  setFieldValue(): void {
    const { fieldedCriteria, fieldValue1, fieldValue2, isRange } = this;
    const [start, end] = [fieldValue1, fieldValue2].map(textOf);
    const text = isRange && end ? start + rangeSeparator + end : start;
    const operator = fieldedCriteria.SearchOperator!;
    fieldedCriteria.DatabaseFieldValue =
      this.input === 'date'
        ? DateCriteria.operationValueForDate(
            operator,
            relativeDates.includes(operator) ? 'any' : text,
          )
        : text;
  }

  setValueAndValidate(): void {
    this.setFieldValue();
    this.validateModel();
  }

  /** Whether the values fit the field; otherwise the errors say which doesn't. */
  validateModel(): boolean {
    const { Type = '' } = this.fieldedCriteria;
    const checkedType = checkedAs[Type] ?? Type;
    const type = DataType[checkedType as keyof typeof DataType];
    const names: CriterionValueName[] = this.isRange
      ? ['fieldValue1', 'fieldValue2']
      : ['fieldValue1'];
    this.errors = new ValidationErrors();
    this.errors.modelErrors = names
      .filter((name) => this.unreadable.has(name) || !isValid(this[name], type))
      .map(() => Utilities.FormatString(appStrings.invalidValue, appText(`ty_${checkedType}`)));
    this.errors.isValidModel = !this.errors.modelErrors.length;
    return this.errors.isValidModel;
  }

  /** Whether something is missing; the errors then say so. */
  isFieldedCriteriaEmpty(): boolean {
    const { DatabaseField, SearchOperator: operator, DatabaseFieldValue } = this.fieldedCriteria;
    const isEmpty =
      !DatabaseField ||
      !operator ||
      (this.isRange && (!DatabaseFieldValue || DatabaseFieldValue === rangeSeparator));
    this.errors.modelErrors = isEmpty ? [appStrings.emptyBetween] : [];
    return isEmpty;
  }

  private resetValues(): void {
    this.unreadable.clear();
    if (this.input === 'date') {
      this.fieldValue1 = new Date(new Date().setHours(0, 0, 0, 0));
      // Whoever then only picks a day means all of it.
      this.fieldValue2 = this.isRange ? endOfDay(new Date()) : undefined;
    } else {
      this.fieldValue1 = this.fieldValue2 = '';
    }
    this.setValueAndValidate();
  }

  private readValue(): void {
    const text = this.fieldedCriteria.DatabaseFieldValue ?? '';
    const gap = this.isRange ? text.indexOf(rangeSeparator) : -1;
    const parts =
      gap < 0 ? [text, ''] : [text.slice(0, gap), text.slice(gap + rangeSeparator.length)];
    [this.fieldValue1, this.fieldValue2] = this.input === 'date' ? parts.map(dateOf) : parts;
    this.setValueAndValidate();
  }
}

/** Whether all conditions can be sent. Each one that can't says why. */
export function areComplete(conditions: readonly FieldedCriteriaViewModel[]): boolean {
  return !conditions
    .map((condition) => !condition.errors.isValidModel || condition.isFieldedCriteriaEmpty())
    .includes(true);
}

/** The last second of a day, with which ranges of days end. */
export function endOfDay(date: Date): Date {
  return new Date(new Date(date).setHours(23, 59, 59, 0));
}

function textOf(value: CriterionValue): string {
  return value instanceof Date ? (dateOf(value)?.toISOString() ?? '') : (value ?? '');
}

function dateOf(value: string | Date): Date | undefined {
  const date = new Date(value);
  return DateUtils.isJSDateObject(date) ? date : undefined;
}

function isValid(value: CriterionValue, type: DataType): boolean {
  return (
    !value ||
    (value instanceof Date
      ? DateUtils.isDateTimeWithInSQLRange(value)
      : ValidationUtils.validateType(value, type))
  );
}
