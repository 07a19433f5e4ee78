/** Scripts whose letters are in the font of documents, with the signs that all scripts share. */
const knownText =
  /^(?:[\p{Script=Latin}\p{Script=Greek}\p{Script=Cyrillic}\p{Script=Common}\p{Script=Inherited}])*$/u;
/** How many dots a point has, which is enough for print, and the lines' distance in text sizes. */
const resolution = 5;
const lineHeight = 1.2;

/** A text that the browser has drawn, in points. */
export interface OxTextPicture {
  image: string;
  width: number;
  height: number;
}

/** Whether the font of documents lacks letters of a text. */
export function needsPicture(text: string): boolean {
  return !knownText.test(text);
}

/** Draws a text with the fonts of the device, in lines of a width at most. All sizes are in points. */
export async function drawText(
  text: string,
  { size, width, isBold }: { size: number; width: number; isBold?: boolean },
): Promise<OxTextPicture> {
  const font = `${isBold ? 600 : 400} ${size * resolution}px system-ui, sans-serif`;
  const canvas = new OffscreenCanvas(1, 1);
  const context = canvas.getContext('2d')!;
  context.font = font;
  const widthOf = (line: string) => context.measureText(line).width;
  const lines = breakLines(text, (line) => widthOf(line) <= width * resolution);
  canvas.width = Math.ceil(Math.max(...lines.map(widthOf)));
  canvas.height = Math.ceil(lines.length * size * lineHeight * resolution);
  // A canvas forgets its font with each new size.
  context.font = font;
  context.textBaseline = 'middle';
  context.fillStyle = 'white';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.fillStyle = 'black';
  lines.forEach((line, index) =>
    context.fillText(line, 0, (index + 0.5) * size * lineHeight * resolution),
  );
  const blob = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 });
  return {
    image: await readDataUrl(blob),
    width: canvas.width / resolution,
    height: canvas.height / resolution,
  };
}

/** Breaks a text behind blanks, and within words that are too long or know none. */
export function breakLines(text: string, fits: (line: string) => boolean): string[] {
  const lines: string[] = [];
  let line = '';
  for (const letter of text) {
    if (line && !fits(line + letter)) {
      const end = line.lastIndexOf(' ') + 1 || line.length;
      lines.push(line.slice(0, end).trimEnd());
      line = line.slice(end);
    }
    line += letter;
  }
  return [...lines, line];
}

function readDataUrl(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error!);
    reader.readAsDataURL(blob);
  });
}
