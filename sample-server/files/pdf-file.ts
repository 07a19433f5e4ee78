/*
 * Writes a PDF as one string of numbered objects, followed by the table of their positions. An
 * object's number is its place in the array plus one, and the objects refer to each other by these
 * numbers, so their order must stay. Each page is first turned into drawing commands, because the
 * object that holds them states their length.
 */
import { wrap } from './text.ts';

// A4 in points.
const width = 595;
const height = 842;
const margin = 64;

/**
 * A PDF whose text can be selected. It brings no font: other letters than those of Western Europe
 * look as the reader's own fonts draw them.
 */
export function createPdf(title: string, pages: readonly string[][]): Buffer<ArrayBuffer> {
  const objects = ['<</Type/Catalog/Pages 2 0 R>>'];
  // Objects 1 to 5 are shared, so the first page is object 6 with its content in 7, the second 8
  // and 9.
  const pageIds = pages.map((_lines, index) => 6 + 2 * index);
  objects.push(
    `<</Type/Pages/Count ${pages.length}/Kids[${pageIds.map((id) => `${id} 0 R`).join(' ')}]>>`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica/Encoding/WinAnsiEncoding>>',
    '<</Type/Font/Subtype/Type0/BaseFont/Unicode/Encoding/Identity-H/ToUnicode/Identity-H/DescendantFonts[5 0 R]>>',
    '<</Type/Font/Subtype/CIDFontType2/BaseFont/Unicode/CIDSystemInfo<</Registry(Adobe)/Ordering(Identity)/Supplement 0>>/DW 600>>',
  );
  pages.forEach((lines, index) => {
    const content = drawText(title, lines, `Page ${index + 1} of ${pages.length}`);
    objects.push(
      `<</Type/Page/Parent 2 0 R/MediaBox[0 0 ${width} ${height}]/Resources<</Font<</F1 3 0 R/F2 4 0 R>>>>/Contents ${pageIds[index]! + 1} 0 R>>`,
      `<</Length ${content.length}>>stream\n${content}\nendstream`,
    );
  });

  let file = '%PDF-1.4\n';
  const offsets = objects.map((object, index) => {
    // Characters count as bytes here, which holds because the file is written as latin1 and
    // letters above U+00FF are drawn as hex digits.
    const offset = file.length;
    file += `${index + 1} 0 obj${object}endobj\n`;
    return `${String(offset).padStart(10, '0')} 00000 n \n`;
  });
  const count = objects.length + 1;
  const table = `xref\n0 ${count}\n0000000000 65535 f \n${offsets.join('')}`;
  return Buffer.from(
    `${file}${table}trailer<</Size ${count}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`,
    'latin1',
  );
}

function drawText(title: string, lines: readonly string[], footer: string): string {
  let top = height - margin;
  const write = (line: string, size: number, y: number) =>
    `BT ${isWestern(line) ? '/F1' : '/F2'} ${size} Tf ${margin} ${y} Td ${textOf(line)} Tj ET`;
  // Moves down before it writes: the first title line stands at 778 - 32 = 746.
  const writeBelow = (size: number) => (line: string) => write(line, size, (top -= size * 1.6));
  return [
    ...wrap(title, 40).map(writeBelow(20)),
    ...lines.flatMap((line) => wrap(line, 80)).map(writeBelow(12)),
    write(footer, 10, margin),
  ].join('\n');
}

function isWestern(text: string): boolean {
  return /^[ -~\u00a0-\u00ff]*$/.test(text);
}

function textOf(line: string): string {
  if (isWestern(line)) return `(${line.replace(/[\\()]/g, '\\$&')})`;
  // Identity-H reads two bytes for a letter, the high one first, hence the swap: U+4E2D becomes
  // 4e2d.
  return `<${Buffer.from(line, 'utf16le').swap16().toString('hex')}>`;
}
