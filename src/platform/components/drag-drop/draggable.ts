/*
 * Turns drag gestures on an element into the one drag that the shared service holds. A start event
 * first asks the owner; if the drag is allowed, item and element go into the service, where drop
 * targets read them, and the surrounding view is detached from change detection. The end removes
 * the image, clears the service and attaches the view again. Mouse and touch listeners exclude
 * each other. For touch only start, end and cancel are handled here, while the droppable directive
 * on the same element follows the moves.
 */
import {
  ChangeDetectorRef,
  Directive,
  ElementRef,
  EnvironmentInjector,
  EventEmitter,
  Input,
  Output,
  createComponent,
  inject,
} from '@angular/core';
import type { ComponentRef, OnDestroy, OnInit } from '@angular/core';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxBaseDirective } from '../base/base-directive';
import type { OxDirectiveModel } from '../base/base-directive';
import type { OxComponentEventArgs, OxComponentEventHandler } from '../base/component-model';
import { ModelField } from '../base/model-field';
import { OxDragDropService } from './drag-drop-service';
import type { OxDragEvent, OxDragItem, OxMouseDragEvent, OxTouchDragEvent } from './drag-event';
import { OxDragImage } from './drag-image';

export interface OxDraggableModel extends OxDirectiveModel {
  /** What is dragged. */
  oxDragData?: OxDragItem;
  userData?: unknown;
  oxDragDisabled?: boolean;
  /** The element shown as drag image when no handler asks for a built one. */
  oxDragDisplayElement?: 'sibling' | 'parent-sibling' | ElementRef<HTMLElement>;
  oxOnBeforeDrag?: OxComponentEventHandler;
  oxOnDragEnd?: OxComponentEventHandler;
}

type DragEventArgs = OxComponentEventArgs<OxDraggableModel, OxDragEvent>;

const draggableClass = 'ox-draggable';
/** Where the pointer holds the drag image, from its top left corner. */
const pointerOffset = 20;

/**
 * Lets an element be dragged onto targets of `oxDroppable`, by mouse or, on phones, after a long
 * press. A handler of `oxOnBeforeDrag` decides whether the drag starts, what is dragged and how it
 * looks.
 */
