/*
 * Drives the draggable directive with synthetic events on one element that is also droppable,
 * because a finger's moves and its drop are handled by the droppable side of the same element.
 * Each test creates the host for mouse or phone, may swap the host's handler, sends events and
 * then reads the shared service, the log and the rendered text.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxDragDropService } from './drag-drop-service';
import type { OxMouseDragEvent, OxTouchDragEvent } from './drag-event';
import { OxDraggableDirective } from './draggable';
import { OxDroppableDirective } from './droppable';

@Component({
  imports: [OxDraggableDirective, OxDroppableDirective],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <div
      class="item"
      oxDraggable
      oxDragData="item"
      [oxDragDisabled]="isDisabled"
      (oxOnBeforeDrag)="beforeDrag($event.event)"
      (oxOnDragEnd)="log.push('end')"
      oxDroppable
      (oxOnDropItem)="log.push($event.event.dragData)"
    ></div>
    {{ text }}
  `,
})
class HostComponent {
  readonly log: string[] = [];
  isDisabled = false;
  text = '';
  /**
   * Leaves `allowDrag` at its default of true, so the drag starts. The template looks the handler
   * up at each event, so a test may replace it after creation.
   */
  beforeDrag: (event: any) => void = () => undefined;
}

describe('OxDraggableDirective', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;
  let item: HTMLElement;
  let service: OxDragDropService;

  // The mock must be in place before the component is created, since the directive reads
  // `browserIsMobile` just once, when it is constructed.
  function create(isPhone: boolean): void {
    vi.spyOn(TestBed.inject(OxFeatureDetectionService), 'browserIsMobile').mockReturnValue(isPhone);
    service = TestBed.inject(OxDragDropService);
    fixture = TestBed.createComponent(HostComponent);
    host = fixture.componentInstance;
    fixture.detectChanges();
    item = fixture.nativeElement.querySelector('.item');
  }

  function drag(name: string, dropEffect = 'none') {
    const dataTransfer = { dropEffect, setData: vi.fn(), setDragImage: vi.fn() };
    const event = new Event(name, { bubbles: true, cancelable: true }) as OxMouseDragEvent;
    item.dispatchEvent(Object.assign(event, { dataTransfer }));
    return { event, dataTransfer };
  }

  function touch(name: string, clientX = 0) {
    const event = new Event(name, { bubbles: true, cancelable: true }) as OxTouchDragEvent;
    item.dispatchEvent(Object.assign(event, { touches: [{ clientX, clientY: 0 }] }));
  }

  // Changes the text and tries to draw it. While a drag runs the host's view is detached, so the
  // old text comes back.
  function shownText(): string {
    host.text = 'new';
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
    return fixture.nativeElement.textContent.trim();
  }

  it('offers its item while the drag runs and draws nothing anew meanwhile', () => {
    create(false);
    host.beforeDrag = (event) => (event.dragImage = { text: 'One', icon: 'mdi-star' });
    const { dataTransfer } = drag('dragstart');
    expect(service.activeDragItem).toBe('item');
    expect(dataTransfer.setDragImage.mock.calls[0][0].textContent.trim()).toBe('One');
    expect(shownText()).toBe('');
    drag('dragend', 'copy');
    expect(host.log).toEqual(['end']);
    expect(service.activeDragElement).toBeUndefined();
    expect(document.querySelector('.ox-drag-image')).toBeNull();
    expect(shownText()).toBe('new');
    // An end with the effect "none" means that nothing was dropped, so `oxOnDragEnd` stays silent
    // and the log keeps its single entry.
    drag('dragstart');
    drag('dragend', 'none');
    expect(host.log).toEqual(['end']);
  });

  it('starts no drag that its owner refuses', () => {
    create(false);
    host.beforeDrag = (event) => (event.allowDrag = false);
    expect(drag('dragstart').event.defaultPrevented).toBe(true);
    expect(service.activeDragElement).toBeUndefined();
  });

  it('can be switched off and on', () => {
    create(false);
    // Disabled has to come first: the drag started in the enabled round detaches the view, and a
    // later change of the input would no longer reach the directive.
    for (const isDisabled of [true, false]) {
      host.isDisabled = isDisabled;
      fixture.changeDetectorRef.markForCheck();
      fixture.detectChanges();
      expect(item.draggable).toBe(!isDisabled);
      expect(item.classList.contains('ox-draggable')).toBe(!isDisabled);
      drag('dragstart');
      expect(service.activeDragItem).toBe(isDisabled ? undefined : 'item');
    }
  });

  it('drops by finger what was held for a second and then moved', () => {
    vi.useFakeTimers();
    create(true);
    // 100 ms falls short of the long press and 1000 ms just reaches it. The touch starts at 0 and
    // moves to 40, so only the second round shifts the item, by 40px.
    for (const rest of [100, 1000]) {
      touch('touchstart');
      vi.advanceTimersByTime(rest);
      touch('touchmove', 20);
      touch('touchmove', 40);
      expect(item.style.transform.includes('40px')).toBe(rest >= 1000);
      touch('touchend');
      // After `touchend` the directive ends its drag in a timer, which has to run before the next
      // touch begins.
      vi.runAllTimers();
    }
    expect(host.log).toEqual(['item']);
    expect(service.activeDragElement).toBeUndefined();
    // A cancelled touch reports the end but drops nothing, and it attaches the view again, so new
    // text is drawn.
    touch('touchstart');
    touch('touchcancel');
    expect(host.log).toEqual(['item', 'end']);
    expect(shownText()).toBe('new');
    vi.useRealTimers();
  });
});
