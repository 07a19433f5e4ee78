/** How a colour is written. */
export type OxColorFormat = 'hex' | 'rgb' | 'rgba';

export interface OxColor {
  /** The colour as "#rrggbb", which is all that the picker of the device knows. */
  hex: string;
  /** From 0, which can't be seen, to 1. */
  opacity: number;
}

const hexText = /^#([\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/i;
const rgbText = /^rgba?\(([^()]+)\)$/i;

/** Reads "#rgb", "#rrggbb", "rgb(1, 2, 3)" and "rgba(1, 2, 3, 0.5)"; nothing for other texts. */
export function readColor(text: string | null | undefined): OxColor | undefined {
  const [, digits] = hexText.exec(text?.trim() ?? '') ?? [];
  if (digits) {
    const pairs = digits.length < 6 ? digits.replace(/./g, '$&$&') : digits;
    const opacity = parseInt(pairs.slice(6) || 'ff', 16) / 255;
    return { hex: `#${pairs.slice(0, 6).toLowerCase()}`, opacity: Number(opacity.toFixed(2)) };
  }
  const [, list = ''] = rgbText.exec(text?.trim() ?? '') ?? [];
  const [red, green, blue, opacity = 1] = list.split(/[\s,/]+/).map(Number);
  const parts = [red, green, blue];
  return [...parts, opacity].every((part) => part >= 0) && Math.max(...parts) <= 255
    ? { hex: `#${parts.map((part) => toPair(part)).join('')}`, opacity: Math.min(opacity, 1) }
    : undefined;
}

export function writeColor({ hex, opacity }: OxColor, format: OxColorFormat): string {
  if (format === 'hex') {
    return opacity < 1 ? hex + toPair(opacity * 255) : hex;
  }
  const parts = [1, 3, 5].map((start) => parseInt(hex.slice(start, start + 2), 16));
  return format === 'rgba' ? `rgba(${[...parts, opacity].join(', ')})` : `rgb(${parts.join(', ')})`;
}

function toPair(part: number): string {
  return Math.round(part).toString(16).padStart(2, '0');
}
