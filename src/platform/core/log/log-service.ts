import { Injectable } from '@angular/core';
import { OxLogLevel } from '../enums/object-enums';
import type { OxModel } from '../objects/model-object';
import { OxServiceBase } from '../objects/service-base';
import { OxSharedService } from '../objects/shared-service';
import { redact, redactText } from './redactor';

export interface OxLogEntry {
  message: string;
  dateTime: Date;
  data?: unknown;
  type: OxLogLevel;
}

interface OxLogModel extends OxModel {
  maxLogEntries: number;
  /** Keeps everything but errors out of the log. */
  off: boolean;
  showAccessiblityLogs: boolean;
}

/** How many entries are dropped together once the log is that much over its limit. */
const surplus = 50;

/** The platform's own log: the newest entries in memory, each also written to the console. */
@Injectable({ providedIn: 'root' })
export class OxLogService extends OxServiceBase<OxLogModel> {
  private readonly entries: OxLogEntry[] = [];

  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  override getDefaultModel(): OxLogModel {
    return {
      objectName: 'OxLogService',
      configKey: 'ox.log',
      maxLogEntries: 1000,
      off: false,
      showAccessiblityLogs: false,
    };
  }

  info(message: string, data?: unknown): void {
    if (!this.model.off) {
      console.info(this.addEntry(OxLogLevel.Info, message, data));
    }
  }

  warn(message: string, data?: unknown): void {
    if (!this.model.off) {
      console.warn(this.addEntry(OxLogLevel.Warn, message, data));
    }
  }

  debug(message: string, data?: unknown): void {
    if (!this.model.off) {
      console.debug(this.addEntry(OxLogLevel.Debug, message, data));
    }
  }

  /** Logs an error, also when the log is off. */
  error(message: string, data?: unknown): void {
    console.error(this.addEntry(OxLogLevel.Error, message, data));
  }

  /** The log itself, oldest entry first. */
  getLog(): OxLogEntry[] {
    return this.entries;
  }

  clearLog(): void {
    this.entries.length = 0;
  }

  /** Keeps the entry and returns its message as it may be shown. */
  private addEntry(type: OxLogLevel, text: string, data: unknown): string {
    const message = redactText(String(text));
    this.entries.push({ message, dateTime: new Date(), data: redact(data), type });
    if (this.entries.length >= this.model.maxLogEntries + surplus) {
      this.entries.splice(0, surplus);
    }
    return message;
  }
}
