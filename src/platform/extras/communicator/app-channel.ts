import type { AppCommunicatorContext } from './app-communicator-message';

/** One conversation with one partner application, by an id that both ends know. */
export interface AppChannel {
  readonly id: string;
  targetWindow?: Window;
  /** Only open channels are posted to. */
  isOpen: boolean;
  data?: Record<string, unknown>;
  /** Whether the partner may have another origin, out of the broadcast channel's reach. */
  crossOrigin: boolean;
  /** Whether the partner may address this application as "opener" on the broadcast channel. */
  openerForExternalWindow: boolean;
  /** The partner's origin, once it has spoken. */
  origin?: string;
  /** Whether the partner is the application that framed or opened this page. */
  isWithHost: boolean;
  /** Whether the partner waits for its first context and token. */
  awaitsContext: boolean;
  /** What the partner was launched with. */
  launchContext?: AppCommunicatorContext;
  /** Whether the partner was given a token. */
  hasToken: boolean;
}
