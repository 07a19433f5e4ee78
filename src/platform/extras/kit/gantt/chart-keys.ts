import type { GanttStatic } from 'dhtmlx-gantt';
import { OxGanttDragMode } from './chart-types';
import type { OxChartId } from './chart-types';

/** A cell in which keys are pressed. */
interface FocusedCell {
  taskId: OxChartId;
  getNode(): HTMLElement;
}

/** Keys of the library that open its own forms, change the tree, or belong to the browser. */
const unusedKeys = {
  taskCell: ['enter', 'ctrl+enter', 'delete', 'shift+left', 'shift+right'],
  headerCell: ['ctrl+enter'],
  gantt: ['alt+left', 'alt+right', 'ctrl+z', 'ctrl+r'],
};

/**
 * Lets the arrow keys walk through the cells. Enter presses one; with Shift, left and right move the
 * task by a column of the scale, in the way of a drag.
 */
export function useKeys(gantt: GanttStatic, press: (cell: HTMLElement) => void): void {
  const { keyboardNavigation } = gantt.ext;
  gantt.config.keyboard_navigation_cells = true;
  for (const [scope, keys] of Object.entries(unusedKeys)) {
    keys.forEach((key) => keyboardNavigation.removeShortcut(key, scope));
  }
  const use = (key: string, work: (cell: FocusedCell, event: Event) => void) =>
    keyboardNavigation.addShortcut(
      key,
      function (this: FocusedCell, event: Event) {
        work(this, event);
      },
      'taskCell',
    );
  use('enter', (cell) => press(cell.getNode()));
  use('shift+left', ({ taskId }, event) => moveTask(gantt, taskId, -1, event));
  use('shift+right', ({ taskId }, event) => moveTask(gantt, taskId, 1, event));
  // The chart would take the focus back from whatever a press has opened.
  keyboardNavigation.attachEvent('onBeforeFocus', () => {
    const { activeElement, body } = document;
    return activeElement === body || gantt.$root.contains(activeElement);
  });
}

function moveTask(gantt: GanttStatic, id: OxChartId, columns: number, event: Event): void {
  const task = gantt.getTask(id);
  const details = [id, OxGanttDragMode.move, event];
  if (gantt.isReadonly(task) || !gantt.callEvent('onBeforeTaskDrag', details)) {
    return;
  }
  gantt.callEvent('onBeforeTaskChanged', [id, OxGanttDragMode.move, { ...task }]);
  const { unit } = gantt.getScale();
  task.start_date = gantt.date.add(task.start_date!, columns, unit);
  task.end_date = gantt.date.add(task.end_date!, columns, unit);
  gantt.updateTask(id as string);
  gantt.callEvent('onAfterTaskDrag', details);
}
