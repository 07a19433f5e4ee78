/*
 * Connects what a chart raises to the gantt that owns it. followChart registers one handler per
 * notice. Some handlers only pass the notice on through callBackEvent, while others return a value
 * that allows or refuses what the chart is about to do. Clicks go to answerClick, which decides
 * between opening a menu, reporting an action column and changing the selection. Tasks are looked
 * up by id in gantt.tasks when a notice arrives, and the model is read at that moment too, so
 * later changes to either count.
 */
import type { OxChartId, OxChartLink, OxChartTask } from '@platform/kit/gantt/chart-types';
import { OxGanttDragMode } from '@platform/kit/gantt/chart-types';
import type { OxGanttChart } from '@platform/kit/gantt/gantt-chart';
import type { OxGantt } from './gantt';
import { isContextMenuColumn } from './gantt-columns';
import { OxGanttEvent } from './gantt-event';
import type { OxGanttTask } from './gantt-model';

/**
 * Drag modes that need a permission, each with the task field that grants it. A mode that is not
 * listed here is not checked in beforeDrag.
 */
const permissions: Record<string, keyof OxGanttTask> = {
  [OxGanttDragMode.move]: 'allowMove',
  [OxGanttDragMode.resize]: 'allowResize',
  [OxGanttDragMode.progress]: 'allowDrag',
};

/** Answers what the user does in the chart, and tells the owner of the gantt. */
export function followChart(gantt: OxGantt, chart: OxGanttChart): void {
  const { tasks, columnSet } = gantt;
  const tell = (event: OxGanttEvent, payload?: unknown) => gantt.callBackEvent(event, payload);

  chart.on('beforeDrawing', () => tell(OxGanttEvent.beforeGanttRender));
  chart.on('dataDrawn', () => tell(OxGanttEvent.dataRender));
  chart.on('beforeShowing', (_id, task: OxGanttTask) => columnSet.shouldDisplayTask(task));
  chart.on('opened', (id) => tell(OxGanttEvent.expand, id));
  chart.on('closed', (id) => tell(OxGanttEvent.collapse, id));
  chart.on('columnResized', (index: number, _column, width: number) => {
    gantt.model.columns![index].width = width;
  });

  chart.on('beforeDrag', (id, mode: string, e) => {
    const task = tasks.find(id);
    // A missing permission refuses just as false does: a resize of a task whose allowResize is
    // undefined ends here, and the owner hears nothing of it. Row moves work the other way round,
    // as a missing allowRowMove permits them.
    if (task && mode in permissions && !task[permissions[mode]]) {
      return false;
    }
    tell(OxGanttEvent.beforeTaskDrag, { id, mode, e });
    return true;
  });
  chart.on('beforeChange', (id, mode, item) =>
    tell(OxGanttEvent.beforeTaskChanged, { id, mode, item }),
  );
  chart.on('dragged', (id, mode, e) => {
    tell(OxGanttEvent.afterTaskDrag, { id, mode, e });
    chart.draw();
  });
  chart.on('updated', (_id, task: OxChartTask) => gantt.reportUpdate(task));
  chart.on('beforeRowDrag', (id) => tasks.find(id)?.allowRowMove ?? true);
  chart.on('rowDropped', (id) => {
    const task = tasks.find(id);
    if (task) {
      tell(OxGanttEvent.rowMove, task);
    }
  });

  chart.on('clicked', (id, event: MouseEvent) => answerClick(gantt, id, event));
  chart.on('doubleClicked', (id) => {
    gantt.menu.close();
    tell(OxGanttEvent.taskDblClick, id);
    return false;
  });
  for (const [notice, event] of [
    ['selected', OxGanttEvent.taskSelected],
    ['unselected', OxGanttEvent.taskUnselected],
  ] as const) {
    chart.on(notice, (id) => {
      tell(event, id);
      tell(OxGanttEvent.selectedTasksChanged, gantt.getSelectedTasks());
    });
  }

  chart.on('beforeLinking', (id: OxChartId, link: OxChartLink) => {
    const { fnBeforeLinkAdd } = gantt.model;
    // Only null or undefined falls back to true, so a false from the owner's function still
    // refuses the link. Without such a function, every link is allowed.
    return fnBeforeLinkAdd?.(id, link, tasks.find(link.source), tasks.find(link.target)) ?? true;
  });
  chart.on('linked', (id, link: OxChartLink) => {
    // The link goes to the binding first, so it has been handed over before the owner hears of it.
    gantt.updateLink(link);
    tell(OxGanttEvent.afterLinkAdd, { id, link });
  });
  chart.on('linkClicked', (id, event) => tell(OxGanttEvent.linkClick, { id, event }));
}

/** Whether the chart may go on with the click. */
function answerClick(gantt: OxGantt, id: OxChartId, event: MouseEvent): boolean {
  const cell = (event.target as Element).closest<HTMLElement>('.gantt_cell');
  const name = cell?.dataset['columnName'];
  const column = gantt.columnSet.actionColumns.find((candidate) => candidate.name === name);
  if (cell && column && isContextMenuColumn(column)) {
    // The chart was built outside Angular's zone, so the menu has to be toggled inside it for
    // change detection to follow. Returning false then keeps the chart from going on with the
    // click.
    gantt.enterZone(() => gantt.menu.toggle(cell, id));
    return false;
  }
  if (column) {
    gantt.selectTask(id);
    gantt.callBackEvent(OxGanttEvent.actionItemClick, { taskId: id, column });
  } else if (gantt.model.config?.allowMultiDrag) {
    gantt.chooseAmongSeveral(id, event.ctrlKey || event.metaKey);
  }
  return true;
}
