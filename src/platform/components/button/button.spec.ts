/*
 * Tests the button through a host form with two Toggle buttons, one free and one bound to a
 * boolean column. Each test runs on fake timers and sends real DOM events to the inner button
 * element, then checks the pressed state, the form or the column. The view lock is a stub that the
 * tests switch through a shared flag.
 */
import { provideHttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxButtonStyle, OxButtonType } from '@platform/core/enums/control-enums';
import { OX_VIEW_LOCK_PORT } from '@platform/core/ports/view-lock-port';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataView } from '@platform/data/views/data-view';
import type { OxComponentEventArgs } from '../base/component-model';
import { OxButton } from './button';

@Component({
  imports: [OxButton],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <form (submit)="submitted = submitted + 1; $event.preventDefault()">
      <ox-button #free [type]="type" [buttonStyle]="toggle" [disabled]="off" />
      <ox-button #bound oxbinding="task.done" [buttonStyle]="toggle" (oxOnClick)="note($event)" />
    </form>
  `,
})
class HostComponent {
  @ViewChild('free') free!: OxButton;
  @ViewChild('bound') bound!: OxButton;
  readonly toggle = OxButtonStyle.Toggle;
  type = OxButtonType.Button;
  off = false;
  submitted = 0;
  seen: unknown[] = [];

  /**
   * Records the pressed state as the handler sees it, which shows whether handlers run before or
   * after the button is turned around.
   */
  note(args: OxComponentEventArgs): void {
    this.seen.push(args.model.componentInstance.selected);
  }
}

describe('OxButton', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let view: OxDataView;
  let isLocked: boolean;

  beforeEach(async () => {
    // Has to come before the component is created, so that timers it starts run on the fake clock.
    vi.useFakeTimers();
    isLocked = false;
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        {
          provide: OX_VIEW_LOCK_PORT,
          useValue: { preventEventIfLockInProgress: () => isLocked },
        },
      ],
    });
    view = TestBed.inject(OxDataViewModelService).add('task', [{ done: false }]);
    fixture = TestBed.createComponent(HostComponent);
    host = fixture.componentInstance;
    fixture.detectChanges();
    await vi.advanceTimersByTimeAsync(100);
  });

  afterEach(() => vi.useRealTimers());

  // Change detection runs first to bring the host's latest type and off to the button. The 150 ms
  // that pass afterwards exceed the 120 ms gap at which the next test counts a new press.
  async function click(button: OxButton): Promise<void> {
    fixture.detectChanges();
    button.elementReference.nativeElement.querySelector('button')!.click();
    await vi.advanceTimersByTimeAsync(150);
    fixture.detectChanges();
  }

  it('keeps a pressed state that only accepted clicks change', async () => {
    const states = [];
    // The first click presses the button. The locked click and the disabled one leave it pressed,
    // and the fourth, accepted again, releases it.
    for (const [off, locked] of [
      [false, false],
      [false, true],
      [true, false],
      [false, false],
    ]) {
      host.off = off!;
      isLocked = locked!;
      await click(host.free);
      states.push(host.free.selected);
    }
    expect(states).toEqual([true, true, true, false]);
  });

  it('tells presses apart by when they happened, though a busy page hears of them at once', () => {
    // The press at 1050 comes 50 ms after the first and is ignored, so the state stays true. The
    // one at 1120 is 120 ms after the first and counts, which turns it to false.
    const states = [1000, 1050, 1120].map((timeStamp) => {
      const press = Object.defineProperty(new MouseEvent('click'), 'timeStamp', {
        value: timeStamp,
      });
      host.free.elementReference.nativeElement.querySelector('button')!.dispatchEvent(press);
      return host.free.selected;
    });
    expect(states).toEqual([true, true, false]);
  });

  it('is pressed once by an Enter key that is held down', () => {
    const button = host.free.elementReference.nativeElement.querySelector('button')!;
    // dispatchEvent returns false once a cancelable event has been prevented. The first keydown is
    // left to the browser, which makes the click, and the repeated one is stopped.
    const isLeftToBrowser = [false, true].map((repeat) =>
      button.dispatchEvent(
        new KeyboardEvent('keydown', { key: 'Enter', repeat, cancelable: true }),
      ),
    );
    expect(isLeftToBrowser).toEqual([true, false]);
  });

  it('submits its form only as an enabled submit button', async () => {
    await click(host.free);
    host.type = OxButtonType.Submit;
    await click(host.free);
    host.off = true;
    await click(host.free);
    expect(host.submitted).toBe(1);

    // One that has the focus keeps it.
    const button = host.free.elementReference.nativeElement.querySelector('button')!;
    // With the focus noted, the button is marked by aria-disabled instead of disabled, so the
    // click still arrives. The component then prevents its default action, and the count stays at
    // 1.
    button.dispatchEvent(new FocusEvent('focus'));
    await click(host.free);
    expect([button.disabled, button.ariaDisabled, host.submitted]).toEqual([false, 'true', 1]);
  });

  it('turns the bound column around after its handlers, and says so', async () => {
    const events: OxBindingEvent[] = [];
    OxBindingEventService.subscriberBindingButton().subscribe((event) => events.push(event));
    await click(host.bound);
    expect(view.get('done')).toBe(true);
    // The handler saw false although the column is true by now, so the column is turned only after
    // the handlers have run.
    expect(host.seen).toEqual([false]);
    expect(events.map(({ view, column }) => [view, column])).toEqual([['task', 'done']]);

    // Returning false refuses the change. The button was pressed by the first click and has to
    // stay so, in step with its column.
    view.table.onColumnChanging(() => false);
    await click(host.bound);
    expect(host.bound.selected).toBe(true);
  });
});
