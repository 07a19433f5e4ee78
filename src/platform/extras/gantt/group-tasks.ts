import type { OxChartId, OxChartTask } from '@platform/extras/kit/gantt/chart-types';

/** How the tasks of a gantt are grouped. */
export interface OxGanttGrouping {
  /** The field of the tasks that names their group. */
  relation_property: string;
  groups: Record<string, unknown>[];
  /** The field of a group that tasks name it by; "key" without it. */
  group_id?: string;
  /** The field with a group's text; "label" without it. */
  group_text?: string;
  /** The text of the group for all other tasks. */
  default_group_label?: string;
  /** Whether tasks stay below those that they belong to, if these are in the same group. */
  save_tree_structure?: boolean;
}

/** Puts tasks below a row for their group. */
export function groupTasks(
  tasks: readonly OxChartTask[],
  grouping: OxGanttGrouping,
): OxChartTask[] {
  const { relation_property, group_id = 'key', group_text = 'label' } = grouping;
  const known = new Map(grouping.groups.map((group) => [String(group[group_id]), group]));
  const groupOf = (task: OxChartTask) => known.get(String(task[relation_property]));
  const byId = new Map(tasks.map((task) => [task.id, task]));
  const staysBelow = (task: OxChartTask) => {
    const parent = byId.get(task.parent as OxChartId);
    return !!grouping.save_tree_structure && !!parent && groupOf(parent) === groupOf(task);
  };
  return [...known.values(), undefined].flatMap((group) => {
    const members = tasks.filter((task) => groupOf(task) === group);
    if (!members.length) {
      return [];
    }
    const id = group ? `$group-${String(group[group_id])}` : '$group';
    const text = group ? String(group[group_text]) : (grouping.default_group_label ?? 'None');
    const choose = (field: 'start_date' | 'end_date', pick: (...dates: number[]) => number) =>
      new Date(
        members.map((task) => +(task[field] ?? task.start_date!)).reduce((a, b) => pick(a, b)),
      );
    return [
      {
        id,
        text,
        type: 'project',
        open: true,
        start_date: choose('start_date', Math.min),
        end_date: choose('end_date', Math.max),
      },
      ...members.map((task) => (staysBelow(task) ? task : { ...task, parent: id })),
    ];
  });
}
