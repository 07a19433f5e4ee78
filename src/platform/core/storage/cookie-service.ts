import { Injectable } from '@angular/core';
import { millisecondsInDay } from 'date-fns/constants';
import { OxLogService } from '../log/log-service';
import type { OxModel } from '../objects/model-object';
import { OxServiceBase } from '../objects/service-base';
import { OxSharedService } from '../objects/shared-service';
import { getDesktopShellBridge, isInDesktopShell } from '../start/desktop-shell';
import { OxSysConfigLoader } from '../start/sys-config-loader';

export type OxSameSite = 'Lax' | 'Strict' | 'None';

interface OxCookieModel extends OxModel {
  keyPrefix: string;
}

const past = new Date('1970-01-01T00:00:01Z');
/** The address that the desktop shell files an emptied cookie under. */
const localHostAddress = 'http://localhost';

/** Reads and writes JSON values in cookies whose names begin with the application's prefix. */
@Injectable({ providedIn: 'root' })
export class OxCookieService extends OxServiceBase<OxCookieModel> {
  platformName?: string;
  platformPort?: string;
  /** The cookie text last written while a desktop shell keeps the cookies. */
  private writtenShellCookie?: string;

  constructor(
    sharedService: OxSharedService,
    private readonly logService: OxLogService,
    private readonly configLoader: OxSysConfigLoader,
  ) {
    super(sharedService);
  }

  get isDesktopShell(): boolean {
    return isInDesktopShell();
  }

  override getDefaultModel(): OxCookieModel {
    return { objectName: 'OxCookieService', configKey: 'ox.application', keyPrefix: 'quarl' };
  }

  override onInitialize(): void {
    this.configure();
    super.onInitialize();
  }

  /** Builds the prefix from the application's name and the page's port. */
  configure(options: { name?: string; port?: string } = {}): void {
    this.platformName =
      options.name ?? this.config['name'] ?? this.platformName ?? this.model.keyPrefix;
    this.platformPort = options.port ?? window.location.port;
    this.model.keyPrefix = `${this.platformName}_${this.platformPort}`;
  }

  /** The cookie's value, or the default when it is missing or not JSON. */
  get<T>(name: string, defaultValue?: T): T | undefined {
    const fullName = this.fullName(name);
    const text = this.read(fullName);
    if (!text) {
      return defaultValue;
    }
    try {
      return JSON.parse(text) as T;
    } catch {
      this.logService.warn(`Unable to parse cookie: ${fullName}`);
      return defaultValue;
    }
  }

  /**
   * Writes a value. The other attributes count only together with an expiry, which is a date or a
   * number of days.
   */
  set(
    name: string,
    value: unknown,
    expires?: Date | number,
    path?: string,
    domain?: string,
    secure = isSecurePage(),
    sameSite?: OxSameSite,
  ): void {
    const text = JSON.stringify(value) ?? '';
    this.write(this.fullName(name), text, expires, path, domain, secure, sameSite);
  }

  delete(name: string, path?: string, domain?: string): void {
    this.deleteByFullName(this.fullName(name), path, domain);
  }

  /** Whether the cookie exists with a value. */
  check(name: string): boolean {
    return Boolean(this.read(this.fullName(name)));
  }

  /** Every cookie of the page by its full name. */
  getAll(): Record<string, string> {
    return Object.fromEntries(readCookies(document.cookie));
  }

  deleteAll(path?: string, domain?: string): void {
    for (const fullName of Object.keys(this.getAll())) {
      this.deleteByFullName(fullName, path, domain);
    }
  }

  private fullName(name: string): string {
    return `${this.model.keyPrefix}_${name}`;
  }

  private read(fullName: string): string | undefined {
    if (this.isDesktopShell) {
      // The shell keeps one cookie for the platform, whatever the name asked for.
      const { shellCookie } = this.configLoader;
      if (shellCookie) {
        return shellCookie.value && decode(shellCookie.value);
      }
      if (this.writtenShellCookie !== undefined) {
        return readCookies(this.writtenShellCookie).get(fullName);
      }
    }
    return readCookies(document.cookie).get(fullName);
  }

  private deleteByFullName(fullName: string, path?: string, domain?: string): void {
    this.write(fullName, '', past, path, domain, isSecurePage());
  }

  private write(
    fullName: string,
    value: string,
    expires?: Date | number,
    path?: string,
    domain?: string,
    secure?: boolean,
    sameSite: OxSameSite | undefined = secure ? 'None' : undefined,
  ): void {
    const encodedValue = encodeURIComponent(value);
    const cookie = `${encodeURIComponent(fullName)}=${encodedValue};`;
    const expiry =
      typeof expires === 'number' ? new Date(Date.now() + expires * millisecondsInDay) : expires;
    if (this.isDesktopShell) {
      this.writtenShellCookie = cookie;
      void getDesktopShellBridge()?.setCookie({
        url: value ? (JSON.parse(value) as { url?: string } | null)?.url : localHostAddress,
        name: fullName,
        value: encodedValue,
        expirationDate: expiry,
        path,
        domain,
        secure,
        sameSite: 'strict',
      });
      return;
    }
    const attributes = expiry && [
      `expires=${expiry.toUTCString()};`,
      path && `path=${path};`,
      domain && `domain=${domain};`,
      secure && 'secure;',
      sameSite && `samesite=${sameSite};`,
    ];
    document.cookie = cookie + (attributes || []).filter(Boolean).join('');
  }
}

/** A browser refuses secure cookies from a page that came over plain http. */
function isSecurePage(): boolean {
  return window.location.protocol === 'https:';
}

function readCookies(text: string): Map<string, string> {
  const cookies = new Map<string, string>();
  for (const part of text.split(';')) {
    const separator = part.indexOf('=');
    const name = decode(part.slice(0, separator).trim());
    // Of two cookies with one name the browser lists the more specific one first.
    if (separator > 0 && !cookies.has(name)) {
      cookies.set(name, decode(part.slice(separator + 1)));
    }
  }
  return cookies;
}

/** Cookies of other applications on the host may hold anything. */
function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
