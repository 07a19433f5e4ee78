/** A rectangle of the page, measured from the corner of what the browser shows. */
export interface OxBox {
  left: number;
  top: number;
  width: number;
  height: number;
}

export type OxPopupSide = 'below' | 'above' | 'right' | 'left';
export type OxPopupAlignment = 'start' | 'center' | 'end';

/**
 * What becomes of a popup that doesn't fit: it flips to the other side or end of its anchor, or it is
 * moved until it fits, over the anchor if need be.
 */
export interface OxPopupCollision {
  horizontal?: 'flip' | 'fit';
  vertical?: 'flip' | 'fit';
}

export interface OxPopupPlace {
  left: number;
  top: number;
  /** The height that the popup may have there; its content scrolls beyond. */
  maxHeight: number;
  side: OxPopupSide;
}

const usualGap = 4;
const usualLeastHeight = 160;

const opposites: Record<OxPopupSide, OxPopupSide> = {
  below: 'above',
  above: 'below',
  right: 'left',
  left: 'right',
};

const oppositeEnds = { start: 'end', center: 'center', end: 'start' } as const;

/**
 * Places a popup beside its anchor and inside the given area: on the wanted side when it fits there,
 * else on the opposite one, else where there is more room. With less room than the least height it
 * covers the anchor. Along its side it is moved until it fits. The collision says where that differs.
 */
export function placePopup(
  anchor: OxBox,
  size: Pick<OxBox, 'width' | 'height'>,
  area: OxBox,
  wantedSide: OxPopupSide = 'below',
  alignment: OxPopupAlignment = 'start',
  gap = usualGap,
  leastHeight = usualLeastHeight,
  collision: OxPopupCollision = {},
): OxPopupPlace {
  const rooms: Record<OxPopupSide, number> = {
    below: area.top + area.height - (anchor.top + anchor.height) - gap,
    above: anchor.top - area.top - gap,
    right: area.left + area.width - (anchor.left + anchor.width) - gap,
    left: anchor.left - area.left - gap,
  };
  const isVertical = wantedSide === 'below' || wantedSide === 'above';
  const needed = isVertical ? size.height : size.width;
  const opposite = opposites[wantedSide];
  const mayFlip = (isVertical ? collision.vertical : collision.horizontal) !== 'fit';
  const side =
    !mayFlip || rooms[wantedSide] >= needed || rooms[wantedSide] >= rooms[opposite]
      ? wantedSide
      : opposite;

  const isCovering = isVertical && rooms[side] < (mayFlip ? Math.min(needed, leastHeight) : needed);
  // The anchor itself may lie out of sight.
  const room = isVertical && !isCovering ? rooms[side] : area.height;
  const maxHeight = Math.min(room, area.height);
  const height = Math.min(size.height, maxHeight);
  const beside = {
    below: anchor.top + anchor.height + gap,
    above: anchor.top - gap - height,
    right: anchor.left + anchor.width + gap,
    left: anchor.left - gap - size.width,
  }[side];
  const [start, length, own, areaStart, areaLength] = isVertical
    ? [anchor.left, anchor.width, size.width, area.left, area.width]
    : [anchor.top, anchor.height, height, area.top, area.height];
  const mayFlipEnds = (isVertical ? collision.horizontal : collision.vertical) === 'flip';
  const places = [alignment, ...(mayFlipEnds ? [oppositeEnds[alignment]] : [])].map((end) =>
    align(start, length, own, end),
  );
  const isInside = (place: number) => place === keepInside(place, own, areaStart, areaLength);
  const along = places.find(isInside) ?? places[0];
  return {
    left: keepInside(isVertical ? along : beside, size.width, area.left, area.width),
    top: keepInside(isVertical ? beside : along, height, area.top, area.height),
    maxHeight,
    side,
  };
}

function align(start: number, length: number, size: number, alignment: OxPopupAlignment): number {
  const slack = length - size;
  return start + { start: 0, center: slack / 2, end: slack }[alignment];
}

function keepInside(start: number, size: number, areaStart: number, areaSize: number): number {
  return Math.max(areaStart, Math.min(start, areaStart + areaSize - size));
}
