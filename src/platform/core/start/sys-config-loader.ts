import { HttpBackend, HttpClient, HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Subject, firstValueFrom } from 'rxjs';
import type { Observable } from 'rxjs';
import { getDesktopShellBridge } from './desktop-shell';
import type { OxDesktopShellBridge, OxShellCookie } from './desktop-shell';

/** The sections of "sysconfig.json", named by the `configKey` of the objects that read them. */
export type OxSysConfig = Record<string, unknown>;

const missingFileWarning =
  'File sysconfig.json was not found.  Default values will be used for Quarl components.'.replace(
    / /g,
    '\u00a0',
  );

/** Reads "sysconfig.json" once, before the first component exists. */
@Injectable({ providedIn: 'root' })
export class OxSysConfigLoader {
  /** The parsed file; an empty record when it could not be read. */
  config?: OxSysConfig;
  /** Whether the file could be read. */
  isRead = false;
  /** The session cookie that a desktop shell reported before the load. */
  shellCookie?: OxShellCookie;

  // Past the interceptors: they belong to server calls and may need the configuration themselves.
  private readonly http = new HttpClient(inject(HttpBackend));
  private readonly loaded = new Subject<OxSysConfig>();

  /** Delivers the configuration to the listeners present at the end of the load; never replays. */
  onLoaded(): Observable<OxSysConfig> {
    return this.loaded.asObservable();
  }

  /** Reads the file; a missing or broken one leaves every object with its defaults. */
  async load(): Promise<void> {
    const shell = getDesktopShellBridge();
    if (shell) {
      await this.readShellCookie(shell);
    }
    try {
      this.config = await this.read();
      this.isRead = true;
    } catch (failure) {
      console.warn(
        failure instanceof HttpErrorResponse
          ? missingFileWarning
          : `File sysconfig.json can't be read: ${(failure as Error).message}`,
      );
      this.config = {};
    }
    this.loaded.next(this.config);
  }

  /** Reads the file alone. Where it has a mistake, the failure tells which and in which place. */
  async read(): Promise<OxSysConfig> {
    const text = await firstValueFrom(this.http.get('sysconfig.json', { responseType: 'text' }));
    const config: unknown = JSON.parse(text);
    if (typeof config !== 'object' || config === null || Array.isArray(config)) {
      throw new TypeError('The configuration is not a record.');
    }
    return config as OxSysConfig;
  }

  private async readShellCookie(shell: OxDesktopShellBridge): Promise<void> {
    try {
      const cookies = await shell.getCookies({});
      if (Array.isArray(cookies) && cookies[1]) {
        this.shellCookie = cookies.at(-1);
      }
    } catch (error) {
      console.warn('The desktop shell did not report its cookies.', error);
    }
  }
}
