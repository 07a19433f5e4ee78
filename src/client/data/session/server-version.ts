import { StorageKeys } from '@client/data/constants/storage-keys';
import { appStrings } from '@client/strings/app-strings';

/** Numbers between full stops, with an optional mark of a release that is not final. */
const versionPattern = /^\s*v?(\d+(?:\.\d+)*)(-[\w.-]+)?(?:\+[\w.-]+)?\s*$/i;

/**
 * Fails with a text for the user when the server reports no version or one that is too old. A text
 * that is no version says nothing about the server's age and passes.
 */
export function validateServerVersion(version: string | null | undefined): void {
  const minimum = StorageKeys.MINIMUM_VERSION;
  if (!version) {
    throw new Error(appStrings.minimumServerVersionNotFound.replace('{0}', minimum));
  }
  const match = versionPattern.exec(version);
  if (match && isOlder(match[1], Boolean(match[2]), minimum)) {
    throw new Error(
      appStrings.minimumServerVersionNotMet.replace('{0}', minimum).replace('{1}', () => version),
    );
  }
}

/** A release that is not final stands before the final one of the same numbers. */
function isOlder(numbers: string, isPreRelease: boolean, minimum: string): boolean {
  const parts = numbers.split('.').map(Number);
  const leastParts = minimum.split('.').map(Number);
  for (let index = 0; index < Math.max(parts.length, leastParts.length); index++) {
    const difference = (parts[index] ?? 0) - (leastParts[index] ?? 0);
    if (difference) {
      return difference < 0;
    }
  }
  return isPreRelease;
}
