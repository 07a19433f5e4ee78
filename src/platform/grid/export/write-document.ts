import pdfMake from 'pdfmake/build/pdfmake';
import type { Alignment, Content, TableCell } from 'pdfmake/build/pdfmake';
import { oxFormat } from '@platform/core/utils/text';
import type { OxExportTable } from './export-table';
import { drawText, needsPicture } from './text-picture';
import type { OxTextPicture } from './text-picture';

/** A table on the pages of a document. */
export interface OxDocument {
  table: OxExportTable;
  paperSize?: string;
  landscape?: boolean;
  repeatHeaders?: boolean;
  /** Stands at the top of each page, with its number for "{0}" and the number of pages for "{1}". */
  header: string;
  /** The content of font files, in the form "base64". */
  fonts: { normal: string; bold: string };
}

const textSize = 7;
const pageMargins: [number, number] = [28, 36];
/** The sizes of common papers in points; others are taken for the first one. */
const paperSizes: Record<string, [number, number]> = {
  A4: [595, 842],
  A3: [842, 1191],
  A5: [420, 595],
  LETTER: [612, 792],
  LEGAL: [612, 1008],
};
/** What stands beside a text in its cell. */
const cellPadding = 8;

pdfMake.setFonts({ Roboto: { normal: 'normal', bold: 'bold' } });

export async function writeDocument({
  table: { columns, lines },
  paperSize = 'A4',
  landscape,
  repeatHeaders,
  header,
  fonts,
}: OxDocument): Promise<Blob> {
  pdfMake.addVirtualFileSystem(fonts);
  const totalWidth = columns.reduce((sum, { width }) => sum + width, 0);
  const alignments = columns.map(({ isNumeric }) => (isNumeric ? 'right' : 'left') as Alignment);
  const [shortSide, longSide] = paperSizes[paperSize.toUpperCase()] ?? paperSizes['A4'];
  const textWidth = (landscape ? longSide : shortSide) - 2 * pageMargins[0];
  const pictures = new Map<string, Promise<OxTextPicture>>();
  /** The text, or a picture of one whose letters the font lacks. The same texts have the same picture. */
  const show = async (
    text: string,
    width: number,
    isBold = false,
  ): Promise<OxTextPicture | { text: string; bold: boolean }> => {
    if (!needsPicture(text)) {
      // The font lacks the narrow blank that some languages write in times.
      return { text: text.replaceAll('\u202f', '\u00a0'), bold: isBold };
    }
    const key = [text, width, isBold].join();
    const picture = pictures.get(key) ?? drawText(text, { size: textSize, width, isBold });
    pictures.set(key, picture);
    return picture;
  };
  const showCells = (texts: readonly unknown[], isBold = false): Promise<TableCell[]> =>
    Promise.all(
      texts.map(async (text, index) => {
        const width = (textWidth * columns[index].width) / totalWidth - cellPadding;
        return { ...(await show(String(text), width, isBold)), alignment: alignments[index] };
      }),
    );
  const titles = await showCells(
    columns.map(({ title }) => title),
    true,
  );
  // With page numbers in it, the header is another one on each page.
  const fixedHeader = /\{\d\}/.test(header) ? undefined : await show(header, textWidth);
  const rows: TableCell[][] = [];
  for (const line of lines) {
    if ('title' in line) {
      const title = await show(line.title, textWidth - cellPadding, true);
      rows.push([{ ...title, colSpan: columns.length, marginLeft: 8 * line.level }]);
    } else {
      rows.push(await showCells(line.cells));
    }
  }
  const table: Content = {
    table: {
      headerRows: repeatHeaders ? 1 : 0,
      widths: columns.map(({ width }) => `${(100 * width) / totalWidth}%`),
      body: [titles, ...rows],
    },
    layout: 'lightHorizontalLines',
  };
  return pdfMake
    .createPdf({
      pageSize: paperSize as 'A4',
      pageOrientation: landscape ? 'landscape' : 'portrait',
      pageMargins,
      defaultStyle: { fontSize: textSize },
      header: (page, count) => ({
        ...(fixedHeader ?? { text: oxFormat(header, page, count) }),
        margin: [28, 14],
      }),
      content: [table],
    })
    .getBlob();
}
