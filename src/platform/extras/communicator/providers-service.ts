import type { Observable } from 'rxjs';
import type { AppCommunicatorContext, AppCommunicatorToken } from './app-communicator-message';

import type { ClientAttachmentProvider } from './handlers/client-attachment-handler-service';
import type { ClientPrintersProvider } from './handlers/client-printer-handler-service';
import type { LaunchProvider } from './handlers/launch-handler-service';
import type { UXProvider } from './handlers/ux-handler-service';

/** Gives a host the tokens that it hands to its partners. */
export interface TokenProvider {
  GetInitialToken(): Observable<AppCommunicatorToken | null>;
  OnTokenRenewed(): Observable<AppCommunicatorToken | null>;
}

/** Gives a host the context that it hands to its partners, and takes their changes. */
export interface ContextProvider {
  GetInitialContext(): Observable<AppCommunicatorContext | null>;
  OnContextChanged(): Observable<AppCommunicatorContext | null>;
  ChangeContextItems(items: unknown): void;
  OnContextItemsChanged(): Observable<unknown>;
  OnReportSubmitted?(): void;
}

/** What an application passes to become the host. */
export interface AppProviders {
  tokenProvider?: TokenProvider;
  contextProvider?: ContextProvider;
  uxProvider?: UXProvider;
  /** The last three serve ERP platforms only. */
  launchProvider?: LaunchProvider;
  clientPrintersProvider?: ClientPrintersProvider;
  clientAttachmentProvider?: ClientAttachmentProvider;
  /** Stand in for the providers that the application doesn't give. */
  defaultProviders?: AppProviders;
}

/** The host application's providers, completed by the default ones. */
export class ProvidersService {
  constructor(private readonly providers: AppProviders) {}

  get tokenProvider(): TokenProvider | undefined {
    return this.find('tokenProvider');
  }

  get contextProvider(): ContextProvider | undefined {
    return this.find('contextProvider');
  }

  get uxProvider(): UXProvider | undefined {
    return this.find('uxProvider');
  }

  protected find<T extends keyof AppProviders>(name: T): AppProviders[T] {
    return this.providers[name] ?? this.providers.defaultProviders?.[name];
  }
}

/** The same for ERP platforms, which offer more. */
export class ErpProvidersService extends ProvidersService {
  get launchProvider(): LaunchProvider | undefined {
    return this.find('launchProvider');
  }

  get clientPrintersProvider(): ClientPrintersProvider | undefined {
    return this.find('clientPrintersProvider');
  }

  get clientAttachmentProvider(): ClientAttachmentProvider | undefined {
    return this.find('clientAttachmentProvider');
  }
}
