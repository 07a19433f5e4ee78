import { NEVER, of } from 'rxjs';
import { AppConnectionService } from './app-connection-service';
import { AppCommunicatorAction } from './app-communicator-message';
import { AppsCommunicator } from './apps-communicator';
import type { AppProviders } from './providers-service';

describe('AppConnectionService', () => {
  const services: AppConnectionService[] = [];

  function create(): AppConnectionService {
    const service = new AppConnectionService();
    service.initialize(new AppsCommunicator());
    services.push(service);
    return service;
  }

  const contextProvider: AppProviders['contextProvider'] = {
    GetInitialContext: () => of({ user: 'ann' }),
    OnContextChanged: () => NEVER,
    ChangeContextItems: () => undefined,
    OnContextItemsChanged: () => NEVER,
  };

  afterEach(() => {
    services.splice(0).forEach(({ connector }) => connector.closeBroadcast());
    history.replaceState(null, '', '/');
  });

  it('shakes hands over the broadcast channel with the page that opened this one', async () => {
    history.replaceState(null, '', '?useBroadcast=1');
    const host = create();
    const partner = create();
    const stranger = create();
    host.initiateAppCommunication({ contextProvider });
    host.appsCommunicator.createChannel(false, null, 'unopened', undefined, false);
    host.appsCommunicator.createChannel(false, null, 'opened', undefined, false, true);
    const received: unknown[] = [];
    partner.onInitialConnection().subscribe(({ context }) => received.push(context.appChannelId));
    stranger.onInitialConnection().subscribe(() => received.push('stranger'));
    partner.readyForCommunication('unopened');
    partner.readyForCommunication('opened');
    await vi.waitFor(() => expect(received).toEqual(['opened']));
  });

  it.each([
    ['https://partner.example', 'https://partner.example', 'https://partner.example'],
    // A sandboxed frame: its origin can't be named.
    ['null', '/', '*'],
    [window.location.origin, window.location.origin, window.location.origin],
  ])('posts the context of a partner at %s to %s, and others to %s', (origin, first, others) => {
    const partner = document.body.appendChild(document.createElement('iframe')).contentWindow!;
    const post = vi.spyOn(partner, 'postMessage').mockReturnValue();
    const host = create();
    host.initiateAppCommunication({ contextProvider });
    const data = {
      source: host.appsCommunicator.createChannel(),
      action: AppCommunicatorAction.ReadyForComms,
    };
    window.dispatchEvent(new MessageEvent('message', { data, origin, source: partner }));
    host.setWindowTitle('x');
    expect(post.mock.calls.map(([, target]) => target)).toEqual([first, others]);
  });

  it('needs a context for the tokens that it hands out', () => {
    const tokenProvider = { GetInitialToken: () => NEVER, OnTokenRenewed: () => NEVER };
    expect(() => create().initiateAppCommunication(undefined)).toThrow('should provide Token');
    expect(() => create().initiateAppCommunication({ tokenProvider })).toThrow('contextProvider');
  });
});
