/*
 * Checks the UTC ranges that date criteria send, with the clock frozen so that relative operators
 * give fixed days. The range tests turn both ends back into local time, so the table can name
 * plain calendar days.
 */
import { SearchOperator } from '@client/data/enums/search-enums';
import { DateCriteria } from '@client/data/records/date-criteria';

/** The range in local time, which is how users think of it. */
function localRange(operator: SearchOperator): string[] {
  // The value only has to be non-empty, since relative operators ignore it. The Swedish locale
  // writes year-month-day and a 24-hour time.
  return DateCriteria.operationValueForDate(operator, 'any')
    .split(' - ')
    .map((text) => new Date(text).toLocaleString('sv'));
}

describe('DateCriteria', () => {
  // The first day of a leap-year February makes the day arithmetic cross a month: yesterday is day
  // 0, 31 January, and seven days back is day -6, 25 January.
  beforeEach(() => vi.useFakeTimers({ now: new Date(2024, 1, 1, 15, 30) }));
  afterEach(() => vi.useRealTimers());

  it.each([
    [SearchOperator.Today, '2024-02-01', '2024-02-01'],
    [SearchOperator.Yesterday, '2024-01-31', '2024-01-31'],
    [SearchOperator.LastSevenDays, '2024-01-25', '2024-02-01'],
    [SearchOperator.LastThirtyDays, '2024-01-02', '2024-02-01'],
    [SearchOperator.Month, '2024-02-01', '2024-02-29'],
    [SearchOperator.Year, '2024-01-01', '2024-12-31'],
  ])('gives the range of operator %i in whole local days', (operator, start, end) => {
    expect(localRange(operator)).toEqual([`${start} 00:00:00`, `${end} 23:59:59`]);
  });

  it('reads two picked dates, and keeps a value that holds no range', () => {
    const { operationValueForDate } = DateCriteria;
    const between = SearchOperator.Between;

    // Both texts are read as local midnight, and the end is not widened to 23:59:59.
    expect(operationValueForDate(between, 'March 4, 2025 - March 5, 2025')).toBe(
      `${new Date(2025, 2, 4).toISOString()} - ${new Date(2025, 2, 5).toISOString()}`,
    );
    expect(operationValueForDate(between, 'March 4, 2025 - ')).toBe('March 4, 2025 - ');
    expect(operationValueForDate(between, 'soon - later')).toBe('soon - later');
    expect(operationValueForDate(SearchOperator.Equals, new Date(0))).toBe(
      '1970-01-01T00:00:00.000Z',
    );
    expect(operationValueForDate(SearchOperator.Today, '')).toBe(' - ');
  });

  it('names the first and last day of a month', () => {
    expect(DateCriteria.getDates(SearchOperator.Month)).toEqual(['2/1/2024', '2/29/2024']);
    expect(DateCriteria.getDates(SearchOperator.Today)).toEqual([]);
  });
});
