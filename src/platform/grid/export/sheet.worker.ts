import type { OxExportTable } from './export-table';
import { writeSheet } from './write-sheet';

addEventListener('message', ({ data }: MessageEvent<OxExportTable>) => {
  void writeSheet(data).then((file) => postMessage(file), reportError);
});
