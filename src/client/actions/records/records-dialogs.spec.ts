/*
 * Checks that a document handed to a dialog reports its change stamp at the time of reading, not
 * at the time the dialog was opened. The shell is replaced by a mock, so the test takes the data
 * from the model that was pushed.
 */
import { TestBed } from '@angular/core/testing';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxShellService } from '@platform/shell/shell-service';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { DataStoreService } from '@client/data/store/data-store-service';
import { ViewerDataModel } from '@client/data/viewer-data-model';
import { RecordsDialogs } from './records-dialogs';

it('saves with the stamp of the document as it is open by then', () => {
  const pushSlidePanel = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: OxShellService, useValue: { pushSlidePanel } },
      { provide: OX_TOAST_PORT, useValue: {} },
    ],
  });
  const dataStore = TestBed.inject(DataStoreService);
  const show = (Id: string, ModifiedTicks: number) => {
    const data = new ViewerDataModel({ DocumentPackage: { Document: { Id }, ModifiedTicks } });
    dataStore.setData(DataStoreKeys.ViewerData, data);
    return data;
  };
  TestBed.inject(RecordsDialogs).openForDocument('cutoff', show('document', 1));
  // Takes out the document and not its stamp: ModifiedTicks is a getter, and reading it here would
  // fix the value at 1.
  const [document] = pushSlidePanel.mock.lastCall![1].data;
  show('document', 2);
  expect(document.ModifiedTicks).toBe(2);
  // With another document in the viewer, neither 3 nor the 2 seen before may show up; the stamp
  // falls back to the 1 from opening.
  show('other', 3);
  expect(document.ModifiedTicks).toBe(1);
});
