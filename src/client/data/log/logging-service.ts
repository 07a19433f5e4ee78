import { Injectable, inject } from '@angular/core';
import { take } from 'rxjs';
import {
  OxApplicationHost,
  OxFeatureDetectionService,
} from '@platform/core/features/feature-detection-service';
import { OxLogService } from '@platform/core/log/log-service';
import { redactText } from '@platform/core/log/redactor';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxDeviceFileService } from '@platform/device/device-file-service';
import { OxSessionService } from '@platform/session/session-service';
import { StorageKeys } from '@client/data/constants/storage-keys';
import { FlagUtils } from '@client/data/conversions/flag-utils';
import { LogArea, LogLevel } from '@client/data/enums/log-enums';
import { LogEntry } from '@client/data/log/log-entry';
import type { LogInfo } from '@client/data/log/log-entry';
import { LogPublishersService } from '@client/data/log/log-publishers';

type LogText = () => string | undefined;

const logFileName = 'VYR_Logs.txt';

/**
 * The client's log. Texts come as functions, which run only when the user's settings let the entry
 * through: callers may log whole answers at no cost.
 */
@Injectable({ providedIn: 'root' })
export class LoggingService {
  /** The user's settings, changed through the methods below. */
  readonly config = {
    logLevel: LogLevel.Error,
    functionalArea: LogArea.All,
    includeStack: false,
    includeData: false,
    logToFile: false,
  };
  private readonly oxSessionService = inject(OxSessionService);
  private readonly logPublishersService = inject(LogPublishersService);
  private readonly oxLocalStorage = inject(OxLocalStorageService);
  private readonly featureDetection = inject(OxFeatureDetectionService);
  private readonly deviceFileService = inject(OxDeviceFileService);
  private readonly oxLogsService = inject(OxLogService);

  constructor() {
    this.oxLocalStorage
      .onConfigured()
      .pipe(take(1))
      .subscribe(() =>
        Object.assign(this.config, this.oxLocalStorage.get(StorageKeys.VYR_LOGGING)),
      );
  }

  debug(info: LogInfo, message: LogText, stack?: LogText, data?: LogText): void {
    this.writeAt(LogLevel.Debug, info, message, stack, data);
  }

  info(info: LogInfo, message: LogText, stack?: LogText, data?: LogText): void {
    this.writeAt(LogLevel.Info, info, message, stack, data);
  }

  warn(info: LogInfo, message: LogText, stack?: LogText, data?: LogText): void {
    this.writeAt(LogLevel.Warn, info, message, stack, data);
  }

  error(info: LogInfo, message: LogText, stack?: LogText, data?: LogText): void {
    this.writeAt(LogLevel.Error, info, message, stack, data);
  }

  /** Whether the user's settings let an entry of this area and level through. */
  shouldLog({ functionalArea, logLevel }: LogInfo): boolean {
    const { config } = this;
    return (
      FlagUtils.hasFlag(config.functionalArea, functionalArea) &&
      (config.logLevel === LogLevel.All ||
        (logLevel >= config.logLevel && logLevel !== LogLevel.Off))
    );
  }

  writeToLog(info: LogInfo, message: LogText, stack?: LogText, data?: LogText): void {
    try {
      if (this.shouldLog(info)) {
        const entry = this.createLogEntry(info, message, stack, data);
        this.logPublishersService.publishers.forEach((publisher) => publisher.log(entry));
      }
    } catch (error) {
      reportLogFailure(error);
    }
  }

  createLogEntry(info: LogInfo, message: LogText, stack?: LogText, data?: LogText): LogEntry {
    const { includeStack, includeData } = this.config;
    return new LogEntry({
      Level: info.logLevel,
      Source: info.functionalArea,
      GroupingName: info.groupingName,
      UserName: this.oxSessionService.userId,
      Message: redactText(message() ?? ''),
      Stack: includeStack ? redactText(stack?.() ?? '') : '',
      Data: includeData ? redactText(data?.() ?? '') : '',
    });
  }

  /**
   * Adds a line to the log file of the device, when the user has switched it on. In a browser the
   * platform's own log takes the file's place.
   */
  LogToFile(text: string): void {
    if (!this.isLogToFile()) {
      return;
    }
    // Whoever reads the file needn't know how the device writes dates.
    const line = `${new Date().toLocaleString('en-US')}:${redactText(text)}\n\n`;
    if (this.featureDetection.features.platform.app === OxApplicationHost.Web) {
      this.oxLogsService.error(line);
    } else if (this.deviceFileService.isAvailable) {
      // A line that can't be written is lost; nobody waits for it.
      this.deviceFileService.append(logFileName, line).catch(() => undefined);
    }
  }

  isLogToFile(): boolean {
    return Boolean(this.oxLocalStorage.get(StorageKeys.VYR_LOGGING_LOG_TO_FILE));
  }

  /** Empties the console and the list of entries; the file stays as it is. */
  clear(): void {
    try {
      this.logPublishersService.publishers.forEach((publisher) => publisher.clear());
    } catch (error) {
      reportLogFailure(error);
    }
  }

  toggleIncludeStack(): void {
    this.config.includeStack = !this.config.includeStack;
    this.oxLocalStorage.set(StorageKeys.VYR_LOGGING_INCLUDE_STACK, this.config.includeStack);
  }

  toggleIncludeData(): void {
    this.config.includeData = !this.config.includeData;
    this.oxLocalStorage.set(StorageKeys.VYR_LOGGING_INCLUDE_DATA, this.config.includeData);
  }

  toggleLogToFile(): void {
    this.config.logToFile = !this.config.logToFile;
    this.oxLocalStorage.set(StorageKeys.VYR_LOGGING_LOG_TO_FILE, this.config.logToFile);
  }

  changeLevel(logLevel: LogLevel): void {
    this.config.logLevel = logLevel;
    this.oxLocalStorage.set(StorageKeys.VYR_LOGGING_LOG_LEVEL, logLevel);
  }

  changeFunctionalArea(functionalArea: LogArea): void {
    this.config.functionalArea = functionalArea;
    this.oxLocalStorage.set(StorageKeys.VYR_LOGGING_FUNCTIONAL_AREA, functionalArea);
  }

  private writeAt(
    level: LogLevel,
    info: LogInfo,
    message: LogText,
    stack?: LogText,
    data?: LogText,
  ): void {
    info.logLevel = level;
    this.writeToLog(info, message, stack, data);
  }
}

/** Logging must never disturb the work that is logged. */
function reportLogFailure(error: unknown): void {
  console.error(error);
}
