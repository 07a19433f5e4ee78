/*
 * Connects the chart's notices to the gantt: `followChart` subscribes to them, passes them on as
 * events of the gantt and starts what has to follow, such as scheduling, writing a link or opening
 * the menu. Some handlers return a boolean with which they allow or refuse what the user began.
 * Clicks go through `answerClick`, which tells cells with an action from the others; `pressCell`
 * makes the same distinction for keys and sends mouse events, so that both ways end in the same
 * handlers.
 */
import type { OxChartId, OxChartLink, OxChartTask } from '@platform/extras/kit/gantt/chart-types';
import { OxGanttDragMode } from '@platform/extras/kit/gantt/chart-types';
import type { OxGanttChart } from '@platform/extras/kit/gantt/gantt-chart';
import type { OxGanttOperations } from './gantt-operations';
import { isContextMenuColumn } from './gantt-columns';
import { OxGanttEvent } from './gantt-event';
import type { OxGanttColumn, OxGanttTask } from './gantt-model';

/**
 * Names the field of a task that must be set for each way of dragging.
 */
const permissions: Record<string, keyof OxGanttTask> = {
  [OxGanttDragMode.move]: 'allowMove',
  [OxGanttDragMode.resize]: 'allowResize',
  [OxGanttDragMode.progress]: 'allowDrag',
};

/** Answers what the user does in the chart, and tells the owner of the gantt. */
export function followChart(gantt: OxGanttOperations, chart: OxGanttChart): void {
  const { tasks, columnSet } = gantt;
  const tell = (event: OxGanttEvent, payload?: unknown) => gantt.callBackEvent(event, payload);

  chart.on('beforeDrawing', () => tell(OxGanttEvent.beforeGanttRender));
  chart.on('dataDrawn', () => tell(OxGanttEvent.dataRender));
  chart.on('beforeShowing', (_id, task: OxGanttTask) => columnSet.shouldDisplayTask(task));
  chart.on('opened', (id) => tell(OxGanttEvent.expand, id));
  chart.on('closed', (id) => tell(OxGanttEvent.collapse, id));
  chart.on('columnResized', (index: number, _column, width: number) => {
    // Kept in the model under the same index, so the columns there must stand in the chart's
    // order.
    gantt.model.columns![index].width = width;
  });

  chart.on('beforeDrag', (id, mode: string, e) => {
    const task = tasks.find(id);
    // A permission that is not set counts as a refusal. A mode without an entry, or a task that is
    // not found, is let through.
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
    // The owner hears of the drag before the tasks that follow are moved. Without scheduling, the
    // chart is drawn here instead.
    tell(OxGanttEvent.afterTaskDrag, { id, mode, e });
    if (gantt.model.config?.autoScheduling) {
      gantt.autoSchedule(id);
    } else {
      chart.draw();
    }
  });
  chart.on('updated', (_id, task: OxChartTask) => gantt.reportUpdate(task));
  chart.on('beforeRowDrag', (id) => {
    const task = tasks.find(id);
    // As with dragging, a known task needs the permission, while an unknown one passes.
    return !task || !!task.allowRowMove;
  });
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
  // Nothing gets selected while the pointer holds a layer, so moving a layer leaves the selection
  // alone.
  chart.on('beforeSelecting', () => !gantt.pointer.holdsLayer);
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
    // Without a hook, or when it gives undefined, the link is allowed; false refuses it.
    return fnBeforeLinkAdd?.(id, link, tasks.find(link.source), tasks.find(link.target)) ?? true;
  });
  chart.on('linked', (id, link: OxChartLink) => {
    // The link goes to the data view before the owner is told, and scheduling from its source
    // comes last.
    gantt.updateLink(link);
    tell(OxGanttEvent.afterLinkAdd, { id, link });
    if (gantt.model.config?.autoScheduling) {
      gantt.autoSchedule(link.source);
    }
  });
  chart.on('linkClicked', (id, event) => tell(OxGanttEvent.linkClick, { id, event }));
}

/** Presses a cell by keys: that of an action does its work, any other opens the task. */
export function pressCell(gantt: OxGanttOperations, cell: HTMLElement): void {
  if (findActionColumn(gantt, cell)) {
    cell.click();
  } else {
    // It has to bubble, as a made event does not by itself, to be heard by elements around the
    // cell.
    cell.dispatchEvent(new MouseEvent('dblclick', { bubbles: true }));
  }
}

function findActionColumn(
  gantt: OxGanttOperations,
  cell: HTMLElement | null,
): OxGanttColumn | undefined {
  const { actionColumns } = gantt.columnSet;
  return cell ? actionColumns.find(({ name }) => name === cell.dataset['columnName']) : undefined;
}

/** Whether the chart may go on with the click. */
function answerClick(gantt: OxGanttOperations, id: OxChartId, event: MouseEvent): boolean {
  // The press may have hit something inside the cell, such as an icon. Outside any cell this is
  // null, and no column is found.
  const cell = (event.target as Element).closest<HTMLElement>('.gantt_cell');
  const column = findActionColumn(gantt, cell);
  if (cell && column && isContextMenuColumn(column)) {
    // A menu cell opens or closes its menu and stops there: the task is not selected and no action
    // is told.
    gantt.enterZone(() => gantt.menu.toggle(cell, id));
    return false;
  }
  if (column) {
    // Selecting comes first, so the owner already finds the task selected when it hears of the
    // action.
    gantt.selectTask(id);
    gantt.callBackEvent(OxGanttEvent.actionItemClick, { taskId: id, column });
  } else if (gantt.model.config?.allowMultiDrag) {
    // With Ctrl or Meta held, the press adds the task to the selection or takes it out; without
    // them, the task becomes the only one selected.
    gantt.chooseAmongSeveral(id, event.ctrlKey || event.metaKey);
  }
  return true;
}
