import { randomUUID } from 'node:crypto';
import { trayConnections } from '../company/connections.ts';
import type { Service } from '../operation.ts';

/** What is too long to travel through the hub, and who listens there. */
export const signalrService: Service = {
  CreateMessage: {
    run: ({ company, request }) => {
      const id = randomUUID();
      company.messages.set(id, request);
      return id;
    },
  },
  GetMessage: { run: ({ company, request }) => company.messages.get(request) ?? null },
  GetSystrayConnections: { run: () => trayConnections },
};
