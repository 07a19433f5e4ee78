import type { GanttStatic } from 'dhtmlx-gantt';
import type { OxChartId, OxChartTask } from './chart-types';

interface TaskStore {
  getItem(id: OxChartId): OxChartTask | undefined;
  refresh(id: OxChartId): void;
  callEvent(name: string, values: unknown[]): boolean;
  /** Whether the tasks are being replaced, of which nobody is told. */
  isSilent(): boolean;
}

/**
 * Lets several tasks be selected, and gives the set of their ids. The chart drags together what it gets
 * from `getSelectedTasks`.
 */
export function allowMultipleSelection(
  gantt: GanttStatic,
  mayMove: (id: OxChartId) => boolean,
): ReadonlySet<OxChartId> {
  const store = gantt.getDatastore('task') as unknown as TaskStore;
  const selected = new Set<OxChartId>();
  const tell = (event: string, id: OxChartId) => {
    if (!store.isSilent()) {
      store.refresh(id);
      store.callEvent(event, [id]);
    }
  };
  const unselect = (id: OxChartId) => {
    if (selected.delete(id)) {
      tell('onAfterUnselect', id);
    }
  };
  Object.assign(store, {
    isSelected: (id: OxChartId) => selected.has(id),
    getSelectedId: () => [...selected].at(-1) ?? null,
    select: (someId: OxChartId) => {
      const id = store.getItem(someId)?.id;
      if (id === undefined || selected.has(id) || !store.callEvent('onBeforeSelect', [id])) {
        return;
      }
      selected.add(id);
      tell('onAfterSelect', id);
    },
    unselect: (id?: OxChartId) => {
      const ids = id === undefined ? [...selected] : [store.getItem(id)?.id ?? id];
      ids.forEach(unselect);
    },
  });
  Object.assign(gantt, {
    // It compares them with ids that it reads from the page.
    getSelectedTasks: () => [...selected].filter(mayMove).map(String),
    _multiselect: { reset: () => selected.clear() },
  });
  return selected;
}
