import { HttpClient, HttpStatusCode } from '@angular/common/http';
import type { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { catchError, defer, map, of, shareReplay } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import type { OxSysConfig } from '@platform/core/start/sys-config-loader';
import { ConfigService } from '@client/data/configuration-file-service';
import { environment } from '@client/data/constants/environment';
import { trimEnds } from '@client/data/conversions/text';
import { UriUtils, pageServerAddress } from '@client/data/conversions/uri-utils';
import type { WebServerData } from '@client/data/session/server-info';
import { appStrings } from '@client/strings/app-strings';

/** Finds out which application server the client talks to. */
@Injectable({ providedIn: 'root' })
export class BasicInfoService {
  private readonly http = inject(HttpClient);
  private readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  private readonly config = inject(ConfigService).getConfigData().pipe(shareReplay(1));

  constructor() {
    if (!this.isMobile) {
      // Asked for ahead; whoever needs the answer hears of a failure.
      this.config.subscribe({ error: () => undefined });
    }
  }

  /**
   * On phones and tablets the web server's own answer. A desktop browser has the page from that very
   * server, whose configuration names the directories.
   */
  getWebServerData(address?: string): Observable<WebServerData> {
    return this.isMobile
      ? defer(() => this.askWebServer(address || environment.webServerUrl))
      : this.config.pipe(map((config) => this.readConfig(config, address)));
  }

  private askWebServer(address: string): Observable<WebServerData> {
    const url = UriUtils.combineUri(address, '/BasicInfo/GetWebServerData').toString();
    return this.http.get<WebServerData | null>(url).pipe(
      catchError((failure: HttpErrorResponse) => {
        if (failure.status === HttpStatusCode.Ok) {
          return of(null);
        }
        throw failure;
      }),
      map((answer) => {
        // Any other site may answer at a mistyped address.
        if (!answer?.Proxy && !answer?.ServerUrl) {
          throw new Error(appStrings.invalidURLAccess);
        }
        return answer;
      }),
    );
  }

  private readConfig(config: OxSysConfig, address: string | undefined): WebServerData {
    const baseUrl = readSiteServer(config);
    const webServerUrl = readAddress(config, 'webVD');
    if (!baseUrl || !webServerUrl) {
      throw new Error(appStrings.serverNotConfigured);
    }
    Object.assign(environment, { baseUrl, webServerUrl });
    return {
      Proxy: false,
      MoveInProgress: false,
      UpdatedToken: null,
      Version: null,
      ServerUrl: address || baseUrl,
      ZoneUrl: address || webServerUrl,
    };
  }
}

/** The address of the document server that the site's configuration names, if it does. */
export function readSiteServer(config: OxSysConfig = {}): string | undefined {
  return readAddress(config, 'serverVD');
}

/** The address of a virtual directory beside the page's own; "/" is the site itself. */
function readAddress(config: OxSysConfig, name: 'serverVD' | 'webVD'): string | undefined {
  const directory = (config['ox.login'] as Record<string, unknown> | undefined)?.[name];
  return typeof directory === 'string' && directory.trim()
    ? pageServerAddress(window.location, trimEnds(directory, '/'))
    : undefined;
}
