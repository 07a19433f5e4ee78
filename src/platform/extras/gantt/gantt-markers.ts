import { cleanMarkup } from '@platform/core/clean-html';
import type { OxGanttOperations } from './gantt-operations';

/** A line at a date, or a band between two, behind all rows. */
export interface OxGanttMarker {
  id?: string;
  start_date: Date;
  end_date?: Date;
  /** Additional classes. */
  css?: string;
  /** May be markup. */
  text?: string;
  title?: string;
}

/** The markers of a gantt, which are drawn when its settings say so. */
export class OxGanttMarkers {
  private readonly markers = new Map<string, OxGanttMarker>();

  constructor(private readonly gantt: OxGanttOperations) {}

  readonly draw = (): HTMLElement[] =>
    this.gantt.model.config?.showMarkers
      ? [...this.markers.values()].map((marker) => this.drawMarker(marker))
      : [];

  add(marker: OxGanttMarker): string {
    marker.id ??= `marker${this.markers.size + 1}`;
    this.markers.set(marker.id, marker);
    this.gantt.chart.overlay.draw();
    return marker.id;
  }

  find(id: string): OxGanttMarker | undefined {
    return this.markers.get(id);
  }

  private drawMarker({ start_date, end_date, css, text, title }: OxGanttMarker): HTMLElement {
    const { chart } = this.gantt;
    const element = document.createElement('div');
    const left = chart.placeOf(start_date);
    element.className = `ox-gantt-marker ${css ?? ''}`;
    element.classList.toggle('ox-gantt-marker-band', !!end_date);
    element.innerHTML = cleanMarkup(text);
    element.title = title ?? '';
    Object.assign(element.style, {
      left: `${left}px`,
      width: end_date ? `${chart.placeOf(end_date) - left}px` : '',
      height: `${chart.contentHeight}px`,
    });
    return element;
  }
}
