/*
 * Tests the stack of panels in a rendered fixture, mostly with a panel that is a single input. The
 * tests show or push models, close them in one of the possible ways and read back the titles, the
 * side bars, the focus or the events. A model object is the identity of its panel, so a test keeps
 * hold of it where it takes that panel away or shows it again. Timers and the data layer's model
 * outlive a fixture and are set back after each test.
 */
import { provideHttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { Observable } from 'rxjs';
import { OxMessageStatus } from '@platform/core/enums/dialog-enums';
import { OxExpansion, OxPosition } from '@platform/core/enums/shell-enums';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { dataLayer } from '@platform/data/data-layer';
import { OxMessagePanelComponent } from '@platform/panels/message-panel';
import { OxBaseSlidingPanelContainerComponent } from '@platform/panels/sliding-panel-container';
import { pressKey } from '../../../testing/keys-and-inputs';
import { OxMessagePanelOpener } from '../messages/message-panel-opener';
import { OxShellService } from '../shell-service';
import { OxBasePanel } from '../side-bar/base-panel';
import { OxSidebarService } from '../side-bar/sidebar-service';
import { OxSlidingPanel } from './sliding-panel';
import { OxSlidingPanelActivity } from './sliding-panel-activity';
import { OxSlidingPanelAction } from './sliding-panel-model';
import type { OxSlidingPanelModel } from './sliding-panel-model';

/**
 * The input shows whether a panel kept its elements, through its typed value and the number of
 * inputs, and gives the focus a place to be.
 */
@Component({ template: '<input />', changeDetection: ChangeDetectionStrategy.Eager })
class Panel extends OxBasePanel {
  override getDefaultModel() {
    return { ...super.getDefaultModel(), objectName: 'Panel', configKey: 'panel' };
  }
}

describe('OxSlidingPanel', () => {
  let fixture: ComponentFixture<OxSlidingPanel>;
  let panels: OxSlidingPanel;
  let events: string[];

  beforeEach(() => {
    vi.useFakeTimers();
    localStorage.clear();
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideRouter([])] });
    fixture = TestBed.createComponent(OxSlidingPanel);
    // The first pass fills the query of side bars, which `push` reads without a check, and runs
    // `ngOnInit`, which subscribes to the Escape event.
    fixture.detectChanges();
    panels = fixture.componentInstance;
    TestBed.inject(OxShellService).shell.slidingPanelComponent = panels;
    events = [];
    TestBed.inject(OxEventService)
      .onEvents<{ position: OxPosition }>([OxEvents.SidebarOpened, OxEvents.SidebarClosed])
      .subscribe(({ key }) => events.push(key));
  });

  afterEach(() => {
    dataLayer.model = undefined;
    vi.useRealTimers();
  });

  // Reads from the bottom of the stack to the top, so in 'ABC' the panel C is the usable one.
  const titles = () => panels.list.map(({ title }) => title).join('');
  const inputs = () =>
    Array.from<HTMLInputElement>(fixture.nativeElement.querySelectorAll('input'));
  const bars = () => Array.from<HTMLElement>(fixture.nativeElement.querySelectorAll('.ox-sidebar'));

  it('keeps the lower panels as they are, out of reach, and announces one closing', () => {
    const [a, b, c] = [{ title: 'A' }, { title: 'B' }, { title: 'C' }];
    panels.show(Panel, a);
    fixture.detectChanges();
    inputs()[0].value = 'typed';
    // B is given twice but gets one place, since the stack is built through a set of models: A, B,
    // C, B becomes A, B, C.
    panels.push(Panel, [b, c, b]);
    fixture.detectChanges();
    expect(titles()).toBe('ABC');
    expect(bars().map(({ inert }) => inert)).toEqual([true, true, false]);
    // B leaves from the middle, then 'last' takes C. A keeps its side bar because the template
    // tracks the entries by model, so the typed text survives.
    panels.pop(b);
    panels.pop('last');
    fixture.detectChanges();
    expect(titles()).toBe('A');
    expect(inputs()[0].value).toBe('typed');
    expect(events).not.toContain(OxEvents.SidebarClosed);
    panels.pop('all');
    expect(events.filter((event) => event === OxEvents.SidebarClosed)).toHaveLength(1);
  });

  it('brings closed panels back when asked, but not under the next one', () => {
    panels.show(Panel, [{ title: 'A' }, { title: 'B' }]);
    panels.collapse();
    expect(events.filter((event) => event === OxEvents.SidebarClosed)).toHaveLength(1);
    // `collapse` left both panels in the stack, and `toggle` looks at the lowest one, finds it
    // closed and opens them all.
    panels.toggle();
    expect(panels.hasSlidingPanel()).toBe(true);
    panels.collapse();
    // A and B are closed at this moment, so `push` drops them instead of putting C above them.
    panels.push(Panel, { title: 'C' });
    expect(titles()).toBe('C');
  });

  it('leaves it to its owner to close a panel that survives', () => {
    const notice: OxSlidingPanelModel = { title: 'N', survives: true };
    // The notice is given first but ends up above A, as the models that survive are placed after
    // the others. B then replaces A alone, which gives 'BN'.
    panels.push(Panel, [notice, { title: 'A' }]);
    panels.show(Panel, { title: 'B' });
    expect(titles()).toBe('BN');
    // 'last' means the last panel that doesn't survive, here B, although N lies above it.
    panels.pop('last');
    // The last argument pins C, and a pinned panel stays when the screen changes. N stays because
    // it survives.
    panels.show(Panel, { title: 'C' }, undefined, true);
    panels.popForNextScreen();
    expect(titles()).toBe('CN');
    panels.pop('all');
    panels.collapse();
    // Neither 'all' nor `collapse` touches the notice, so it is still open over the screen until
    // it is named itself.
    expect(panels.showOverlay).toBe(true);
    panels.pop(notice);
    expect(titles()).toBe('');
  });

  it('opens a panel again when its closing is refused', () => {
    const turns: ((isRefused: boolean) => void)[] = [];
    dataLayer.model = {
      // Collects the callbacks, so that the test decides when, and with what answer, each closing
      // is settled.
      runUIChangeEvent: (_event: unknown, action: (isRefused: boolean) => void) =>
        turns.push(action),
    } as any;
    panels.show(Panel, { title: 'A' });
    panels.collapse();
    expect(panels.hasSlidingPanel()).toBe(false);
    turns[0](true);
    expect(panels.hasSlidingPanel()).toBe(true);
    panels.pop('all');
    // The panel has left the stack by now, so a late refusal has nothing to bring back. One
    // opening and one closing are announced, though the panel closed twice.
    turns[1](true);
    expect(events).toEqual([OxEvents.SidebarOpened, OxEvents.SidebarClosed]);
  });

  it('closes the top panel on Escape as far as it lets itself', () => {
    const cancel = vi.fn();
    const firm: OxSlidingPanelModel = { title: 'B', collapseOnOutsideClick: () => false };
    panels.show(Panel, { title: 'A', onCancelHandler: cancel });
    panels.push(Panel, firm);
    const press = () => pressKey('Escape');
    // B refuses, and the key doesn't pass on to A: only the top panel is asked.
    press();
    expect(titles()).toBe('AB');
    firm.collapseOnOutsideClick = undefined;
    // B has no cancel handler and isn't alone, so it is popped. A has one, and the next press only
    // calls that, leaving the closing to it.
    press();
    expect(titles()).toBe('A');
    press();
    expect(cancel).toHaveBeenCalledTimes(1);
  });

  it('closes on a click beside it, but not on the second one of those that opened it', () => {
    panels.show(Panel, [{ title: 'A' }, { title: 'B' }]);
    const overlay = (fixture.nativeElement as HTMLElement).querySelector('[aria-hidden]')!;
    // `detail` is the click count of a mouse event; the template ignores anything above 1.
    overlay.dispatchEvent(new MouseEvent('click', { detail: 2 }));
    expect(titles()).toBe('AB');
    overlay.dispatchEvent(new MouseEvent('click', { detail: 1 }));
    expect(titles()).toBe('A');
  });

  it('destroys only the panel that closed', () => {
    const [a, b] = ['A', 'B'].map((title) => ({ title, shouldDestroyOnClose: true }));
    panels.show(Panel, [a, b]);
    fixture.detectChanges();
    // `sidebar` is the lowest one, so this closes A beneath B, which stays open with its
    // component.
    panels.sidebar!.setExpansion(OxExpansion.Collapsed);
    vi.advanceTimersByTime(200);
    expect(inputs()).toHaveLength(1);
    expect(b).toHaveProperty('componentInstance');
    // `open` loads the missing component of A before it expands the side bar, so there are two
    // inputs again.
    panels.open();
    expect(inputs()).toHaveLength(2);
  });

  it('gives the focus back to what opened the first of panels that replaced each other', () => {
    const button = document.body.appendChild(document.createElement('button'));
    button.focus();
    panels.show(Panel, {});
    inputs()[0].focus();
    // The focus is inside the panel being replaced, whose input is about to go. The new panel
    // therefore takes over the button that the old one remembered.
    panels.show(Panel, {});
    inputs()[0].focus();
    panels.pop('all');
    expect(document.activeElement).toBe(button);
    button.remove();
  });

  it('gives the focus back to what opened a kept panel last', () => {
    const buttons = [0, 1].map(() => document.body.appendChild(document.createElement('button')));
    const model = {};
    for (const button of buttons) {
      button.focus();
      // The same model keeps its entry in the second round, but the remembered element must be
      // renewed: the first button has been removed from the page and could not take the focus.
      panels.show(Panel, model);
      inputs()[0].focus();
      panels.collapse();
      expect(document.activeElement).toBe(button);
      button.remove();
    }
  });

  it('gives the focus to a panel at each opening', () => {
    panels.show(OxMessagePanelComponent, {});
    fixture.detectChanges();
    // The first round checks the opening already done above, the second one a reopening by
    // `toggle`.
    for (const reopen of [() => undefined, () => panels.toggle()]) {
      reopen();
      vi.advanceTimersByTime(300);
      expect(bars()[0].contains(document.activeElement)).toBe(true);
      panels.collapse();
      // Drops any focus that is left, so that the second round can't pass on that of the first.
      (document.activeElement as HTMLElement).blur();
    }
  });

  it('leaves a panel the width that the user gave it when one above it closes', () => {
    panels.show(Panel, { title: 'A', width: 400 });
    TestBed.inject(OxSidebarService).saveWidth('a', 444);
    panels.push(Panel, { title: 'B', width: 300 });
    // A becomes the top panel again, and `remove` sets its width anew. The stored 444 goes before
    // the widest width, which would be the 400 of its model.
    panels.pop('last');
    expect(panels.sidebar!.model.width).toBe(444);
  });

  it.each([
    { end: 'completed', answer: { cancelled: false, data: 5 } },
    { end: 'popped', answer: { cancelled: true, data: undefined } },
    { end: 'replaced', answer: { cancelled: true, data: undefined } },
  ])('answers once for a container that was $end', ({ end, answer }) => {
    const answers: unknown[] = [];
    const model: any = {};
    // Serves only to put a real subscriber into the model. `void` keeps that subscriber from being
    // returned as teardown logic.
    new Observable((observer) => void (model.observer = observer)).subscribe((answer) =>
      answers.push(answer),
    );
    panels.show(OxBaseSlidingPanelContainerComponent, model);
    fixture.detectChanges();
    if (end === 'completed') {
      model.container.complete(false, 5);
    } else if (end === 'popped') {
      panels.pop(model);
    } else {
      panels.show(Panel, {});
    }
    fixture.detectChanges();
    // The whole list is compared because completing also takes the panel away, which must not add
    // a second, cancelled answer.
    expect(answers).toEqual([answer]);
    expect(panels.list).not.toContain(model);
  });

  it('shows a message as plain text and closes it with its own button', () => {
    panels.show(OxMessagePanelComponent, { message: '<b>Sure?</b>' } as OxSlidingPanelModel);
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    // Had the message been rendered as markup, the text would hold only 'Sure?' without the tags.
    expect(element.textContent).toContain('<b>Sure?</b>');
    panels.collapseOnClick();
    expect(panels.list).toHaveLength(1);
    element.querySelector<HTMLElement>('.ox-button')!.click();
    expect(panels.list).toHaveLength(0);
  });

  it('tells whoever opened a message that it went away with its screen', async () => {
    const onGone = vi.fn();
    const message = { status: OxMessageStatus.Question, message: 'Sure?', width: 400, buttons: [] };
    TestBed.inject(OxMessagePanelOpener).open({ ...message, onGone });
    // The panel isn't on the stack as soon as `open` returns, so the test waits for it.
    await vi.waitUntil(() => panels.list.length);
    fixture.detectChanges();
    expect(onGone).not.toHaveBeenCalled();
    panels.popForNextScreen();
    fixture.detectChanges();
    expect(onGone).toHaveBeenCalledOnce();
  });

  it('shows what the handler of an activity supplies, and closes it when its answer is taken', () => {
    // Refuses the first answer and takes the later ones: 'red' leaves the panel open, 'blue'
    // closes it.
    const returnHandler = vi.fn().mockReturnValueOnce(false).mockReturnValue(true);
    // Adding both a component and a model makes this a complete answer; one that lacks either is
    // passed over.
    TestBed.inject(OxSlidingPanelActivity).registerHandler('onBeforeActivity', (request) => ({
      ...request,
      component: Panel,
      model: { title: 'A' },
    }));
    panels.renderSlidePanel({ id: 'colours', returnHandler });
    const [model] = panels.list;
    model.onOkHandler!('red');
    expect(panels.list).toHaveLength(1);
    model.onOkHandler!('blue');
    expect(panels.list).toHaveLength(0);
    const action = OxSlidingPanelAction.Ok;
    expect(returnHandler).toHaveBeenLastCalledWith({ id: 'colours', closeData: 'blue', action });
  });
});
