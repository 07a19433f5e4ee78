import { Directive, EventEmitter, Input, Output, inject } from '@angular/core';
import type { OnInit } from '@angular/core';
import { timer } from 'rxjs';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxBaseDirective } from '../base/base-directive';
import type { OxDirectiveModel } from '../base/base-directive';
import type { OxComponentEventArgs, OxComponentEventHandler } from '../base/component-model';
import { ModelField } from '../base/model-field';
import { OxDragDropService } from './drag-drop-service';
import type { OxDragEvent, OxDragItem, OxMouseDragEvent, OxTouchDragEvent } from './drag-event';

export interface OxDroppableModel extends OxDirectiveModel {
  /** Whether the target waits a moment before it takes a drag as entered or left. */
  oxDropDebounce?: boolean;
  /** A CSS selector: the closest element that matches is the target in place of the host. */
  oxDragDropRoot?: string;
  /** A class for the target beside "ox-droppable-dragging". */
  oxDroppableClass?: string;
  /** The owner's data for this target. */
  oxDropData?: OxDragItem;
  userData?: unknown;
  /** May refuse a drag by setting the event's `allowDrop` to false. */
  oxEvaluateOnEnter?: (event: OxDragEvent, model: OxDroppableModel) => void;
  oxDropDisabled?: boolean;
  /** Told each time the target takes on or loses the look of a drag over it. */
  onDroppableDraggingClass?: (isOn: boolean, model: OxDroppableModel) => void;
  dropElement?: HTMLElement | null;
  oxOnDragEnter?: OxComponentEventHandler;
  oxOnDragLeave?: OxComponentEventHandler;
  oxOnDragOver?: OxComponentEventHandler;
  oxOnDropItem?: OxComponentEventHandler;
}

type DropEventArgs = OxComponentEventArgs<OxDroppableModel, OxDragEvent>;

const draggingClass = 'ox-droppable-dragging';
const enterDelay = 50;
const leaveDelay = 300;
const enterKey = 'drag-enter-debounce';
const leaveKey = 'drag-leave-debounce';

/**
 * Makes an element a target for items that are dragged in the application and for files from
 * outside. On phones, where the browser drags nothing, it follows the finger after a long press.
 * The drop is then reported by the element that was dragged, which must be droppable itself:
 * `event.changedTouches` tells where the finger was lifted.
 */
@Directive({ selector: '[oxDroppable]' })
export class OxDroppableDirective extends OxBaseDirective<OxDroppableModel> implements OnInit {
  @Input() @ModelField() oxDropDebounce?: boolean;
  @Input() @ModelField() oxDragDropRoot?: string;
  @Input() @ModelField() oxDroppableClass?: string;
  @Input() @ModelField() oxDropData?: OxDragItem;
  @Input() @ModelField() oxEvaluateOnEnter?: OxDroppableModel['oxEvaluateOnEnter'];

  @Output() readonly oxOnDragEnter = new EventEmitter<DropEventArgs>();
  @Output() readonly oxOnDragLeave = new EventEmitter<DropEventArgs>();
  /** Raised many times a second, outside the zone. */
  @Output() readonly oxOnDragOver = new EventEmitter<DropEventArgs>();
  @Output() readonly oxOnDropItem = new EventEmitter<DropEventArgs>();

  /** Whether the drag over the target may drop here. */
  allowDrop = false;
  /** Whether the target has the look of a drag over it. */
  lastDropDraggableState = false;
  private readonly dragDrop = inject(OxDragDropService);
  private readonly isTouchMode = inject(OxFeatureDetectionService).browserIsMobile();
  private isListening = false;
  /** The part of the target that the pointer entered last. */
  private entered?: EventTarget | null;
  /** The element that follows the finger. */
  private moving?: HTMLElement;

  /** The whole model. */
  @Input()
  set oxDroppable(model: OxDroppableModel | '' | null | undefined) {
    this.model = model || undefined;
  }

  @Input()
  get oxDropUserData(): unknown {
    return this.objectModel.userData;
  }

  set oxDropUserData(userData: unknown) {
    this.objectModel.userData = userData;
  }

  @Input()
  get oxDropDisabled(): boolean | undefined {
    return this.objectModel.oxDropDisabled;
  }

  set oxDropDisabled(isDisabled: boolean | undefined) {
    this.objectModel.oxDropDisabled = isDisabled;
    if (isDisabled) {
      this.removeDragDropEvents();
    } else if (!this.isListening) {
      this.addDragDropEvents();
    }
  }

  override getDefaultModel(): OxDroppableModel {
    return { objectName: 'OxDroppableDirective', configKey: 'ox-drag-drop', oxDropDebounce: false };
  }

  ngOnInit(): void {
    this.objectModel.dropElement = this.dragDrop.getDragDropElem(
      this.elementReference,
      this.oxDragDropRoot,
    );
    this.addDragDropEvents();
  }

  /** Starts to listen, unless the target is disabled. */
  addDragDropEvents(): void {
    this.removeDragDropEvents();
    const { dropElement, oxDropDisabled } = this.objectModel;
    if (oxDropDisabled || !dropElement) {
      return;
    }
    this.isListening = true;
    if (this.isTouchMode) {
      this.listen('touchmove', (event) => this.onTouchMove(event as OxTouchDragEvent));
      this.listen('touchend', (event) => this.onTouchEnd(event as OxTouchDragEvent));
    } else {
      this.listen('dragenter', (event) => this.onDragEnter(event as OxMouseDragEvent));
      this.listen('dragleave', (event) => this.onDragLeave(event as OxMouseDragEvent));
      this.listen('dragover', (event) => this.onDragOver(event as OxMouseDragEvent));
      this.listen('drop', (event) => this.onDrop(event as OxMouseDragEvent));
    }
  }

