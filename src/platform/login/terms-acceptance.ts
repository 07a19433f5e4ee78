import type { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import type { OxLoginConfig } from './login-config';

const acceptedPath = 'TermsAccepted';
const revisionPath = 'TermsRevisionNumber';

/** Whether the user has accepted the terms of service, where it matters in their present revision. */
export function areTermsAccepted(settings: OxLocalStorageService, config: OxLoginConfig): boolean {
  return (
    settings.get(acceptedPath) === true &&
    (!config.enableTermsRevisions || settings.get(revisionPath) === config.termsRevisionNumber)
  );
}

export function storeAcceptance(settings: OxLocalStorageService, config: OxLoginConfig): void {
  settings.set(acceptedPath, true);
  if (config.enableTermsRevisions) {
    settings.set(revisionPath, config.termsRevisionNumber);
  }
}
