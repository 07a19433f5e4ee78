/*
 * Tests the feature handlers against a real `AppsCommunicator`, whose connector is replaced by one
 * that records each post. Every test starts with two channels, 'a' and 'b', and an empty record.
 * Messages are fed in through `receive`, which takes the communicator's own path to the handlers,
 * and the tests compare what was posted, emitted or passed to a provider. Several tests begin with
 * the handler as a partner and then turn the same one into a host.
 */
import { Subject } from 'rxjs';
import { AppCommunicatorAction } from '../app-communicator-message';
import type { AppCommunicatorMessage } from '../app-communicator-message';
import { AppsCommunicator } from '../apps-communicator';
import { AppRegisterHandlerService } from './app-register-handler-service';
import { BroadcastPublishHandlerService } from './broadcast-publish-handler-service';
import { ClientAttachmentHandlerService } from './client-attachment-handler-service';
import { ClientPrinterHandlerService } from './client-printer-handler-service';
import { CurrentViewChangeHandlerService } from './current-view-change-handler-service';
import type { FeatureHandler } from './feature-handler';
import { LaunchHandlerService } from './launch-handler-service';
import type { LaunchAvailability } from './launch-handler-service';
import { ShareWithHandlerService } from './share-with-handler-service';

/** What was posted, by the channel that got it. */
type Post = [string, AppCommunicatorAction, unknown];

