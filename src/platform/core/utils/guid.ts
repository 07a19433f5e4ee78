export const emptyGuid = '00000000-0000-0000-0000-000000000000';

const guidPattern = /^\{?[\da-f]{8}-[\da-f]{4}-[\da-f]{4}-[\da-f]{4}-[\da-f]{12}\}?$/i;

export function isGuid(value: string | null | undefined): boolean {
  return guidPattern.test(value ?? '');
}

export function isEmptyGuid(value: string | null | undefined): boolean {
  return value === emptyGuid;
}

/** A new random GUID in lower case. */
export function newGuid(): string {
  // Not randomUUID: browsers offer that one only on secure pages.
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  const digits = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  const variant = '89ab'[bytes[8] % 4];
  return [
    digits.slice(0, 8),
    digits.slice(8, 12),
    `4${digits.slice(13, 16)}`,
    variant + digits.slice(17, 20),
    digits.slice(20),
  ].join('-');
}

/** A random whole number from 0 up to, not including, the maximum. */
export function getRandomNumber(maximum = 100000): number {
  return Math.floor(Math.random() * maximum);
}
