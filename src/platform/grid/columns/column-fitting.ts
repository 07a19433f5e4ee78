import type { OxGrid } from '../grid';
import type { OxGridColumn } from '../model/grid-column';

/** What a cell has beside its content: padding, line and room for the sign of the order. */
const surroundings = 34;

/** Whether a column is to get the width of its content. */
export function isFitted({ model }: OxGrid, { autoSize }: OxGridColumn): boolean {
  return !!(model.autoSizeColumns || autoSize);
}

/** Makes columns as wide as their headers and the rows in the page need them. */
export function fitColumns(grid: OxGrid): void {
  const range = document.createRange();
  for (const { line, oxGridColumn } of grid.columns.shown) {
    if (isFitted(grid, oxGridColumn)) {
      const cells = grid.table.querySelectorAll(`[aria-colindex="${line}"]`);
      const widths = Array.from(cells, (cell) => {
        range.selectNodeContents(cell.querySelector('.ox-text-ellipsis') ?? cell);
        return range.getBoundingClientRect().width;
      });
      oxGridColumn.width = Math.ceil(Math.max(...widths)) + surroundings;
    }
  }
}
