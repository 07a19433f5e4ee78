import { InjectionToken } from '@angular/core';

/** What start and sign-in use of the device's biometric unlock. */
export interface BiometricPort {
  /** Whether the device has a sensor that is ready for use. */
  getStatus(): Promise<boolean>;
  /** Asks the user for it and starts the session. */
  loadBiometric(): void;
}

/** The biometric service; without it there is no such sensor. */
export const BIOMETRIC_PORT = new InjectionToken<BiometricPort>('BiometricPort', {
  providedIn: 'root',
  factory: () => ({ getStatus: () => Promise.resolve(false), loadBiometric: () => undefined }),
});
