import { squareSize, type Mosaic } from './mosaic.ts';

/** A JPEG picture, which keeps just one brightness for each of its squares of eight dots. */
export function createJpeg({ columns, rows, squares }: Mosaic): Buffer<ArrayBuffer> {
  const segment = (marker: number, ...content: number[]) => [
    0xff,
    marker,
    (content.length + 2) >> 8,
    (content.length + 2) & 255,
    ...content,
  ];
  const bigEndian = (number: number) => [number >> 8, number & 255];
  // Twelve codes of four bits tell how long a difference is; a single bit ends each square.
  const lengths = [0, 0, 0, 12, ...Array(12).fill(0)];
  const categories = Array.from({ length: 12 }, (_, category) => category);

  let bits = '';
  let before = 0;
  for (const square of squares) {
    // Eight times the brightness, in steps of eight.
    const brightness = square - 128;
    const difference = brightness - before;
    before = brightness;
    const category = difference && Math.abs(difference).toString(2).length;
    const value = difference < 0 ? difference + 2 ** category - 1 : difference;
    bits += category.toString(2).padStart(4, '0');
    if (category) bits += value.toString(2).padStart(category, '0');
    bits += '0';
  }
  const bytes = (bits.match(/.{1,8}/g) ?? []).map((byte) => parseInt(byte.padEnd(8, '1'), 2));
  return Buffer.from([
    0xff,
    0xd8,
    ...segment(0xdb, 0, ...Array(64).fill(8)),
    ...segment(
      0xc0,
      8,
      ...bigEndian(rows * squareSize),
      ...bigEndian(columns * squareSize),
      1,
      1,
      0x11,
      0,
    ),
    ...segment(0xc4, 0x00, ...lengths, ...categories),
    ...segment(0xc4, 0x10, 1, ...Array(15).fill(0), 0),
    ...segment(0xda, 1, 1, 0, 0, 63, 0),
    ...bytes.flatMap((byte) => (byte === 0xff ? [byte, 0] : [byte])),
    0xff,
    0xd9,
  ]);
}
