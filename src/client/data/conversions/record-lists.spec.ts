import {
  addOrReplace,
  createGen,
  getItemById,
  getItemByName,
  safeAny,
  safeRemove,
  validate,
} from '@client/data/conversions/record-lists';

describe('record lists', () => {
  it('finds records by a set key without type conversion', () => {
    const list = [{ Id: 0 }, { Id: '5', Name: 'Five' }];

    expect(getItemById(list, '5')).toBe(list[1]);
    expect(getItemById(list, 5)).toBeNull();
    expect(getItemById(list, 0)).toBeNull();
    expect(getItemByName(list, 'Five')).toBe(list[1]);
  });

  it('replaces in place or appends, by the key field of the list', () => {
    const list = Object.assign(
      [
        { Key: 'a', Value: 1 },
        { Key: 'b', Value: 2 },
      ],
      { key: 'Key' },
    );
    addOrReplace(list, { Key: 'a', Value: 3 });
    addOrReplace(list, { Key: 'c', Value: 4 });
    addOrReplace(list, { Key: '', Value: 5 });

    expect(list.map((entry) => entry.Value)).toEqual([3, 2, 4, 5]);
    expect(safeRemove(list, 'b')).toBe(true);
    expect(safeRemove(list, 'b')).toBe(false);
    expect(list).toHaveLength(3);
  });

  it('builds typed records and collects the results of their checks', () => {
    class Item {
      constructor(private readonly raw: number) {}
      validate(): number {
        return this.raw;
      }
    }

    expect(createGen(null, Item)).toEqual([]);
    expect(validate([...createGen([1, 2], Item), {}])).toEqual([1, 2]);
    expect(safeAny([])).toBe(false);
    expect(safeAny(undefined)).toBe(false);
  });
});
