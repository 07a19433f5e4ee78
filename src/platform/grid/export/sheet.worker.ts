/*
 * Turns each table it receives into a spreadsheet and posts the file back; reportError makes a
 * failed promise an error event of the worker.
 */
import { writeSheet } from './write-sheet';
import type { OxSheet } from './write-sheet';

addEventListener('message', ({ data }: MessageEvent<OxSheet>) => {
  void writeSheet(data).then((file) => postMessage(file), reportError);
});
