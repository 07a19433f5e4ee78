import { AppCommunicatorAction } from './app-communicator-message';
import type { ReceivedAppCommunicatorMessage } from './app-communicator-message';
import { AppsCommunicator } from './apps-communicator';

const foreign = 'https://partner.example';
const stranger = 'https://stranger.example';
const { ReadyForComms, RegisterApp, CreateChannel, CloseChannel, ChannelClosed } =
  AppCommunicatorAction;

describe('AppsCommunicator', () => {
  let communicator: AppsCommunicator;
  let handled: ReceivedAppCommunicatorMessage[];
  let posted: [string, string, unknown][];

  const frame = document.body.appendChild(document.createElement('iframe')).contentWindow!;
  const otherFrame = document.body.appendChild(document.createElement('iframe')).contentWindow!;

  const receive = (
    data: unknown,
    { origin = '', source = null }: { origin?: string; source?: Window | null } = {},
  ) => window.dispatchEvent(new MessageEvent('message', { data, origin, source }));

  beforeEach(() => {
    communicator = new AppsCommunicator();
    // Those of earlier tests go on listening, and write into lists of their own.
    const messages: ReceivedAppCommunicatorMessage[] = [];
    handled = messages;
    posted = [];
    communicator.registerMessageProvider({
      messageTypes: Object.values(AppCommunicatorAction),
      handleMessage: (message) => messages.push(message),
    });
    communicator.appConnector = {
      closeBroadcast: () => undefined,
      postMessageToChannelWindow: (channel, { action, args }) =>
        posted.push([communicator.getChannel(channel)!.id, action, args]),
    };
  });

  afterEach(() => communicator.closeAllChannels());

  it('keeps messages for a channel that does not exist yet, the newest of too many', () => {
    for (const source of [undefined, 7, 'shell', 'x-devtools-x']) {
      receive({ source, action: RegisterApp });
    }
    for (let args = 0; args <= 500; args++) {
      receive({ source: 'late', action: RegisterApp, args }, { source: frame });
    }
    communicator.createChannel(false, null, 'shell');
    expect(handled).toEqual([]);
    communicator.createChannel(false, null, 'late');
    expect(handled.map(({ args }) => args)).toEqual(Array.from({ length: 500 }, (_, i) => i + 1));
    expect(handled[0].sender).toBe(frame);
  });

  it('hands a message to the other providers when one fails', () => {
    const log = vi.spyOn(console, 'error').mockReturnValue();
    communicator = new AppsCommunicator();
    const handleMessage = vi.fn((message: ReceivedAppCommunicatorMessage) => message.args.length);
    const provider = { messageTypes: [RegisterApp], handleMessage };
    communicator.registerMessageProvider(provider);
    communicator.registerMessageProvider(provider);
    communicator.createChannel(true, null, 'a');
    receive({ source: 'a', action: RegisterApp });
    expect(handleMessage).toHaveBeenCalledTimes(2);
    log.mockRestore();
  });

  it('completes a channel that is made again', () => {
    communicator.createChannel(false, frame, 'a', { one: 1, two: 1 });
    communicator.createChannel(true, otherFrame, 'a', { two: 2 });
    const channel = communicator.getChannelForId('a')!;
    expect(channel.targetWindow).toBe(frame);
    expect(channel).toMatchObject({ isOpen: true, data: { one: 1, two: 2 } });
  });

  it('tells the channels that are still open of each that is closed', () => {
    ['a', 'b', 'c'].forEach((id) => communicator.createChannel(true, null, id));
    communicator.createChannel(false, null, 'closed');
    communicator.closeAllChannels();
    expect(posted.map(([id, , args]) => [id, args])).toEqual([
      ['b', { channelId: 'a' }],
      ['c', { channelId: 'a' }],
      ['c', { channelId: 'b' }],
    ]);
    expect(communicator.getChannelForId('a')).toBeUndefined();
    expect(communicator.getChannelForId('closed')).toBeDefined();
  });

  describe('with messages from other origins', () => {
    const partner = { origin: foreign, source: frame };

    it('gives a channel to the first that speaks there', () => {
      communicator.createChannel(true, frame, 'a');
      receive({ source: 'a', action: ReadyForComms }, { origin: stranger, source: otherFrame });
      expect(handled).toEqual([]);
      receive({ source: 'a', action: ReadyForComms }, partner);
      receive({ source: 'a', action: RegisterApp }, { origin: stranger, source: frame });
      receive({ source: 'a', action: RegisterApp }, { origin: foreign, source: otherFrame });
      expect(handled.map(({ action }) => action)).toEqual([ReadyForComms, RegisterApp]);
    });

    it.each([
      [CreateChannel, 'new', true],
      [CreateChannel, 'own', true],
      [CreateChannel, 'other', false],
      [CloseChannel, 'own', true],
      [CloseChannel, 'other', false],
      [ChannelClosed, 'own', true],
      [ChannelClosed, 'other', false],
      [ChannelClosed, 'unknown', false],
      [AppCommunicatorAction.InitialContextAndToken, undefined, false],
      [AppCommunicatorAction.TokenRenewed, undefined, false],
      [AppCommunicatorAction.BridgeTokenAvailable, undefined, false],
      [AppCommunicatorAction.InitializeHostWindow, undefined, false],
    ])('answers %s of a partner for its channel "%s": %s', (action, channelId, counts) => {
      communicator.createChannel(true, frame, 'own');
      communicator.createChannel(true, otherFrame, 'other');
      receive({ source: 'own', action: ReadyForComms }, partner);
      receive({ source: 'own', action, args: { channelId } }, partner);
      expect(handled.slice(1).some((message) => message.action === action)).toBe(counts);
    });

    it('refuses requests for channels until their sender has spoken', () => {
      receive({ source: 'a', action: CreateChannel, args: { channelId: 'a' } }, partner);
      expect(communicator.getChannelForId('a')).toBeUndefined();
    });

    it("takes a token from the page's host alone, once the page has called it", () => {
      const parent = vi.spyOn(window, 'parent', 'get').mockReturnValue(frame);
      const action = AppCommunicatorAction.InitialContextAndToken;
      receive({ source: 'a', action: CreateChannel, args: { channelId: 'a' } }, partner);
      expect(handled).toEqual([]);
      communicator.createChannelToHost('a', frame, true);
      receive({ source: 'a', action }, { origin: foreign, source: otherFrame });
      receive({ source: 'a', action: ReadyForComms }, partner);
      expect(handled).toEqual([]);
      receive({ source: 'a', action }, partner);
      receive({ source: 'b', action: CreateChannel, args: { channelId: 'b' } }, partner);
      receive({ source: 'b', action: ReadyForComms }, partner);
      expect(handled.map((message) => message.action)).toEqual([action, CreateChannel]);
      parent.mockRestore();
    });
  });
});
