/** A rectangle of the page, measured from the corner of what the browser shows. */
export interface OxBox {
  left: number;
  top: number;
  width: number;
  height: number;
}

export type OxPopupSide = 'below' | 'above' | 'right' | 'left';
export type OxPopupAlignment = 'start' | 'center' | 'end';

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

/**
 * Places a popup beside its anchor and inside the given area: on the wanted side when it fits there,
 * else on the opposite one, else where there is more room. With less room than the least height it
 * covers the anchor.
 */
export function placePopup(
  anchor: OxBox,
  size: Pick<OxBox, 'width' | 'height'>,
  area: OxBox,
  wantedSide: OxPopupSide = 'below',
  alignment: OxPopupAlignment = 'start',
  gap = usualGap,
  leastHeight = usualLeastHeight,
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
  const side =
    rooms[wantedSide] >= needed || rooms[wantedSide] >= rooms[opposite] ? wantedSide : opposite;

  const isCovering = isVertical && rooms[side] < Math.min(needed, leastHeight);
  const maxHeight = isVertical && !isCovering ? rooms[side] : area.height;
  const height = Math.min(size.height, maxHeight);
  const beside = {
    below: anchor.top + anchor.height + gap,
    above: anchor.top - gap - height,
    right: anchor.left + anchor.width + gap,
    left: anchor.left - gap - size.width,
  }[side];
  const left = isVertical ? align(anchor.left, anchor.width, size.width, alignment) : beside;
  const top = isVertical ? beside : align(anchor.top, anchor.height, height, alignment);
  return {
    left: keepInside(left, size.width, area.left, area.width),
    top: keepInside(top, height, area.top, area.height),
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
