import type { GanttStatic } from 'dhtmlx-gantt';
import type { OxChartId, OxChartTask, OxChartTemplates } from './chart-types';

/** Lets a chart draw by the owner's classes and markup. */
export function applyTemplates(gantt: GanttStatic, templates: OxChartTemplates): void {
  const drawIcon = (task: OxChartTask, name: string, isBranch = false) =>
    `<div class="gantt_tree_icon gantt_${name} ${templates.iconClass(task, isBranch)}"></div>`;
  Object.assign(gantt.templates, {
    timeline_cell_class: templates.cellClass,
    task_row_class: templates.rowClass,
    task_class: templates.barClass,
    task_text: templates.barText,
    progress_text: templates.progressText,
    grid_folder: (task: OxChartTask & { $open?: boolean }) =>
      drawIcon(task, task.$open ? 'folder_open' : 'folder_closed', true),
    grid_file: (task: OxChartTask) => drawIcon(task, 'file'),
    // Becomes the plain label of a bar; tooltips have a template of their own.
    tooltip_text: (_start: Date, _end: Date, task: OxChartTask) => task.text ?? '',
    drag_link: (from: OxChartId, _isFromStart: boolean, to?: OxChartId) =>
      [from, to]
        .filter((id) => id)
        .map((id) => templates.name(gantt.getTask(id!) as unknown as OxChartTask))
        .join(' → '),
  });
}

/** Shows tooltips for the elements that the owner has one for, in place of those for all tasks. */
export function applyTooltips(gantt: GanttStatic, templates: OxChartTemplates): void {
  const { tooltips } = gantt.ext;
  tooltips.detach(`[${gantt.config.task_attribute}]:not(.gantt_task_row)`);
  tooltips.tooltipFor({
    selector: '[data-part], .gantt_task_content',
    html: (_event: Event, element: HTMLElement) => templates.tooltip(element),
  });
}
