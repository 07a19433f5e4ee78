/*
 * Pins down that arrangeColumns takes alignment, editor and filter from the field types of the
 * database, even where a stored column says something else.
 */
import { DatabaseField } from '@client/data/records/custom-field-records';
import { arrangeColumns } from './result-columns';

it('puts the numbers of custom fields at the right, and no codes that are shown by name', () => {
  const fields = [
    new DatabaseField({ Id: '01234567-89ab-cdef-0123-456789abcdef', Type: 'Decimal' }),
    new DatabaseField({ Id: '11234567-89ab-cdef-0123-456789abcdef', Type: 'String' }),
    new DatabaseField({ Id: 'DFPriority', Type: 'Int32' }),
  ];
  // The column of a custom field is named by an underscore and its Id without hyphens, so the
  // first name belongs to the Decimal field.
  const names = ['0', '1'].map((digit) => `_${digit}123456789abcdef0123456789abcdef`);
  const columns = [...names, 'DFPriority'].map((field) => ({ field }));
  expect(arrangeColumns(columns, fields).map(({ align }) => align)).toEqual([
    'right',
    undefined,
    undefined,
  ]);
});

it('knows what columns hold, whatever was stored when a first row looked like it', () => {
  const fields = [
    new DatabaseField({ Id: 'title', Type: 'String' }),
    new DatabaseField({ Id: 'created', Type: 'DateTime' }),
    new DatabaseField({ Id: 'DFPriority', Type: 'Int32' }),
  ];
  // Each column starts with a stored 'date' filter. String and DateTime set their own, but kindOf
  // returns nothing for Int32, so DFPriority keeps the stored one.
  const columns = fields.map(({ Id }) => ({ field: Id, filter: 'date' }));
  expect(arrangeColumns(columns, fields)).toMatchObject([
    { editor: 'text', filter: 'text' },
    { editor: 'date', filter: 'date' },
    { filter: 'date' },
  ]);
});
