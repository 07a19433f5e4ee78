import type { OxChartTask } from '@platform/extras/kit/gantt/chart-types';

/** How long changes of tasks that are dragged together are gathered, in milliseconds. */
const gatheringTime = 500;

/** Gathers the tasks that change together, each once. */
export class OxTaskUpdates {
  private readonly tasks = new Map<unknown, OxChartTask>();
  private timer?: ReturnType<typeof setTimeout>;

  constructor(private readonly report: (tasks: OxChartTask[]) => void) {}

  add(task: OxChartTask): void {
    this.tasks.set(task.id, task);
    this.timer ??= setTimeout(() => this.flush(), gatheringTime);
  }

  /** Reports what has been gathered, without waiting any longer. */
  flush(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
    const tasks = [...this.tasks.values()];
    this.tasks.clear();
    if (tasks.length) {
      this.report(tasks);
    }
  }
}
