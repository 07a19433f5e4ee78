/*
 * Checks `placePopup` with plain rectangles, so no popup has to be opened. The first table uses
 * the default side, gap and least height; the second varies only the collision. Each case lists
 * just the fields it is about.
 */
import { placePopup } from './popup-placement';
import type { OxBox } from './popup-placement';

const phone: OxBox = { left: 8, top: 8, width: 374, height: 828 };
/**
 * Its lower edge is at 408 rather than 836, so a field at 200 has 160 left below and 188 above.
 */
const withKeyboard: OxBox = { ...phone, height: 400 };
const list = { width: 300, height: 320 };

function fieldAt(top: number, left = 16): OxBox {
  return { left, top, width: 200, height: 44 };
}

describe('placePopup', () => {
  it.each([
    ['opens below where it fits', fieldAt(100), list, phone, { left: 16, top: 148, side: 'below' }],
    ['opens above near the bottom', fieldAt(700), list, phone, { top: 376, side: 'above' }],
    ['stays inside on the right', fieldAt(100, 180), list, phone, { left: 82 }],
    [
      'shrinks to the roomier side when it fits on neither',
      fieldAt(200),
      list,
      withKeyboard,
      { top: 8, side: 'above', maxHeight: 188 },
    ],
    [
      'covers the anchor when there is hardly any room beside it',
      fieldAt(100),
      list,
      { ...phone, height: 240 },
      { top: 8, maxHeight: 240 },
    ],
    [
      'stays in sight when its anchor is not',
      fieldAt(900),
      { ...list, height: 1000 },
      withKeyboard,
      { top: 8, maxHeight: 400 },
    ],
  ])('%s', (_case, anchor, size, area, expected) => {
    expect(placePopup(anchor, size, area)).toMatchObject(expected);
  });

  it.each([
    ['over its anchor', fieldAt(700), { vertical: 'fit' }, { left: 16, top: 516, side: 'below' }],
    ['from the other end', fieldAt(100, 120), { horizontal: 'flip' }, { left: 20, top: 148 }],
    ['as far as it fits', fieldAt(100, 50), { horizontal: 'flip' }, { left: 50, top: 148 }],
  ] as const)('moves a popup %s when asked to', (_case, anchor, collision, expected) => {
    // The arguments before the collision repeat the defaults. With `fit`, 88 pixels below the
    // field at 700 don't make it flip; the top moves from 748 up to 836 - 320 = 516.
    const place = placePopup(anchor, list, phone, 'below', 'start', 4, 160, collision);
    expect(place).toMatchObject(expected);
  });

  it('flips a side menu and keeps it in sight', () => {
    // On the right -2 pixels remain, on the left 188, enough for 180.
    const entry: OxBox = { left: 200, top: 780, width: 180, height: 44 };
    expect(placePopup(entry, { width: 180, height: 200 }, phone, 'right')).toMatchObject({
      left: 16,
      top: 636,
      side: 'left',
    });
  });
});
