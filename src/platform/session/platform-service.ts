import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxPlatformKind } from '@platform/core/enums/object-enums';

/** The part of the application's configuration that tells what it talks to. */
export interface OxPlatformOptions {
  platform?: OxPlatformKind;
  name?: string;
  enableLoginFlow?: boolean;
}

/** Holds the kind of back-end platform that the application is configured for. */
@Injectable({ providedIn: 'root' })
export class OxPlatformService {
  /** Empty when the configuration names none. */
  platform: OxPlatformKind | '' = '';
  name?: string;
  /** Whether the platform's own login flow runs. */
  enableLoginFlow?: boolean;
  /** The port of the page's address. */
  port = '';
  private readonly configured = new BehaviorSubject<OxPlatformKind | ''>('');

  configure(options: OxPlatformOptions): void {
    this.platform = options.platform ?? '';
    this.name = options.name;
    this.enableLoginFlow = options.enableLoginFlow;
    this.port = window.location.port;
    this.configured.next(this.platform);
  }

  /** The platform kind as last configured, at once, and every later one. */
  onConfigured(): Observable<OxPlatformKind | ''> {
    return this.configured.asObservable();
  }
}
