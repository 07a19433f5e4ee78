import { Injectable } from '@angular/core';
import { post } from '@client/data/proxies/operations';
import { serviceProxy } from '@client/data/proxies/service-proxy';

/** What the server tells about itself. */
@Injectable({ providedIn: 'root' })
export class SystemMaintenanceService extends serviceProxy(
  'HostingV2/SystemMaintenance.svc/rest',
  'System Maintenance',
  {
    /** The first element holds the server's version. */
    GetResourceInfo: post<void, { PrimaryResourceVersion?: string }[]>('GetResourceInfo', {
      cacheMinutes: 120,
    }),
    /** A new id with every call. */
    GetSequentialGuid: post<void, string>('GetSequentialGuid'),
  },
) {}
