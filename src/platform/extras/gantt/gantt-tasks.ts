import type { OxChartId, OxChartTask } from '@platform/extras/kit/gantt/chart-types';
import type { OxGanttTask } from './gantt-model';

type ReadDate = (value: Date | string | undefined) => Date | undefined;

/**
 * The tasks of a gantt's owner, found by their ids. The chart gets copies, since it changes what it
 * draws and adds fields of its own.
 */
export class OxGanttTasks {
  private records = new Map<string, OxGanttTask>();
  /** The records as they were when the chart got its copies. */
  private readonly known = new Map<string, OxGanttTask>();
  /** What tasks without a date say of their time; the chart got another date for them. */
  private readonly undated = new Map<string, Pick<OxChartTask, 'end_date' | 'duration'>>();

  constructor(private readonly readDate: ReadDate) {}

  find(id: OxChartId | null | undefined): OxGanttTask | undefined {
    return this.records.get(String(id));
  }

  /** A task as the columns show it: one without a date has none there. */
  withOwnDates<T extends OxGanttTask>(task: T): T {
    const own = this.undated.get(String(task.id));
    return own ? { ...task, start_date: undefined, ...own } : task;
  }

  /** Takes over new records and gives the copies to draw. */
  take(records: readonly OxGanttTask[]): OxChartTask[] {
    this.records = new Map(records.map((record) => [String(record.id), record]));
    this.known.clear();
    this.undated.clear();
    const parents = findParents(this.records);
    const copies = records.map((record): OxChartTask => {
      this.known.set(String(record.id), { ...record });
      return { ...record, ...this.readDates(record), parent: parents.get(record) };
    });
    // The chart draws nothing at all when a single task has no date.
    const starts = copies.flatMap(({ start_date }) => (start_date ? [+start_date] : []));
    const standIn = starts.length
      ? starts.reduce((one, other) => Math.min(one, other))
      : Date.now();
    for (const copy of copies) {
      if (!isDated(copy) && copy.type !== 'project') {
        const { end_date, duration } = copy;
        this.undated.set(String(copy.id), { end_date, duration });
        const date = new Date(standIn);
        Object.assign(copy, { start_date: date, end_date: date, hide_bar: true });
      }
    }
    return copies;
  }

  /** Writes what the owner changed in a record since into the chart's copy. */
  update(copy: OxChartTask): void {
    const record = this.find(copy.id);
    const known = this.known.get(String(copy.id));
    if (!record || !known) {
      return;
    }
    const drawn = { start_date: copy.start_date, end_date: copy.end_date };
    const isChanged = (field: string) => !Object.is(record[field], known[field]);
    const changed = Object.keys({ ...known, ...record }).filter(isChanged);
    for (const field of changed) {
      copy[field] = record[field];
    }
    if (['start_date', 'end_date', 'duration'].some((field) => changed.includes(field))) {
      const { duration, hide_bar } = record;
      const dates = this.readDates(record);
      if (isDated({ ...dates, duration })) {
        this.undated.delete(String(copy.id));
        Object.assign(copy, dates, { hide_bar });
      } else {
        // A task that lost its date keeps its row.
        this.undated.set(String(copy.id), { end_date: dates.end_date, duration });
        Object.assign(copy, drawn, { hide_bar: true });
      }
    }
    this.known.set(String(copy.id), { ...record });
  }

  private readDates({ start_date, end_date, duration }: OxGanttTask) {
    const start = this.readDate(start_date);
    const end = this.readDate(end_date) ?? (duration ? undefined : start);
    return { start_date: start, end_date: end };
  }
}

/** Whether the chart can tell when a task begins. */
function isDated({ start_date, end_date, duration }: Omit<OxChartTask, 'id'>): boolean {
  return !!(start_date ?? (end_date && duration));
}

/** The parent of each task; tasks whose parents are missing or form a circle have none. */
function findParents(records: ReadonlyMap<string, OxGanttTask>): Map<OxGanttTask, OxChartId> {
  const parents = new Map<OxGanttTask, OxChartId>();
  const settled = new Set<OxGanttTask>();
  for (const record of records.values()) {
    const path: OxGanttTask[] = [];
    let current: OxGanttTask | undefined = record;
    while (current && !settled.has(current) && !path.includes(current)) {
      path.push(current);
      const parent: OxGanttTask | undefined = records.get(String(current.parent));
      if (parent) {
        parents.set(current, parent.id);
      }
      current = parent;
    }
    if (current && !settled.has(current)) {
      path.slice(path.indexOf(current)).forEach((one) => parents.delete(one));
    }
    path.forEach((one) => settled.add(one));
  }
  return parents;
}
