import { LogArea, LogLevel } from '@client/data/enums/log-enums';

/** The options of one log call. */
export class LogInfo {
  logLevel = LogLevel.Off;
  functionalArea = LogArea.None;
  groupingName = '';

  constructor(source: Partial<LogInfo> = {}) {
    this.logLevel = source.logLevel || this.logLevel;
    this.functionalArea = source.functionalArea || this.functionalArea;
    this.groupingName = source.groupingName || this.groupingName;
  }
}

/** One line of the client's log; its fields are the columns of the diagnostics screen. */
export class LogEntry {
  readonly EntryDate = new Date();
  readonly Level: LogLevel;
  readonly Source: LogArea;
  readonly GroupingName: string;
  readonly UserName: string;
  readonly Message: string;
  readonly Stack: string;
  readonly Data: string;

  constructor(source: Partial<Omit<LogEntry, 'EntryDate'>>) {
    this.Level = source.Level || LogLevel.Error;
    this.Source = source.Source ?? LogArea.None;
    this.GroupingName = source.GroupingName ?? '';
    this.UserName = source.UserName ?? '';
    this.Message = source.Message ?? '';
    this.Stack = source.Stack ?? '';
    this.Data = source.Data ?? '';
  }

  buildLogString(): string {
    return [
      `${this.EntryDate} - LogLevel: ${LogLevel[this.Level]} - Message: ${this.Message}`,
      `Source: ${this.Source}`,
      `Stack: ${this.Stack}`,
      `Data: ${this.Data}`,
    ].join('\r\n');
  }

  /** The arguments of a console call. */
  getConsoleParams(): string[] {
    return [this.buildLogString()];
  }
}

/** A place that log entries go to. */
export interface LogPublisher {
  log(entry: LogEntry): void;
  clear(): void;
}
