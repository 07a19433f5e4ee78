/*
 * Reworks the tasks of a gantt in two ways: by grouping them and by moving them to the dates their
 * links ask for. A grouping is only kept here and takes effect when arrange is given a list of
 * tasks, while schedule writes into the tasks it gets back. Scheduling works out all moves first,
 * then writes and reports them one by one, and draws once at the end.
 */
import type { OxChartId, OxChartTask } from '@platform/extras/kit/gantt/chart-types';
import type { OxGanttOperations } from './gantt-operations';
import { OxGanttEvent } from './gantt-event';
import { groupTasks } from './group-tasks';
import type { OxGanttGrouping } from './group-tasks';
import { scheduleTasks } from './schedule-tasks';

/** Moves tasks as their links ask for, and groups them. */
export class OxGanttPlanning {
  private grouping?: OxGanttGrouping;

  constructor(private readonly gantt: OxGanttOperations) {}

  group(grouping: OxGanttGrouping | undefined): void {
    this.grouping = grouping;
    this.gantt.refreshDataSource();
  }

  arrange(tasks: OxChartTask[]): OxChartTask[] {
    return this.grouping ? groupTasks(tasks, this.grouping) : tasks;
  }

  /** Schedules what follows a task, or everything. */
  schedule(taskId?: OxChartId): void {
    const { gantt } = this;
    const { chart, model } = gantt;
    const { durationUnit, autoSchedulingStrict, autoSchedulingMoveProjects } = model.config!;
    gantt.callBackEvent(OxGanttEvent.beforeAutoSchedule, taskId);
    const moves = scheduleTasks(chart.tasks, chart.links, {
      isStrict: autoSchedulingStrict,
      movesProjects: autoSchedulingMoveProjects,
      fromId: taskId,
      addTime: (date, amount) => chart.addTime(date, amount, durationUnit!),
      startFrom: (date) => chart.startFrom(date),
      endOf: (task, start) => chart.addTime(start, task.duration ?? 0, durationUnit!),
    });
    for (const { task, start, end, link, predecessor } of moves) {
      // Both events get the same object with the new start; the task's own dates are written
      // between them.
      const payload = { task, start, link, predecessor };
      gantt.callBackEvent(OxGanttEvent.beforeTaskAutoSchedule, payload);
      Object.assign(task, { start_date: start, end_date: end });
      gantt.callBackEvent(OxGanttEvent.afterTaskAutoSchedule, payload);
      gantt.reportUpdate(task);
    }
    // Empty when nothing had to move; the closing event is sent even then.
    const updatedTasks = moves.map(({ task }) => task.id);
    gantt.callBackEvent(OxGanttEvent.afterAutoSchedule, { taskId, updatedTasks });
    chart.draw();
  }
}
