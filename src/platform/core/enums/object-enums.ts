/** The kind of a platform object; the object manager keeps one list per kind. */
export enum OxObjectKind {
  Component = 0,
  Directive = 1,
  Service = 2,
}

/** The type of an entry of the platform's in-memory log. */
export enum OxLogLevel {
  Info = 0,
  Warn = 1,
  Error = 2,
  Debug = 3,
}

/** Which storage item holds a settings object. */
export enum OxStoreMode {
  app = 'appData',
  user = 'user',
  session = 'session',
}

/** The kind of back-end platform that the application talks to. */
export enum OxPlatformKind {
  erp = 'erp',
  zolv = 'zolv',
  solwick = 'solwick',
  dynamic = 'dynamic',
  custom = 'custom',
}

/** The phases in which an activity calls its handlers. */
export enum OxActivityPhase {
  onBeforeActivity = 'onBeforeActivity',
  onActivity = 'onActivity',
  onAfterActivity = 'onAfterActivity',
}

/** The window classes, with their widths in pixels. */
export const OxBreakpoint = {
  Small: 'small',
  Large: 'large',
  small: { start: 0, end: 799 },
  large: { start: 800, end: 3840 },
} as const;

/** The name of a window class. */
export type OxBreakpointName = typeof OxBreakpoint.Small | typeof OxBreakpoint.Large;

export enum OxDeviceType {
  AnyDevice = 'Desktop',
  Tablet = 'Tablet',
  Phone = 'Phone',
}

/** Names of operating systems and browsers in the feature record. */
export enum OxPlatformName {
  IPhone = 'iPhone',
  IOs = 'iOS',
  Safari = 'Safari',
  Chrome = 'Chrome',
  Android = 'Android',
  IPad = 'iPad',
  IPod = 'iPod',
  Windows = 'Windows',
  MacOS = 'MacOS',
  Unix = 'UNIX',
  Linux = 'Linux',
}