@Directive({ selector: '[oxDraggable]' })
export class OxDraggableDirective
  extends OxBaseDirective<OxDraggableModel>
  implements OnInit, OnDestroy
{
  @Input() @ModelField() oxDragData?: OxDragItem;
  /**
   * Read once, in `ngOnInit`; a later change doesn't move the drag to another element.
   */
  @Input() oxDragDropRoot?: string;

  @Output() readonly oxOnBeforeDrag = new EventEmitter<DragEventArgs>();
  @Output() readonly oxOnDragEnd = new EventEmitter<DragEventArgs>();

  private readonly dragDrop = inject(OxDragDropService);
  private readonly isTouchMode = inject(OxFeatureDetectionService).browserIsMobile();
  private readonly environment = inject(EnvironmentInjector);
  /** That of the view in which the element stands. */
  private readonly viewRefresh = inject(ChangeDetectorRef);
  /**
   * Known from `ngOnInit` until destruction. Before that, marking and listening do nothing, so
   * inputs that are set earlier take effect in `ngOnInit`.
   */
  private dragElement?: HTMLElement | null;
  /**
   * At most one exists, as building an image removes the former one.
   */
  private image?: ComponentRef<OxDragImage>;
  private isListening = false;
  /**
   * Pairs each detach with one reattach, although a touch passes through `resumeRefresh` twice: at
   * `touchend` and again in the timer.
   */
  private isRefreshSuspended = false;

  /** The whole model. */
  @Input()
  set oxDraggable(model: OxDraggableModel | '' | null | undefined) {
    // The bare attribute passes an empty string, which counts as no model.
    this.model = model || undefined;
  }

  /** The same data, by its second name. */
  @Input()
  set oxDragDropData(data: unknown) {
    this.objectModel.oxDragData = data;
  }

  @Input()
  set oxDragUserData(userData: unknown) {
    this.objectModel.userData = userData;
  }

  @Input()
  get oxDragDisabled(): boolean | undefined {
    return this.objectModel.oxDragDisabled;
  }

  set oxDragDisabled(isDisabled: boolean | undefined) {
    this.objectModel.oxDragDisabled = isDisabled;
    if (isDisabled) {
      this.removeDragDropEvents();
    } else if (!this.isListening) {
      this.addDragEvents();
    }
    this.markElement();
  }

  override getDefaultModel(): OxDraggableModel {
    return { objectName: 'OxDraggableDirective', configKey: 'ox-drag-drop' };
  }

  ngOnInit(): void {
    this.dragElement = this.dragDrop.getDragDropElem(this.elementReference, this.oxDragDropRoot);
    this.markElement();
    this.addDragEvents();
  }

  override ngOnDestroy(): void {
    // Has to run while `dragElement` is still set: `endDrag` compares it with the active element,
    // and otherwise the service would keep pointing to an element that is gone.
    this.endDrag();
    this.dragElement = undefined;
    super.ngOnDestroy();
  }

  addDragEvents(): void {
    // Repeated calls would otherwise handle each event more than once.
    this.removeDragDropEvents();
    if (this.oxDragDisabled || !this.dragElement) {
      return;
    }
    this.isListening = true;
    if (this.isTouchMode) {
      this.listen('touchstart', (event) => this.handleTouchStart(event as OxTouchDragEvent));
      this.listen('touchend', (event) => this.handleTouchEnd(event as OxTouchDragEvent));
      this.listen('touchcancel', (event) => this.handleTouchCancel(event as OxTouchDragEvent));
    } else {
      this.listen('dragstart', (event) => this.handleDragStart(event as OxMouseDragEvent));
      this.listen('dragend', (event) => this.handleDragEnd(event as OxMouseDragEvent));
    }
  }

  removeDragDropEvents(): void {
    this.isListening = false;
    this.subs.unsubscribeListeners();
  }

  private listen(name: string, handler: (event: Event) => void): void {
    this.subs.listen = this.oxComponentShared.renderer.listen(this.dragElement, name, handler);
  }

  private markElement(): void {
    if (this.dragElement) {
      const isDraggable = !this.oxDragDisabled;
      this.oxComponentShared.addRemoveClass(this.dragElement, draggableClass, isDraggable);
      // On a phone the browser's own drag, or a selection of text, would take the touch over.
      this.dragElement.draggable = isDraggable && !this.isTouchMode;
      if (this.isTouchMode) {
        const value = isDraggable ? 'none' : '';
        Object.assign(this.dragElement.style, { userSelect: value, webkitTouchCallout: value });
      }
    }
  }

  // By mouse

  handleDragStart(event: OxMouseDragEvent): void {
    // Preventing the default cancels the browser's drag, and no `dragend` follows. Hence the owner
    // is asked before anything is begun that would need an end.
    if (!this.askOwner(event)) {
      event.preventDefault();
      return;
    }
    // An item set by the handler wins, even 0 or false; just null and undefined fall back to the
    // directive's own data.
    this.beginDrag(event.dragData ?? this.oxDragData);
    const { dataTransfer } = event;
    if (dataTransfer) {
      dataTransfer.setData('text/ox-custom', '');
      dataTransfer.effectAllowed = 'copyMove';
      const image = event.dragImage
        ? this.createDragImage(event.dragImage.text, event.dragImage.icon)
        : this.findDisplayElement();
      // With no image set, the browser shows its own picture of the element. Otherwise the pointer
      // sits 20 pixels in from the image's left and top edges.
      if (image) {
        dataTransfer.setDragImage(image, pointerOffset, pointerOffset);
      }
    }
  }

  handleDragEnd(event: OxMouseDragEvent): void {
    event.stopPropagation();
    // The browser reports "none" when no target took the drop or the user cancelled. An event that
    // has no `dataTransfer` counts as dropped.
    event.dropped = event.dataTransfer?.dropEffect !== 'none';
    if (event.dropped) {
      this.oxEventHandler('oxOnDragEnd', event);
    }
    // Comes after the handler, which can thus still find the item in the service.
    this.endDrag();
  }

  /**
   * Siblings are counted from the dragged element, which may be an ancestor of the host. The
   * default case covers both an `ElementRef` and no choice at all.
   */
  private findDisplayElement(): Element | null | undefined {
    const { oxDragDisplayElement: choice } = this.objectModel;
    switch (choice) {
      case 'sibling':
        return this.dragElement?.nextElementSibling;
      case 'parent-sibling':
        return this.dragElement?.parentElement?.nextElementSibling;
      default:
        return choice?.nativeElement;
    }
  }

  // By finger

  handleTouchStart(event: OxTouchDragEvent): void {
    // The clock starts before the owner is asked, so the time its handler takes counts as rest.
    this.dragDrop.touchStart();
    if (!this.askOwner(event)) {
      return;
    }
    const [touch] = Array.from(event.touches);
    // Moves are measured from this point: a touch that starts at 100 and reaches 130 shifts the
    // item by 30px.
    this.dragDrop.initialX = touch.clientX;
    this.dragDrop.initialY = touch.clientY;
    // Begun at the first contact, before it is known whether this is a long press; that is decided
    // when the finger moves.
    this.beginDrag(event.dragData || this.oxDragData);
    if (event.dragImage) {
      const image = this.createDragImage(event.dragImage.text, event.dragImage.icon);
      // Inline values replace the position above the viewport. The image stays hidden until a move
      // makes it visible and shifts it from here.
      image.style.left = `${touch.clientX}px`;
      image.style.top = `${touch.clientY}px`;
      this.dragDrop.dragImage = image;
    }
  }

  /** The drop target on the same element delivers the drop; it may hear of the touch later. */
  handleTouchEnd(event: OxTouchDragEvent): void {
    event.stopPropagation();
    this.removeDragImage();
    // Not left to the timer, which runs outside the zone and so triggers no change detection: what
    // the drop changed could then stay undrawn.
    this.resumeRefresh();
    // Clearing the service at once could take away the item before the drop target has read it.
    this.oxComponentShared.zone.runOutsideAngular(() => setTimeout(() => this.endDrag()));
  }

  handleTouchCancel(event: OxTouchDragEvent): void {
    event.stopPropagation();
    // The drop target listens for no `touchcancel`, so the shift it gave the element is undone
    // here.
    (event.target as HTMLElement | null)?.style.removeProperty('transform');
    this.oxEventHandler('oxOnDragEnd', event);
    // The answer about the long press is kept per touch; left standing, it would also decide the
    // next one.
    this.dragDrop.resetLongPress();
    this.endDrag();
  }

  // Both

  /** Whether the drag may start; only the innermost element is asked. */
  private askOwner(event: OxDragEvent): boolean {
    event.stopPropagation();
    // Set before the handler runs, so a handler that does nothing allows the drag and finds the
    // directive's data on the event.
    event.allowDrag = true;
    if (this.oxDragData !== undefined) {
      event.dragData = this.oxDragData;
    }
    this.oxEventHandler('oxOnBeforeDrag', event);
    if (!event.allowDrag) {
      this.dragDrop.clear();
    }
    return event.allowDrag;
  }

  private beginDrag(item: unknown): void {
    this.dragDrop.activeDragItem = item;
    // Listeners are added only when the element is known, hence the assertion.
    this.dragDrop.activeDragElement = this.dragElement!;
    // Drawing the view anew could replace the element that is dragged.
    this.isRefreshSuspended = true;
    this.viewRefresh.detach();
  }

  /** Ends the drag if it is still this element's. */
  private endDrag(): void {
    this.removeDragImage();
    // Destruction also calls this for elements that aren't dragged, and the touch timer may fire
    // after another element has begun its drag. Neither may clear a drag that isn't its own.
    if (this.dragElement && this.dragDrop.activeDragElement === this.dragElement) {
      this.dragDrop.clear();
    }
    this.resumeRefresh();
  }

  private resumeRefresh(): void {
    if (this.isRefreshSuspended) {
      this.isRefreshSuspended = false;
      this.viewRefresh.reattach();
    }
  }

  /** Builds the image in the page, where the browser copies it from. */
  createDragImage(text?: string, icon?: string): HTMLElement {
    this.removeDragImage();
    this.image = createComponent(OxDragImage, { environmentInjector: this.environment });
    this.image.setInput('text', text);
    this.image.setInput('icon', icon);
    // The component isn't attached to the application's change detection, so this call is what
    // renders text and icon before the browser copies the image.
    this.image.changeDetectorRef.detectChanges();
    const element: HTMLElement = this.image.location.nativeElement;
    this.oxComponentShared.addRemoveClass(element, 'ox-touch-drag-image', this.isTouchMode);
    document.body.append(element);
    return element;
  }

  /**
   * May be called with no image present. The element was put into the body by hand and is taken
   * out before its component is destroyed.
   */
  removeDragImage(): void {
    this.image?.location.nativeElement.remove();
    this.image?.destroy();
    this.image = undefined;
  }
}
