/** Names of the data views of the log. */
export enum LogDataViews {
  Logs = 'Logs',
}

/** Areas of log entries (flags). */
export enum LogArea {
  None = 0,
  WebTraffic = 1,
  Events = 2,
  Retrieve = 4,
  Viewer = 8,
  Authentication = 16,
  Capture = 32,
  SignalR = 64,
  All = 2147483647,
}

/** Levels of log entries, ordered by value. */
export enum LogLevel {
  All = 0,
  Debug = 1,
  Info = 2,
  Warn = 3,
  Error = 4,
  Off = 20,
}
