/*
 * Checks the wording of the question that `DeleteService` asks before it deletes rows. Each case
 * turns entity types into rows, catches the panel that the service pushes, and reads the message
 * from the panel's data. The question is never answered, so no deletion is started.
 */
import { TestBed } from '@angular/core/testing';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxShellService } from '@platform/shell/shell-service';
import type { SlidePanelModel } from '@client/data/slide-panel-model';
import { EntityType } from '@client/data/enums/entity-enums';
import type { Question } from '@client/shell/dialogs/confirm-dialog';
import { DeleteService } from './delete-service';

const { Document, Folder, Package } = EntityType;

// Each case gives the types, a part of the message, and whether the extra line about the documents
// in packages is expected, which is so exactly when a package is among them.
it.each([
  [[Document], 'You are about to delete 1 document(s).', false],
  [[Package], 'You are about to delete 1 package(s).', true],
  [[Document, Package], 'You are about to delete 1 document(s) and 1 package(s)', true],
  [[Folder, Package], 'plus any/all documents in these Inboxes and/or Folders.', true],
  [[Folder, Document], 'plus any/all documents in these Inboxes and/or Folders.', false],
])('names all that goes with the types %j', (types, subject, hasPackages) => {
  const pushSlidePanel = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: OX_TOAST_PORT, useValue: {} },
      { provide: OxShellService, useValue: { pushSlidePanel } },
    ],
  });
  TestBed.inject(DeleteService).askForRows(types.map((Type) => ({ Id: String(Type), Type })));
  // The second argument of `pushSlidePanel` is the panel's model, whose data is the question.
  const { message } = (pushSlidePanel.mock.lastCall![1] as SlidePanelModel).data as Question;
  expect(message).toContain(subject);
  expect(message.includes('All documents in these packages')).toBe(hasPackages);
});
