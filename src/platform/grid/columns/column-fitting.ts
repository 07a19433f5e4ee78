import type { OxGrid } from '../grid';

/** What a cell has beside its content: padding, line and room for the sign of the order. */
const surroundings = 34;

/** Makes columns as wide as their headers and the rows in the page need them. */
export function fitColumns(grid: OxGrid): void {
  const range = document.createRange();
  for (const { line, oxGridColumn } of grid.columns.shown) {
    if (grid.model.autoSizeColumns || oxGridColumn.autoSize) {
      const cells = grid.table.querySelectorAll(`[aria-colindex="${line}"]`);
      const widths = Array.from(cells, (cell) => {
        range.selectNodeContents(cell.querySelector('.ox-text-ellipsis') ?? cell);
        return range.getBoundingClientRect().width;
      });
      oxGridColumn.width = Math.ceil(Math.max(...widths)) + surroundings;
    }
  }
}
