/*
 * Plays the whole way of a refused request: it fails, is offered for overriding, is confirmed with
 * OK and is answered anew. Then it compares the refresh events and the notices with what the kind
 * of operation calls for.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { RetrieveEvents, ViewerEvents } from '@client/data/client-events';
import { ExceptionTypes } from '@client/data/enums/request-enums';
import { VyrEventService } from '@client/data/event-service';
import { SlidePanelModel } from '@client/data/slide-panel-model';
import { settle } from '../../testing/control-page';
import { setUpServerAccess, tearDownServerAccess } from '../../testing/server-access';
import { OverridableExceptionPanel } from './overridable-exception-panel';

const { RefreshMetaViewer } = ViewerEvents;
const { RefreshGridResult } = RetrieveEvents;

describe('OverridableExceptionPanel', () => {
  afterEach(tearDownServerAccess);

  // One row for each outcome: a change that succeeds, an export that changes nothing and so stays
  // silent, and an update whose empty list of results means that nothing was saved.
  it.each([
    ['SetWorkflowState', true, [RefreshMetaViewer, RefreshGridResult], 'Completed.'],
    ['ExportSelectedToCSV', 'table.csv', [], undefined],
    [
      'UpdateManySlim',
      { ResultByVerId: [] },
      [RefreshMetaViewer, RefreshGridResult],
      'Your changes were not saved',
    ],
  ])('tells what has become of %s', async (operation, Result, events, notice) => {
    const { answer, call, offers, toasts } = setUpServerAccess();
    // Listening starts before the request, so that no event is missed.
    const heard: string[] = [];
    TestBed.inject(VyrEventService)
      .onEvents([RefreshMetaViewer, RefreshGridResult])
      .subscribe(({ key }) => heard.push(key));
    const failures = call(operation);
    // Named like the field of the server's answer, so the shorthand below fits; it hides the
    // global Error within this test.
    const Error = { Type: ExceptionTypes.OverridableException, Message: 'In use' };
    answer(operation, { Error });
    // Handling the failure is what fills offers, from which the panel below gets its data.
    TestBed.inject(ErrorHandler).handleError(failures[0]);

    const fixture = TestBed.createComponent(OverridableExceptionPanel);
    fixture.componentRef.setInput('model', new SlidePanelModel({ data: offers[0] }));
    await settle(fixture);
    const page = fixture.nativeElement as HTMLElement;
    const buttons = Array.from(page.querySelectorAll('button'));
    buttons.find(({ textContent }) => textContent.trim() === 'OK')!.click();
    // The second answer belongs to the request that the press on OK has sent again.
    answer(operation, { Result });
    expect(heard).toEqual(events);
    // A row without a notice expects no toast at all, not merely a different one.
    expect(toasts.map(({ message }) => message)).toEqual(
      notice ? [expect.stringContaining(notice)] : [],
    );
  });
});
