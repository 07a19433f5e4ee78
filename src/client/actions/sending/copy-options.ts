import { ExportType } from '@client/data/enums/document-enums';
import { AuditAction } from '@client/data/enums/entity-enums';
import { RememberedSendOptions } from '@client/data/records/send-records';

/** Whether the server draws the pages, so that the user has a say in what they show. */
export function drawsPages({ ExportType: type }: RememberedSendOptions): boolean {
  return type === ExportType.PDF || type === ExportType.TIFF;
}

/** Options of a copy in its own form, with nothing added or left out. */
export function createCopyOptions(action: AuditAction): RememberedSendOptions {
  const options = new RememberedSendOptions({
    ActionType: action,
    IntViewForActionType: action,
    Password: '',
  });
  chooseExportType(options, ExportType.Native);
  return options;
}

/** Only drawn pages can be chosen from, and keep what the user has said about them. */
export function chooseExportType(options: RememberedSendOptions, type: ExportType): void {
  options.ExportType = type;
  // The same for a server that can't read the name.
  options.IntViewForExportType = type;
  if (!drawsPages(options)) {
    const nothing = { IncludeAnnotations: false, IncludeRedactions: false, CombineOutput: false };
    Object.assign(options, nothing, { PageSelection: '' });
  }
}
