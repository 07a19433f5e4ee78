/*
 * Lays out a header and then, for each page, a directory of tags followed by the page's packed
 * dots. A running offset tells where the next directory starts, and each directory links to the
 * one after it.
 */
import { squareSize, type Mosaic } from './mosaic.ts';

const short = 3;
const long = 4;

/** A TIFF file with a picture for each page. */
export function createTiff(pages: readonly Mosaic[]): Buffer<ArrayBuffer> {
  const header = Buffer.from([0x49, 0x49, 42, 0, 8, 0, 0, 0]);
  const parts = [header];
  let offset = header.length;
  pages.forEach((page, index) => {
    const dots = Buffer.from(packDots(page));
    const entries: [tag: number, type: number, value: number][] = [
      [256, short, page.columns * squareSize],
      [257, short, page.rows * squareSize],
      [258, short, 8],
      [259, short, 32773],
      [262, short, 1],
      [273, long, 0],
      [277, short, 1],
      [278, short, page.rows * squareSize],
      [279, long, dots.length],
    ];
    const directory = Buffer.alloc(2 + entries.length * 12 + 4);
    // The dots follow their directory. With 9 entries it takes 2 + 108 + 4 = 114 bytes, so the
    // first page's dots start at 8 + 114 = 122.
    entries[5]![2] = offset + directory.length;
    offset += directory.length + dots.length;
    directory.writeUInt16LE(entries.length);
    entries.forEach(([tag, type, value], place) => {
      const start = 2 + place * 12;
      directory.writeUInt16LE(tag, start);
      directory.writeUInt16LE(type, start + 2);
      directory.writeUInt32LE(1, start + 4);
      directory.writeUInt32LE(value, start + 8);
    });
    // The last page keeps the zeros from alloc, which end the chain of directories.
    if (index + 1 < pages.length) directory.writeUInt32LE(offset, directory.length - 4);
    parts.push(directory, dots);
  });
  return Buffer.concat(parts);
}

/** Writes the dots of a square as how often its grey is repeated, and then the grey. */
function packDots({ columns, rows, squares }: Mosaic): number[] {
  // In PackBits a byte of 257 - n repeats the next byte n times, for n from 2 to 128.
  const repeat = 257 - squareSize;
  return Array.from({ length: rows }, (_, row) => {
    const line = [...squares.subarray(row * columns, (row + 1) * columns)];
    const packed = line.flatMap((grey) => [repeat, grey]);
    return Array<number[]>(squareSize).fill(packed).flat();
  }).flat();
}
