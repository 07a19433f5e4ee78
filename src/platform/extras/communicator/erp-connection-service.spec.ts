/*
 * Drives ErpConnectionService with message events and checks what it posts, opens and calls. Other
 * applications are iframe windows whose postMessage is replaced by a recorder, and receive plays
 * their part by dispatching messages on the page. Launch calls are repeated on fake timers, so
 * time has to be advanced before their posts can be expected. The cases run from the choice of
 * connector, through the page as host and as launched application, to the desktop shell and the
 * web-access site, whose globals are stubbed before the service needs them.
 */
import { BehaviorSubject, NEVER, of } from 'rxjs';
import { AppCommunicatorAction, AuthenticationMode } from './app-communicator-message';
import type {
  AppCommunicatorContext,
  AppCommunicatorMessage,
  AppCommunicatorToken,
} from './app-communicator-message';
import { AppsCommunicator } from './apps-communicator';
import { ConnectorType } from './connectors/app-connector';
import { ErpConnectionService } from './erp-connection-service';
import { LaunchContextHelper } from './launch-context-helper';
import type { AppProviders } from './providers-service';

const { ReadyForComms, InitializeHostWindow, InitialContextAndToken, LaunchAvailable } =
  AppCommunicatorAction;

const token: AppCommunicatorToken = {
  accessToken: 'abc',
  expiresIn: 60,
  tokenType: 'Bearer',
  authenticationMode: AuthenticationMode.Token,
};

/**
 * Token and context arrive synchronously on subscription, so a host built on these can answer a
 * partner without any timer being advanced. Token renewals stay silent unless a stream is passed
 * in.
 */
function createProviders(context: AppCommunicatorContext, renewed = NEVER): AppProviders {
  return {
    tokenProvider: { GetInitialToken: () => of(token), OnTokenRenewed: () => renewed },
    contextProvider: {
      GetInitialContext: () => of(context),
      OnContextChanged: () => NEVER,
      ChangeContextItems: () => undefined,
      OnContextItemsChanged: () => NEVER,
    },
  };
}

/** A window of another application, with the messages posted to it. */
function createWindow() {
  // The iframe has to be attached to the document, because a detached one has no contentWindow.
  const target = document.body.appendChild(document.createElement('iframe')).contentWindow!;
  const posts: AppCommunicatorMessage[] = [];
  // Cloning keeps each post as it was when sent, even if the sender changes the object later.
  target.postMessage = (message: AppCommunicatorMessage) => posts.push(structuredClone(message));
  return { target, posts };
}

/**
 * No origin is given, so the event has the default empty one, which isOwnOrigin counts as the
 * page's own.
 */
function receive(data: AppCommunicatorMessage, source: Window): void {
  window.dispatchEvent(new MessageEvent('message', { data, source }));
}

