import type { OxSplitterPaneModel } from './splitter-model';

/** What a size or limit of a pane comes to in a splitter of the given extent. */
export function toPixels(size: string, extent: number): number {
  const value = parseFloat(size);
  return size.trim().endsWith('%') ? (value / 100) * extent : value;
}

/** Writes a size in the unit of the former one: per cents still fit once a phone is turned. */
export function toSize(pixels: number, extent: number, former = '%'): string {
  return former.trim().endsWith('%')
    ? `${Number(((pixels / extent) * 100).toFixed(2))}%`
    : `${Math.round(pixels)}px`;
}

/** Whether a pane takes what the others leave; among panes that all have a size, the last one does. */
export function isFiller(pane: OxSplitterPaneModel, openPanes: OxSplitterPaneModel[]): boolean {
  return !pane.size || (openPanes.every(({ size }) => size) && pane === openPanes.at(-1));
}

/** Those of two neighbours that need another size when the bar between them moves. */
export function panesToResize(
  neighbours: OxSplitterPaneModel[],
  openPanes: OxSplitterPaneModel[],
): OxSplitterPaneModel[] {
  const withoutSize = openPanes.filter(({ size }) => !size);
  // One without a size stays so: the panes must fill the splitter when its own size changes.
  const filler = withoutSize.find((pane) => !neighbours.includes(pane)) ?? withoutSize.at(-1);
  return neighbours.filter((pane) => pane !== filler);
}
