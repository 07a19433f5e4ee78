/*
 * Builds the functions that give the chart its classes and texts. The hooks are fetched anew on
 * each call, so templates that the model gets later are used at the next drawing. Texts and
 * tooltips may hold markup and go through cleanMarkup, while names and icon classes are escaped.
 */
import { cleanMarkup } from '@platform/core/clean-html';
import { escapeHtml } from '@platform/core/escape-html';
import type { OxChartTask, OxChartTemplates } from '@platform/extras/kit/gantt/chart-types';
import type { OxGanttOperations } from './gantt-operations';
import type { OxGanttTask } from './gantt-model';
import { OxGanttTimeline } from './gantt-timeline';
import { plainTextOf } from './gantt-values';

/** How a gantt draws its tasks: by the hooks of its model, read at each drawing. */
export function createTemplates(gantt: OxGanttOperations): OxChartTemplates {
  const hooks = () => gantt.model.templates ?? {};
  return {
    cellClass: (task, date) => {
      const { taskCellClass } = hooks();
      const hasDays = [OxGanttTimeline.days, OxGanttTimeline.months].includes(
        gantt.model.timeline!,
      );
      // Sunday is 0 and Saturday 6, and only these leave no remainder when divided by 6. A hook
      // replaces the weekend mark altogether.
      return taskCellClass
        ? taskCellClass(task, date)
        : hasDays && date.getDay() % 6 === 0
          ? 'weekend '
          : '';
    },
    // An empty string from the hook is kept; only null or undefined brings in the default.
    rowClass: (start, end, task) =>
      hooks().taskRowClass?.(start, end, task) ?? (task['allowMove'] ? '' : 'no-drop '),
    barClass: (start, end, task) =>
      `${hooks().taskClass?.(start, end, task) ?? 'task-default'} task-timeline`,
    barText: (start, end, task) => cleanMarkup(hooks().taskText?.(start, end, task)),
    progressText: (start, end, task) => cleanMarkup(hooks().progressText?.(start, end, task)),
    iconClass: (task, isBranch) => escapeHtml(iconClassOf(task, isBranch)),
    scaleDayClass: (date) => hooks().scaleCellDayClass?.(date) ?? '',
    name: ({ text }) => escapeHtml(plainTextOf(text)),
    tooltip: (element) => cleanMarkup(gantt.tooltipOf(element)),
  };
}

function iconClassOf(task: OxChartTask, isBranch: boolean): string | undefined {
  const { folder, file } = (task as OxGanttTask).lineIcon ?? {};
  const isOpen = task['$open'];
  // An icon that the task does not define gives undefined.
  return isBranch ? (isOpen ? folder?.openClassName : folder?.closedClassName) : file?.className;
}
