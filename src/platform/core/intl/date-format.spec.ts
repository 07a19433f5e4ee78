/*
 * Checks the patterns derived for five standard formats in three locales, each row listing them
 * after its locale id.
 */
import { datePatternOf } from './date-format';
import { registerStartLocales } from './start-locales';

describe('datePatternOf', () => {
  it.each([
    ['en-US', 'M/d/y', 'EEEE, MMMM d, y', 'MMMM d', 'MMMM, y', 'M/d/y h:mm a'],
    [
      'es-MX',
      'dd/MM/y',
      "EEEE, d 'de' MMMM 'de' y",
      "d' de 'MMMM",
      "MMMM' de 'y",
      'dd/MM/y h:mm a',
    ],
    ['fr-CA', 'y-MM-dd', 'EEEE d MMMM y', 'd MMMM', 'MMMM y', "y-MM-dd HH 'h' mm"],
  ])('%s', (localeId, ...expected) => {
    registerStartLocales();
    const patterns = ['d', 'D', 'm', 'Y', 'g'].map((format) => datePatternOf(format, localeId));
    // Locale data may hold special blanks, such as a narrow no-break space, which the expected
    // texts write plainly.
    expect(patterns.map((pattern) => pattern.replace(/\s/g, ' '))).toEqual(expected);
  });
});
