import { writeDocument } from './write-document';
import type { OxDocument } from './write-document';

// Long tables take many seconds, in which the page goes on.
addEventListener('message', ({ data }: MessageEvent<OxDocument>) => {
  void writeDocument(data).then((file) => postMessage(file), reportError);
});
