import { Injectable, inject } from '@angular/core';
import { decodeBase64, encodeBase64 } from '@platform/core/utils/base64';
import { OxDbStorageService } from './db-storage-service';

const databaseName = 'ox-keys';
const storeName = 'keys';
const keyId = 'text';
const algorithm = 'AES-GCM';
/** The length of the random start value, which stands before what it was used for, in bytes. */
const startLength = 12;

interface StoredKey {
  id: string;
  key: CryptoKey;
}

/**
 * Encrypts texts for the settings, which anybody can read who gets hold of the browser's files. The key
 * lies in the browser's database, which hands it to no script: it can only be used here.
 */
@Injectable({ providedIn: 'root' })
export class OxTextCipher {
  private readonly storage = inject(OxDbStorageService);

  constructor() {
    this.storage.createSchema(databaseName).defineVersion(1, (database) => {
      database.createObjectStore(storeName, { keyPath: 'id' });
    });
  }

  async encrypt(text: string): Promise<string> {
    const iv = crypto.getRandomValues(new Uint8Array(startLength));
    const bytes = new TextEncoder().encode(text);
    const content = await crypto.subtle.encrypt(
      { name: algorithm, iv },
      await this.getKey(),
      bytes,
    );
    return encodeBase64(new Uint8Array([...iv, ...new Uint8Array(content)]));
  }

  /** Fails for a text that this browser has not encrypted. */
  async decrypt(text: string): Promise<string> {
    const bytes = decodeBase64(text);
    const iv = bytes.subarray(0, startLength);
    const content = await crypto.subtle.decrypt(
      { name: algorithm, iv },
      await this.getKey(),
      bytes.subarray(startLength),
    );
    return new TextDecoder().decode(content);
  }

  private async getKey(): Promise<CryptoKey> {
    const keys = (await this.storage.openDatabase(databaseName, 1)).getObjectStore(storeName);
    const stored = await keys.get<StoredKey>(keyId);
    if (stored) {
      return stored.key;
    }
    const key = await crypto.subtle.generateKey({ name: algorithm, length: 256 }, false, [
      'encrypt',
      'decrypt',
    ]);
    await keys.put({ id: keyId, key } satisfies StoredKey);
    return key;
  }
}