describe('FeatureHandler', () => {
  let communicator: AppsCommunicator;
  let posts: Post[];
  let log: ReturnType<typeof vi.spyOn>;

  beforeEach(() => {
    log = vi.spyOn(console, 'log').mockReturnValue();
    posts = [];
    communicator = new AppsCommunicator();
    communicator.appConnector = {
      closeBroadcast: () => undefined,
      // Copies the arguments as posting to a window would: later changes to an object leave the
      // record alone, and a function among them throws.
      postMessageToChannelWindow: (channel, { action, args }) =>
        posts.push([communicator.getChannel(channel)!.id, action, structuredClone(args)]),
    };
    // Both exist before any handler does, so a broadcast with no exclusions makes two posts, 'a'
    // first.
    communicator.createChannel(true, null, 'a');
    communicator.createChannel(true, null, 'b');
  });

  afterEach(() => log.mockRestore());

  // Comes from channel 'a' unless told otherwise, and reaches a handler only once that is
  // initialized.
  function receive(action: AppCommunicatorAction, args?: unknown, channelId = 'a'): void {
    communicator.handleReceivedMessage({ action, args, channelId });
  }

  function create<T extends FeatureHandler>(handler: T): T {
    handler.initialize(communicator);
    return handler;
  }

  it('keeps one registration for each application, and drops those of closed channels', () => {
    const handler = new AppRegisterHandlerService();
    handler.initialize(communicator, true);
    const changes: unknown[] = [];
    handler
      .onAppRegistrationChanged()
      .subscribe(({ action, newRegisteredAppKey, unregisteredAppKey, allRegisteredApps }) =>
        changes.push([action, newRegisteredAppKey ?? unregisteredAppKey, allRegisteredApps]),
      );
    const byKey = { key: 'K' };
    // Has both ids, so it is filed under 'C' and the odd key never names an entry.
    const byChannel = { key: '__proto__', appChannelId: 'C' };
    // Has neither id, so it is logged and adds nothing to the changes.
    handler.doAppRegistration({});
    handler.doAppRegistration(byKey);
    // The same application again, now as a message: 'K' is found, so the log tells of overwriting
    // and the list keeps one entry.
    receive(AppCommunicatorAction.RegisterApp, byKey);
    expect(log.mock.calls.flat()).toEqual([
      'Application key or channel id is required to register an application.',
      "Application with key/channel id '[K]' is already registered, overwriting existing registration.",
    ]);
    receive(AppCommunicatorAction.RegisterApp, byChannel);
    communicator.createChannel(true, null, 'C');
    // Leads to a `ChannelClosed` message with the id 'C', under which `byChannel` is filed.
    communicator.closeChannel('C');
    receive(AppCommunicatorAction.UnregisterApp, 'unknown');
    expect(changes).toEqual([
      ['NewAppRegistered', 'K', { K: byKey }],
      ['NewAppRegistered', 'K', { K: byKey }],
      ['NewAppRegistered', 'C', { K: byKey, C: byChannel }],
      ['AppUnregistered', 'C', { K: byKey }],
    ]);
    expect(posts).toHaveLength(10);
    // Posted to 'b' alone, with the action `None`, as nothing has changed.
    handler.postRegisteredApps('b', communicator.appConnector!);
    const all = { allRegisteredApps: { K: byKey }, action: 'None' };
    expect(posts.at(-1)).toEqual(['b', AppCommunicatorAction.AppRegistrationChanged, all]);
  });

  it('shares data with the target alone, by way of the host', () => {
    const { DoShare } = AppCommunicatorAction;
    const handler = create(new ShareWithHandlerService());
    const request = { target: { appChannelId: 'b' }, text: 'x' };
    // As a partner it broadcasts, so 'a' gets the request as well as the target.
    handler.doShareWith(request);
    expect(posts).toEqual([
      ['a', DoShare, request],
      ['b', DoShare, request],
    ]);
    handler.initializeForHost();
    receive(DoShare, request);
    receive(DoShare, { target: {} });
    expect(posts.slice(2)).toEqual([['b', DoShare, request]]);
  });

  // The rows are a well-formed list, an empty one, a key that is no string, and no list at all.
  it.each([
    [[{ key: 'k', value: 1 }], true],
    [[], false],
    [[{ key: 1 }], false],
    [undefined, false],
  ])('publishes %j: %s', (args, isTyped) => {
    const published: AppCommunicatorMessage[] = [];
    const broadcastChannelService = {
      postMessageOnBroadcastChannel: (message: AppCommunicatorMessage) => published.push(message),
    };
    const handler = new BroadcastPublishHandlerService();
    handler.initialize(communicator, { broadcastChannelService } as never);
    const received: unknown[] = [];
    handler.onPublishDataReceived().subscribe((data) => received.push(data));
    // Not the host yet, so even well-formed data stays off the broadcast channel.
    receive(AppCommunicatorAction.PublishOnBroadcastChannel, { args });
    expect(published).toEqual([]);
    handler.initializeAsHost();
    receive(AppCommunicatorAction.PublishOnBroadcastChannel, { args });
    receive(AppCommunicatorAction.Publish, { args });
    expect([published.length, received.length]).toEqual(isTyped ? [1, 1] : [0, 0]);
  });

  it('tells everybody but its initiator of the current view, later partners too', () => {
    const { CurrentViewChanged } = AppCommunicatorAction;
    const handler = create(new CurrentViewChangeHandlerService());
    const change = { initiatorChannelId: 'a', view: 'Orders' };
    // `true` leaves out the initiator 'a', so one post goes to 'b'.
    handler.broadcastCurrentViewChange(change, true);
    handler.postLastCurrentViewChangeArgs('a', communicator.appConnector!);
    handler.postLastCurrentViewChangeArgs('b', communicator.appConnector!);
    receive(AppCommunicatorAction.CloseChannel, { channelId: 'a' });
    // Leaves out posts of other actions, so that the view changes alone are compared.
    posts = posts.filter(([, action]) => action === CurrentViewChanged);
    // The closing of 'a' has cleared the stored view, so this adds no third post.
    handler.postLastCurrentViewChangeArgs('b', communicator.appConnector!);
    expect(posts).toEqual([
      ['b', CurrentViewChanged, change],
      ['b', CurrentViewChanged, change],
    ]);
  });

  it('launches by the newest provider, and tells partners whether it can', () => {
    const handler = create(new LaunchHandlerService());
    const first = new Subject<LaunchAvailability>();
    const second = new Subject<LaunchAvailability>();
    const launchApp = vi.fn();
    const provider = { launchApp, launchWebForm: vi.fn(), launchAttachment: vi.fn() };
    // The second round replaces the provider and ends the subscription to `first`, whose `false`
    // must then reach nobody.
    for (const availability of [first, second]) {
      const launchAvailable = () => availability;
      handler.initiateLaunchProvider(communicator, { ...provider, launchAvailable });
    }
    first.next({ isAvailable: false });
    second.next({ isAvailable: true });
    expect(posts.map(([id, , args]) => [id, args])).toEqual([
      ['a', { isAvailable: true }],
      ['b', { isAvailable: true }],
    ]);
    receive(AppCommunicatorAction.LaunchApplication, { menuId: 'M' });
    expect(launchApp).toHaveBeenCalledWith({ menuId: 'M' });

    posts = [];
    const received: LaunchAvailability = { isAvailable: true };
    receive(AppCommunicatorAction.LaunchAvailable, received);
    // Emits at once, since a `BehaviorSubject` holds the value just received, so the launch is
    // posted before the next line.
    handler.LaunchAvailable().subscribe((now) => now.launchApp!({ menuId: 'N' }));
    expect(posts[0]).toEqual(['a', AppCommunicatorAction.LaunchApplication, { menuId: 'N' }]);
    // The functions were added to a copy; the received object has none.
    expect(received).toEqual({ isAvailable: true });
  });

  it('passes a list of printers on to who asked for it', () => {
    const { GetClientPrinters, ClientPrintersList } = AppCommunicatorAction;
    const handler = new ClientPrinterHandlerService();
    const getClientPrinters = vi.fn();
    handler.initiateClientPrinterProvider(communicator, { getClientPrinters });
    const request = { requestorChannelId: 'b' };
    receive(GetClientPrinters, request);
    expect(getClientPrinters).toHaveBeenCalledWith(request);
    const answer = { ...request, printersList: ['Office'] };
    // The handler has not asked for itself, so the list goes on to 'b' alone.
    receive(ClientPrintersList, answer);
    expect(posts).toEqual([['b', ClientPrintersList, answer]]);

    const lists: unknown[] = [];
    handler.onClientPrintersAvailable().subscribe((list) => lists.push(list));
    // From here on the host has asked, and the same answer goes to its subscribers.
    handler.getClientPrinters(request);
    receive(ClientPrintersList, answer);
    expect(lists).toEqual([['Office']]);
  });

  it("asks for files of the user's machine, and answers a partner at once", () => {
    const handler = create(new ClientAttachmentHandlerService());
    const request = { requestorChannelId: 'a', fileName: 'x' };
    // A partner gets the fallback at once, while the request is posted.
    expect(handler.existsClientAttachment(request)).toBe(false);
    expect(handler.uploadClientAttachment(request)).toBeNull();
    expect(posts[0]).toEqual(['a', AppCommunicatorAction.ClientAttachmentExists, request]);
    const provider = {
      existsClientAttachment: vi.fn(() => true),
      launchClientAttachment: vi.fn(),
      uploadClientAttachment: vi.fn(),
      deleteClientAttachment: vi.fn(),
      getPathFromFileDialog: vi.fn(),
    };
    // The same handler turns from partner into host, and registers no second time.
    handler.initiate(communicator, provider);
    expect(handler.existsClientAttachment(request)).toBe(true);
    receive(AppCommunicatorAction.ClientAttachmentDelete, request);
    expect(provider.deleteClientAttachment).toHaveBeenCalledWith(request);
  });
});
