/** What the check of a secure date has found. The texts are the same in every language. */
export type CertimoStatus = 'Valid' | 'Not Present' | 'Invalid';

/** The status for the result that the server keeps with a file. */
export function toCertimoStatus(stored: string | undefined): CertimoStatus {
  switch (stored) {
    case 'Valid':
      return 'Valid';
    case 'NotPresent':
      return 'Not Present';
    default:
      return 'Invalid';
  }
}

/** The status of a whole document: that of its worst file, a missing date being worse than a bad one. */
export function summarizeStatuses(statuses: readonly CertimoStatus[]): CertimoStatus {
  const order: CertimoStatus[] = ['Not Present', 'Invalid'];
  return order.find((status) => statuses.includes(status)) ?? 'Valid';
}
