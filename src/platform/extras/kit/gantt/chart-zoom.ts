import type { OxChartUnit } from './chart-types';

/** A row of the scale: its unit, and the form of its dates in the codes of the chart. */
export interface OxScaleRow {
  unit: OxChartUnit;
  format: string;
  css?: (date: Date) => string;
}

/** Draws a scale; the date at the pointer, or in the middle, stays where it is. */
type ShowScale = (rows: OxScaleRow[], columnWidth: number, pointerX?: number) => void;

const [narrowest, widest, step] = [80, 200, 30];

/** The scales of a chart, from minutes to years, and the width of their columns. */
export class OxChartZoom {
  /** The place of the scale that is shown among all of them. */
  level = 1;
  private columnWidth = narrowest;
  private readonly scales: OxScaleRow[][];

  constructor(
    private readonly showScale: ShowScale,
    dayClass: (date: Date) => string,
    private readonly changed: (level: number) => void,
  ) {
    this.scales = [
      [
        { unit: 'hour', format: '%d %F %H Hrs' },
        { unit: 'minute', format: '%H:%i' },
      ],
      [
        { unit: 'day', format: '%F %d' },
        { unit: 'hour', format: '%H:%i' },
      ],
      [
        { unit: 'month', format: '%M' },
        { unit: 'day', format: '%d %M', css: dayClass },
      ],
      [
        { unit: 'month', format: '%M' },
        { unit: 'week', format: '%W' },
      ],
      [
        { unit: 'year', format: '%Y' },
        { unit: 'month', format: '%M' },
      ],
      [{ unit: 'year', format: '%Y' }],
    ];
  }

  setLevel(level: number, pointerX?: number): void {
    this.level = level;
    this.showScale(this.scales[level], this.columnWidth, pointerX);
    this.changed(level);
  }

  /** Makes the columns wider or narrower, and beyond the last width goes to the next scale. */
  takeStep(isCloser: boolean, finestLevel: number, pointerX: number): void {
    const width = this.columnWidth + (isCloser ? step : -step);
    const isWithin = width >= narrowest && width <= widest;
    const level = isWithin ? this.level : this.level + (isCloser ? -1 : 1);
    if (level < Math.min(finestLevel, this.level) || level >= this.scales.length) {
      return;
    }
    this.columnWidth = isWithin ? width : isCloser ? narrowest : widest;
    this.setLevel(level, pointerX);
  }
}
