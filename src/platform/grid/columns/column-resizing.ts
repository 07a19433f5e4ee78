import type { OxGrid } from '../grid';
import { OxGridEvent } from '../model/grid-event';
import type { OxDrawnColumn } from './grid-columns';

/** The least width to which a column can be dragged; its header must stay within reach. */
const leastWidth = 24;

/** Lets a pointer drag the edge of a column. The rows follow without being drawn anew. */
export class OxColumnResizing {
  constructor(private readonly grid: OxGrid) {}

  start(event: PointerEvent, column: OxDrawnColumn): void {
    const handle = event.target as HTMLElement;
    const { oxGridColumn } = column;
    const oldWidth = Math.round(handle.parentElement!.getBoundingClientRect().width);
    const least = Math.max(oxGridColumn.minResizableWidth ?? 0, leastWidth);
    let newWidth = oldWidth;
    const resize = ({ clientX }: PointerEvent) => {
      newWidth = Math.max(least, oldWidth + Math.round(clientX - event.clientX));
      oxGridColumn.width = newWidth;
      this.grid.layOutColumns();
    };
    const end = () => {
      handle.removeEventListener('pointermove', resize);
      if (newWidth !== oldWidth) {
        this.grid.oxComponentShared.zone.run(() =>
          this.grid.callBackEvent(OxGridEvent.columnResize, [{ column, newWidth, oldWidth }]),
        );
      }
    };
    handle.setPointerCapture(event.pointerId);
    this.grid.oxComponentShared.zone.runOutsideAngular(() => {
      handle.addEventListener('pointermove', resize);
      handle.addEventListener('lostpointercapture', end, { once: true });
    });
  }
}
