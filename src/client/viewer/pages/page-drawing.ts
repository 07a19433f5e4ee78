/** In pixels. */
export interface Size {
  width: number;
  height: number;
}

/** Factors on the natural size of a picture, as it stands on the screen. */
export interface Scale {
  x: number;
  y: number;
}

/** How a page fits into its area; "window" stretches it over the whole of it. */
export type PageFit = 'width' | 'height' | 'window';

/** Pictures below this width and height are never enlarged, in pixels. */
const smallPicture = 50;

/** How many times as large as it was fitted a page can become between two fingers. */
export const largestZoom = 8;

/** Adds turns and brings the sum to 0, 90, 180 or 270 degrees. */
export function toRotation(...degrees: (number | undefined)[]): number {
  const sum = degrees.reduce<number>((total, turn) => total + (turn ?? 0), 0);
  return ((sum % 360) + 360) % 360;
}

/** The scale at which a turned picture fits; nothing while the area has no size. */
export function scaleToFit(
  picture: Size,
  rotation: number,
  area: Size,
  fit: PageFit,
): Scale | undefined {
  const { width, height } = turn(picture, rotation);
  const x = area.width / width;
  const y = area.height / height;
  if (!x || !y || !Number.isFinite(x * y)) {
    return undefined;
  }
  if (fit === 'window') {
    return { x, y };
  }
  if (width < smallPicture && height < smallPicture) {
    return { x: 1, y: 1 };
  }
  const both = fit === 'width' ? x : y;
  return { x: both, y: both };
}

/**
 * The size at which a picture is drawn, and the transform that turns and scales it about its centre so
 * that its corner stays at the top left of its box.
 */
export function drawPage(
  picture: Size,
  rotation: number,
  scale: Scale,
): Size & { transform: string } {
  const turned = turn(picture, rotation);
  const width = turned.width * scale.x;
  const height = turned.height * scale.y;
  const [cos, sin] = directions[rotation / 90];
  const matrix = [
    cos * scale.x,
    sin * scale.y,
    -sin * scale.x,
    cos * scale.y,
    (width - picture.width) / 2,
    (height - picture.height) / 2,
  ];
  const transform = `matrix(${matrix.map((value) => value.toFixed(4)).join(',')})`;
  return { width, height, transform };
}

/** Cosine and sine of each quarter turn; those that `Math` works out are not quite 0. */
const directions = [
  [1, 0],
  [0, 1],
  [-1, 0],
  [0, -1],
];

function turn({ width, height }: Size, rotation: number): Size {
  return rotation % 180 ? { width: height, height: width } : { width, height };
}
