import { Injectable } from '@angular/core';
import { containerGlobals } from '@platform/core/start/container';

/** What the device shows while it checks the user's finger or face. */
export interface OxBiometricPrompt {
  title: string;
  description: string;
}

/** Why the device refused. */
export interface OxBiometricFailure {
  code?: OxBiometricError;
  message?: string;
}

/** The codes of the plug-in's failures. */
export enum OxBiometricError {
  Unknown = -100,
  Unavailable = -101,
  AuthenticationFailed = -102,
  SdkNotSupported = -103,
  HardwareNotSupported = -104,
  PermissionNotGranted = -105,
  NotEnrolled = -106,
  InternalPluginError = -107,
  Dismissed = -108,
  PinOrPatternDismissed = -109,
  ScreenGuardUnsecured = -110,
  LockedOut = -111,
  LockedOutPermanent = -112,
  SecretNotFound = -113,
}

type OnSuccess = (result: string) => void;
type OnError = (failure: OxBiometricFailure) => void;
type Operation = (options: object, onSuccess: OnSuccess, onError: OnError) => void;

/** The container's plug-in for fingerprint and face. */
interface FingerprintPlugin {
  isAvailable(onSuccess: OnSuccess, onError: OnError): void;
  show: Operation;
  registerBiometricSecret: Operation;
  loadBiometricSecret: Operation;
}

/**
 * Keeps one secret text on the device and gives it out only to the owner's finger or face. A refusal
 * rejects with an `OxBiometricFailure`, and so does everything outside the container.
 */
@Injectable({ providedIn: 'root' })
export class OxBiometricStore {
  /** The kind of sensor that is ready for use, such as "face". */
  getSensor(): Promise<string> {
    return new Promise((resolve, reject) => this.plugin.isAvailable(resolve, reject));
  }

  /** Checks the user without touching the secret. */
  check(prompt: OxBiometricPrompt): Promise<string> {
    return this.run('show', { ...prompt, disableBackup: true, confirmationRequired: false });
  }

  /** Keeps the secret until other fingers or faces are enrolled on the device. */
  async save(secret: string, prompt: OxBiometricPrompt): Promise<void> {
    await this.run('registerBiometricSecret', {
      ...prompt,
      secret,
      invalidateOnEnrollment: true,
      disableBackup: true,
      confirmationRequired: false,
    });
  }

  load(prompt: OxBiometricPrompt): Promise<string> {
    return this.run('loadBiometricSecret', { ...prompt, disableBackup: true });
  }

  private run(
    operation: 'show' | 'registerBiometricSecret' | 'loadBiometricSecret',
    options: object,
  ): Promise<string> {
    return new Promise((resolve, reject) => this.plugin[operation](options, resolve, reject));
  }

  private get plugin(): FingerprintPlugin {
    return containerGlobals()['Fingerprint'] as FingerprintPlugin;
  }
}
