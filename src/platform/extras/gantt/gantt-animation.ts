/*
 * Shows how a task has moved by marking its former place and sliding a second shadow towards the
 * new one with growing speed. A move waits for a short delay, then both shadows join the chart's
 * overlay and the task is selected. From there a chain of timeouts moves the shadow until it has
 * passed the target or another task is selected. One timer field serves the delay and the ticks,
 * so clearing it ends the animation at whatever stage it is.
 */
import type { OxChartId, OxChartTask } from '@platform/extras/kit/gantt/chart-types';
import type { OxOverlaySource } from '@platform/extras/kit/gantt/chart-overlay';
import type { OxGanttOperations } from './gantt-operations';
import { OxGanttEvent } from './gantt-event';
import type { OxGanttTask } from './gantt-model';

const startDelay = 500;
const tickTime = 100;

export interface OxGanttMove {
  taskId: OxChartId;
  fromStart: Date | string;
  fromEnd: Date | string;
  /** The task's own dates without them. */
  toStart?: Date | string;
  toEnd?: Date | string;
  /** The layer whose look the shadow takes; that of the task otherwise. */
  layerId?: string;
}

/** Slides a shadow from the former place of a task to its new one, which lies further right. */
export class OxGanttAnimation {
  /**
   * The overlay sources are kept because removing one needs the same function that was added.
   */
  private formerPlace?: OxOverlaySource;
  private shadow?: OxOverlaySource;
  private timer?: ReturnType<typeof setTimeout>;

  constructor(private readonly gantt: OxGanttOperations) {}

  play(move: OxGanttMove): void {
    // A new move takes the place of one that is waiting or running, together with its marks.
    this.hide();
    this.timer = setTimeout(() => this.start(move), startDelay);
  }

  /** Ends a running slide; the former place stays marked. */
  stop(): void {
    // This also cancels a slide that is still waiting for its delay.
    clearTimeout(this.timer);
    this.gantt.chart.overlay.remove(this.shadow);
    this.shadow = undefined;
  }

  hide(): void {
    this.stop();
    this.gantt.chart.overlay.remove(this.formerPlace);
    this.formerPlace = undefined;
  }

  private start({ taskId, layerId, ...dates }: OxGanttMove): void {
    const { gantt } = this;
    const { chart } = gantt;
    const task = chart.getTask(taskId);
    // The function is passed on its own, so it must work without being called on the gantt.
    const [fromStart, fromEnd] = [dates.fromStart, dates.fromEnd].map(gantt.readDate);
    // Nothing is drawn when the task is gone or a former date can't be read.
    if (!task || !fromStart || !fromEnd) {
      return;
    }
    const from = chart.positionOf(task, fromStart, fromEnd);
    const createShadow = (classes: string, color?: string) => {
      const element = document.createElement('div');
      element.className = classes;
      const { left, top, width } = from;
      const height = gantt.model.config!.taskHeight!;
      Object.assign(element.style, {
        left: `${left}px`,
        top: `${top}px`,
        width: `${width}px`,
        height: `${height}px`,
        background: color ?? '',
      });
      return element;
    };
    const former = createShadow('shadow-task initialColor shadow-initial');
    const { classes, color } = this.lookOf(task, layerId);
    const shadow = createShadow(`shadow-task ${classes} shadow-animator`, color);
    chart.overlay.add((this.formerPlace = () => [former]));
    chart.overlay.add((this.shadow = () => [shadow]));
    chart.draw();
    // The selection has to come before the first tick, since a tick that finds another task
    // selected gives up.
    gantt.selectTask(task.id);
    // A missing or unreadable new date falls back to the one that the task has now.
    const target = chart.positionOf(
      task,
      gantt.readDate(dates.toStart) ?? task.start_date,
      gantt.readDate(dates.toEnd) ?? task.end_date,
    );
    let left = from.left;
    let step = 0;
    const slide = () => {
      // The end is reached only once the shadow lies beyond the target. From 100 to 110 it goes
      // through 101, 103, 106, 110 and 115, and the next tick ends it. A target further left ends
      // it at the first tick.
      if (target.left < left) {
        this.stop();
        gantt.callBackEvent(OxGanttEvent.animateEnd, {
          fromStartDate: dates.fromStart,
          fromEndDate: dates.fromEnd,
          task,
        });
      } else if (gantt.getSelectedTaskId() !== task.id) {
        // Giving up removes the mark of the former place too and reports no end.
        this.hide();
      } else {
        // The step grows by one pixel with each tick, so long distances don't take proportionally
        // longer.
        left += ++step;
        shadow.style.left = `${left}px`;
        chart.scrollTo(left - 10, target.top);
        this.timer = setTimeout(slide, tickTime);
      }
    };
    this.timer = setTimeout(slide, tickTime);
  }

  private lookOf(task: OxChartTask, layerId?: string): { classes: string; color?: string } {
    const { taskLayerClass, taskClass } = this.gantt.model.templates ?? {};
    const { layers, color } = task as OxGanttTask;
    const layer = layers?.find(({ id }) => id === layerId);
    const classes = layer
      ? taskLayerClass?.(layer, task)
      : taskClass?.(task.start_date!, task.end_date!, task);
    // A layer without a colour doesn't borrow that of the task. The default class stands in when
    // there is no template or it returns nothing.
    return { classes: classes ?? 'task-default', color: layer ? layer.color : color };
  }
}
