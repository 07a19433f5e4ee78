import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { OxEventService } from '@platform/core/event-service';
import { OxOrientation } from '@platform/core/enums/control-enums';
import { OxEvents } from '@platform/core/events';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxActionItem } from './action-items';
import { OxActions } from './actions';

describe('OxActions', () => {
  let fixture: ComponentFixture<OxActions>;
  let runs: string[];
  const onAction = (_model: unknown, { id }: OxActionItem) => runs.push(id);

  beforeEach(() => {
    runs = [];
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideRouter([])] });
    fixture = TestBed.createComponent(OxActions);
  });

  afterEach(() => {
    document.querySelectorAll('.cdk-overlay-container').forEach((element) => element.remove());
    window.innerWidth = 1024;
  });

  function show(data: OxActionItem[], width = 1280): void {
    window.innerWidth = width;
    fixture.componentInstance.model = { data };
    fixture.detectChanges();
  }

  function textsOf(selector: string, root: Element = fixture.nativeElement): string[] {
    return Array.from(root.querySelectorAll(selector), (element) => element.textContent.trim());
  }

  function openList(): string[] {
    fixture.nativeElement.querySelector('.ox-dropdown-button-control').click();
    fixture.detectChanges();
    return textsOf('[role=menuitem]', document.body);
  }

  it('fills its row by the width of the window and lists the rest', () => {
    const data = [
      { id: 'a', caption: 'A', sequence: 2, showInToolBar: true },
      { id: 'b', caption: 'B', showInToolBar: true },
      { id: 'c', caption: 'C', sequence: 1, showInToolBar: true },
    ];
    show(data);
    expect(textsOf('.ox-button')).toEqual(['A', 'C', 'B']);
    expect(fixture.nativeElement.querySelector('.ox-dropdown-button-control')).toBeNull();
    window.innerWidth = 700;
    TestBed.inject(OxEventService).broadcast(OxEvents.ShellSizeChanged);
    fixture.detectChanges();
    expect(textsOf('.ox-button')).toEqual(['C']);
    expect(openList()).toEqual(['A', 'B']);
  });

  it('keeps the direction of its dots when another screen brings its actions', () => {
    for (const id of ['a', 'b']) {
      fixture.componentInstance.model = { iconOrientation: OxOrientation.Vertical, data: [{ id }] };
      fixture.detectChanges();
      expect(fixture.nativeElement.querySelector('.mdi-dots-vertical')).not.toBeNull();
    }
  });

  it('runs what is pressed, unless it is disabled', () => {
    const star = { id: 'star', icon: 'mdi mdi-star', showInToolBar: true, onAction };
    show([star]);
    const icon = fixture.nativeElement.querySelector('.ox-action-buttons');
    icon.click();
    expect(runs).toEqual(['star']);
    Object.assign(star, { disabled: true });
    fixture.detectChanges();
    expect(icon.disabled).toBe(true);
  });

  it('runs entries that a busy page hears of at once, but none twice', () => {
    const clock = vi.spyOn(performance, 'now').mockReturnValue(0);
    show([
      { id: 'stamp', caption: 'Stamp', onAction },
      { id: 'reload', caption: 'Reload', onAction },
    ]);
    for (const place of [0, 1, 1]) {
      openList();
      document.querySelectorAll<HTMLElement>('[role=menuitem]')[place].click();
    }
    clock.mockRestore();
    expect(runs).toEqual(['stamp', 'reload']);
  });

  it('lets go of an entry that becomes possible while the list is open', () => {
    const mail = { id: 'mail', caption: 'By mail', disabled: true, onAction };
    show([mail]);
    openList();
    const entry = document.querySelector<HTMLElement>('[role=menuitem]')!;
    entry.click();
    expect(runs).toEqual([]);
    mail.disabled = false;
    TestBed.tick();
    expect(entry.getAttribute('aria-disabled')).toBeNull();
    entry.click();
    expect(runs).toEqual(['mail']);
  });

  it('lists the items below one of its buttons', () => {
    show([
      { id: 'share', caption: 'Share', icon: 'mdi mdi-share', showInToolBar: true },
      { id: 'mail', caption: 'By mail', parent: 'share', onAction },
    ]);
    fixture.nativeElement.querySelector('.ox-action-buttons').click();
    document.querySelector<HTMLElement>('[role=menuitem]')!.click();
    expect(runs).toEqual(['mail']);
  });

  it('asks its owner, who has heard of the choice, whether its list closes', () => {
    let mayClose = true;
    const model = {
      data: [{ id: 'a', caption: 'A' }],
      oxOnItemClick: () => (mayClose = false),
      onCanClosePopup: () => mayClose,
    };
    fixture.componentInstance.model = model;
    fixture.detectChanges();
    openList();
    document.querySelector<HTMLElement>('[role=menuitem]')!.click();
    expect(document.querySelector('[role=menu]')).not.toBeNull();
  });

  it('makes the binding of an item current before it runs, in its turn', () => {
    const dataModel = TestBed.inject(OxDataViewModelService);
    dataModel.add('docs', [{ name: 'one' }]);
    const item = {
      id: 'open',
      oxBinding: 'docs.name',
      onAction: () => runs.push(dataModel.currentBinding?.column ?? ''),
    };
    show([item]);
    let isAllowed = false;
    dataModel.runUIChangeEvent({ eventType: 'other' }, () => {
      fixture.componentInstance.selectOption(item);
      isAllowed = runs.length === 0;
    });
    expect(isAllowed).toBe(true);
    expect(runs).toEqual(['name']);
  });
});
