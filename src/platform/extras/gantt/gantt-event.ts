/** What a gantt tells. The output of an event has its name behind "oxOn". */
export enum OxGanttEvent {
  actionItemClick,
  afterAutoSchedule,
  afterLinkAdd,
  afterTaskAutoSchedule,
  afterTaskDrag,
  afterTaskUpdate,
  afterMultiTaskUpdate,
  animateEnd,
  autoScheduleCircularLink,
  beforeAutoSchedule,
  beforeGanttRender,
  beforeTaskAutoSchedule,
  beforeTaskChanged,
  beforeTaskDrag,
  circularLinkError,
  collapse,
  contextMenuClick,
  dataRender,
  expand,
  linkClick,
  linkDblClick,
  rowMove,
  taskDblClick,
  taskDrag,
  taskMove,
  taskSelected,
  taskUnselected,
  selectedTasksChanged,
}

export function outputNameOf(event: OxGanttEvent): string {
  const name = OxGanttEvent[event];
  return `oxOn${name[0].toUpperCase()}${name.slice(1)}`;
}
