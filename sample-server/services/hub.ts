import { randomUUID } from 'node:crypto';
import type { Call, Operation, Service } from '../operation.ts';

function negotiate({ address }: Call) {
  const id = randomUUID();
  return {
    Url: `${new URL(address).pathname.replace(/\/$/, '')}/signalr`,
    ConnectionId: id,
    ConnectionToken: id,
    ProtocolVersion: '1.5',
    TryWebSockets: false,
    KeepAliveTimeout: null,
    DisconnectTimeout: 30,
    ConnectionTimeout: 110,
    TransportConnectTimeout: 5,
  };
}

const openStream: Operation = {
  tokenInQuery: true,
  run: ({ company, query }) => company.hub.connect(query['connectionToken'] ?? ''),
};

/** What clients ask in order to hear of news. Browsers add no header when they open a stream. */
export const hubOperations: Service = {
  negotiate: { tokenInQuery: true, run: negotiate },
  connect: openStream,
  reconnect: openStream,
  start: { tokenInQuery: true, run: () => ({ Response: 'started' }) },
  ping: { tokenInQuery: true, run: () => ({ Response: 'pong' }) },
  // The methods that clients invoke tell the server where they are, and answer nothing.
  send: { tokenInQuery: true, run: ({ request }) => ({ I: String(JSON.parse(request.data).I) }) },
  abort: {
    tokenInQuery: true,
    run: ({ company, query }) => {
      company.hub.disconnect(query['connectionToken'] ?? '');
      return {};
    },
  },
};
