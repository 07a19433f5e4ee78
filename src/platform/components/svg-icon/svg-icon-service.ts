import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { EMPTY, catchError, shareReplay, throwError } from 'rxjs';
import type { Observable } from 'rxjs';

/** Fetches the SVG files of the application, each once. */
@Injectable({ providedIn: 'root' })
export class OxSvgIconService {
  private readonly http = inject(HttpClient);
  private readonly files = new Map<string, Observable<string>>();

  /** Delivers the text of a file among the application's assets; nothing for any other address. */
  load(address: string): Observable<string> {
    const url = new URL(address, document.baseURI).href;
    if (!address || !url.startsWith(new URL('assets/', document.baseURI).href)) {
      return EMPTY;
    }
    let file = this.files.get(url);
    if (!file) {
      const headers = { 'Cache-Control': 'private' };
      file = this.http.get(url, { headers, responseType: 'text' }).pipe(
        catchError((error: unknown) => {
          // The next icon tries again.
          this.files.delete(url);
          return throwError(() => error);
        }),
        shareReplay(1),
      );
      this.files.set(url, file);
    }
    return file;
  }
}
