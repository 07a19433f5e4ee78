/*
 * Drags files over a real panel card and drops them, to check which record or page receives them
 * and what the card offers beforehand. The toast port is a mock, and another mock is registered as
 * handler of the file drop activity, so its arguments show where a drop would go. Tests set up a
 * page or stored settings first where they need them, then call show, dragOver and send in that
 * order, since events need a drawn card.
 */
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxLocalStorageService } from '@platform/core/storage/local-storage-service';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxActionItem } from '@platform/shell/actions/action-items';
import { OxViewService } from '@platform/shell/view/view-service';
import { OxNavigationService } from '@platform/views/navigation/navigation-service';
import { OxPanelCard } from './panel-card';
import type { OxPanelCardModel } from './panel-card-model';

const viewAction = { id: 'files', sysType: 'attachment' };

/**
 * An action like that of the view, but tied to the records of `orders`. Without `keys` it cannot
 * tell these records apart.
 */
function cardAction(keys?: string[], disabled = false): OxActionItem {
  const dataInfo = { dataView: { oxBind: { oxBinding: 'orders' } }, keys };
  return { ...viewAction, disabled, userData: { dataInfo } };
}

describe('files dropped on a panel card', () => {
  const toasts = { show: vi.fn() };
  const handOver = vi.fn((_args: Record<string, unknown>) => undefined);
  let fixture: ComponentFixture<OxPanelCard>;

  beforeEach(() => {
    // A stored panel binding wins over the actions, so one left by another test would change the
    // target.
    localStorage.clear();
    // Both mocks are created once for the whole suite, and their calls would add up from test to
    // test.
    vi.clearAllMocks();
    TestBed.configureTestingModule({ providers: [{ provide: OX_TOAST_PORT, useValue: toasts }] });
    const rows = [{ id: 1 }, { id: 2 }, { id: 3 }];
    // The row counts from zero, so the current record is the one with id 3, which the card calls
    // "Orders - 3".
    TestBed.inject(OxDataViewModelService).add('orders', rows).row = 2;
    TestBed.inject(OxGenericActivityService).registerHandler(
      OxActivityPhase.onActivity,
      handOver,
      undefined,
      OxGenericActivityId.oxOnFileDrop,
    );
  });

  function show(model: OxPanelCardModel): void {
    fixture = TestBed.createComponent(OxPanelCard);
    fixture.componentInstance.model = { title: 'Orders', ...model };
    fixture.detectChanges();
  }

  // A plain event with `dataTransfer` attached is enough, as only its types are given here. It
  // does not bubble and so must be sent to the card's element itself.
  function send(name: string, type = 'Files'): void {
    const event = Object.assign(new Event(name), { dataTransfer: { types: [type] } });
    fixture.nativeElement.querySelector('.ox-panel-card').dispatchEvent(event);
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
  }

  /** What the card says while files are held over it. */
  function dragOver(): string | undefined {
    send('dragenter');
    send('dragover');
    // Undefined when there is no overlay, whereas overlay() itself gives null.
    return overlay()?.textContent;
  }

  const overlay = () => fixture.nativeElement.querySelector('.overlay-zone');

  function openPage(): void {
    const page = { pageId: 'p1', oxBinding: 'invoices' };
    Object.assign(TestBed.inject(OxNavigationService).model, { currentSysPage: page });
    TestBed.inject(OxViewService).model.view = {
      title: 'Invoices',
      actions: { data: [viewAction] },
    };
  }

  // With the key `id` the search compares ids and stops at index 2, which is shown as 3. Without
  // keys every row matches, so it stops at index 0 and shows 1. An action without data names no
  // binding, so the page's binding and the view's title are used.
  it.each([
    ['the record that its action knows', [cardAction(['id'])], 'Orders - 3', 'orders'],
    ['the first record without key columns', [cardAction()], 'Orders - 1', 'orders'],
    ['the page, by an action without data', [viewAction], 'Invoices', 'invoices'],
    ['the page, by the action of the view', [], 'Invoices', 'invoices'],
  ])('go to %s', (_target, actionData, name, currentBinding) => {
    openPage();
    show({ actionData });
    expect(dragOver()).toBe(`Attach to ${name}`);
    send('drop');
    expect(overlay()).toBeNull();
    // Only a record gives the panel a title here; for the page the stored title is passed on, and
    // none is stored.
    const title = currentBinding === 'orders' ? `Attachments - ${name}` : undefined;
    expect(handOver).toHaveBeenCalledTimes(1);
    expect(handOver.mock.lastCall![0]).toMatchObject({ currentSysPageId: 'p1', currentBinding });
    expect(handOver.mock.lastCall![0]['title']).toBe(title);
  });

  // The stored binding is looked up before the actions, so the disabled action does not matter. In
  // the offer "Attachments -" is replaced by "Attach to", and the rest, " Customer 7", brings its
  // own space.
  it('go to the panel that the application stores, whatever the actions say', () => {
    const settings = TestBed.inject(OxLocalStorageService);
    settings.set('ErpAttachmentComponentBinding', 'files');
    settings.set('ErpAttachmentComponentTitle', 'Attachments - Customer 7');
    show({ actionData: [cardAction(['id'], true)] });
    expect(dragOver()).toBe('Attach to Customer 7');
    send('drop');
    const target = { currentBinding: 'files', title: 'Attachments - Customer 7' };
    expect(handOver.mock.lastCall![0]).toMatchObject(target);
  });

  // The card's own action counts before that of the view; as it is disabled there is no target,
  // hence no overlay, and the drop ends in a toast.
  it('are refused where no action takes them', () => {
    show({ actionData: [cardAction(['id'], true)] });
    expect(dragOver()).toBeUndefined();
    send('drop');
    expect(toasts.show).toHaveBeenCalledTimes(1);
    expect(handOver).not.toHaveBeenCalled();
  });

  // Returning false ends both ways early: no overlay is set, and the drop is neither handed over
  // nor refused, although the action could take it.
  it('are left to the card that takes them itself', () => {
    const onDropItem = vi.fn(() => false);
    show({ actionData: [cardAction()], onDropItem, onDragOver: () => false });
    expect(dragOver()).toBeUndefined();
    send('drop');
    expect(onDropItem).toHaveBeenCalledTimes(1);
    expect([handOver, toasts.show].flatMap(({ mock }) => mock.calls)).toEqual([]);
  });
});
