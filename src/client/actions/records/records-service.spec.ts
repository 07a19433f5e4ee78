/*
 * Checks that the one message shown after a change of records matches the number of documents the
 * server reports as changed: all, some or none of them.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { DocumentService } from '@client/data/proxies/document-service';
import { RecordsService } from './records-service';

it.each([
  [2, 'Changes were saved successfully.'],
  [1, 'Only 1 of 2 documents were changed.'],
  [0, 'Nothing was changed.'],
])('tells the truth when the server has changed %i of two documents', (count, text) => {
  const show = vi.fn();
  // Only the length of the result list counts for the message, so empty objects will do as its
  // entries.
  const updateManySlim = () => of({ ResultByVerId: Array(count).fill({}) });
  TestBed.configureTestingModule({
    providers: [
      { provide: DocumentService, useValue: { updateManySlim } },
      { provide: OX_TOAST_PORT, useValue: { show } },
    ],
  });
  // Two documents make the wanted number 2, against which the counts 2, 1 and 0 are measured.
  const documents = ['a', 'b'].map((id) => ({ DocumentId: id, VersionId: id, ModifiedTicks: 1 }));
  TestBed.inject(RecordsService).setCategory(documents, 'category').subscribe();
  // Comparing the whole list of calls also proves that there was exactly one toast.
  expect(show.mock.calls.map(([{ message }]) => message)).toEqual([expect.stringContaining(text)]);
});
