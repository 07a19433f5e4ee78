/*
 * Decides from two local settings, both stored as JSON text, whether a user may still be offered
 * biometric unlock. One setting is a list with an entry for each user who was asked, the other a
 * single record for whoever switched the unlock on.
 */
import type { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { tryParse } from '@client/data/conversions/json';
import { BiometricStatus } from '@client/data/enums/client-enums';

/** Whether the user has neither answered the offer of biometric unlock nor switched it on. */
export function mayOfferBiometrics(settings: OxLocalStorageService, userId: string): boolean {
  const answers = read(settings, StorageKeys.VYR_BIOMETRIC_FIRST_TIME_USER);
  const record = read(settings, StorageKeys.VYR_BIOMETRIC_TOKEN);
  // With one entry for user A marked as no longer a first-time user, A counts as having answered
  // and B does not. A setting that isn't a list counts as no answer.
  const hasAnswered =
    Array.isArray(answers) &&
    answers.some(
      (entry) =>
        entry?.userId === userId &&
        entry.isFirstTimeUser === BiometricStatus.BIOMETRIC_NON_FIRST_TIME_USER,
    );
  // The record belongs to one user, so an unlock that somebody else switched on doesn't stop the
  // offer to this one.
  const isOn =
    record?.userId === userId && record.biometricStatus === BiometricStatus.BIOMETRIC_ENABLED;
  return !hasAnswered && !isOn;
}

// eslint-disable-next-line @typescript-eslint/no-explicit-any
function read(settings: OxLocalStorageService, path: string): any {
  // A missing or empty setting is parsed as the text null, which the optional chaining and the
  // list check above cope with.
  return tryParse(settings.get<string>(path) || 'null');
}
