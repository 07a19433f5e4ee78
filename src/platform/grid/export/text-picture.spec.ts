/*
 * Checks which scripts make a text need a picture and where lines break, with a count of letters
 * in place of measured widths.
 */
import { breakLines, needsPicture } from './text-picture';

describe('text pictures', () => {
  it.each<[string, boolean]>([
    ['Zoë Müller, Ελένη & Иван: 1/2/2024 – 5 €', false],
    ['/Archive/山田太郎', true],
    ['한국어', true],
    ['שלום', true],
    ['سلام', true],
    ['ไทย', true],
  ])('are needed for "%s": %s', (text, expected) => {
    expect(needsPicture(text)).toBe(expected);
  });

  it.each<[string, string[]]>([
    ['山田太郎さん', ['山田太郎', 'さん']],
    ['ab cdef g', ['ab', 'cdef', 'g']],
    ['abcdefghi', ['abcd', 'efgh', 'i']],
    ['', ['']],
  ])('hold "%s" in lines of four letters', (text, expected) => {
    // Blanks at the end don't count, so "cdef " still fits. In "ab cdef g", "ab cd" is the first
    // line too long: it breaks behind the blank, and "c" begins the next one.
    expect(breakLines(text, (line) => line.trimEnd().length <= 4)).toEqual(expected);
  });
});
