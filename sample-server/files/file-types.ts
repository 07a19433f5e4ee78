/*
 * Chooses by the extension of a file name which MIME type a sample file has and how its content is
 * made from a title and pages of lines. Names go through typeOf, so type and content come from the
 * same entry.
 */
import { extname } from 'node:path';
import { createGif } from './gif-file.ts';
import { createJpeg } from './jpeg-file.ts';
import { drawMosaic } from './mosaic.ts';
import { createSpreadsheet, createWordFile } from './office-files.ts';
import { createPdf } from './pdf-file.ts';
import { createTiff } from './tiff-file.ts';

interface FileType {
  mimeType: string;
  /** Makes such a file of a title and what stands on each page. Without it the text itself is one. */
  create?(title: string, pages: string[][]): Buffer<ArrayBuffer>;
}

const fileTypes: Record<string, FileType> = {
  '.docx': {
    mimeType: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
    create: createWordFile,
  },
  '.gif': { mimeType: 'image/gif', create: (...page) => createGif(drawMosaic(page.flat(2))) },
  '.jpg': { mimeType: 'image/jpeg', create: (...page) => createJpeg(drawMosaic(page.flat(2))) },
  '.msg': { mimeType: 'application/vnd.ms-outlook' },
  '.pdf': { mimeType: 'application/pdf', create: createPdf },
  '.tif': {
    mimeType: 'image/tiff',
    // One picture for each page, with the title on top of each; GIF and JPEG flatten title and
    // pages into a single picture.
    create: (title, pages) => createTiff(pages.map((lines) => drawMosaic([title, ...lines]))),
  },
  '.txt': { mimeType: 'text/plain' },
  '.xlsx': {
    mimeType: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    // The title is the first row; then each page is a row with a cell for each line.
    create: (title, pages) => createSpreadsheet('Pages', [[title], ...pages]),
  },
};

/**
 * Only the last extension counts, in any case: "Scan.PDF" is found as ".pdf".
 */
function typeOf(fileName: string): FileType {
  return fileTypes[extname(fileName).toLowerCase()] ?? { mimeType: 'application/octet-stream' };
}

export function mimeTypeOf(fileName: string): string {
  return typeOf(fileName).mimeType;
}

/** The file that an author would have had, with the text of its pages in it. */
export function createFile(fileName: string, title: string, pages: string[][]): File {
  const { mimeType, create } = typeOf(fileName);
  // Without a create function the lines are joined as text, and the title is left out.
  const content = create?.(title, pages) ?? pages.map((lines) => lines.join('\n')).join('\n');
  return new File([content], fileName, { type: mimeType });
}
