import { InjectionToken } from '@angular/core';

/** What the shell uses of the data grid. */
export interface OxGridPort {
  /** Closes the open popup with a grid's sums, if there is one. */
  removeSummaryPopup(): void;
}

/** The grid service; without one there is nothing to close. */
export const OX_GRID_PORT = new InjectionToken<OxGridPort>('OxGridPort', {
  providedIn: 'root',
  factory: () => ({ removeSummaryPopup: () => undefined }),
});
