import pdfMake from 'pdfmake/build/pdfmake';
import type { Alignment, Content, TableCell } from 'pdfmake/build/pdfmake';
import { oxFormat } from '@platform/core/utils/text';
import type { OxExportTable } from './export-table';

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

pdfMake.setFonts({ Roboto: { normal: 'normal', bold: 'bold' } });

export function writeDocument({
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
  const titles = columns.map(({ title }, index): TableCell => {
    return { text: title, bold: true, alignment: alignments[index] };
  });
  const rows = lines.map((line): TableCell[] =>
    'title' in line
      ? [{ text: line.title, bold: true, colSpan: columns.length, marginLeft: 8 * line.level }]
      : line.cells.map((text, index) => ({
          // The font lacks the narrow blank that some languages write in times.
          text: String(text).replaceAll('\u202f', '\u00a0'),
          alignment: alignments[index],
        })),
  );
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
      pageMargins: [28, 36],
      defaultStyle: { fontSize: 7 },
      header: (page, count) => ({ text: oxFormat(header, page, count), margin: [28, 14] }),
      content: [table],
    })
    .getBlob();
}
