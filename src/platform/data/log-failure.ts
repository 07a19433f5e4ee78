import type { OxLogService } from '@platform/core/log/log-service';
import { OxObjectManager } from '@platform/core/objects/object-manager';

/** The platform's log, for classes that nothing is injected into. */
export function platformLog(): OxLogService | undefined {
  return OxObjectManager.current.getServiceByName('OxLogService') as OxLogService | undefined;
}

/** Logs what a handler or an action threw, where throwing on would hit an uninvolved caller. */
export function logFailure(message: string, error: unknown): void {
  const log = platformLog();
  if (log) {
    log.error(message, error);
  } else {
    console.error(message, error);
  }
}
