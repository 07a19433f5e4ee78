import type { OxBoundControlPort } from '@platform/core/ports/bound-control-port';
import type { OxParsedBinding } from '../binding/binding-event';
import type { OxUIChangeEvent } from '../queue/cancellable-event-queue';
import type { OxDataView } from './data-view';

/** How far a change of the current binding has come. Callers go ahead on Changed and Unchanged. */
export enum OxViewChangeState {
  Started = 0,
  Changed = 1,
  Cancelled = 2,
  Unchanged = 3,
}

/** One side of a change of the current view. */
export interface OxViewChangeSide {
  id: string;
  dataView?: OxDataView;
  component?: OxBoundControlPort;
}

export interface OxViewChange {
  currentBinding: OxParsedBinding;
  current: OxViewChangeSide;
  previous: OxViewChangeSide;
}

export interface OxBindingChange {
  current: OxParsedBinding;
  previous: OxParsedBinding;
}

export type OxViewChangeCallback = (state: OxViewChangeState, request: OxViewChangeRequest) => void;

/** One request to make a binding current. */
export interface OxViewChangeRequest {
  /** The value of the new binding's column before the change. */
  oldValue?: unknown;
  change?: OxViewChange;
  callback?: OxViewChangeCallback;
  /** Missing when the request doesn't wait for its turn. */
  uiEvent?: OxUIChangeEvent;
  state: OxViewChangeState;
  /** Keep the user from editing while the change is decided. */
  setReadonly: boolean;
  /** Whether the shell's view was made read-only for this request. */
  viewSetAsReadonly: boolean;
}
