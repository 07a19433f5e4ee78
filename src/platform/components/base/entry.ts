import type { OxUIChangeEvent } from '@platform/data/queue/cancellable-event-queue';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { BoundColumn } from './bound-column';

/** A value that waits for its turn among the user's actions. */
export interface EditAction extends OxUIChangeEvent {
  /** Shared with another control of the column whose edit was waiting already. */
  data: { component: unknown; value: unknown; oldValue: unknown; dataRow?: OxDataRow };
}

/** Something that the user enters into a control, from the first letter or pick until its column has it. */
export interface Entry {
  /** What was shown when it began: it belongs there, whatever is shown later. */
  readonly column?: BoundColumn;
  readonly dataRow?: OxDataRow;
  /** The model's value as the control itself has left it: another one comes from the owner. */
  modelValue: unknown;
  /** The entry of a list that the arrows led to last; others may have the same text. */
  reached?: unknown;
  /** The entry that completes what is being composed, as on phones, where the box can't show it yet. */
  suggested?: unknown;
  /** Its action, until its turn comes. */
  action?: EditAction;
}
