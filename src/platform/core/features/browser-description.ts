import { OxPlatformName } from '../enums/object-enums';

/** A browser as the feature record describes it. */
export interface OxBrowserDescription {
  name: string;
  fullVersion: string;
  majorVersion: number;
  appName: string;
  userAgent: string;
}

interface BrowserMark {
  mark: string;
  name: string;
  /** How far behind the mark the version stands. */
  offset: number;
  /** A version behind the word "Version" goes first. */
  prefersVersionWord?: boolean;
}

// Most browsers also name others that they resemble: the first match counts.
const browserMarks: readonly BrowserMark[] = [
  { mark: 'Opera', name: 'Opera', offset: 6, prefersVersionWord: true },
  { mark: 'OPR/', name: 'Opera', offset: 4, prefersVersionWord: true },
  { mark: 'MSIE', name: 'Microsoft Internet Explorer', offset: 5 },
  { mark: 'Chrome', name: OxPlatformName.Chrome, offset: 7 },
  { mark: 'Safari', name: OxPlatformName.Safari, offset: 7, prefersVersionWord: true },
  { mark: 'Firefox', name: 'Firefox', offset: 8 },
];

// Several may match: the last one counts.
const systemMarks: readonly [mark: string, name: OxPlatformName][] = [
  ['Win', OxPlatformName.Windows],
  ['Mac', OxPlatformName.MacOS],
  ['X11', OxPlatformName.Unix],
  ['Linux', OxPlatformName.Linux],
];

/** Names a browser and its version. */
export function describeBrowser(
  appName: string,
  appVersion: string,
  userAgent: string,
): OxBrowserDescription {
  const found = findBrowser(appName, userAgent);
  const fullVersion = found?.version.split(/[; ]/)[0] ?? '';
  const majorVersion = parseInt(fullVersion, 10);
  const versions = Number.isNaN(majorVersion)
    ? { fullVersion: String(parseFloat(appVersion)), majorVersion: parseInt(appVersion, 10) }
    : { fullVersion, majorVersion };
  return { name: found?.name ?? appName, ...versions, appName, userAgent };
}

/** Names the operating system that a browser's version text tells of. */
export function describeSystem(appVersion: string): string {
  return systemMarks.findLast(([mark]) => appVersion.includes(mark))?.[1] ?? 'Unknown OS';
}

function findBrowser(
  appName: string,
  userAgent: string,
): { name: string; version: string } | undefined {
  const known = browserMarks.find(({ mark }) => userAgent.includes(mark));
  if (known) {
    const versionWord = known.prefersVersionWord ? userAgent.indexOf('Version') : -1;
    const start =
      versionWord >= 0
        ? versionWord + 'Version/'.length
        : userAgent.indexOf(known.mark) + known.offset;
    return { name: known.name, version: userAgent.slice(start) };
  }
  const blank = userAgent.lastIndexOf(' ');
  const slash = userAgent.lastIndexOf('/');
  if (slash <= blank) {
    return undefined;
  }
  const name = userAgent.slice(blank + 1, slash);
  const hasLetters = name.toLowerCase() !== name.toUpperCase();
  return { name: hasLetters ? name : appName, version: userAgent.slice(slash + 1) };
}
