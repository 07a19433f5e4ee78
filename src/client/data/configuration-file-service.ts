import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { catchError, defer, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxSysConfigLoader } from '@platform/core/start/sys-config-loader';
import type { OxSysConfig } from '@platform/core/start/sys-config-loader';
import { appStrings } from '@client/strings/app-strings';

/** Hands out the deployment's configuration file to screens that need values of other sections. */
@Injectable({ providedIn: 'root' })
export class ConfigService {
  private readonly loader = inject(OxSysConfigLoader);

  /** The file as the platform read it at the start. Where it could not, the file is read again. */
  getConfigData(): Observable<OxSysConfig> {
    return defer(() => {
      const { config = {} } = this.loader;
      return Object.keys(config).length ? of(config) : this.loader.read();
    }).pipe(
      catchError((failure: Error) => {
        throw failure instanceof HttpErrorResponse
          ? failure
          : new Error(appStrings.configurationBroken.replace('{0}', () => failure.message));
      }),
    );
  }
}
