/*
 * Answers questions about the server itself, with the same version that the web server reports,
 * and hands out a new random id per call.
 */
import { randomUUID } from 'node:crypto';
import type { Service } from '../operation.ts';
import { serverVersion } from './web-server.ts';

export const systemMaintenanceService: Service = {
  GetResourceInfo: {
    run: () => [
      {
        ServerName: 'SAMPLE-01',
        Source: 'Server',
        PrimaryResourceName: 'Server',
        PrimaryResourceVersion: serverVersion,
        AllResources: [],
      },
    ],
  },
  GetSequentialGuid: { run: () => randomUUID() },
};
