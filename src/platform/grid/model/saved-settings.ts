import type { OxGridColumn } from './grid-column';
import type { OxGridDataState } from './grid-state';

/** What a user makes of a grid, which outlives it. */
export interface OxGridSavedSettings {
  /** The `objectId` of the grid. */
  id: string;
  state?: OxGridDataState;
  /** Copies without templates. Their `orderIndex` is their place on the screen. */
  columns?: OxGridColumn[];
}
