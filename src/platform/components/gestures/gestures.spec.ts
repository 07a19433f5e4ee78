import { provideHttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxGesture } from './gesture';
import type { OxGestureEventArgs } from './gesture';
import { OxPullToRefresh } from './pull-to-refresh';

@Component({
  imports: [OxGesture, OxPullToRefresh],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <div
      id="area"
      oxGesture
      (oxOnTap)="note($event)"
      (oxOnPress)="note($event)"
      (oxOnPanStart)="note($event)"
      (oxOnSwipeLeft)="note($event)"
      (oxOnPinchEnd)="note($event)"
    ></div>
    <div id="list" [oxPullToRefresh]="pull"></div>
  `,
})
class HostComponent {
  seen: string[] = [];
  pull = { oxOnRefresh: () => this.seen.push('refresh') };

  note({ eventId, event }: OxGestureEventArgs): void {
    this.seen.push(event.type === 'pinchend' ? `${eventId} ${event.scale}` : eventId);
  }
}

describe('gestures', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let time = 0;

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    fixture = TestBed.createComponent(HostComponent);
    host = fixture.componentInstance;
    fixture.detectChanges();
  });

  afterEach(() => vi.useRealTimers());

  /**
   * Sends the fingers' places one after the other, 20 ms apart, then lifts all fingers. A number lets
   * them rest for so many milliseconds.
   */
  function touch(id: string, ...places: ([number, number][] | number)[]): void {
    const element = fixture.nativeElement.querySelector(`#${id}`) as HTMLElement;
    let before = 0;
    [...places, []].forEach((fingers) => {
      if (typeof fingers === 'number') {
        time += fingers;
        vi.advanceTimersByTime(fingers);
        return;
      }
      const change = fingers.length - before;
      const name = change > 0 ? 'touchstart' : change < 0 ? 'touchend' : 'touchmove';
      before = fingers.length;
      const event = new Event(name, { bubbles: true, cancelable: true });
      const touches = fingers.map(([clientX, clientY]) => ({ clientX, clientY }));
      Object.defineProperties(event, {
        touches: { value: touches },
        timeStamp: { value: (time += 20) },
      });
      element.dispatchEvent(event);
    });
  }

  it('tells taps, swipes and pinches apart', () => {
    time += 1000;
    touch('area', [[5, 5]]);
    touch('area', [[5, 5]]);
    expect(host.seen.splice(0)).toEqual(['single']);

    touch('area', [[90, 5]], [[60, 5]], [[30, 5]]);
    expect(host.seen.splice(0)).toEqual(['oxOnPanStart', 'oxOnSwipeLeft']);

    touch('area', [[40, 5]], [[40, 5], [60, 5]], [[20, 5], [80, 5]]); // prettier-ignore
    expect(host.seen.splice(0)).toEqual(['oxOnPinchEnd 3']);
  });

  it('takes a finger that rests for a press only after half a second', () => {
    touch('area', [[5, 5]], 400, [[5, 40]]);
    expect(host.seen.splice(0)).toEqual(['oxOnPanStart']);
    touch('area', [[5, 5]], 400);
    expect(host.seen.splice(0)).toEqual(['single']);
    touch('area', [[5, 5]], 500);
    expect(host.seen).toEqual(['oxOnPress']);
  });

  it('refreshes once for a pull that is long enough', () => {
    touch('list', [[5, 5]], [[5, 14]]);
    vi.advanceTimersByTime(600);
    expect(host.seen).toEqual([]);

    touch('list', [[5, 5]], [[5, 15]], [[5, 8]]);
    touch('list', [[5, 5]], [[5, 35]]);
    expect(host.seen).toEqual([]);
    vi.advanceTimersByTime(600);
    expect(host.seen).toEqual(['refresh']);
  });

  it.each<[string, (list: HTMLElement, event: Event) => void]>([
    ['a movement that scrolls', (list) => (list.scrollTop = list.scrollTop ? 0 : 40)],
    ['a drag', (_list, event) => event.preventDefault()],
    ['a long press', () => (time += 500)],
  ])('takes %s for no pull, wherever it goes on to', (_name, follow) => {
    const list = fixture.nativeElement.querySelector('#list') as HTMLElement;
    list.addEventListener('touchmove', (event) => follow(list, event), true);
    touch('list', [[5, 90]], [[5, 88]], [[5, 140]]);
    vi.advanceTimersByTime(600);
    expect(host.seen).toEqual([]);
  });

  it('refreshes nothing once its screen is gone', () => {
    touch('list', [[5, 5]], [[5, 35]]);
    fixture.destroy();
    vi.advanceTimersByTime(600);
    expect(host.seen).toEqual([]);
  });
});
