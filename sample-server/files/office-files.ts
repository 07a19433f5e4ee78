/*
 * Writes minimal Word and Excel files as XML parts in a zip. Both creators build their parts as
 * strings and hand them to packParts, which adds the XML head, the list of content types and the
 * relationships by which a reader finds the main part. Texts from callers go through escapeXml
 * before they enter the markup.
 */
import { escapeXml } from './text.ts';
import { createZip } from './zip.ts';

const schemas = 'http://schemas.openxmlformats.org';
const relationships = `${schemas}/officeDocument/2006/relationships`;
const contentType = 'application/vnd.openxmlformats';

/** Packs the parts of a document; the first is the one that leads to the others. */
function packParts(
  parts: { path: string; type: string; content: string }[],
  links = '',
): Buffer<ArrayBuffer> {
  const head = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
  const overrides = parts.map(
    ({ path, type }) =>
      `<Override PartName="/${path}" ContentType="${contentType}-officedocument.${type}+xml"/>`,
  );
  const main = parts[0]!.path;
  const link = `<Relationship Id="rId1" Type="${relationships}/officeDocument" Target="${main}"/>`;
  const writeLinks = (content: string) =>
    `${head}<Relationships xmlns="${schemas}/package/2006/relationships">${content}</Relationships>`;
  // Links of the main part belong in a _rels folder beside it: 'xl/workbook.xml' gets
  // 'xl/_rels/workbook.xml.rels'. A Word file passes no links and has no such entry.
  return createZip([
    [
      '[Content_Types].xml',
      `${head}<Types xmlns="${schemas}/package/2006/content-types"><Default Extension="rels" ContentType="${contentType}-package.relationships+xml"/>${overrides.join('')}</Types>`,
    ],
    ['_rels/.rels', writeLinks(link)],
    ...parts.map(({ path, content }): [string, string] => [path, head + content]),
    ...(links
      ? [[main.replace('/', '/_rels/') + '.rels', writeLinks(links)] as [string, string]]
      : []),
  ]);
}

/** A Word document with a paragraph for each line; each page begins on a new one. */
export function createWordFile(title: string, pages: readonly string[][]): Buffer<ArrayBuffer> {
  const writeParagraph = (line: string, properties = '') =>
    `<w:p>${properties}<w:r><w:t xml:space="preserve">${escapeXml(line)}</w:t></w:r></w:p>`;
  // Only the first line of a later page carries the break, so the first page follows the title
  // directly. A page without lines leaves no trace, not even a break.
  const paragraphs = pages.flatMap((lines, page) =>
    lines.map((line, index) =>
      writeParagraph(line, page && !index ? '<w:pPr><w:pageBreakBefore/></w:pPr>' : ''),
    ),
  );
  const body = [writeParagraph(title), ...paragraphs].join('');
  return packParts([
    {
      path: 'word/document.xml',
      type: 'wordprocessingml.document.main',
      content: `<w:document xmlns:w="${schemas}/wordprocessingml/2006/main"><w:body>${body}</w:body></w:document>`,
    },
  ]);
}

/** A workbook with one sheet, which has a cell for each text. */
export function createSpreadsheet(
  sheetName: string,
  rows: readonly string[][],
): Buffer<ArrayBuffer> {
  const main = `xmlns="${schemas}/spreadsheetml/2006/main"`;
  const cells = rows.map((row) => {
    // Inline strings keep the text in the cell itself, so no part for shared strings is needed;
    // digits stay text too.
    const texts = row.map(
      (text) => `<c t="inlineStr"><is><t xml:space="preserve">${escapeXml(text)}</t></is></c>`,
    );
    return `<row>${texts.join('')}</row>`;
  });
  // The workbook has to come first, as packParts takes the first part as the main one. Its r:id
  // must match the Id in the link below, whose target is relative to the xl folder.
  return packParts(
    [
      {
        path: 'xl/workbook.xml',
        type: 'spreadsheetml.sheet.main',
        content: `<workbook ${main} xmlns:r="${relationships}"><sheets><sheet name="${escapeXml(sheetName)}" sheetId="1" r:id="rId1"/></sheets></workbook>`,
      },
      {
        path: 'xl/sheet1.xml',
        type: 'spreadsheetml.worksheet',
        content: `<worksheet ${main}><sheetData>${cells.join('')}</sheetData></worksheet>`,
      },
    ],
    `<Relationship Id="rId1" Type="${relationships}/worksheet" Target="sheet1.xml"/>`,
  );
}
