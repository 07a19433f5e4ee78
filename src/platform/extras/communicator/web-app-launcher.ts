import { addUrlParameter } from '@platform/core/utils/addresses';
import { AppCommunicatorAction } from './app-communicator-message';
import type { AppCommunicatorContext, InitialValueIn } from './app-communicator-message';
import type { AppsCommunicator } from './apps-communicator';
import { CommunicatorLogger } from './communicator-logger';

export interface LaunchOptions {
  /** The launch values, when they aren't given by themselves. */
  options?: Record<string, unknown>;
  contextValue?: unknown;
}

const callInterval = 200;
const maxCalls = 21;

/** Opens another application in a window of its own and calls it until it answers. */
export class WebAppLauncher {
  /** What the application now being launched gets with its context. */
  contextInfo?: AppCommunicatorContext;
  private channelId?: string;
  private timer?: ReturnType<typeof setInterval>;

  constructor(private readonly communicator: AppsCommunicator) {}

  /** Launches one application at a time; a second one is ignored until the first answers. */
  launch(
    url: string,
    company?: string,
    site?: string,
    whoLaunched?: string,
    valueIn?: unknown,
    options?: LaunchOptions,
  ): void {
    if (this.timer !== undefined) {
      return;
    }
    const initialValueIn = createLaunchValues(whoLaunched, valueIn, options);
    const contextInfo = { company, site, initialValueIn };
    const channelId = this.communicator.createChannel();
    // Kept there for a slow window, which may answer more than once.
    this.communicator.getChannelForId(channelId)!.launchContext = contextInfo;
    this.contextInfo = contextInfo;
    this.channelId = channelId;
    const launched = window.open(addUrlParameter('channelid', channelId, url));
    if (!launched) {
      CommunicatorLogger.logMessage('The browser opened no window for the application.');
    }
    let calls = 0;
    this.timer = setInterval(() => {
      if (launched && calls < maxCalls) {
        calls++;
        const action = AppCommunicatorAction.InitializeHostWindow;
        launched.postMessage({ source: channelId, action }, '*');
      } else {
        this.clearTimer();
      }
    }, callInterval);
  }

  /** Ends the calls, when it is this application that has answered. */
  endLaunch(channelId: string): void {
    if (channelId === this.channelId) {
      this.clearTimer();
    }
  }

  clearTimer(): void {
    clearInterval(this.timer);
    this.timer = undefined;
    this.contextInfo = undefined;
  }
}

function createLaunchValues(
  whoLaunched: string | undefined,
  valueIn: unknown,
  { options, contextValue }: LaunchOptions = {},
): InitialValueIn | undefined {
  let values: InitialValueIn | undefined;
  if (valueIn) {
    const ValueIn = Array.isArray(valueIn) && valueIn.length ? valueIn[0]?.value : valueIn;
    values = { ValueIn, WhoLaunched: whoLaunched ?? '' };
  } else if (options) {
    values = { ...options, WhoLaunched: whoLaunched };
  } else if (whoLaunched) {
    values = { WhoLaunched: whoLaunched };
  }
  return contextValue ? { ...values, ContextValue: contextValue } : values;
}
