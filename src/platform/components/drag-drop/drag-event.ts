/** What is dragged: the business of those who drag and drop it. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type OxDragItem = any;

/** What a built drag image shows. */
export interface OxDragImageContent {
  text?: string;
  /** The icon's class, such as "mdi-star". */
  icon?: string;
}

/** What the two directives add to the browser's events while a drag runs. */
export interface OxDragFields {
  /** What is dragged. Handlers may replace it. */
  dragData?: OxDragItem;
  /** A handler of `oxOnBeforeDrag` sets it to false to keep the drag from starting. */
  allowDrag?: boolean;
  /** A handler of `oxOnDragEnter` sets it to false to refuse the drag. */
  allowDrop?: boolean;
  /** Asks for a drag image with this content. */
  dragImage?: OxDragImageContent;
  /** Whether the drag ended on a drop target. */
  dropped?: boolean;
}

export type OxMouseDragEvent = DragEvent & OxDragFields;
export type OxTouchDragEvent = TouchEvent & OxDragFields;
export type OxDragEvent = OxMouseDragEvent | OxTouchDragEvent;
