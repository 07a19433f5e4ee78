import { HttpClient, HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { defer } from 'rxjs';
import type { Observable } from 'rxjs';
import { environment } from '@client/data/constants/environment';
import { UriUtils } from '@client/data/conversions/uri-utils';
import type { ZoneLoginPackage } from '@client/data/session/server-info';

/** Asks a web server that fronts several zones which of them know a user. */
@Injectable({ providedIn: 'root' })
export class ProxyService {
  private readonly http = inject(HttpClient);

  getZonesForUser(username: string): Observable<ZoneLoginPackage[]> {
    return defer(() =>
      this.http.post<ZoneLoginPackage[]>(
        UriUtils.combineUri(environment.webServerUrl, '/Proxy/GetZonesForUser').toString(),
        new HttpParams({ fromObject: { username } }).toString(),
        { headers: { 'Content-Type': 'application/x-www-form-urlencoded' } },
      ),
    );
  }
}
