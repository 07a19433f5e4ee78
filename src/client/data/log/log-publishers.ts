/*
 * Supplies the destinations to which LoggingService sends its entries: the browser console and the
 * injected DataViewLogPublisher. LoggingService walks the publishers list in order for both log
 * and clear, so an exception from one keeps those after it from running. The two switches only
 * read and flip stored values; the list is the same whatever they say.
 */
import { Injectable, inject } from '@angular/core';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { LogLevel } from '@client/data/enums/log-enums';
import { DataViewLogPublisher } from '@client/data/log/data-view-log-publisher';
import type { LogEntry, LogPublisher } from '@client/data/log/log-entry';

type ConsoleMethod = (...parameters: string[]) => void;

export class ConsoleLogPublisher implements LogPublisher {
  log(entry: LogEntry): void {
    const methods = console as unknown as Record<string, ConsoleMethod | undefined>;
    // The enum's reverse lookup gives the method name: Error becomes "error", hence console.error.
    // A level without a console method of its name goes to console.info.
    const write = methods[LogLevel[entry.Level].toLowerCase()] ?? console.info;
    write.apply(console, entry.getConsoleParams());
  }

  clear(): void {
    console.clear();
  }
}

/** Knows where log entries go. The two switches are kept for the diagnostics screen. */
@Injectable({ providedIn: 'root' })
export class LogPublishersService {
  readonly publishers: readonly LogPublisher[] = [
    new ConsoleLogPublisher(),
    inject(DataViewLogPublisher),
  ];
  private readonly oxLocalStorage = inject(OxLocalStorageService);

  get useLocalStorage(): boolean {
    // A missing value counts as off, so the first toggle stores true.
    return Boolean(this.oxLocalStorage.get(StorageKeys.VYR_LOGGING_USE_LOCAL_STORAGE));
  }

  get useServerStorage(): boolean {
    return Boolean(this.oxLocalStorage.get(StorageKeys.VYR_LOGGING_USE_SERVER_STORAGE));
  }

  toggleUseLocalStorage(): void {
    this.oxLocalStorage.set(StorageKeys.VYR_LOGGING_USE_LOCAL_STORAGE, !this.useLocalStorage);
  }

  toggleUseServerStorage(): void {
    this.oxLocalStorage.set(StorageKeys.VYR_LOGGING_USE_SERVER_STORAGE, !this.useServerStorage);
  }
}
