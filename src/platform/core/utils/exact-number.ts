/** The digits that every number keeps; with more of them the last ones may change. */
const safeDigits = 15;

/**
 * The number that a text of digits with a point stands for. One with more digits than numbers keep
 * stays a text.
 */
export function toExactNumber(digits: string): number | string {
  const plain = digits
    .replace(/^\+/, '')
    .replace(/^(-?)0+(?=\d)/, '$1')
    .replace(/(\.\d*?)0+$/, '$1')
    .replace(/\.$/, '');
  const { length } = plain.replace(/^[-0.]+|\D/g, '');
  return length > safeDigits ? plain : Number(plain);
}
