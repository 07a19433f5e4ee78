import type { Service } from '../operation.ts';
import { bulkDataService } from './bulk-data.ts';
import { contentTypeService } from './content-type.ts';
import { systemMaintenanceService } from './system-maintenance.ts';
import { userService } from './user.ts';

/** Services by area and name, as they stand in an address: "/HostingV2/User.svc/rest/LogIn". */
export const services: Record<string, Service> = {
  'HostingV2/SystemMaintenance': systemMaintenanceService,
  'HostingV2/User': userService,
  'MaravelV2/BulkData': bulkDataService,
  'MaravelV2/ContentType': contentTypeService,
};
