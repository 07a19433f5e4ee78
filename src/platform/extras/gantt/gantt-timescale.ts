import type { OxChartUnit } from '@platform/extras/kit/gantt/chart-types';
import type { OxGanttOperations } from './gantt-operations';
import { ganttTimelines, timelineUnits } from './gantt-timeline';
import type { OxGanttTimeline } from './gantt-timeline';

/** How much a zoom step changes the height of rows, in pixels; they never get lower than that. */
const rowStep = 10;

/** The time axis of a gantt: its scale, its range and the zoom of the rows. */
export class OxGanttTimescale {
  /** The range that was asked for, without any margin. */
  start?: Date;
  end?: Date;

  constructor(private readonly gantt: OxGanttOperations) {}

  get unit(): OxChartUnit | undefined {
    const { timeline } = this.gantt.model;
    return timeline && timelineUnits[timeline]?.unit;
  }

  /** Whether the range is too long to be shown in minutes. */
  get isTooLongForMinutes(): boolean {
    const { start, end } = this;
    const { oxGanttService } = this.gantt;
    return !!start && !!end && oxGanttService.checkForMaxDurationForMinuteTimeLine(end, start);
  }

  /** Shows a timescale, and the range with the margin that belongs to it. */
  apply(timeline: OxGanttTimeline): void {
    const { chart } = this.gantt;
    const level = ganttTimelines.indexOf(timeline);
    if (level >= 0) {
      const { unit, extraDuration } = timelineUnits[timeline];
      this.showRange(extraDuration, unit);
    }
    if (level >= 0 && level !== chart.zoom.level) {
      chart.zoom.setLevel(level);
    } else {
      chart.draw();
    }
  }

  setRange(start: Date | string, end: Date | string, margin: number, unit = this.unit): void {
    this.start = this.gantt.readDate(start);
    this.end = this.gantt.readDate(end);
    this.showRange(margin, unit);
  }

  /** Makes the rows higher or lower, also those of gantts that are opened later. */
  zoomRows(isCloser: boolean): void {
    const { chart, oxGanttService } = this.gantt;
    chart.rowHeight = Math.max(rowStep, chart.rowHeight + (isCloser ? rowStep : -rowStep));
    oxGanttService.rowHeight = chart.rowHeight;
    chart.draw();
  }

  /** Lets the wheel zoom while Ctrl is held. */
  listen(element: HTMLElement): void {
    element.addEventListener(
      'wheel',
      (event) => {
        const pane = (event.target as Element).closest('.gantt_data_area')?.parentElement;
        if (pane && event.ctrlKey) {
          event.preventDefault();
          event.stopPropagation();
          const pointerX = event.clientX - pane.getBoundingClientRect().left;
          const finestLevel = this.isTooLongForMinutes ? 1 : 0;
          this.gantt.chart.zoom.takeStep(event.deltaY < 0, finestLevel, pointerX);
        }
      },
      // Before the chart scrolls.
      { capture: true, passive: false },
    );
  }

  private showRange(margin: number, unit: OxChartUnit | undefined): void {
    const { start, end } = this;
    const { chart } = this.gantt;
    if (start && end && unit) {
      chart.range = [chart.addTime(start, -margin, unit), chart.addTime(end, margin, unit)];
    }
  }
}
