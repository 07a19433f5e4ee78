import { Injectable } from '@angular/core';
import { millisecondsInDay } from 'date-fns/constants';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OxGanttExtraDuration, OxGanttMaxDuration } from './gantt-timeline';
import type { OxGanttTimeline } from './gantt-timeline';

/** Carries the user's zoom from one gantt to the next while the application runs. */
@Injectable({ providedIn: 'root' })
export class OxGanttService extends OxServiceBase {
  /** The zoom factor, from 0.5 to 3. */
  zoomValue?: number;
  timeline?: OxGanttTimeline;
  /** In pixels. */
  rowHeight?: number;

  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxGanttService', configKey: 'ox.gantt' };
  }

  /** Whether a range is too long to be shown in minutes. */
  checkForMaxDurationForMinuteTimeLine(end: Date, start: Date): boolean {
    const margin = OxGanttExtraDuration.MinuteExtraDuration * 60_000;
    return (+end - +start + 2 * margin) / millisecondsInDay > OxGanttMaxDuration.MinuteMaxDuration;
  }
}
