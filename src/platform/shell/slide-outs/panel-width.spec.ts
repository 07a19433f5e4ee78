/*
 * Checks the width arithmetic of the panels on plain values: first the widest width of a list,
 * then the CSS width at which one panel starts.
 */
import { calculateMax, startingWidth } from './panel-width';

describe('the widths of slide-out panels', () => {
  it.each([
    { max: undefined, widths: [600, 400], windowWidth: 1200, expected: 600 },
    { max: undefined, widths: [1200], windowWidth: 1000, expected: 1000 },
    { max: undefined, widths: ['600px', 400], windowWidth: 1200, expected: NaN },
    { max: 0, widths: [], windowWidth: 1200, expected: 500 },
  ])('finds the widest: %o', ({ max, widths, windowWidth, expected }) => {
    const log = { info: vi.fn() };
    const list = widths.map((width) => ({ width }));
    // `'600px'` becomes NaN as a number, `Math.max` passes that on, and as NaN > 1200 is false,
    // nothing is cut or logged.
    expect(calculateMax(max, list, windowWidth, log, false)).toBe(expected);
    expect(log.info).toHaveBeenCalledTimes(expected === 1000 ? 1 : 0);
  });

  it('gives a panel without a width the widest one, else the usual one', () => {
    expect(startingWidth({}, true, 600, false)).toBe('600px');
    // Both zeros are falsy and fall through to the desktop's 500.
    expect(startingWidth({ width: 0 }, true, 0, false)).toBe('500px');
    expect(startingWidth({}, false, 600, true)).toBe('90vw');
    expect(startingWidth({ width: '30%' }, true, 600, true)).toBe('30%');
  });
});
