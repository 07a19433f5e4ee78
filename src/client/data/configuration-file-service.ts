import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import type { OxSysConfig } from '@platform/core/start/sys-config-loader';

/** Reads the deployment's configuration file for screens that need values of other sections. */
@Injectable({ providedIn: 'root' })
export class ConfigService {
  private readonly http = inject(HttpClient);

  getConfigData(): Observable<OxSysConfig> {
    return this.http.get<OxSysConfig>(`${folderOf(window.location.pathname)}/sysconfig.json`);
  }
}

/** The first folder of a page's path, which is the site's virtual directory; a file is none. */
export function folderOf(path: string): string {
  return /^\/(?:[^/]+(?=\/)|[^/.]+$)/.exec(path)?.[0] ?? '';
}
