/**
 * The date text that the server reads: the instant, then the device's offset from UTC ("+0530"),
 * which marks the value as local time.
 */
export function toMSJSON(date: Date): string {
  const offset = -date.getTimezoneOffset();
  // Offsets of old dates hold seconds, which the form has no place for.
  const minutes = Math.trunc(Math.abs(offset));
  const digits = [Math.trunc(minutes / 60), minutes % 60].map((n) => String(n).padStart(2, '0'));
  return `/Date(${date.getTime()}${offset < 0 ? '-' : '+'}${digits.join('')})/`;
}
