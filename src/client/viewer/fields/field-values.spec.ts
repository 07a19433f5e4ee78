/*
 * Checks how a custom field's record is read, written and validated. What `setValue` writes must
 * come back from `getValue`, although the member that holds it depends on the type code. The cases
 * cover emptied records, the limits of numbers, and days that must not shift with the time zone.
 */
import { DataType } from '@client/data/enums/search-enums';
import { CustomFieldValue } from '@client/data/records/custom-field-records';
import { fitsType, getTypedNumber, getValue, setValue } from './field-values';

/**
 * `Boolean` and `String` are members of `DataType` in this file, not the global functions. `Date`
 * is renamed so that `new Date` still works.
 */
const { Boolean, Int16, Int32, Int64, Decimal, Date: Day, DateTime, String } = DataType;

describe('values of custom fields', () => {
  // Int16 has no member of its own, so it reads '7' from `StringValue` and not the display text.
  // For Int32 the empty `DisplayValue` marks the record as emptied, so `StringValue` is read in
  // spite of the 42.
  it.each<[Partial<CustomFieldValue>, unknown]>([
    [{ StringValue: 'no type' }, undefined],
    [{ TypeCode: String, StringValue: undefined }, undefined],
    [{ TypeCode: Boolean, BoolValue: false }, false],
    [{ TypeCode: Int16, StringValue: '7', DisplayValue: 'seven' }, '7'],
    [{ TypeCode: Decimal, DecimalValue: 1200.5, DisplayValue: '1,200.50' }, '1,200.50'],
    [{ TypeCode: Int32, IntValue: 42, DisplayValue: '', StringValue: 'none' }, 'none'],
    [{ TypeCode: Day, DateValue: 'Fri Jan 02 2026' }, new Date(2026, 0, 2)],
    // A text that looks like a date has arrived as one.
    [{ TypeCode: String, StringValue: new Date(0) as never }, '1970-01-01T00:00:00Z'],
  ])('%o reads as %s', (record, value) => {
    expect(getValue(new CustomFieldValue(record))).toEqual(value);
  });

  it.each([
    [Int32, 'IntValue', '42', '42'],
    [Decimal, 'DecimalValue', '0.5', '0.5'],
    [Boolean, 'BoolValue', false, false],
    [Day, 'DateValue', new Date(2026, 0, 2), 'Fri Jan 02 2026'],
    [DateTime, 'DateTimeValue', new Date(2026, 0, 2, 9), new Date(2026, 0, 2, 9)],
    [Int16, 'StringValue', '7', '7'],
  ] as const)('type %i is kept in %s, also after it was emptied', (type, member, value, kept) => {
    const record = new CustomFieldValue({ TypeCode: type });
    setValue(record, value);
    setValue(record, '');
    // Emptying leaves `IntValue` at '42'; both functions must notice the empty texts first.
    expect([getValue(record), getTypedNumber(record)]).toEqual(['', '']);

    // The second write must also remove the empty `StringValue`, or the record would go on reading
    // as empty.
    setValue(record, value);
    expect([getValue(record), record[member]]).toEqual([value, kept]);
  });

  // Int32 refuses both ends of its range, Int64 only the lower one.
  it.each([
    [Int32, ['', '-5', '2147483646'], ['12a', '1.5', '0x10', '2147483647', '-2147483648']],
    [Int64, ['9223372036854775807'], ['9223372036854775808', '-9223372036854775808']],
    [
      Decimal,
      ['', '12345678901234.12345'],
      ['123456789012345', '1.123456', '1,5', '0x10', 'Infinity'],
    ],
    [Day, ['', '2026-01-02', '1/2/2026'], ['soon', '2026-13-01']],
    [String, ['12a'], []],
  ])('type %i takes %o and refuses %o', (type, accepted, refused) => {
    // Filtering makes a failure name the values that were judged wrongly.
    expect(accepted.filter((value) => !fitsType(value, type))).toEqual([]);
    expect(refused.filter((value) => fitsType(value, type))).toEqual([]);
  });

  it('take a day from a list for one of the user’s clock', () => {
    // Needs a zone west of Greenwich: midnight UTC on January 2 is still January 1 in New York, so
    // a plain `new Date` would store the wrong day.
    vi.stubEnv('TZ', 'America/New_York');
    const record = new CustomFieldValue({ TypeCode: Day });
    setValue(record, '2026-01-02');
    expect(record.DateValue).toBe('Fri Jan 02 2026');
    vi.unstubAllEnvs();
  });
});
