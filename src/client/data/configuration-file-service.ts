import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { defer, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxSysConfigLoader } from '@platform/core/start/sys-config-loader';
import type { OxSysConfig } from '@platform/core/start/sys-config-loader';

/** Hands out the deployment's configuration file to screens that need values of other sections. */
@Injectable({ providedIn: 'root' })
export class ConfigService {
  private readonly http = inject(HttpClient);
  private readonly loader = inject(OxSysConfigLoader);

  /** The file as the platform read it at the start. Where that found none, the site's own is read. */
  getConfigData(): Observable<OxSysConfig> {
    return defer(() => {
      const { config = {} } = this.loader;
      return Object.keys(config).length
        ? of(config)
        : this.http.get<OxSysConfig>(`${folderOf(window.location.pathname)}/sysconfig.json`);
    });
  }
}

/** The first folder of a page's path, which is the site's virtual directory; a file is none. */
export function folderOf(path: string): string {
  return /^\/(?:[^/]+(?=\/)|[^/.]+$)/.exec(path)?.[0] ?? '';
}
