import { wrap } from './text.ts';

/** A grey picture of squares, eight dots wide and high. */
export interface Mosaic {
  columns: number;
  rows: number;
  /** From 0, black, to 255, row by row. */
  squares: Uint8Array;
}

const dots = 8;

/** A page seen from afar: each letter is a dark square. */
export function drawMosaic(lines: readonly string[]): Mosaic {
  const columns = 64;
  const margin = 6;
  const rows = 90;
  const squares = new Uint8Array(columns * rows).fill(240);
  const wrapped = lines.flatMap((line) => wrap(line, columns - 2 * margin));
  wrapped.slice(0, rows / 3 - margin).forEach((line, index) => {
    const start = (margin + index * 3) * columns + margin;
    [...line].forEach((letter, place) => {
      if (letter !== ' ') squares[start + place] = 70;
    });
  });
  return { columns, rows, squares };
}

function* dotsOf({ columns, rows, squares }: Mosaic): Generator<number> {
  for (let y = 0; y < rows * dots; y++) {
    for (let x = 0; x < columns * dots; x++) {
      yield squares[Math.floor(y / dots) * columns + Math.floor(x / dots)]!;
    }
  }
}

function littleEndian(...numbers: number[]): number[] {
  return numbers.flatMap((number) => [number & 255, number >> 8]);
}

/** A GIF in 128 greys. Clearing its table of patterns in time leaves each dot a byte of its own. */
export function createGif(mosaic: Mosaic): Buffer<ArrayBuffer> {
  const clear = 128;
  const end = 129;
  const blockLength = 126;
  const size = littleEndian(mosaic.columns * dots, mosaic.rows * dots);
  const greys = Array.from({ length: 128 }, (_, grey) => [grey * 2, grey * 2, grey * 2]);
  const codes = Array.from(dotsOf(mosaic), (dot) => dot >> 1);
  const blocks: number[] = [];
  for (let start = 0; start < codes.length; start += blockLength - 1) {
    const block = codes.slice(start, start + blockLength - 1);
    blocks.push(block.length + 1, clear, ...block);
  }
  return Buffer.concat([
    Buffer.from('GIF89a'),
    Buffer.from([...size, 0xf6, 0, 0, ...greys.flat()]),
    Buffer.from([0x2c, 0, 0, 0, 0, ...size, 0, 7]),
    Buffer.from(blocks),
    Buffer.from([1, end, 0, 0x3b]),
  ]);
}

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
    ...segment(0xc0, 8, ...bigEndian(rows * dots), ...bigEndian(columns * dots), 1, 1, 0x11, 0),
    ...segment(0xc4, 0x00, ...lengths, ...categories),
    ...segment(0xc4, 0x10, 1, ...Array(15).fill(0), 0),
    ...segment(0xda, 1, 1, 0, 0, 63, 0),
    ...bytes.flatMap((byte) => (byte === 0xff ? [byte, 0] : [byte])),
    0xff,
    0xd9,
  ]);
}

/** A TIFF picture without compression. */
export function createTiff(mosaic: Mosaic): Buffer<ArrayBuffer> {
  const [width, height] = [mosaic.columns * dots, mosaic.rows * dots];
  const short = 3;
  const long = 4;
  const entries: [tag: number, type: number, value: number][] = [
    [256, short, width],
    [257, short, height],
    [258, short, 8],
    [259, short, 1],
    [262, short, 1],
    [273, long, 8],
    [277, short, 1],
    [278, short, height],
    [279, long, width * height],
  ];
  const directory = entries.flatMap(([tag, type, value]) =>
    littleEndian(tag, type, 1, 0, value & 0xffff, value >> 16),
  );
  const start = 8 + width * height;
  return Buffer.concat([
    Buffer.from('II'),
    Buffer.from(littleEndian(42, start & 0xffff, start >> 16)),
    Buffer.from([...dotsOf(mosaic)]),
    Buffer.from([...littleEndian(entries.length), ...directory, 0, 0, 0, 0]),
  ]);
}
