import type { OxGrid } from '@platform/grid/grid';
import type { OxGridDataState } from '@platform/grid/model/grid-state';
import { ExactNumber } from '@client/data/server/json';
import { ResultsPagingLoader } from './results-paging-loader';

describe('ResultsPagingLoader', () => {
  const ask = (loader: ResultsPagingLoader, state: OxGridDataState) => {
    let ids: string | undefined;
    loader
      .fetch({} as OxGrid, state)
      .subscribe(({ data }) => (ids = data.map(({ Id }) => Id).join()));
    return ids;
  };

  it('serves the parts of a list, and of a short one all', () => {
    const rows = Array.from({ length: 60 }, (_, Id) => ({ Id }));
    const loader = new ResultsPagingLoader(rows, () => undefined);
    expect(ask(loader, { skip: 0, take: 3 })).toBe('0,1,2');
    expect(ask(loader, { skip: 58, take: 2 })).toBe('58,59');
    expect(ask(loader, { skip: 40, take: 25 })).toBeUndefined();
    expect(ask(new ResultsPagingLoader(rows.slice(0, 2), () => 0), { take: 25 })).toBe('0,1');
  });

  it('sorts once by value, with missing ones last', () => {
    const amounts = [10, undefined, 9, new ExactNumber('9007199254740993'), 9007199254740992];
    const rows = amounts.map((amount, Id) => ({ Id, amount, title: `${Id}` }));
    const read = vi.fn((row: Record<string, unknown>, field: string) => row[field]);
    const loader = new ResultsPagingLoader(rows, read);
    expect(ask(loader, { sort: [{ field: 'amount', dir: 'asc' }] })).toBe('2,0,4,3,1');
    expect(ask(loader, { take: 1, sort: [{ field: 'amount', dir: 'asc' }] })).toBe('2');
    expect(read).toHaveBeenCalledTimes(rows.length);
    expect(ask(loader, { sort: [{ field: 'amount', dir: 'desc' }] })).toBe('3,4,0,2,1');
    expect(ask(loader, { sort: [{ field: 'amount' }] })).toBe('4,3,2,1,0');
    expect(rows.map(({ Id }) => Id)).toEqual([4, 3, 2, 1, 0]);
  });

  it('keeps texts apart from numbers, and sorts again when the values have changed', () => {
    const rows = ['soon', 3, '', 'later', 1].map((size, Id) => ({ Id, size }));
    const loader = new ResultsPagingLoader(rows, (row, field) => row[field]);
    const state = { sort: [{ field: 'size', dir: 'asc' as const }] };
    expect(ask(loader, state)).toBe('4,1,3,0,2');
    rows[0].size = 9;
    expect(ask(loader, state)).toBe('4,1,3,0,2');
    loader.forgetOrder();
    expect(ask(loader, state)).toBe('1,4,3,0,2');
  });
});
