/*
 * Compares the XML for a JSON recording character by character, indentation and quotes included,
 * and checks that input which XML can't hold throws.
 */
import { writeRecording } from './recording-file';

describe('writeRecording', () => {
  it('writes attributes, lists, texts beside elements and special characters', () => {
    // The second entry is renamed by its `=` and becomes `End`; the empty one still gives
    // `<Event/>`.
    const recording = {
      Event: [
        { '@': { No: 1, By: `O'Hara "Al"` }, Text: 'a < b -> c ]]>', Note: '' },
        { '=': 'End', '#': 'Done', Step: [true, null] },
        {},
      ],
    };
    expect(writeRecording(JSON.stringify(recording))).toBe(`<?xml version='1.0'?>
<WFRecording>
    <Event No='1' By='O&apos;Hara "Al"'>
        <Text>a &lt; b -> c ]]&gt;</Text>
        <Note/>
    </Event>
    <End>
        Done
        <Step>true</Step>
        <Step>null</Step>
    </End>
    <Event/>
</WFRecording>`);
  });

  it.each([{ 'OK?': 1 }, { Nº: 1 }, { Text: 'a\u000bb' }])(
    'refuses what XML forbids: %j',
    (recording) => {
      expect(() => writeRecording(JSON.stringify(recording))).toThrow();
    },
  );
});
