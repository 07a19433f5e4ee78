import { parse } from 'js2xmlparser';

/** The recording of a workflow, a JSON text, as an XML document. */
export function writeRecording(recording: string): string {
  return parse('WFRecording', JSON.parse(recording));
}
