import type { Observable } from 'rxjs';
import type { AppCommunicatorContext, AppCommunicatorToken } from './app-communicator-message';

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
  /** Stand in for the providers that the application doesn't give. */
  defaultProviders?: AppProviders;
}

/** The host application's providers, completed by the default ones. */
export class ProvidersService<TProviders extends AppProviders = AppProviders> {
  constructor(protected readonly providers: TProviders) {}

  get tokenProvider(): TokenProvider | undefined {
    return this.providers.tokenProvider ?? this.providers.defaultProviders?.tokenProvider;
  }

  get contextProvider(): ContextProvider | undefined {
    return this.providers.contextProvider ?? this.providers.defaultProviders?.contextProvider;
  }

  get uxProvider(): UXProvider | undefined {
    return this.providers.uxProvider ?? this.providers.defaultProviders?.uxProvider;
  }
}
