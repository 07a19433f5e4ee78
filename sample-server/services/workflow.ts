import { slimWorkflows } from '../company/workflows.ts';
import type { Service } from '../operation.ts';

export const workflowService: Service = {
  GetSlim: { run: () => slimWorkflows },
};
