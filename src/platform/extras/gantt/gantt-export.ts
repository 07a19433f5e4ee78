/*
 * Turns the drawn chart into a PDF file by way of an outside service. The stretch of time comes
 * from the caller or from the layers' dates; the chart is then drawn in full for a moment, its
 * markup copied and its view set back. The markup goes out with a header of styles, and the
 * address that comes back is opened in a new tab. Everything up to the sending runs without a
 * pause, so the browser does not paint the enlarged chart.
 */
import { escapeHtml } from '@platform/core/escape-html';
import type { OxGanttOperations } from './gantt-operations';
import { defaultHeight } from './gantt-settings';
import { ganttStrings } from './gantt-strings';

export interface OxGanttExportOptions {
  /** What the file's name begins with. */
  name?: string;
  /** The stretch of time to print; that of all layers otherwise. */
  start?: Date;
  end?: Date;
}

/** Has a service make a PDF file of the drawn chart, and opens it. Without a file, it fails. */
export async function exportToPdf(
  gantt: OxGanttOperations,
  { name, ...range }: OxGanttExportOptions,
  wrapper: HTMLElement,
): Promise<void> {
  const { chart, model } = gantt;
  const layers = (model.data ?? []).flatMap((task) => task.layers ?? []);
  // Start and end are settled separately: with only a start given, the end still comes from the
  // latest layer.
  const start =
    range.start ??
    findDate(
      gantt,
      layers.map((layer) => layer.start),
      Math.min,
    );
  const end =
    range.end ??
    findDate(
      gantt,
      layers.map((layer) => layer.stop),
      Math.max,
    );
  // Without an address, or without a readable date at either end, nothing is drawn or sent, and
  // the caller gets no error.
  if (!model.exportUrl || !start || !end) {
    return;
  }
  // The day is that of UTC, which near midnight can differ from the user's own.
  const day = new Date().toISOString().slice(0, 10);
  const options = {
    name: `${name ? name.replace(/\s/g, '-') : 'ox-gantt'}-${day}.pdf`,
    start,
    end,
    header: createHeader(model.exportStyleUrl, wrapper),
    skin: 'terrace',
    raw: true,
    data: drawWhole(gantt, start, end, wrapper),
    version: chart.version,
  };
  // A broken connection and an unreadable answer end like a missing address, in the one error
  // below.
  const url = await send(model.exportUrl, JSON.stringify(options)).catch(() => undefined);
  if (!url) {
    throw new Error(ganttStrings.exportFailed);
  }
  const file = window.open(url, '_blank');
  if (!file) {
    throw new Error(ganttStrings.fileBlocked);
  }
  // The file learns nothing of this page.
  file.opener = null;
}

type Value = Date | string;

function findDate(
  gantt: OxGanttOperations,
  values: Value[],
  choose: (...dates: number[]) => number,
): Date | undefined {
  // Dates that cannot be read give an empty list, which `flatMap` drops.
  const dates = values.flatMap((value) => gantt.readDate(value)?.getTime() ?? []);
  // `choose` is wrapped because `reduce` also passes the index and the array, which `Math.min` and
  // `Math.max` would count in.
  return dates.length ? new Date(dates.reduce((one, other) => choose(one, other))) : undefined;
}

/** The markup of the chart in its whole size; afterwards it is as before, in its default height. */
function drawWhole(gantt: OxGanttOperations, start: Date, end: Date, wrapper: HTMLElement): string {
  const { chart } = gantt;
  const { range } = chart;
  // Must be read before the selection is emptied below, so that the task can be selected again.
  const selected = gantt.getSelectedTaskId();
  const element = wrapper.firstElementChild as HTMLElement;
  const resize = (width: string, height: string) => {
    Object.assign(element.style, { width, height });
    chart.draw();
  };
  chart.growsWithRows = false;
  chart.drawsOnlySight = false;
  chart.range = [start, end];
  gantt.unselectAllTasks();
  // The full size is known once the new range and all rows are drawn; the resizing then draws
  // again at that size.
  chart.draw();
  const { width, height } = chart.fullSize;
  resize(`${width}px`, `${height}px`);
  const markup = wrapper.innerHTML;
  // The range and the drawing of what is in sight are set back before the last resize, whose
  // drawing shows them.
  chart.drawsOnlySight = true;
  chart.range = range;
  if (selected !== undefined) {
    gantt.selectTask(selected);
  }
  resize('100%', defaultHeight);
  return markup;
}

function createHeader(styleUrl: string | undefined, element: HTMLElement): string {
  // The colour is read here as a plain value, since the page of the service does not know this
  // page's custom properties.
  const background = getComputedStyle(element).getPropertyValue('--ox-color-surface-hover');
  return `<link rel="stylesheet" href="${escapeHtml(styleUrl)}">
<style>
  .gantt_task_line .gantt_task_content { overflow: hidden; color: black; text-overflow: ellipsis; white-space: normal; }
  .task-bg.WhatIfColor .gantt_task_content { color: black; }
  .task-bg.QueueColor { margin-top: 7px; border: 1px solid lightgrey; }
  .gantt_task_scale .gantt_scale_cell { color: black; }
  .gantt_grid_scale, .gantt_task_scale, .gantt_ver_scroll { background: ${background}; }
</style>`;
}

/** Gives the address of the file, if there is one. */
async function send(address: string, data: string): Promise<string | undefined> {
  const body = new URLSearchParams({ type: 'pdf', store: '1', data });
  const answer = await fetch(address, { method: 'POST', body, credentials: 'omit' });
  const { url } = answer.ok ? await answer.json() : { url: '' };
  // Only a full http or https address passes. Other schemes, relative paths and a missing address,
  // which is tested as the text "undefined", all give undefined.
  return /^https?:\/\//i.test(url) ? url : undefined;
}
