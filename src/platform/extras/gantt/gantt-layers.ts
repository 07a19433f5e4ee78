/*
 * Builds the elements for the layers of tasks and answers double clicks on them. For each task,
 * `draw` picks the layers to show and takes an element from the model's template or builds one
 * itself. Each built element carries the ids of its task and layer as data attributes; `find` and
 * the double click handler go by these to get back from an element to its layer.
 */
import { cleanMarkup } from '@platform/core/clean-html';
import type { OxChartTask } from '@platform/extras/kit/gantt/chart-types';
import type { OxGanttOperations } from './gantt-operations';
import type { OxGanttTask } from './gantt-model';
import { OxGanttLayerKind, OxGanttMoveType, OxGanttTaskLayerType } from './gantt-task-layer';
import type { OxGanttTaskLayer } from './gantt-task-layer';

/** Draws the layers of the tasks, as many of each as the model says. */
export class OxGanttLayers {
  constructor(private readonly gantt: OxGanttOperations) {}

  readonly draw = (tasks: readonly OxChartTask[]): HTMLElement[] => {
    const { templates, numberOfTaskLayers = 0 } = this.gantt.model;
    // The count is applied before hidden layers are left out, so these use it up: with a count of
    // 2 and the first layer hidden, one layer is drawn.
    return (tasks as OxGanttTask[]).flatMap((task) =>
      (task.layers ?? [])
        .slice(0, numberOfTaskLayers)
        .filter(({ hide }) => !hide)
        .flatMap((layer) => templates?.taskLayer?.(layer, task) ?? this.drawLayer(layer, task)),
    );
  };

  /** The layer that an element shows. */
  find(element: HTMLElement): OxGanttTaskLayer | undefined {
    const task = this.gantt.chart.getTask(element.dataset['taskId']!) as OxGanttTask | undefined;
    // Ids are compared as text, since a data attribute holds nothing else.
    return task?.layers?.find(({ id }) => String(id) === element.dataset['part']);
  }

  private drawLayer(layer: OxGanttTaskLayer, task: OxGanttTask): HTMLElement[] {
    const { chart, model } = this.gantt;
    const isMilestone = layer.type === OxGanttTaskLayerType.milestone;
    const start = this.readMinute(layer.start);
    // A milestone is a point in time, so its stop is not read and may be missing. Any other layer
    // needs both dates, or it is left out.
    const stop = isMilestone ? start : this.readMinute(layer.stop);
    if (!start || !stop) {
      return [];
    }
    const height = model.config!.taskHeight!;
    const { left, top, width } = chart.positionOf(task as OxChartTask, start, stop);
    const element = document.createElement('div');
    element.className = model.templates?.taskLayerClass?.(layer, task) ?? 'task-default';
    element.classList.add('ox-gantt-layer');
    element.classList.toggle('task-type-milestone', isMilestone);
    Object.assign(element.dataset, { part: layer.id, taskId: task.id });
    // A milestone is a square centred on its start: at a height of 20 and a left of 100 it begins
    // at 90 and is 20 wide, and it stands 10 lower.
    Object.assign(element.style, {
      left: `${isMilestone ? left - Math.round(height / 2) : left}px`,
      top: `${top + (isMilestone ? Math.round(height / 2) : this.offsetOf(layer))}px`,
      width: `${isMilestone ? height : width}px`,
      height: `${height}px`,
      background: layer.color ?? '',
    });
    this.fill(element, layer, task, width);
    if (layer.allowMove) {
      this.gantt.pointer.makeMovable(element, layer.moveType ?? OxGanttMoveType.Both);
    }
    // Looked up while drawing, so a handler set later takes effect with the next drawing.
    if (model.oxOnTaskLayerDblClick) {
      element.addEventListener('dblclick', (event) => this.answerDoubleClick(event));
    }
    return [element];
  }

  /** Layers for a "what if" stand lower, the more so the higher the rows are. */
  private offsetOf({ id }: OxGanttTaskLayer): number {
    // The kind is the second part of the id, between the first and second underscore; an id
    // without one has no offset.
    if (String(id).split('_')[1] !== OxGanttLayerKind.MultiWhatIFTime) {
      return 0;
    }
    const growth = this.gantt.chart.rowHeight - this.gantt.model.config!.rowHeight!;
    // Rows 17 higher than configured give 5 * 2 + 7 = 17 pixels, unchanged rows give 7, and lower
    // rows give 2.
    return growth < 0 ? 2 : 5 * Math.round(growth / 10) + 7;
  }

  private fill(
    element: HTMLElement,
    layer: OxGanttTaskLayer,
    task: OxGanttTask,
    width: number,
  ): void {
    const { taskLayerText, taskLayerProgressText } = this.gantt.model.templates ?? {};
    // A text takes the place of the progress bar; the progress is drawn only when there is no
    // text.
    const text = layer.showLayerText && taskLayerText?.(layer);
    if (text) {
      element.classList.add('gantt_task_content');
      element.innerHTML = cleanMarkup(text);
    } else if (layer.progress) {
      const progress = document.createElement('div');
      progress.className = 'gantt_task_progress gantt_task_layer_progress';
      // Progress is a share of one: 0.25 of a width of 130 is 32.5, cut to 32 pixels.
      progress.style.width = `${Math.trunc(width * layer.progress)}px`;
      progress.innerHTML = cleanMarkup(taskLayerProgressText?.(task, layer));
      element.append(progress);
    }
  }

  private answerDoubleClick(event: Event): void {
    event.preventDefault();
    event.stopPropagation();
    // `currentTarget` is the layer itself, even when the press hit the progress bar inside it.
    const { taskId, part } = (event.currentTarget as HTMLElement).dataset;
    this.gantt.enterZone(() =>
      this.gantt.oxEventHandler('oxOnTaskLayerDblClick', { taskId, layerId: part }),
    );
  }

  private readMinute(value: Date | string): Date | undefined {
    const date = this.gantt.readDate(value);
    // `setSeconds` changes a date in place, so it works on a copy and the layer's own date stays
    // whole. 10:15:42 becomes 10:15:00.
    return date && new Date(new Date(date).setSeconds(0, 0));
  }
}
