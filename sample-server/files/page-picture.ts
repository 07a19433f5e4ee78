import { escapeXml, wrap } from './text.ts';

// A4 at 100 dots per inch.
const width = 827;
const height = 1169;
const margin = 88;

/** Draws a page with its title and text; grey strokes stand for what else may be written there. */
export function drawPage(title: string, text: string, number: number, count: number): string {
  let top = margin;
  const write = (line: string, size: number, style = '') => {
    top += size * 1.5;
    return `<text x="${margin}" y="${top}" font-size="${size}" ${style}>${escapeXml(line)}</text>`;
  };
  const content = [
    ...wrap(title, 34).map((line) => write(line, 30, 'font-weight="600"')),
    `<path d="M${margin} ${(top += 24)}H${width - margin}" stroke="#2f6f73" stroke-width="3"/>`,
    ...text.split('\n').flatMap((line) => wrap(line, 64).map((part) => write(part, 18))),
  ];
  top += 30;
  for (let stroke = 0; top < height - 2 * margin; stroke++, top += 24) {
    // Every fifth stroke ends a paragraph.
    const end = width - margin - (stroke % 5 === 4 ? 290 : (stroke * 37) % 40);
    content.push(`<path d="M${margin} ${top}H${end}" stroke="#dfe3e6" stroke-width="8"/>`);
    if (stroke % 5 === 4) top += 18;
  }
  top = height - margin;
  content.push(write(`Page ${number} of ${count}`, 16, 'fill="#5b666e"'));
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" font-family="system-ui, sans-serif" fill="#1d2529"><rect width="100%" height="100%" fill="#fff"/>${content.join('')}</svg>`;
}
