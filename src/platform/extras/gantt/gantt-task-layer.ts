export enum OxGanttMoveType {
  /** Along the time axis only. */
  Horizontal = 1,
  /** Also into the row of another task. */
  Both = 2,
}

export enum OxGanttTaskLayerType {
  bar = 'bar',
  /** A diamond at the start. */
  milestone = 'milestone',
}

/** What the second part of a layer's id tells, as in "job_MultiWhatIFTime_1". */
export enum OxGanttLayerKind {
  MultiWhatIFTime = 'MultiWhatIFTime',
}

/** A further bar in the row of a task. */
export interface OxGanttTaskLayer {
  id: string;
  start: Date | string;
  stop: Date | string;
  type?: OxGanttTaskLayerType;
  color?: string;
  /** From 0 to 1. */
  progress?: number;
  showLayerText?: boolean;
  allowMove?: boolean;
  moveType?: OxGanttMoveType;
  hide?: boolean;
  /** `model` is the record of the job that a press on the layer selects. */
  extendedProps?: { model?: Record<string, unknown>; [field: string]: unknown };
}

/** Where the user moved a layer to. */
export interface OxGanttMoveRequest {
  startDate: Date;
  endDate: Date;
  sourceTaskId: string;
  layerId: string;
  targetTaskId: string;
}
