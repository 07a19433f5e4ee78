import { followPointer } from '@platform/components/gestures/follow-pointer';
import type { OxGrid } from '../grid';
import { OxGridEvent } from '../model/grid-event';
import type { OxDrawnColumn } from './grid-columns';

/** The least width to which a column can be dragged; its header must stay within reach. */
const leastWidth = 24;
/** Cuts off all texts, since none is known to be short any more. */
const resizingClass = 'ox-grid-resizing';

/** Lets a pointer drag the edge of a column. The rows follow without being drawn anew. */
export class OxColumnResizing {
  constructor(private readonly grid: OxGrid) {}

  start(press: PointerEvent, column: OxDrawnColumn): void {
    const { grid } = this;
    const { oxGridColumn } = column;
    const header = (press.currentTarget as HTMLElement).parentElement!;
    const oldWidth = Math.round(header.getBoundingClientRect().width);
    const least = Math.max(oxGridColumn.minResizableWidth ?? 0, leastWidth);
    let newWidth = oldWidth;
    followPointer(
      press,
      grid.oxComponentShared.zone,
      ({ clientX }) => {
        newWidth = Math.max(least, oldWidth + Math.round(clientX - press.clientX));
        oxGridColumn.width = newWidth;
        grid.table.classList.add(resizingClass);
        grid.layOutColumns();
      },
      () => {
        grid.table.classList.remove(resizingClass);
        if (newWidth !== oldWidth) {
          // The next rows must not take the user's choice back.
          oxGridColumn.autoSize = false;
          grid.callBackEvent(OxGridEvent.columnResize, [{ column, newWidth, oldWidth }]);
        }
      },
    );
  }
}
