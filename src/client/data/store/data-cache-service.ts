import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { OxSessionScope } from '@platform/session/session-scope';

const minute = 60_000;

/** An answer to keep, under the key of its request. */
export interface CacheItem {
  key: string;
  /** The shared stream of the call; it replays the answer. */
  data: Observable<unknown>;
  /** How long the answer is kept; 0 keeps it for the session. */
  expirationMinutes: number;
}

interface CacheEntry {
  value: Observable<unknown>;
  expiration: number | null;
}

/** Keeps server answers that change rarely. */
@Injectable({ providedIn: 'root' })
export class DataCacheService {
  /** Minutes between two searches for expired entries. */
  readonly cacheExpiryInterval = 10;
  private readonly cache = new Map<string, CacheEntry>();
  private nextExpiryCheck = 0;

  constructor() {
    inject(OxSessionScope).onClear(() => this.clear());
  }

  set({ key, data, expirationMinutes }: CacheItem): void {
    this.removeExpiredCacheItems();
    const expiration = expirationMinutes ? Date.now() + expirationMinutes * minute : null;
    this.cache.set(key, { value: data, expiration });
  }

  /** The stream kept under the key, unless its time is over. */
  get(key: string): Observable<unknown> | null {
    this.removeExpiredCacheItems();
    const entry = this.cache.get(key);
    if (entry && isExpired(entry)) {
      this.cache.delete(key);
      return null;
    }
    return entry?.value ?? null;
  }

  delete(key: string): void {
    this.cache.delete(key);
  }

  clear(): void {
    this.cache.clear();
  }

  private removeExpiredCacheItems(): void {
    if (Date.now() < this.nextExpiryCheck) {
      return;
    }
    for (const [key, entry] of this.cache) {
      if (isExpired(entry)) {
        this.cache.delete(key);
      }
    }
    this.nextExpiryCheck = Date.now() + this.cacheExpiryInterval * minute;
  }
}

function isExpired({ expiration }: CacheEntry): boolean {
  return expiration !== null && expiration <= Date.now();
}
