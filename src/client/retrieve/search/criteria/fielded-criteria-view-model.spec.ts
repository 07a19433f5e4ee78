/*
 * Checks how one search condition moves between what a user enters, the text that is sent and what
 * comes back from the server. Conditions are built in two ways, by choosing and typing as in the
 * form, or from a saved criterion, and many tests compare the outcome of both. The remaining tests
 * cover validation messages, missing parts, dates that depend on the clock, and what a change of
 * field resets.
 */
import { SearchOperator } from '@client/data/enums/search-enums';
import { DatabaseField } from '@client/data/records/custom-field-records';
import { FieldedCriterion } from '@client/data/records/search-records';
import { FieldedCriteriaViewModel } from './fielded-criteria-view-model';
import type { CriterionValue } from './fielded-criteria-view-model';

const {
  Between,
  Contains,
  DoesNotContain,
  DoesNotEqual,
  Equals,
  HasNoValue,
  LastSevenDays,
  Today,
} = SearchOperator;
const unfinished = 'Please finish or delete these criteria';

/** A condition as a user enters it. */
function enter(type: string, operator: SearchOperator, ...values: CriterionValue[]) {
  // The order matters: choosing a field or an operator resets both values, so they have to be
  // assigned last. Without values, the ones that the reset put there stay, which the tests of
  // default dates rely on.
  const criteria = new FieldedCriteriaViewModel();
  criteria.chooseField(new DatabaseField({ Id: 'id', ActualName: 'column', Type: type }));
  criteria.chooseOperator(operator);
  if (values.length) {
    // A single value leaves the second one undefined. Assigning alone doesn't touch the criterion;
    // the call after it writes the text and checks it.
    [criteria.fieldValue1, criteria.fieldValue2] = values;
    criteria.setValueAndValidate();
  }
  return criteria;
}

/** The same condition when it comes back from the server. */
function load(Type: string, operator: SearchOperator, value: unknown) {
  // The constructor splits the stored value and writes it again at once, so DatabaseFieldValue is
  // already recomputed here. The cast lets a test pass a Date where text is declared.
  return new FieldedCriteriaViewModel(
    new FieldedCriterion({
      DatabaseField: 'column',
      Type,
      SearchOperator: operator,
      DatabaseFieldValue: value as string,
    }),
  );
}

