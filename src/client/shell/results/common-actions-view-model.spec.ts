import { HttpRequest } from '@angular/common/http';
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { EMPTY, of, throwError } from 'rxjs';
import { RetrieveEvents } from '@client/data/client-events';
import { ContainerType } from '@client/data/enums/client-enums';
import { EntityType } from '@client/data/enums/entity-enums';
import { VyrEventService } from '@client/data/event-service';
import { DocumentService } from '@client/data/proxies/document-service';
import { FolderService } from '@client/data/proxies/folder-service';
import { OverridableException } from '@client/data/server/overridable-exception';
import { ToastMessageService } from '@client/data/toast-message-service';
import type { FolderForRows } from '../folder-filter/folder-filter-node';
import { CommonActionsViewModel } from './common-actions-view-model';

it('moves all that can be moved, and tells of a success only when nothing failed', () => {
  const moveFolder = vi.fn();
  const MoveToFolders = vi.fn(() => of(true));
  const handleError = vi.fn();
  const showToastMessage = vi.fn();
  const refresh = vi.fn();
  const rows = [
    { Id: 'f', Type: EntityType.Folder, Title: 'Letters' },
    { Id: 'p', Type: EntityType.Package },
    { Id: 'd', Type: EntityType.Document },
    { Id: 'e' },
  ];
  TestBed.configureTestingModule({
    providers: [
      { provide: DocumentService, useValue: { MoveToFolders } },
      { provide: ErrorHandler, useValue: { handleError } },
      { provide: FolderService, useValue: { moveFolder } },
      { provide: ToastMessageService, useValue: { showToastMessage } },
    ],
  });
  TestBed.inject(VyrEventService).on(RetrieveEvents.RefreshGridResult).subscribe(refresh);
  const target = { id: 't', type: ContainerType.Folder } as FolderForRows;
  const move = (moved = rows) =>
    TestBed.inject(CommonActionsViewModel).onMoveToSelection({ ...target, rows: moved });

  moveFolder.mockReturnValueOnce(throwError(() => new Error('Locked'))).mockReturnValue(of(false));
  move();
  move();
  expect(handleError).toHaveBeenCalledTimes(2);
  expect(showToastMessage).not.toHaveBeenCalled();
  // The documents have another folder all the same, which lists may show.
  expect(refresh).toHaveBeenCalledTimes(2);

  moveFolder.mockReturnValue(of(true));
  move();
  move(rows.filter(({ Id }) => Id !== 'p'));
  expect(showToastMessage.mock.calls.map(([message]) => message)).toEqual([
    expect.stringContaining('Packages and inboxes stay'),
    expect.stringContaining('saved successfully'),
  ]);
  expect(moveFolder).toHaveBeenCalledWith({ Id: 'f', Title: 'Letters', NewRootId: 't' });
  expect(MoveToFolders.mock.calls).toEqual(
    Array(4).fill([{ DocumentIds: ['d', 'e'], DestinationId: ['t', 't'], Type: 1024 }]),
  );

  // Each objection waits for its own answer, and who doesn't insist hears of no success.
  showToastMessage.mockClear();
  const objections: OverridableException[] = [];
  const object = () => {
    const request = new HttpRequest('GET', '');
    const show = (exception: OverridableException) => objections.push(exception);
    const error = new OverridableException({ Message: 'In use' }, request, () => EMPTY, show);
    return throwError(() => ({ error }));
  };
  moveFolder.mockImplementation(object);
  MoveToFolders.mockImplementation(object);
  for (const isInsisting of [true, false]) {
    move([rows[0], rows[2]]);
    const [first, second] = objections.splice(0);
    first.answer.next(true);
    first.answer.complete();
    expect(showToastMessage).not.toHaveBeenCalled();
    if (isInsisting) {
      second.answer.next(true);
    }
    second.answer.complete();
    expect(showToastMessage).toHaveBeenCalledTimes(isInsisting ? 1 : 0);
    showToastMessage.mockClear();
  }
  expect(refresh).toHaveBeenCalledTimes(6);
});
