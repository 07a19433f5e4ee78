import { customFields } from '../company/fields.ts';
import type { Service } from '../operation.ts';
import { administrationService } from './administration.ts';
import { packageWorksService } from './approvals.ts';
import { bulkDataService } from './bulk-data.ts';
import { companyService } from './company.ts';
import { contentTypeService } from './content-type.ts';
import { datalinkService } from './datalink.ts';
import { documentService } from './document.ts';
import { eSignatureService } from './e-signature.ts';
import { fileTransferService } from './file-transfer.ts';
import { folderService } from './folder.ts';
import { importExportService } from './export.ts';
import { inboxService } from './inbox.ts';
import { searchService } from './search.ts';
import { searchResultService } from './search-result.ts';
import { signalrService } from './signalr.ts';
import { systemMaintenanceService } from './system-maintenance.ts';
import { userService } from './user.ts';
import { workflowService } from './workflow.ts';

/** Services by area and name, as they stand in an address: "/HostingV2/User.svc/rest/LogIn". */
export const services: Record<string, Service> = {
  'HostingV2/Company': companyService,
  'HostingV2/SignalR': signalrService,
  'HostingV2/SystemMaintenance': systemMaintenanceService,
  'HostingV2/User': userService,
  'MaravelV2/Administration': administrationService,
  'MaravelV2/BulkData': bulkDataService,
  'MaravelV2/ContentType': contentTypeService,
  'MaravelV2/Datalink': datalinkService,
  'MaravelV2/Document': documentService,
  'MaravelV2/ESign': eSignatureService,
  'MaravelV2/CustomField': {
    GetCustomFieldsWithNew: { run: () => customFields },
  },
  'MaravelV2/FileTransfer': fileTransferService,
  'MaravelV2/Folder': folderService,
  'MaravelV2/ImportExport': importExportService,
  'MaravelV2/Inbox': inboxService,
  'MaravelV2/PackageWorks': packageWorksService,
  'MaravelV2/Search': searchService,
  'MaravelV2/SearchResult': searchResultService,
  'MaravelV2/Workflow': workflowService,
};
