import { Injectable } from '@angular/core';
import type { ApprovalSet, SetApprovalRequest } from '@client/data/proxies/document-service';
import { once, post } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';

/** The approvals of packages. */
@Injectable({ providedIn: 'root' })
export class PackageWorksSvc extends serviceProxy(
  '/MaravelV2/PackageWorks.svc/rest',
  'PackageWorks',
  {
    requestApproval: post<object, ApprovalSet[]>('RequestApproval', once),
    setCurrentUserApproval: post<SetApprovalRequest, ApprovalSet[]>('SetCurrentUserApproval'),
    /** The answer is the id of the new approval set. */
    setApprovalsRequired: post<{ PackageId: string; NumberRequired: number }, string>(
      'SetApprovalsRequired',
    ),
  },
) {}
