import { inboxes } from '../company/places.ts';
import type { Service } from '../operation.ts';

export const inboxService: Service = {
  GetSlim: { run: () => inboxes },
};