  removeDragDropEvents(): void {
    this.isListening = false;
    this.subs.unsubscribeListeners();
    this.subs.unsubscribe(enterKey);
    this.subs.unsubscribe(leaveKey);
  }

  private listen(name: string, handler: (event: Event) => void): void {
    const { renderer, zone } = this.oxComponentShared;
    zone.runOutsideAngular(() => {
      this.subs.listen = renderer.listen(this.objectModel.dropElement, name, handler);
    });
  }

  /** Gives the target the look of a drag over it, or takes it away. */
  addRemoveDroppableClass(isOn = true): void {
    const { dropElement, oxDroppableClass, onDroppableDraggingClass } = this.objectModel;
    for (const name of [draggingClass, oxDroppableClass ?? '']) {
      this.oxComponentShared.addRemoveClass(dropElement, name, isOn);
    }
    onDroppableDraggingClass?.(isOn, this.objectModel);
    this.lastDropDraggableState = isOn;
  }

  // The browser's drag

  /** Whether the drag is one for targets. Any other, such as selected text, is the browser's. */
  private isForTargets(event: DragEvent): boolean {
    return !!this.dragDrop.activeDragElement || this.dragDrop.containsDataTransferFiles(event);
  }

  private onDragEnter(event: OxMouseDragEvent): void {
    if (!this.isForTargets(event)) {
      return;
    }
    stop(event);
    this.entered = event.target;
    this.subs.unsubscribe(leaveKey);
    this.runAfter(enterDelay, enterKey, () => this.enter(event));
  }

  private onDragLeave(event: OxMouseDragEvent): void {
    // The browser tells of the part that is entered before the one that is left.
    if (event.target === this.entered) {
      this.runAfter(leaveDelay, leaveKey, () => this.leave(event));
    }
  }

  private runAfter(delay: number, key: string, action: () => void): void {
    const { zone } = this.oxComponentShared;
    if (this.oxDropDebounce) {
      this.subs.addByKey(
        key,
        timer(delay).subscribe(() => zone.run(action)),
      );
    } else {
      zone.run(action);
    }
  }

  private enter(event: OxMouseDragEvent): void {
    const model = this.objectModel;
    event.dragData = this.dragDrop.activeDragItem;
    event.allowDrop = undefined;
    model.oxEvaluateOnEnter?.(event, model);
    event.allowDrop =
      event.allowDrop !== false && model.dropElement !== this.dragDrop.activeDragElement;
    if (event.allowDrop) {
      this.oxEventHandler('oxOnDragEnter', event);
    }
    this.allowDrop = event.allowDrop;
    this.addRemoveDroppableClass(this.allowDrop);
  }

  private leave(event: OxDragEvent): void {
    this.allowDrop = false;
    this.subs.unsubscribe(enterKey);
    this.oxEventHandler('oxOnDragLeave', event);
    this.addRemoveDroppableClass(false);
  }

  private onDragOver(event: OxMouseDragEvent): void {
    if (!this.isForTargets(event)) {
      return;
    }
    stop(event);
    if (event.dataTransfer) {
      event.dataTransfer.dropEffect = this.allowDrop ? 'copy' : 'none';
    }
    this.oxEventHandler('oxOnDragOver', event);
  }

  private onDrop(event: OxMouseDragEvent): void {
    if (!this.isForTargets(event)) {
      return;
    }
    stop(event);
    this.subs.unsubscribe(enterKey);
    this.subs.unsubscribe(leaveKey);
    this.allowDrop = false;
    event.dragData = this.dragDrop.activeDragItem;
    this.oxComponentShared.zone.run(() => {
      this.addRemoveDroppableClass(false);
      this.oxEventHandler('oxOnDropItem', event);
    });
  }

  // The finger's drag. Its events go to the element where the touch began.

  private onTouchMove(event: OxTouchDragEvent): void {
    const { activeDragElement, activeDragItem, dragImage, initialX, initialY } = this.dragDrop;
    if (!activeDragElement || !this.dragDrop.isTouchLongPress()) {
      return;
    }
    stop(event);
    const [touch] = Array.from(event.touches);
    const transform = `translate3d(${touch.clientX - initialX}px, ${touch.clientY - initialY}px, 0)`;
    this.moving = event.target as HTMLElement;
    this.moving.style.transform = transform;
    if (dragImage) {
      Object.assign(dragImage.style, { visibility: 'visible', transform });
    }
    if (!this.lastDropDraggableState) {
      this.addRemoveDroppableClass();
    }
    event.allowDrop = true;
    event.dragData = activeDragItem;
    this.oxEventHandler('oxOnDragEnter', event);
    this.allowDrop = event.allowDrop;
  }

  private onTouchEnd(event: OxTouchDragEvent): void {
    if (this.dragDrop.activeDragElement) {
      event.stopPropagation();
    }
    const mayDrop = this.allowDrop && this.dragDrop.isTouchLongPress();
    this.moving?.style.removeProperty('transform');
    this.moving = undefined;
    this.oxComponentShared.zone.run(() => {
      if (mayDrop) {
        event.dragData = this.dragDrop.activeDragItem;
        this.oxEventHandler('oxOnDropItem', event);
      }
      this.leave(event);
    });
    this.dragDrop.clear();
    this.dragDrop.resetLongPress();
  }
}

function stop(event: Event): void {
  event.preventDefault();
  event.stopPropagation();
}
