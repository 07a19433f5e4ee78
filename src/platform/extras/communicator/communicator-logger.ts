import { redact } from '@platform/core/log/redactor';

/** Writes what the communicator does to the console. */
export class CommunicatorLogger {
  private static isDebugging = false;

  /** Switches the debug lines on or off. */
  static enableDebugMode(isDebugging: boolean): void {
    CommunicatorLogger.isDebugging = isDebugging;
  }

  /** Writes a line in debug mode only, without the secrets in its data. */
  static logDebugMessage(text: string, data?: unknown): void {
    if (CommunicatorLogger.isDebugging) {
      console.debug(text, ...(data === undefined ? [] : [redact(data)]));
    }
  }

  static logMessage(text: string): void {
    console.log(text);
  }

  static logError(text: string, error: unknown): void {
    console.error(text, redact(error));
  }
}
