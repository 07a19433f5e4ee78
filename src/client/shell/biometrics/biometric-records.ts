import { Injectable, inject } from '@angular/core';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxTextCipher } from '@platform/data/storage/text-cipher';
import { OxSessionService } from '@platform/session/session-service';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { tryParse } from '@client/data/conversions/json';
import { BiometricStatus } from '@client/data/enums/client-enums';

/** What the device keeps behind its check of the user's finger or face. */
export interface BiometricSecret {
  userId: string;
  /** The session's token. */
  vyrToken: string;
  biometricStatus: BiometricStatus;
}

/** What the client knows of that secret: the same, with its token encrypted, and whose session it is. */
export interface BiometricRecord extends BiometricSecret {
  serverUrl: string;
  username: string;
}

/** Whether a user has answered the offer of biometric unlock. */
interface BiometricUserEntry {
  userId: string;
  isFirstTimeUser: BiometricStatus;
}

/** Remembers on the device who unlocks the application by finger or face, and who doesn't want to. */
@Injectable({ providedIn: 'root' })
export class BiometricRecords {
  private readonly cipher = inject(OxTextCipher);
  private readonly connection = inject(OxSessionService);
  private readonly settings = inject(OxLocalStorageService);

  /** The record of the one user who unlocks this device, if there is one. */
  get record(): BiometricRecord | undefined {
    return this.read<BiometricRecord>(StorageKeys.VYR_BIOMETRIC_TOKEN);
  }

  isEnabled(userId: string | undefined): boolean {
    const { record } = this;
    return (
      !!record &&
      record.userId === userId &&
      record.biometricStatus === BiometricStatus.BIOMETRIC_ENABLED
    );
  }

  /** Notes that the device keeps the secret of the signed-in user. */
  async save(secret: BiometricSecret): Promise<void> {
    const { serverUrl, userId: username } = this.connection;
    const record: BiometricRecord = {
      ...secret,
      vyrToken: await this.cipher.encrypt(secret.vyrToken),
      serverUrl,
      username,
    };
    this.settings.set(StorageKeys.VYR_BIOMETRIC_TOKEN, JSON.stringify(record));
  }

  /** Whether the secret is the one that the record stands for. */
  async matches(secret: BiometricSecret): Promise<boolean> {
    try {
      return (await this.cipher.decrypt(this.record!.vyrToken)) === secret.vyrToken;
    } catch {
      return false;
    }
  }

  clear(): void {
    this.settings.clear(StorageKeys.VYR_BIOMETRIC_TOKEN);
  }

  /** Whether the user has neither answered the offer nor switched the unlock on. */
  mayOffer(userId: string): boolean {
    const hasAnswered = this.answers.some(
      (entry) =>
        entry.userId === userId &&
        entry.isFirstTimeUser === BiometricStatus.BIOMETRIC_NON_FIRST_TIME_USER,
    );
    return !hasAnswered && !this.isEnabled(userId);
  }

  /** Notes that the user has answered the offer: it is made once. */
  noteAnswer(userId: string): void {
    const answer = {
      userId,
      isFirstTimeUser: BiometricStatus.BIOMETRIC_NON_FIRST_TIME_USER,
    };
    const others = this.answers.filter((entry) => entry.userId !== userId);
    const answers: BiometricUserEntry[] = [...others, answer];
    this.settings.set(StorageKeys.VYR_BIOMETRIC_FIRST_TIME_USER, JSON.stringify(answers));
  }

  private get answers(): BiometricUserEntry[] {
    return this.read<BiometricUserEntry[]>(StorageKeys.VYR_BIOMETRIC_FIRST_TIME_USER) ?? [];
  }

  private read<T>(path: string): T | undefined {
    return tryParse<T>(this.settings.get<string>(path)) || undefined;
  }
}
