import { OxChartLinkType } from '@platform/extras/kit/gantt/chart-types';
import type { OxChartId, OxChartLink, OxChartTask } from '@platform/extras/kit/gantt/chart-types';

/** A task that has to begin at another time because of a link. */
export interface OxScheduledTask {
  task: OxChartTask;
  start: Date;
  end: Date;
  link: OxChartLink;
  predecessor: OxChartTask;
}

export interface OxScheduleOptions {
  /** Whether tasks also move earlier, as far as their links allow. */
  isStrict?: boolean;
  /** Whether the tasks below one move with it. */
  movesProjects?: boolean;
  /** Only what follows this task is scheduled; everything without it. */
  fromId?: OxChartId;
  /** Adds an amount of the chart's duration unit. */
  addTime: (date: Date, amount: number) => Date;
  /** When a task can begin that has to wait until a date. */
  startFrom: (date: Date) => Date;
  /** When a task ends that begins at that time. */
  endOf: (task: OxChartTask, start: Date) => Date;
}

/** A task that has to wait for another, by a link or since it stands below it. */
interface Edge {
  from: OxChartTask;
  to: OxChartTask;
  link?: OxChartLink;
}

/** Finds the times at which linked tasks can begin. Links that lead in a circle are left out. */
export function scheduleTasks(
  tasks: readonly OxChartTask[],
  links: readonly OxChartLink[],
  options: OxScheduleOptions,
): OxScheduledTask[] {
  const edges = findEdges(tasks, links, !!options.movesProjects);
  const outgoing = indexEdges(edges, 'from');
  const incoming = indexEdges(edges, 'to');
  const first = tasks.find(({ id }) => String(id) === String(options.fromId));
  const isMeant = options.fromId === undefined ? () => true : reachedFrom(first, outgoing);
  const times = new Map(
    tasks.map((task) => [task, { start: task.start_date!, end: task.end_date! }]),
  );
  const results = new Map<OxChartTask, OxScheduledTask>();

  for (const task of sortByEdges(tasks, incoming)) {
    if (!isMeant(task) || task === first) {
      continue;
    }
    const waits = incoming.get(task) ?? [];
    const above = waits.find(({ link }) => !link)?.from;
    const cause = above && results.get(above);
    // A task moves with the one above it before its own links are asked.
    let start = cause
      ? new Date(+task.start_date! + +cause.start - +above!.start_date!)
      : task.start_date!;
    let reason = cause && { link: cause.link, predecessor: cause.predecessor };
    const limits = waits.flatMap(({ from, link }) =>
      link ? { link, predecessor: from, start: earliestStart(task, link, times.get(from)!) } : [],
    );
    if (limits.length) {
      const latest = limits.reduce((one, other) => (other.start > one.start ? other : one));
      if (latest.start > start || (options.isStrict && latest.start < start)) {
        start = latest.start;
        reason = latest;
      }
    }
    if (reason && +start !== +task.start_date!) {
      const { link, predecessor } = reason;
      const end = options.endOf(task, start);
      results.set(task, { task, start, end, link, predecessor });
      times.set(task, { start, end });
    }
  }
  return [...results.values()];

  function earliestStart(
    task: OxChartTask,
    { type, lag = 0 }: OxChartLink,
    { start, end }: { start: Date; end: Date },
  ): Date {
    const isFromStart =
      type === OxChartLinkType.startToStart || type === OxChartLinkType.startToFinish;
    const isToFinish =
      type === OxChartLinkType.finishToFinish || type === OxChartLinkType.startToFinish;
    const limit = options.addTime(isFromStart ? start : end, lag);
    return options.startFrom(isToFinish ? options.addTime(limit, -(task.duration ?? 0)) : limit);
  }
}

function findEdges(
  tasks: readonly OxChartTask[],
  links: readonly OxChartLink[],
  hasProjects: boolean,
): Edge[] {
  const byId = new Map(tasks.map((task) => [String(task.id), task]));
  const edges: Edge[] = links.flatMap((link) => {
    const [from, to] = [link.source, link.target].map((id) => byId.get(String(id)));
    return from && to && from !== to ? { from, to, link } : [];
  });
  if (hasProjects) {
    for (const to of tasks) {
      const from = byId.get(String(to.parent));
      if (from) {
        edges.push({ from, to });
      }
    }
  }
  const outgoing = indexEdges(edges, 'from');
  return edges.filter(({ from, to, link }) => !link || !reachedFrom(to, outgoing)(from));
}

function indexEdges(edges: readonly Edge[], end: 'from' | 'to'): Map<OxChartTask, Edge[]> {
  const index = new Map<OxChartTask, Edge[]>();
  for (const edge of edges) {
    const others = index.get(edge[end]);
    if (others) {
      others.push(edge);
    } else {
      index.set(edge[end], [edge]);
    }
  }
  return index;
}

/** Tells which tasks follow one, itself included. */
function reachedFrom(
  first: OxChartTask | undefined,
  outgoing: ReadonlyMap<OxChartTask, Edge[]>,
): (task: OxChartTask) => boolean {
  const reached = new Set(first ? [first] : []);
  // The set grows while it is walked.
  for (const task of reached) {
    outgoing.get(task)?.forEach(({ to }) => reached.add(to));
  }
  return (task) => reached.has(task);
}

/** Puts each task behind those that it waits for. */
function sortByEdges(
  tasks: readonly OxChartTask[],
  incoming: ReadonlyMap<OxChartTask, Edge[]>,
): Iterable<OxChartTask> {
  const sorted = new Set<OxChartTask>();
  const stack = [...tasks].reverse();
  while (stack.length) {
    const task = stack.at(-1)!;
    const waiting = (incoming.get(task) ?? []).filter(({ from }) => !sorted.has(from));
    if (waiting.length && !sorted.has(task)) {
      stack.push(...waiting.map(({ from }) => from));
    } else {
      sorted.add(stack.pop()!);
    }
  }
  return sorted;
}
