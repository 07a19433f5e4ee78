/*
 * Checks the view model against a stopped clock, since each listed name carries the time at which
 * it was added. Every test makes its own model, adds files through `add` and reads the outcome
 * from `files`. Names, rounded sizes and the refusal of duplicates are covered.
 */
import { CaptureFileManagerViewModel } from './capture-file-manager-view-model';

/** A file that says how large it is, without the bytes. */
function fileOf(name: string, size = 0): File {
  // An own property hides the `size` getter that `File` inherits, so a large file costs no memory.
  return Object.defineProperty(new File([], name), 'size', { value: size });
}

describe('CaptureFileManagerViewModel', () => {
  // Month 2 is March. The parts are joined without padding: 2025, 3, 5, 9, 4 and 3 give 202535943.
  beforeEach(() => vi.useFakeTimers({ now: new Date(2025, 2, 5, 9, 4, 3) }));
  afterEach(() => vi.useRealTimers());

  it.each([
    ['report.pdf', 'report_202535943.pdf'],
    ['archive.tar.gz', 'archive.tar_202535943.gz'],
    ['scan', 'scan_202535943'],
    ['..\\up/../a\u0007.pdf', 'a_202535943.pdf'],
  ])('lists %j as %s', (name, expected) => {
    const model = new CaptureFileManagerViewModel();
    model.add([fileOf(name)]);
    expect(model.files[0].fileName).toBe(expected);
  });

  // 131,072 bytes are exactly 0.125 megabytes; times 100 that is 12.5, which rounds up to 13 and
  // so to 0.13.
  it.each([
    [1_572_864, 1.5],
    [131_072, 0.13],
    [5_000, 0],
    [123_456_789, 117.74],
  ])('shows %i bytes as %d megabytes', (bytes, megabytes) => {
    const model = new CaptureFileManagerViewModel();
    model.add([fileOf('a', bytes)]);
    expect(model.files[0].size).toBe(megabytes);
  });

  it('takes a name once a second, and the other files all the same', () => {
    const model = new CaptureFileManagerViewModel();
    expect(model.add([fileOf('a.pdf'), fileOf('a.pdf'), fileOf('b.pdf')])).toBe(false);
    // The seconds go from 3 to 4, so the same file name now gets a new suffix.
    vi.advanceTimersByTime(1000);
    expect(model.add([fileOf('a.pdf')])).toBe(true);
    expect(model.files.map(({ fileName }) => fileName)).toEqual([
      'a_202535943.pdf',
      'b_202535943.pdf',
      'a_202535944.pdf',
    ]);
  });
});
