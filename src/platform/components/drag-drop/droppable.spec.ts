/*
 * Sends synthetic drag events to a drop target and checks its look, the events it reports and the
 * drop effect; a second suite checks the service's long-press clock alone. No draggable takes
 * part: a running drag is simulated by writing its element and item into the service. Fake timers
 * let the tests stop just before and just after a delay.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxDragDropService } from './drag-drop-service';
import type { OxMouseDragEvent } from './drag-event';
import { OxDroppableDirective } from './droppable';

@Component({
  imports: [OxDroppableDirective],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <div
      class="target"
      oxDroppable
      [oxDropDebounce]="isDebounced"
      [oxDropDisabled]="isDisabled"
      [oxEvaluateOnEnter]="judge"
      (oxOnDragEnter)="log.push('enter')"
      (oxOnDragLeave)="log.push('leave')"
      (oxOnDropItem)="log.push($event.event.dragData)"
    >
      <span></span>
    </div>
  `,
})
class HostComponent {
  readonly log: unknown[] = [];
  isDebounced = false;
  isDisabled = false;
  /**
   * An arrow function, because the directive calls it on its own model and `this` must remain the
   * host. It reads `isRefusing` at each call, so a test can switch it between events.
   */
  judge = (event: { allowDrop?: boolean }) => {
    event.allowDrop = !this.isRefusing;
  };
  isRefusing = false;
}

describe('OxDroppableDirective', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let target: HTMLElement;
  let service: OxDragDropService;

  // The first change detection is left to the tests, so that they can set inputs before the
  // directive starts to listen.
  beforeEach(() => {
    vi.useFakeTimers();
    fixture = TestBed.createComponent(HostComponent);
    host = fixture.componentInstance;
    service = TestBed.inject(OxDragDropService);
    target = fixture.nativeElement.querySelector('.target');
  });

  afterEach(() => vi.useRealTimers());

  // The first change detection adds the listeners. The dragged element is a new one outside the
  // page, so it can't be mistaken for the target.
  function startDrag(): void {
    fixture.detectChanges();
    service.activeDragElement = document.createElement('i');
    service.activeDragItem = 'item';
  }

  function send(name: string, element: Element = target, types: string[] = []) {
    const event = new Event(name, { bubbles: true, cancelable: true }) as OxMouseDragEvent;
    Object.assign(event, { dataTransfer: { types, dropEffect: 'move' } });
    element.dispatchEvent(event);
    return event;
  }

  const isMarked = () => target.classList.contains('ox-droppable-dragging');

  it('accepts an item and keeps its look while the pointer crosses its parts', () => {
    startDrag();
    send('dragenter');
    send('dragenter', target.firstElementChild!);
    // The child was entered last, so a leave from the target itself only means that the pointer
    // crossed into a part of it. It is ignored, and the mark stays.
    send('dragleave');
    expect(isMarked()).toBe(true);
    expect(send('dragover').dataTransfer!.dropEffect).toBe('copy');
    send('drop');
    expect(isMarked()).toBe(false);
    expect(host.log).toEqual(['enter', 'enter', 'item']);
  });

  it('refuses what its owner refuses, and the dragged element itself', () => {
    startDrag();
    // Each round has a single ground for refusal: first the owner says no to a foreign element,
    // then the owner agrees but the target is itself being dragged.
    for (const isRefusing of [true, false]) {
      host.isRefusing = isRefusing;
      service.activeDragElement = isRefusing ? document.createElement('i') : target;
      send('dragenter');
      expect(isMarked()).toBe(false);
      expect(send('dragover').dataTransfer!.dropEffect).toBe('none');
    }
    expect(host.log).toEqual([]);
  });

  it('takes files from outside, and leaves other drags to the browser', () => {
    fixture.detectChanges();
    // With no active element and no "Files" among the types, the handler returns before it
    // prevents the default.
    expect(send('dragenter', target, ['text/plain']).defaultPrevented).toBe(false);
    expect(isMarked()).toBe(false);
    send('dragenter', target, ['Files']);
    expect(isMarked()).toBe(true);
    send('dragleave', target, ['Files']);
    expect(isMarked()).toBe(false);
  });

  it('waits a moment before it takes a drag as entered or left', () => {
    host.isDebounced = true;
    startDrag();
    send('dragenter');
    expect(isMarked()).toBe(false);
    vi.advanceTimersByTime(50);
    expect(isMarked()).toBe(true);
    send('dragleave');
    // One millisecond short of the leave delay of 300. Entering again cancels the pending leave,
    // so the mark is still there 400 ms later.
    vi.advanceTimersByTime(299);
    send('dragenter');
    vi.advanceTimersByTime(400);
    expect(isMarked()).toBe(true);
    send('dragleave');
    vi.advanceTimersByTime(300);
    expect(isMarked()).toBe(false);
  });

  it('hears nothing while it is disabled', () => {
    host.isDisabled = true;
    startDrag();
    send('dragenter');
    // Enabling adds the listeners, since none are active; the enter sent before is lost, not
    // delivered late.
    host.isDisabled = false;
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
    expect(host.log).toEqual([]);
    send('dragenter');
    expect(host.log).toEqual(['enter']);
  });
});

describe('OxDragDropService', () => {
  it('takes a touch for a drag once it has rested for a second', () => {
    vi.useFakeTimers();
    const service = TestBed.inject(OxDragDropService);
    for (const [rest, isLongPress] of [
      [999, false],
      [1000, true],
    ] as const) {
      service.touchStart();
      vi.advanceTimersByTime(rest);
      expect(service.isTouchLongPress()).toBe(isLongPress);
      // The first answer has to hold: asked afresh after 5999 ms, the touch of 999 ms would pass
      // for a long press.
      vi.advanceTimersByTime(5000);
      expect(service.isTouchLongPress()).toBe(isLongPress);
      // Otherwise the second round would get the stored answer of the first, false, in spite of
      // its 1000 ms.
      service.resetLongPress();
    }
    vi.useRealTimers();
  });
});
