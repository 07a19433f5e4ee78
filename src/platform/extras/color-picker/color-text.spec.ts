/*
 * Reads each text and writes it in the given format; undefined is expected where readColor refuses
 * the text.
 */
import { readColor, writeColor } from './color-text';
import type { OxColorFormat } from './color-text';

// Hex 80 is 128 / 255, kept as 0.5; back again, 0.5 * 255 = 127.5 rounds to 128.
it.each<[string, OxColorFormat, string | undefined]>([
  ['#1F6f9c', 'rgba', 'rgba(31, 111, 156, 1)'],
  ['#f00', 'rgb', 'rgb(255, 0, 0)'],
  ['rgb(31 111 156)', 'hex', '#1f6f9c'],
  ['rgba(31, 111, 156, 0.5)', 'hex', '#1f6f9c80'],
  ['#1f6f9c80', 'rgba', 'rgba(31, 111, 156, 0.5)'],
  ['rgb(300, 0, 0)', 'hex', undefined],
  ['rgb(1, 2)', 'hex', undefined],
  ['blue', 'hex', undefined],
  ['', 'hex', undefined],
])('writes the colour "%s" as %s', (text, format, expected) => {
  const color = readColor(text);
  expect(color && writeColor(color, format)).toBe(expected);
});