describe('ErpConnectionService', () => {
  beforeEach(() => {
    vi.useFakeTimers();
    vi.spyOn(console, 'log').mockReturnValue();
    // What the page posts to itself arrives at once.
    vi.spyOn(window, 'postMessage').mockImplementation((data: AppCommunicatorMessage) =>
      receive(structuredClone(data), window),
    );
  });

  // Three separate resets are needed: restoring mocks brings back neither the real timers nor the
  // globals set with stubGlobal.
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
    vi.unstubAllGlobals();
  });

  // Rows differ by one condition at a time. A shell that answers ShellPing wins over the spa
  // option, unless BridgeIsSPAEnabled also answers true; the user agent alone is enough for
  // WebBridge without any ShellPing.
  it.each([
    [{ isFramed: true, spa: true }, ConnectorType.WebHosted],
    [{ spa: true }, ConnectorType.SPA],
    [{ spa: true, ShellPing: true }, ConnectorType.WebBridge],
    [{ spa: true, ShellPing: true, BridgeIsSPAEnabled: true }, ConnectorType.SPA],
    [{ agent: 'Shell/1 RIDUVEDUR' }, ConnectorType.WebBridge],
    [{}, ConnectorType.WebHost],
  ])('with %j takes the connector %s', (place, type) => {
    // What remains after the three named keys are functions of the shell, each stubbed as a global
    // that returns the value in the row.
    const { isFramed, spa, agent, ...shell } = place as Record<string, unknown>;
    for (const [name, answer] of Object.entries(shell)) {
      vi.stubGlobal(name, () => answer);
    }
    if (agent) {
      vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent as string);
    }
    if (isFramed) {
      // A parent that is a different window is what makes the page count as framed.
      vi.spyOn(window, 'parent', 'get').mockReturnValue(createWindow().target);
    }
    const service = new ErpConnectionService();
    service.initialize(new AppsCommunicator(), { spa: spa === true });
    expect(service.connector.connectorType).toBe(type);
  });

  // A bare switch such as -b gets its own name as value, while -c takes the word after it. No
  // arguments give an empty object, and arguments that are already an object come back with the
  // same content.
  it.each([
    ['-a=1 -b -c x', { a: '1', b: 'b', c: 'x' }],
    ['-a=1 -b=2', { a: '1', 'b=2': 'b=2' }],
    [undefined, {}],
    [{ a: 1 }, { a: 1 }],
  ])('reads the menu arguments %j', (text, expected) => {
    expect(LaunchContextHelper.getMenuArguments(text)).toEqual(expected);
  });

  describe('as a host', () => {
    let service: ErpConnectionService;
    // Shared by the cases below and handed out by the provider, so it must stay unchanged; the
    // first case checks that at its end.
    const context = { user: 'ann', company: 'Own' };

    beforeEach(() => {
      service = new ErpConnectionService();
      service.initialize(new AppsCommunicator());
      service.initiateAppCommunication(createProviders(context));
    });

    it('launches one application at a time, and gives its values to no other', () => {
      const { target, posts } = createWindow();
      const open = vi.spyOn(window, 'open').mockReturnValue(target);
      service.launchWebApp('https://app?a=b', 'Alderfinch', 'Main', 'Host', [{ value: 5 }]);
      // Ignored, because the first launch is still waiting for its application to answer; hence
      // the single call of open.
      service.launchWebApp('https://other');
      expect(open).toHaveBeenCalledTimes(1);
      // The new channel's id travels in the address. It is joined with & here because the address
      // already has a query.
      const channelId = /^https:\/\/app\?a=b&channelid=(.+)$/.exec(
        String(open.mock.calls[0][0]),
      )![1];
      // Calls go out every 200 ms, so 500 ms hold two of them, at 200 and 400.
      vi.advanceTimersByTime(500);
      expect(posts).toEqual(Array(2).fill({ source: channelId, action: InitializeHostWindow }));

      // Another partner speaks up in the middle of the launch. Its greeting must neither end the
      // launch, so one more call is due at 600 ms, nor receive the launched application's company,
      // site or values.
      const framed = createWindow();
      const framedId = service.appsCommunicator.createChannel();
      receive({ source: framedId, action: ReadyForComms }, framed.target);
      posts.length = 0;
      vi.advanceTimersByTime(200);
      expect(posts).toHaveLength(1);
      // Greets as the launched application and returns the context it is sent. Clearing the posts
      // first makes sure that the context found belongs to this greeting.
      const answer = () => {
        posts.length = 0;
        receive({ source: channelId, action: ReadyForComms }, target);
        return posts.find(({ action }) => action === InitialContextAndToken)!.args.context;
      };
      const initialValueIn = { ValueIn: 5, WhoLaunched: 'Host' };
      const launched = { user: 'ann', company: 'Alderfinch', site: 'Main', initialValueIn };
      // The second greeting gets the same values as the first, since the launch context stays with
      // its channel. Company comes from the launch instead of the provider's "Own", and the list
      // [{ value: 5 }] has become ValueIn 5.
      expect([answer(), answer()]).toEqual(
        Array(2).fill({ ...launched, hostedInBrowser: true, appChannelId: channelId }),
      );
      const first = framed.posts.find(({ action }) => action === InitialContextAndToken)!;
      expect(first.args.context).toEqual({
        ...context,
        hostedInBrowser: true,
        appChannelId: framedId,
      });
      expect(context).toEqual({ user: 'ann', company: 'Own' });
      // Once the application has answered, the repeated calls stop.
      posts.length = 0;
      vi.advanceTimersByTime(1000);
      expect(posts).toEqual([]);
    });

    it('gives up a window that never answers or never opened', () => {
      const { target, posts } = createWindow();
      const open = vi.spyOn(window, 'open').mockReturnValue(target);
      service.launchWebApp('https://app');
      vi.advanceTimersByTime(10_000);
      // Fifty calls would fit into 10 seconds at one per 200 ms; the launcher stops after 21 and
      // is then free for another launch.
      expect(posts).toHaveLength(21);
      // A null window is what a browser returns when it blocks the popup. The launch is dropped by
      // the next tick, 200 ms later, so the third one opens again.
      open.mockReturnValue(null);
      service.launchWebApp('https://app');
      vi.advanceTimersByTime(200);
      service.launchWebApp('https://app');
      expect(open).toHaveBeenCalledTimes(3);
    });
  });

  it('answers its launcher once, and goes on by itself when that is gone', () => {
    const { target, posts } = createWindow();
    const service = new ErpConnectionService();
    service.initialize(new AppsCommunicator());
    // A launcher repeats its call until it is answered, so many may have queued up. These twelve,
    // the explicit readyForCommunication and one late call must together produce a single
    // ReadyForComms.
    for (let call = 0; call < 12; call++) {
      receive({ source: 'launched', action: InitializeHostWindow }, target);
    }
    service.readyForCommunication('launched');
    receive({ source: 'launched', action: InitializeHostWindow }, target);
    expect(posts).toEqual([{ source: 'launched', action: ReadyForComms }]);

    const channelClosed = (channelId: string) =>
      receive(
        { source: 'launched', action: AppCommunicatorAction.ChannelClosed, args: { channelId } },
        target,
      );
    // News about a different channel leaves the connection to the launcher as it is.
    channelClosed('another');
    expect(service.connector.connectorType).toBe(ConnectorType.WebHostedStandalone);
    // Defined on the object itself because closed is a read-only property of a window. The loss
    // shows at the next thing the page wants to send, here the title, and the channel then points
    // to the page itself.
    Object.defineProperty(target, 'closed', { value: true });
    service.setWindowTitle('Alone');
    expect(service.connector.connectorType).toBe(ConnectorType.WebHost);
    expect(service.appsCommunicator.getChannelForId('launched')!.targetWindow).toBe(window);
  });

  it('lets the desktop shell provide what a host needs', () => {
    const shell = {
      ShellPing: vi.fn(() => true),
      BridgeGetInitialToken: vi.fn(() => JSON.stringify(token)),
      BridgeGetInitialContext: vi.fn(() => '{"user":"ann"}'),
      BridgeOnTokenRenewed: vi.fn(),
      BridgePostMessageToChannelWindow: vi.fn(),
      BridgeLaunchMenu: vi.fn(),
      BridgeExistsClientAttachment: vi.fn(() => '1'),
    };
    // The shell has to be in place before initialize, which picks the connector and, in a shell,
    // already makes the page a host and posts the first context.
    Object.entries(shell).forEach(([name, answer]) => vi.stubGlobal(name, answer));
    const service = new ErpConnectionService();
    service.initialize(new AppsCommunicator());
    const calls = shell.BridgePostMessageToChannelWindow.mock.calls as unknown as string[][];
    // Messages for the page itself also go through the shell, as a channel id and a JSON text, so
    // the first context is read from there.
    const [, first] = calls.find(([id, text]) => id === 'self' && text.includes('initial'))!;
    const expected = { token, context: { user: 'ann', hostedInBrowser: false } };
    expect(JSON.parse(first).args).toMatchObject(expected);

    const { target, posts } = createWindow();
    receive({ source: service.appsCommunicator.createChannel(), action: ReadyForComms }, target);
    expect(posts.at(-1)!.args).toMatchObject(expected);
    // A token that the shell reports on the page's own channel is passed on to the partners as
    // TokenRenewed.
    receive(
      { source: 'self', action: AppCommunicatorAction.BridgeTokenAvailable, args: { ...token } },
      window,
    );
    expect(posts.at(-1)).toMatchObject({ action: AppCommunicatorAction.TokenRenewed, args: token });
    receive(
      {
        source: posts[0].source,
        action: AppCommunicatorAction.LaunchApplication,
        args: { menuId: 'M' },
      },
      target,
    );
    // The request reaches the shell as JSON text, and the shell's '1' below is turned into true.
    expect(shell.BridgeLaunchMenu).toHaveBeenCalledWith('{"menuId":"M"}');
    expect(service.existsClientAttachment({ fileName: 'x' })).toBe(true);
  });

  it('launches menus of the web-access site, logged in there once', async () => {
    const session = JSON.stringify({
      SessionInfo: { AppServerURL: 's', CompanyID: 'c', PlantID: 'p' },
    });
    // Replies by SOAP method, looked up at the time of the call, so that a later step can change
    // one.
    const answers: Record<string, string> = {
      IsThereAnActiveSession: '',
      LogInWithToken: `<SessionInfo>${session}</SessionInfo>`,
      GetUrlForMenuID: '<GetUrlForMenuIDResult>menu.aspx?m=1</GetUrlForMenuIDResult>',
    };
    const calls: string[] = [];
    const bodies: string[] = [];
    vi.stubGlobal('fetch', async (address: string, { headers, body }: RequestInit) => {
      // The method name is what is left of the SOAPAction header without the configured namespace.
      const method = (headers as Record<string, string>)['SOAPAction'].replace('urn:erp/', '');
      calls.push(`${address} ${method}`);
      bodies.push(String(body));
      return new Response(`<r><${method}Response>${answers[method]}</${method}Response></r>`);
    });
    const open = vi.spyOn(window, 'open').mockReturnValue(null);
    // Starts with null, so subscribers get an empty renewal at once; the two calls expected below
    // show that it causes no login of its own.
    const renewed = new BehaviorSubject<AppCommunicatorToken | null>(null);
    const communicator = new AppsCommunicator();
    // The page is its own partner here, and the channel must exist before the context is posted to
    // it.
    communicator.createChannel(true, window, 'self');
    const service = new ErpConnectionService();
    service.initialize(communicator, { erpNamespace: 'urn:erp/' });
    service.initiateAppCommunication(
      createProviders({ user: 'a&b', duroUrl: 'https://duro/' }, renewed as never),
    );
    service.postInitialContextAndToken('self');
    await vi.runAllTimersAsync();
    expect(calls).toEqual([
      'https://duro/lib_SessionImplService.asmx IsThereAnActiveSession',
      'https://duro/lib_LogOnImplService.asmx LogInWithToken',
    ]);
    // The user id is escaped for XML, so a&b is sent as a&amp;b.
    expect(bodies[1]).toContain(
      '<LogInWithToken xmlns="urn:erp/"><userInfo></userInfo><userId>a&amp;b</userId><token>abc</token>',
    );

    const { target, posts } = createWindow();
    receive({ source: communicator.createChannel(), action: ReadyForComms }, target);
    await vi.runAllTimersAsync();
    const isAvailable = posts
      .filter(({ action }) => action === LaunchAvailable)
      .map(({ args }) => args.isAvailable);
    // The partner first hears that launching is not available, and then that it is.
    expect(isAvailable).toEqual([false, true]);
    calls.length = 0;
    renewed.next(token);
    await vi.runAllTimersAsync();
    // A renewed token leads to a new session check and login, two calls as before.
    expect(calls).toHaveLength(2);

    service.launchApplication({ menuId: 'M', valueIn: [{ id: 'Order', value: 5 }] });
    await vi.runAllTimersAsync();
    // UserInfo joins server, company and plant of the session with ~, and the first value becomes
    // SrchCol=Order and ID=5.
    expect(open).toHaveBeenCalledWith(
      'https://duro/menu.aspx?m=1&UserInfo=s~c~p&SrchCol=Order&ID=5',
    );
    // Without an address for the menu no window is opened, so the count stays at one.
    answers['GetUrlForMenuID'] = '<GetUrlForMenuIDResult/>';
    service.launchApplication({ menuId: 'unknown' });
    await vi.runAllTimersAsync();
    expect(open).toHaveBeenCalledTimes(1);
  });
});
