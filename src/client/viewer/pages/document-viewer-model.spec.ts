/*
 * Checks how a download name is built from a document title and a stored file name, using a real
 * data model and stubbed services.
 */
import type { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import type { UserService } from '@client/data/proxies/user-service';
import { ContentItem } from '@client/data/records/document-records';
import { ViewerDataModel } from '@client/data/viewer-data-model';
import { DocumentViewerModel } from './document-viewer-model';

it('names a file by the title, with its extension once', () => {
  // The model's constructor already reads the preferred views, so this stub needs `read`.
  const preferences = { read: () => [] } as unknown as UserPreferenceService;
  const nameOf = (Title: string, FileName: string) => {
    const data = new ViewerDataModel({ DocumentPackage: { Version: { Title } } });
    const model = new DocumentViewerModel(data, preferences, {} as UserService);
    return model.fileNameOf(new ContentItem({ FileName }));
  };
  expect(nameOf('Invoice', 'scan.final.pdf')).toBe('Invoice.pdf');
  // Without a dot the extension is empty, which every title ends with, so nothing is appended.
  expect(nameOf('Invoice', 'scan')).toBe('Invoice');
  expect(nameOf('Report.docx', 'Report.DOCX')).toBe('Report.docx');
  // Only the file's own ".docx" is compared, so the title's ".2" doesn't count as an extension.
  expect(nameOf('Offer 1.2', 'offer.docx')).toBe('Offer 1.2.docx');
});
