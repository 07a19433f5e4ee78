import { writeRecording } from './recording-file';

describe('writeRecording', () => {
  it('repeats the element of a list, and escapes texts', () => {
    const recording = { Event: [{ '@': { No: 1 }, Text: 'a < b' }, {}] };
    expect(writeRecording(JSON.stringify(recording)).split(/\n */)).toEqual([
      "<?xml version='1.0'?>",
      '<WFRecording>',
      "<Event No='1'>",
      '<Text>a &lt; b</Text>',
      '</Event>',
      '<Event/>',
      '</WFRecording>',
    ]);
  });
});
