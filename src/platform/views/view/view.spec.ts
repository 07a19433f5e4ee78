import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxShellService } from '@platform/shell/shell-service';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxViewService } from '@platform/shell/view/view-service';
import { OxView } from './view';

@Component({
  imports: [OxView],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    @for (view of views; track view.title) {
      <ox-view [model]="view">content</ox-view>
    }
  `,
})
class HostComponent {
  views: OxViewModel[] = [];
}

describe('OxView', () => {
  let fixture: ComponentFixture<HostComponent>;
  let element: HTMLElement;
  const toasts = { show: vi.fn() };

  function create(isPhone: boolean, ...views: OxViewModel[]): void {
    TestBed.configureTestingModule({ providers: [{ provide: OX_TOAST_PORT, useValue: toasts }] });
    vi.spyOn(TestBed.inject(OxFeatureDetectionService), 'browserIsMobile').mockReturnValue(isPhone);
    fixture = TestBed.createComponent(HostComponent);
    element = fixture.nativeElement;
    show(...views);
  }

  function show(...views: OxViewModel[]): void {
    fixture.componentInstance.views = views;
    refresh();
  }

  function refresh(): void {
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges(false);
  }

  it('is the current view before it says so, and leaves only what is its own', () => {
    const viewService = () => TestBed.inject(OxViewService);
    const known: unknown[] = [];
    const first: OxViewModel = { title: 'First', actions: { data: [{ id: 'save' }] } };
    const second: OxViewModel = { title: 'Second' };
    create(false);
    TestBed.inject(OxEventService)
      .on(OxEvents.OxViewInitialized)
      .subscribe(() => known.push(viewService().model.view, TestBed.inject(OxShellService).view));
    show(first);
    expect(known).toEqual([first, first]);
    expect(viewService().getActionItem('save')).toBeDefined();
    show(first, second);
    show(second);
    expect(viewService().model.view).toBe(second);
    show();
    expect(viewService().model.view).toBeUndefined();
  });

  it('takes files on its header when the screen does', () => {
    const drops: unknown[] = [];
    const action = { id: 'erp-attachments', disabled: true };
    create(false, { title: 'Invoices', actions: { data: [action] } });
    TestBed.inject(OxGenericActivityService).registerHandler(
      OxActivityPhase.onActivity,
      ({ dragEvent }) => drops.push(dragEvent),
      undefined,
      OxGenericActivityId.oxOnFileDrop,
    );
    const header = element.querySelector('#ox-view-header')!;
    const send = (name: string) => {
      const event = Object.assign(new Event(name), { dataTransfer: { types: ['Files'] } });
      header.dispatchEvent(event);
      refresh();
      return event;
    };
    const overlay = () => header.querySelector('.overlay-zone')?.textContent;

    send('dragenter');
    expect(overlay()).toBeUndefined();
    send('drop');
    expect(toasts.show).toHaveBeenCalledTimes(1);
    expect(drops).toEqual([]);

    action.disabled = false;
    send('dragenter');
    expect(overlay()).toBe('Attach to Invoices');
    const drop = send('drop');
    expect(overlay()).toBeUndefined();
    expect(drops).toEqual([drop]);
  });

  it('shows the hero bar of a phone until the way back is taken', () => {
    const model: OxViewModel = { title: 'Order', showHeroBar: true, heroBar: { items: [] } };
    create(true, { title: 'Plain' });
    const { menuBar } = TestBed.inject(OxShellService).oxMenuBarService;
    const earlier = (menuBar.oxOnBackButton = vi.fn());
    const args = { eventId: '', model: {}, event: undefined };
    expect(menuBar.oxOnTitleClick).toBeUndefined();
    show(model);
    menuBar.oxOnTitleClick!(args);
    menuBar.oxOnTitleClick!(args);
    expect([model.showMobileHeroBar, menuBar.showBackButton]).toEqual([true, true]);
    menuBar.oxOnBackButton!(args);
    expect([model.showMobileHeroBar, menuBar.showBackButton]).toEqual([false, false]);
    expect(menuBar.oxOnBackButton).toBe(earlier);
  });
});
