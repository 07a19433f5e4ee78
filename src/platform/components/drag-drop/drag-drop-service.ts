import { Injectable } from '@angular/core';
import type { ElementRef } from '@angular/core';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxDragEvent, OxDragItem } from './drag-event';

/** The drag data of trees and grids. */
export interface OxDragData {
  source?: { data?: unknown };
  target?: { item?: { dataItem?: unknown }; dataRows?: unknown[] };
}

interface DragEventArgs {
  event?: { dragData?: { data?: OxDragData } };
}

/** Holds the one drag that may run in the application, for those who drag and those who accept. */
@Injectable({ providedIn: 'root' })
export class OxDragDropService extends OxServiceBase {
  /** How long a finger rests before it drags, in milliseconds. */
  readonly LONG_PRESS_DURATION = 1000;

  activeDragItem?: OxDragItem;
  /** The element that is dragged; set while a drag runs. */
  activeDragElement?: HTMLElement;
  /** The image that follows the finger. */
  dragImage?: HTMLElement;
  /** Where the finger touched the screen. */
  initialX = 0;
  initialY = 0;
  longPressStart = 0;
  isLongPress = false;
  longPressChecked = false;

  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxDragDropService', configKey: 'ox-drag-drop' };
  }

  clear(): void {
    this.activeDragItem = undefined;
    this.activeDragElement = undefined;
    this.dragImage = undefined;
  }

  /** The closest element around the host that the selector matches, else the host itself. */
  getDragDropElem(host: ElementRef<Node>, selector?: string): HTMLElement | null {
    const node = host.nativeElement;
    const element = node instanceof HTMLElement ? node : node.parentElement;
    if (!selector) {
      return element;
    }
    try {
      return element?.closest<HTMLElement>(selector) ?? element;
    } catch {
      return element;
    }
  }

  // What trees and grids hand over

  getDragDataFromEvent(args: DragEventArgs): OxDragData | undefined {
    return args.event?.dragData?.data;
  }

  getSourceDataItemFromDragEvent(args: DragEventArgs): unknown {
    return this.getDragDataFromEvent(args)?.source?.data;
  }

  getTargetDataItemFromDragEvent(args: DragEventArgs): unknown {
    return this.getDragDataFromEvent(args)?.target?.item;
  }

  getTargetNodeFromDragEvent(
    args: DragEventArgs,
  ): { node: unknown; dataItem: unknown } | undefined {
    const target = this.getDragDataFromEvent(args)?.target;
    return target?.item && { node: target.item.dataItem, dataItem: target.dataRows?.[0] };
  }

  // Touch

  /** What is below the pointer. Touch events go to where the touch began, whatever is there now. */
  elementBelow(event: OxDragEvent): Element | null {
    const dragged = this.activeDragElement;
    if (!('changedTouches' in event) || !dragged) {
      return event.target as Element | null;
    }
    const [touch] = Array.from(event.changedTouches);
    const elements = document.elementsFromPoint(touch.clientX, touch.clientY);
    return elements.find((element) => !dragged.contains(element)) ?? null;
  }

  touchStart(): void {
    this.isLongPress = false;
    this.longPressStart = Date.now();
  }

  /** Whether the finger rested before it moved. The first answer holds for the whole touch. */
  isTouchLongPress(): boolean {
    if (!this.longPressChecked) {
      this.longPressChecked = true;
      this.isLongPress =
        this.longPressStart > 0 && Date.now() - this.longPressStart >= this.LONG_PRESS_DURATION;
    }
    return this.isLongPress;
  }

  resetLongPress(): void {
    this.isLongPress = false;
    this.longPressStart = 0;
    this.longPressChecked = false;
  }

  // Files

  getDataTransferFiles(event: DragEvent): File[] {
    return Array.from(event.dataTransfer?.files ?? []);
  }

  containsDataTransferFiles(event: DragEvent): boolean {
    return Array.from(event.dataTransfer?.types ?? []).includes('Files');
  }
}
