import { InjectionToken } from '@angular/core';

/** What this client uses of the hub's library, which has no types of its own. */
export interface HubConnection {
  id?: string;
  /** Sent with every call. */
  qs?: Record<string, string>;
  transport?: { name?: string };
  log(message: string): void;
  createHubProxy(name: string): HubProxy;
  start(): HubCall;
  stop(isAsync: boolean, tellsServer: boolean): void;
  reconnecting(handler: () => void): void;
  reconnected(handler: () => void): void;
  disconnected(handler: () => void): void;
}

export interface HubProxy {
  on(event: string, handler: (...values: unknown[]) => void): void;
  /** Throws while there is no connection. */
  invoke(method: string, ...values: unknown[]): HubCall;
}

interface HubCall {
  done(handler: () => void): HubCall;
  fail(handler: (error: unknown) => void): HubCall;
}

export interface HubLibrary {
  hubConnection(address: string, options: { useDefaultPath: boolean }): HubConnection;
}

/** Loads the library when the first connection is made. */
export const HUB_LIBRARY = new InjectionToken<() => Promise<HubLibrary>>('HubLibrary', {
  providedIn: 'root',
  factory: () => loadHubLibrary,
});

async function loadHubLibrary(): Promise<HubLibrary> {
  const { default: jQuery } = await import('jquery');
  // The library adds itself to the one that it finds there.
  Object.assign(window, { jQuery });
  await import('signalr');
  return jQuery;
}
