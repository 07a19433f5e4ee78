/*
 * Writes a mosaic as a GIF by spreading its squares into single dots, halving their greys and
 * wrapping them in short blocks of uncompressed codes.
 */
import { squareSize, type Mosaic } from './mosaic.ts';

function littleEndian(...numbers: number[]): number[] {
  return numbers.flatMap((number) => [number & 255, number >> 8]);
}

function* dotsOf({ columns, rows, squares }: Mosaic): Generator<number> {
  for (let y = 0; y < rows * squareSize; y++) {
    for (let x = 0; x < columns * squareSize; x++) {
      yield squares[Math.floor(y / squareSize) * columns + Math.floor(x / squareSize)]!;
    }
  }
}

/** A GIF in 128 greys. Clearing its table of patterns in time leaves each dot a byte of its own. */
export function createGif(mosaic: Mosaic): Buffer<ArrayBuffer> {
  const clear = 128;
  const end = 129;
  // Counts the clear code and 125 dots. New patterns are numbered from 130, and 125 dots add at
  // most 124 of them, up to 253. The codes thus stay eight bits wide, one byte each.
  const blockLength = 126;
  const size = littleEndian(mosaic.columns * squareSize, mosaic.rows * squareSize);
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
