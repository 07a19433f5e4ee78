import { wrap } from './text.ts';

/** A grey picture of squares, eight dots wide and high. */
export interface Mosaic {
  columns: number;
  rows: number;
  /** From 0, black, to 255, row by row. */
  squares: Uint8Array;
}

/** Width and height of a square. */
export const squareSize = 8;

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
