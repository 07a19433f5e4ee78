/*
 * Tests the page list and the add-page flow of OxNavLinkProperties against a real activity service
 * with fake answers. The variables pages and newPage stand for what the designer replies: the
 * first is read each time names are asked for, the second emits when a test decides that the user
 * has finished. Tests call startDesigner to register those answers, so that the behaviour before
 * registration can be checked as well.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Subject, firstValueFrom, switchMap } from 'rxjs';
import { OxCancelObject } from '@platform/core/activities/cancel-object';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxObjectManager } from '@platform/core/objects/object-manager';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataView } from '@platform/data/views/data-view';
import { OxNavLinkProperties } from './nav-link-properties';

describe('OxNavLinkProperties', () => {
  let pages: unknown;
  let newPage: Subject<unknown>;
  let sheet: OxDataView;
  let descriptor: OxNavLinkProperties;

  beforeEach(() => {
    // The descriptor looks services up through the current object manager, so a new one for each
    // test keeps out the handlers of the test before. It has to be in place before anything is
    // injected.
    OxObjectManager.current = new OxObjectManager();
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    sheet = TestBed.inject(OxDataViewModelService).add('Sheet', [{ page: '' }]);
    newPage = new Subject();
    pages = ['Home', 'Orders'];
    descriptor = new OxNavLinkProperties();
  });

  function startDesigner(): void {
    const activities = TestBed.inject(OxGenericActivityService);
    const answer = (id: string, handler: () => unknown) =>
      activities.createAndRegisterHandler(id, OxActivityPhase.onActivity, handler);
    // The handler reads the variable when it is called, so a test can change pages later without
    // registering again.
    answer(OxGenericActivityId.GetPageNames, () => pages);
    answer(OxGenericActivityId.ShowSlidingPanel, () => newPage);
  }

  // Follows the combo to its data source and takes the first value. The source replays its latest
  // list on subscription, so this does not wait for a new load.
  async function offered(): Promise<unknown> {
    const combo = descriptor.propertyModel['page'].fillCombo!();
    return firstValueFrom(combo.pipe(switchMap(({ dataSource }) => dataSource)));
  }

  // Writes the value to the sheet first, as an edit would, and then reports the change. The
  // expectation runs at once, so it also proves that the change is passed on without waiting for
  // the panel.
  function choose(value: string): void {
    sheet.set('page', value);
    const changes: unknown[] = [];
    const change = { column: 'page', value, dataTable: sheet.table, row: 0 };
    descriptor.propertyChanged(change).subscribe((one) => changes.push(one));
    expect(changes).toEqual([change]);
  }

  it('offers the pages that the designer knows', async () => {
    descriptor.initialize();
    expect(await offered()).toEqual([]);
    startDesigner();
    descriptor.initialize();
    const known = [
      { text: 'Home', value: 'Home' },
      { text: 'Orders', value: 'Orders' },
    ];
    expect(await offered()).toEqual(known);
    // An answer that is not an array must leave the earlier list in place.
    pages = undefined;
    descriptor.initialize();
    expect(await offered()).toEqual(known);
  });

  it('selects a page that users add, and leaves the sheet as it is when they cancel', async () => {
    startDesigner();
    // The text is compared exactly, so the lower-case variant opens no panel and nothing
    // subscribes to newPage.
    choose('--add new page--');
    expect(newPage.observed).toBe(false);
    choose('--Add New Page--');
    newPage.next(OxCancelObject.CancelObject);
    expect(sheet.get('page')).toBe('--Add New Page--');
    choose('--Add New Page--');
    // The new list has to be ready before newPage emits, because the descriptor asks for the names
    // during that emission.
    pages = ['Stock'];
    newPage.next('Stock');
    expect(sheet.get('page')).toBe('Stock');
    expect(await offered()).toEqual([{ text: 'Stock', value: 'Stock' }]);
  });
});
