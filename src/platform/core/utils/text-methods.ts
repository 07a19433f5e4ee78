import { oxFormat, oxIsOneOfCi, oxStrEq, oxStrEqCi, oxStrKey, oxStrKeyCi } from './text';

const textMethods = { oxFormat, oxStrKey, oxStrKeyCi, oxStrEq, oxStrEqCi, oxIsOneOfCi };

/**
 * Gives every text the platform's text methods, for applications that expect them there. The
 * platform's own code calls the plain functions.
 */
export function installTextMethods(): void {
  for (const [name, method] of Object.entries(textMethods)) {
    if (!(name in String.prototype)) {
      Object.defineProperty(String.prototype, name, {
        value(this: string, ...values: never[]) {
          return (method as (...all: unknown[]) => unknown)(String(this), ...values);
        },
        enumerable: false,
        configurable: true,
        writable: true,
      });
    }
  }
}