describe('FieldedCriteriaViewModel', () => {
  // Fixed instants in UTC, so the expected ISO texts are the same in every time zone.
  const day = new Date('2025-03-04T23:00:00Z');
  const nextDay = new Date('2025-03-05T23:00:00Z');

  it.each([
    ['String', Equals, ['as - typed ', ''], 'as - typed '],
    ['String', Between, ['a', 'b'], 'a - b'],
    ['String', Between, ['a', ''], 'a'],
    ['String', Between, ['', 'b'], ' - b'],
    ['Date', Equals, [day, null], '2025-03-04T23:00:00.000Z'],
    ['Date', Equals, [null, null], ' - '],
    ['DateTime', Between, [day, nextDay], '2025-03-04T23:00:00.000Z - 2025-03-05T23:00:00.000Z'],
    ['DateTime', Between, [day, null], '2025-03-04T23:00:00.000Z'],
    ['DateTime', Between, [null, day], ' - 2025-03-04T23:00:00.000Z'],
  ] as [string, SearchOperator, CriterionValue[], string][])(
    'sends a %s with operator %i and %j as "%s", and takes it back',
    (type, operator, values, sent) => {
      const { fieldedCriteria, errors } = enter(type, operator, ...values);
      expect(errors.isValidModel).toBe(true);
      expect(fieldedCriteria.DatabaseFieldValue).toBe(sent);

      // Only a range is split at the first separator: " - b" gives an empty start and "b", while
      // "as - typed " with Equals stays whole, including its last space.
      expect(load(type, operator, sent).fieldedCriteria.DatabaseFieldValue).toBe(sent);
    },
  );

  it('shows an operator that only another client offers', () => {
    expect(load('Object', Equals, 'id').showsOperator).toBe(false);
    // Between compares text, so the list gives way to text boxes even though the field holds ids.
    expect(load('Object', Between, 'a - b')).toMatchObject({
      showsOperator: true,
      input: 'text',
      fieldValue1: 'a',
      fieldValue2: 'b',
    });
    // The operators of this type don't include this one; it is appended because the saved
    // criterion uses it.
    expect(load('String', DoesNotContain, 'a').operators).toContain(DoesNotContain);

    const criteria = load('Object', DoesNotEqual, 'id');
    expect(criteria).toMatchObject({ showsOperator: true, input: 'list', fieldValue1: 'id' });
    // Choosing an operator leaves the box visible, or it would vanish under the user's hand. Only
    // a new field decides afresh whether it is shown.
    criteria.chooseOperator(Equals);
    expect(criteria.showsOperator).toBe(true);
    criteria.chooseField(new DatabaseField({ ActualName: 'other', Type: 'Object' }));
    expect(criteria.showsOperator).toBe(false);
  });

  it('begins a range of dates with all of today', () => {
    const { fieldValue1, fieldValue2 } = enter('DateTime', Between);
    // Read in local time, because the defaults are the limits of the local day.
    const times = [fieldValue1, fieldValue2].map((date) => (date as Date).toTimeString());
    expect(times).toEqual([expect.stringMatching(/^00:00:00/), expect.stringMatching(/^23:59:59/)]);
  });

  it('takes a single date that has arrived as one, also for a field of texts', () => {
    expect(load('Date', Equals, day).fieldValue1).toEqual(day);
    // The view model passes on the value of a text field unchanged, so this text has to come out
    // of FieldedCriterion, which was given the Date.
    expect(load('String', Equals, day).fieldValue1).toBe('2025-03-04T23:00:00Z');
  });

  it('counts relative dates on the day of the search', () => {
    // Both conditions are made on 4 March and written again on 5 March; months count from 0, so 2
    // is March. A range kept from the first day would fail here.
    vi.useFakeTimers({ now: new Date(2025, 2, 4, 15) });
    const criteria = enter('Date', Today);
    const loaded = load('Date', LastSevenDays, ' - ');
    vi.setSystemTime(new Date(2025, 2, 5, 9));
    criteria.setFieldValue();
    loaded.setFieldValue();
    const [today, end] = [new Date(2025, 2, 5), new Date(2025, 2, 5, 23, 59, 59)];
    const range = (from: Date) => `${from.toISOString()} - ${end.toISOString()}`;

    expect(criteria.fieldedCriteria.DatabaseFieldValue).toBe(range(today));
    // Seven days before 5 March 2025 is 26 February, as that February has 28 days. With today
    // included, the range touches eight calendar days.
    expect(loaded.fieldedCriteria.DatabaseFieldValue).toBe(range(new Date(2025, 1, 26)));
    // Later tests would otherwise run on the fake clock.
    vi.useRealTimers();
  });

  // Int16 is checked and named like Int32, and Double like Decimal. The two Int64 rows differ by
  // one but round to the same JavaScript number, so a check by way of Number couldn't tell them
  // apart.
  it.each([
    ['Int32', ['2147483647'], []],
    ['Int32', ['2147483648'], ['Integer value is invalid']],
    ['Int32', ['12.5'], ['Integer value is invalid']],
    ['Int32', ['12.0'], []],
    ['Int16', ['many'], ['Integer value is invalid']],
    ['Int64', ['9223372036854775807'], []],
    ['Int64', ['9223372036854775808'], ['Long value is invalid']],
    ['Double', ['12,5'], ['Decimal value is invalid']],
    ['Decimal', ['', 'x'], ['Decimal value is invalid']],
    ['Date', [new Date('1752-01-01T00:00:00Z')], ['Date value is invalid']],
  ] as [string, CriterionValue[], string[]][])('checks a %s of %j', (type, values, messages) => {
    // Between has both values checked, yet an empty or missing one counts as valid: "" and "x"
    // give one message, not two.
    const { errors } = enter(type, Between, ...values);

    expect(errors.modelErrors).toEqual(messages);
    expect(errors.isValidModel).toBe(!messages.length);
  });

  it('is unfinished without a field, an operator or both ends of a range', () => {
    const criteria = new FieldedCriteriaViewModel();
    expect(criteria.isFieldedCriteriaEmpty()).toBe(true);
    criteria.chooseField(new DatabaseField({ ActualName: 'column', Type: 'String' }));
    expect(criteria.isFieldedCriteriaEmpty()).toBe(true);
    // Asking whether the condition is empty replaces the messages, so this one is there only after
    // the call above.
    expect(criteria.errors.modelErrors).toEqual([unfinished]);

    expect(enter('String', Between, '', '').isFieldedCriteriaEmpty()).toBe(true);
    expect(enter('Date', Between, null, null).isFieldedCriteriaEmpty()).toBe(true);
    // Only a range needs a value. Equals with an empty text is a complete condition, as is an
    // operator that takes none.
    expect(enter('String', Equals, '').isFieldedCriteriaEmpty()).toBe(false);
    expect(enter('Date', HasNoValue).isFieldedCriteriaEmpty()).toBe(false);
  });

  it('forgets the error, the value and an unfit operator with the field they belonged to', () => {
    const criteria = enter('Int32', Equals, 'many');
    criteria.chooseField(new DatabaseField({ ActualName: 'title', Type: 'String' }));
    expect(criteria.errors.isValidModel).toBe(true);
    // Equals survives because texts offer it too; the value is emptied and checked again, which
    // clears the error.
    expect(criteria.fieldedCriteria).toMatchObject({
      DatabaseField: 'title',
      SearchOperator: Equals,
      DatabaseFieldValue: '',
    });

    criteria.chooseOperator(Contains);
    criteria.chooseField(new DatabaseField({ ActualName: 'count', Type: 'Int32' }));
    // Numbers have no Contains, so the operator is dropped and has to be chosen again.
    expect(criteria.fieldedCriteria.SearchOperator).toBeUndefined();
    criteria.chooseField(new DatabaseField({ ActualName: 'paid', Type: 'Boolean' }));
    // A field of true or false gets Equals at once, whatever was chosen before.
    expect(criteria.fieldedCriteria.SearchOperator).toBe(Equals);
  });
});
