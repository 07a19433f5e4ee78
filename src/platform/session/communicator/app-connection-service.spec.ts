/*
 * Checks the handshake between a host and its partners over the broadcast channel, and which
 * providers a host must bring. Several services live in this one page and play host, partner and
 * stranger. Each is put on a shared list, which the clean-up after every test empties.
 */
import { NEVER, of } from 'rxjs';
import { AppConnectionService } from './app-connection-service';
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
    // Emptying the list while reading it closes each connector once, so a later test starts
    // without old listeners.
    services.splice(0).forEach(({ connector }) => connector.closeBroadcast());
    history.replaceState(null, '', '/');
  });

  it('shakes hands over the broadcast channel with the page that opened this one', async () => {
    history.replaceState(null, '', '?useBroadcast=1');
    const host = create();
    const partner = create();
    const stranger = create();
    host.initiateAppCommunication({ contextProvider });
    // The two channels differ only in the last argument, and only the one that has it may answer.
    host.appsCommunicator.createChannel(false, null, 'unopened', undefined, false);
    host.appsCommunicator.createChannel(false, null, 'opened', undefined, false, true);
    const received: unknown[] = [];
    partner.onInitialConnection().subscribe(({ context }) => received.push(context.appChannelId));
    stranger.onInitialConnection().subscribe(() => received.push('stranger'));
    partner.readyForCommunication('unopened');
    partner.readyForCommunication('opened');
    // The whole list is compared, so an answer for "unopened" or one to the stranger, who never
    // reported ready, would fail here.
    await vi.waitFor(() => expect(received).toEqual(['opened']));
  });

  it('needs a context for the tokens that it hands out', () => {
    const tokenProvider = { GetInitialToken: () => NEVER, OnTokenRenewed: () => NEVER };
    expect(() => create().initiateAppCommunication(undefined)).toThrow('should provide Token');
    expect(() => create().initiateAppCommunication({ tokenProvider })).toThrow('contextProvider');
  });
});
