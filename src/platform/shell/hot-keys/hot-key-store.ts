import { Injectable, inject } from '@angular/core';
import { map, of, take } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { isSameHotKey } from './hot-key';
import type { OxHotKeyItem } from './hot-key';
import { OxHotKeyActivityService } from './hot-key-activity-service';
import type { OxHotKeyList } from './hot-key-activity-service';

const branch = 'ox-hot-key';
const path = `${branch}.hotKeyList`;

/** The user's shortcuts in the settings. Other tabs write them too, so no copy is kept. */
@Injectable({ providedIn: 'root' })
export class OxHotKeyStore {
  private readonly settings = inject(OxLocalStorageService);
  private readonly activities = inject(OxHotKeyActivityService);

  /** The stored list, once; while there is none, that of the application. */
  read(): Observable<OxHotKeyItem[]> {
    const { stored } = this;
    return stored
      ? of(stored)
      : this.activities.getHotKeys({}).pipe(
          take(1),
          // Something may have been stored while the application thought.
          map(([first]) => this.stored ?? listOf(first?.result as OxHotKeyList) ?? []),
        );
  }

  /** Enters hot keys into a list that was read just now, and stores it if that changes anything. */
  write(records: OxHotKeyItem[], hotKeys: readonly OxHotKeyItem[]): void {
    const changes = hotKeys.map((hotKey) => enter(records, hotKey));
    if (changes.includes(true)) {
      this.settings.set(path, records);
    }
  }

  clear(): void {
    this.settings.clear(branch);
  }

  private get stored(): OxHotKeyItem[] | undefined {
    return listOf({ hotKeys: this.settings.get(path) });
  }
}

function listOf(answer: OxHotKeyList | undefined): OxHotKeyItem[] | undefined {
  return Array.isArray(answer?.hotKeys) ? answer.hotKeys : undefined;
}

function enter(records: OxHotKeyItem[], hotKey: OxHotKeyItem): boolean {
  const record = records.find((other) => isSameHotKey(other, hotKey));
  if (!record) {
    records.push({ ...hotKey, element: null, callback: undefined });
    return true;
  }
  const { shortCut, shortcutPrefix, title, actionToolId } = hotKey;
  const before = JSON.stringify(record);
  Object.assign(record, { shortCut, shortcutPrefix, title, actionToolId });
  return JSON.stringify(record) !== before;
}
